#pragma once
#include "common/Hud/HUDView.h"
#include "common/Progression/NewLivesTimerManager.h"

namespace Common {

// The player's lives and the time until the next one, or until infinite lives end. Unlike the other widgets
// of a top bar it follows its timer by itself. One label may stand for several of the three times.
class NewLivesTimerView : public HUDView {
    DESCRIBED(NewLivesTimerView, HUDView)
public:
    static constexpr std::string_view DAYS_FORMAT = "{0:D2}:{1:D2}:{2:D2}:{3:D2}";
    static constexpr std::string_view HOURS_FORMAT = "{0:D2}:{1:D2}:{2:D2}";
    static constexpr std::string_view MINUTES_FORMAT = "{0:D2}:{1:D2}";

    // In the shortest of the three forms that holds it; what is over reads 00:00.
    static std::string TimeText(TimeSpan time);

protected:
    void OnCreated() override { OnFrame(); }
    void OnFrame() override;

private:
    void ShowTime(TimeSpan time);
    void ShowOnly(const Text* label);
    void ShowState(const LivesTimerState& state);

    Ref<Text> _livesTimerTextDays, _livesTimerTextHours, _livesTimerTextMinutes, _livesFullText, _livesText;
    bool _showTextForZeroLives = true;
    Ref<Image> _fullLivesImage, _partialLivesImage, _noLivesImage, _infiniteLivesImage;
    std::optional<LivesTimerState> _livesState; // that is shown
};

}
