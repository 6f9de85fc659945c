#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

class QuitInfoPanel;

// Tells the player, page by page, what leaving a level costs him, and then lets him go. The owner shows and
// hides it and says what leaving means.
class QuitPanelController : public Component {
    DESCRIBED(QuitPanelController, Component)
public:
    enum class ViewPanelState { NONE, LIVES, WIN_STREAK, EVENT_PROGRESS, EVENT_REWARD, QUIT };

    struct ViewPanelInfo {
        RECORD(ViewPanelInfo)
        Common::QuitPanelController::ViewPanelState ViewPanelState =
            Common::QuitPanelController::ViewPanelState::NONE;
        Ref<QuitInfoPanel> InfoPanel;
    };

    void Init(std::function<void()> quitCallback) { _quitCallback = std::move(quitCallback); }
    void AddSettingsCloseListener(std::function<void()> callback) { _closeCallback = std::move(callback); }
    void OnOpen();
    // With an animator it plays Open and Close, which calls OnClosed in the end.
    void OnClose();
    void OnClosed();
    // False where the page has nothing to say.
    bool ChangeToPanel(ViewPanelState targetState);
    void OnQuitClick(); // the next page, or out
    void OnCloseClick();

private:
    std::vector<ViewPanelInfo> _viewPanelInfos;
    ViewPanelState _viewPanelState = ViewPanelState::NONE;
    std::function<void()> _quitCallback, _closeCallback;
};

}
