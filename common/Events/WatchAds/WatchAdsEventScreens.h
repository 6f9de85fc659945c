#pragma once
#include "common/Events/Collection/CollectionEventIcons.h"
#include "common/Events/Collection/StepMeterDialog.h"

namespace Common {

// The meter of the adverts, and the button that shows the next one or counts down to it.
class WatchAdsEventDialog : public StepMeterDialog {
    DESCRIBED(WatchAdsEventDialog, StepMeterDialog)

public:
    void OnWatchAdsButtonPressed();
    void OnClickAcceptRewards() override;
    // "1h 5m 3s", "14m 59s", "45s"
    static std::string CooldownText(TimeSpan left);

protected:
    void OnFrame() override;

private:
    void UpdateWatchAdButtonState();

    Ref<Text> _watchAdButtonText;
    LocalisedText _watchAdButtonString, _nextAdInButtonString;
};

// One thing flies in for each advert. The menu does not wait for it.
class WatchAdsEventRadialEventIcon : public StepGoalRadialEventIcon {
    DESCRIBED(WatchAdsEventRadialEventIcon, StepGoalRadialEventIcon)

protected:
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;

private:
    Routine ShowAdvert();
};

}
