/*
 * Declares the panel both as a debug controller and as a poster of log messages, so that other
 * code can write into its log through the logger's interface. One instance is reachable through
 * Instance() from OnCreated on. The Open methods are toggles that rely on the isOpen of their
 * drawer.
 */
#pragma once
#include "common/Debug/InGameDebugController.h"
#include "common/Debug/InGameDebugLogger.h"

namespace Engine {
class Text;
}

namespace Match3 {

// NONE means that no magic finger is in use; ExitPieceChangeMode hands it to the click handler to
// end the others.
enum class PieceChangingMode { NONE = 0, BURST = 1, COLOR = 2, READ_STATE = 3 };

// The debug panel of a level, with a log and the switches of the board. It is there only with --cheats.
class Match3InGameDebugController : public InGameDebugController, public IInGameDebugLogPoster {
    DESCRIBED(Match3InGameDebugController, InGameDebugController)
public:
    static constexpr const char* LOG_CODE = "<color=#CC8899>[Match3InGameDebugController] </color>";
    static constexpr float MAGIC_FINGER_SELECT_OFFSCREEN_DISTANCE = 500, VIEW_LOG_OFFSCREEN_DISTANCE = 250;
    // One press changes the distance by this much; DecreaseSwipeDistance passes it negated.
    static constexpr float SWIPE_DISTANCE_INCREMENT = 0.01f;

    static Match3InGameDebugController* Instance() { return _instance.Get(); }

    void SlideOutUI() override;
    void OpenMagicFingerSelect();                     // or closes it
    void OpenLogView() { Slide(_log, !_log.isOpen); } // or closes it
    void OnPieceChangeMode(PieceChangingMode mode);
    void ExitPieceChangeMode();
    void PrintInputState();
    void ToggleSuperDiscoBall();
    void ChangeSwipeMode();
    void IncreaseSwipeDistance() { ChangeSwipeDistance("Increasing", SWIPE_DISTANCE_INCREMENT); }
    void DecreaseSwipeDistance() { ChangeSwipeDistance("Decreasing", -SWIPE_DISTANCE_INCREMENT); }

    void PostMessage(std::string message); // the newest stands on top
    void LogMessage(std::string_view logCode, std::string_view message, MessageType type) override;
    // Messages are shown at once and not kept for later, so storing does nothing and the list is
    // empty.
    void AddStoredMessage(std::string) override {}
    std::vector<std::string> GetStoredMessages() override { return {}; }
    void ClearStoredMessages() override {}

protected:
    void OnCreated() override { _instance.Replace(*this); }
    void OnStarted() override;

private:
    void SetToggleDiscoBallText();
    void ChangeSwipeDistance(const char* verb, float change);

    Ref<SceneObject> _magicFingerSelectPanel, _viewLogPanel, _lineTemplate;
    Ref<Text> _toggleSuperDiscoBallText;
    Ref<ScrollView> _loggerScrollRect;
    // The most lines the log keeps; PostMessage drops the oldest beyond it.
    int _messageLimit = 15;
    // Filled in by OnStarted from the two panels above.
    Drawer _magicFinger, _log;

    static inline InstanceSlot<Match3InGameDebugController> _instance;
};

}
