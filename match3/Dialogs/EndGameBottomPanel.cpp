/*
 * Brings in the win streak panel under an end dialog and plays its progress. Show creates the
 * panel, prepares the bar through ShowWinStreak, then starts or hides it through ShowPanel; when
 * the animator reaches DONE, DoWinStreak moves the bar. The order matters because ShowWinStreak
 * decides _hidePanel, which ShowPanel and the placing of the dialog go by.
 */
#include "match3/Dialogs/EndGameBottomPanel.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/WinStreak/BaseWinStreakProgressBarUI.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"

namespace Match3 {

void EndGameBottomPanel::Show(const EndGameBottomPanel* panelTemplate, SceneObject& parent, bool didWin,
                              SceneObject* dialog, bool makesRoom, float dialogHeight) {
    if (panelTemplate == nullptr) return;
    EndGameBottomPanel* panel = Instantiate(*panelTemplate, &parent);
    panel->ShowWinStreak(didWin, false, nullptr);
    panel->ShowPanel();
    // The dialog moves only if the panel is really seen, and then if the caller wants it or the
    // alternate system is on.
    if (dialog == nullptr || panel->_hidePanel || !(makesRoom || UsesAlternateSystem())) return;
    UIRect& rect = dialog->MakeRect();
    // Only the height is replaced; the dialog keeps its place from side to side.
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, dialogHeight});
}

void EndGameBottomPanel::OnCreated() {
    _bottomPanelAnimatorStateHandler->AddListener(int(AnimationState::DONE), this,
                                                  &EndGameBottomPanel::DoWinStreak);
    // The background belongs to the usual system and is switched off for the alternate one.
    if (_panelBackground != nullptr) _panelBackground->SetEnabled(!UsesAlternateSystem());
}

bool EndGameBottomPanel::UsesAlternateSystem() {
    WinStreakManager* streak = WinStreakManager::Instance();
    return streak != nullptr && streak->UseAlternateSystem();
}

BaseWinStreakProgressBarUI* EndGameBottomPanel::ActiveBar() const {
    // May be null if the panel was built without the bar in question, so the callers check it.
    return UsesAlternateSystem() ? _winStreakAlternateProgressBarUI : _winStreakProgressBarUI;
}

void EndGameBottomPanel::ShowActiveBar() {
    // Shows one bar and hides the other, and passes over a bar that is not there.
    for (BaseWinStreakProgressBarUI* bar :
         {_winStreakProgressBarUI.Get(), _winStreakAlternateProgressBarUI.Get()}) {
        if (bar != nullptr) bar->Owner().SetActive(bar == ActiveBar());
    }
}

void EndGameBottomPanel::ShowWinStreak(bool didWin, bool showDescriptionButton,
                                       CanvasGroup* priorDialogCanvasGroup) {
    // A level without streaks has nothing to show.
    if (WinStreakManager::Instance() == nullptr) _hidePanel = true;
    if (ActiveBar() == nullptr || _hidePanel) return;
    // The bar is still set up when the streak is locked, but ShowPanel then switches the whole
    // panel off.
    _hidePanel = ProgressionHandler::Instance()->IsBonusWinStreakLocked(false);
    ShowActiveBar();
    ActiveBar()->InitFromGame(didWin, showDescriptionButton, priorDialogCanvasGroup, false);
}

void EndGameBottomPanel::ShowPanel() {
    if (_hidePanel) return Owner().SetActive(false);
    _bottomPanelAnimator->SetTrigger(NameOf(AnimationState::SHOW));
}

void EndGameBottomPanel::DoWinStreak() {
    // The animator's listener calls this on its own, so the bar is checked again.
    if (ActiveBar() == nullptr) return;
    ShowActiveBar();
    ActiveBar()->UpdateProgressBar();
}

DESCRIBE(EndGameBottomPanel) {
    Field<&Self::_bottomPanelAnimator>();
    Field<&Self::_bottomPanelAnimatorStateHandler>();
    Field<&Self::_winStreakProgressBarUI>();
    Field<&Self::_winStreakAlternateProgressBarUI>();
    Field<&Self::_panelBackground>();
}

}
