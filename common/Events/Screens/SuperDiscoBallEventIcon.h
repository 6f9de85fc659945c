#pragma once
#include "common/Events/Screens/RadialEventIcon.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class BasePopupDialogController;

// The ring in the main menu that counts the wins which the super disco ball needs. It belongs to no event.
class SuperDiscoBallEventIcon : public RadialEventIcon {
    DESCRIBED(SuperDiscoBallEventIcon, RadialEventIcon)

public:
    static constexpr float DELAY_BEFORE_ACTIVE_DIALOG_SHOWN = 1.2f;

    static SuperDiscoBallEventIcon* Instance() { return _instance.Get(); }

    // The menu has opened: it shows if the feature is unlocked, and counts the last level.
    void UpdateEventStatus();
    // Now there is time to show a win that was counted.
    void ShowWinAnimations();
    void SetIconFirst();
    void OpenDialogOnButtonPress() override;

protected:
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;
    void UpdateRadialProgressTracker(bool setImmediate) override;
    void OnStepComplete(int index) override;

private:
    void SaveProgress();
    void SetVisuals();
    Routine OpenActiveDialog();

    static inline InstanceSlot<SuperDiscoBallEventIcon> _instance;

    Ref<Text> _numWinsProgressText;
    Ref<Image> _bannerImage;
    Ref<Sprite> _bannerInProgress, _bannerActive, _superDiscoBall;
    LocalisedText _superDiscoBallActiveString;
    Color _inProgressOutline, _activeOutline; // of the text, as the banner
    Ref<BasePopupDialogController> _activeDialogTemplate, _descriptionDialogTemplate;
    bool _showAnimation = false;
};

}
