/*
 * Leads the player through the pages in the order of ViewPanelState, starting with LIVES. Each
 * OnQuitClick moves on to the next page that has something to say, and once none is left the quit
 * callback runs. ChangeToPanel does the switching for both OnOpen and OnQuitClick, and
 * _viewPanelState remembers how far he has come.
 */
#include "common/LevelMenu/QuitPanelController.h"

#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/LevelMenu/QuitInfoPanel.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"

namespace Common {

void QuitPanelController::OnOpen() {
    Owner().SetActive(true);
    if (Animator* animator = GetComponent<Animator>()) animator->Play("Open");
    ChangeToPanel(ViewPanelState::LIVES);
}

void QuitPanelController::OnClose() {
    if (!Owner().ActiveSelf()) return;
    Animator* animator = GetComponent<Animator>();
    // With an animator the object stays active until the animation calls OnClosed; without one it
    // is hidden at once.
    animator != nullptr ? animator->Play("Close") : OnClosed();
}

void QuitPanelController::OnClosed() {
    Owner().SetActive(false);
}

bool QuitPanelController::ChangeToPanel(ViewPanelState targetState) {
    bool found = false;
    for (const ViewPanelInfo& info : _viewPanelInfos) {
        if (info.ViewPanelState != targetState) continue;
        // Asks before anything is switched, so a refusal leaves the current page and state as they
        // were.
        if (!info.InfoPanel->DoDisplay()) return false;
        found = true;
    }
    if (!found) return false;
    for (const ViewPanelInfo& info : _viewPanelInfos) {
        info.ViewPanelState == targetState ? info.InfoPanel->Show() : info.InfoPanel->Hide();
    }
    _viewPanelState = targetState;
    return true;
}

void QuitPanelController::OnQuitClick() {
    // After QUIT a further click is ignored, so the callback can't run twice for one visit.
    if (_viewPanelState == ViewPanelState::NONE || _viewPanelState == ViewPanelState::QUIT) return;
    ScreenFader::Dissolve();
    // From LIVES (1) it tries WIN_STREAK (2), and if that declines EVENT_PROGRESS (3), and so on,
    // stopping before QUIT.
    for (int next = int(_viewPanelState) + 1; next < int(ViewPanelState::QUIT); next++) {
        if (ChangeToPanel(ViewPanelState(next))) return;
    }
    // Set before the callback, so that a click during it already finds the state at QUIT.
    _viewPanelState = ViewPanelState::QUIT;
    if (_quitCallback) _quitCallback();
}

void QuitPanelController::OnCloseClick() {
    if (_closeCallback) _closeCallback();
    if (InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance())
        menu->OnCloseSettings();
}

DESCRIBE(QuitPanelController::ViewPanelInfo) {
    Field<&Self::ViewPanelState>();
    Field<&Self::InfoPanel>();
}
DESCRIBE(QuitPanelController) {
    Field<&Self::_viewPanelInfos>();
    Operation<&Self::OnClosed>();
    Operation<&Self::OnQuitClick>();
    Operation<&Self::OnCloseClick>();
}

}
