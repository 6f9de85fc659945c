/*
 * Counts the wins toward the super disco ball when the menu opens and plays the gain later, when
 * there is time for it. UpdateEventStatus draws the old count and then raises the one in
 * ProgressionHandler; ShowWinAnimations later asks for the update that flies the ball in, redraws
 * the text and fills the ring. A completed step of the ring opens the active dialog after a delay.
 * The progress itself lives in ProgressionHandler, and _showAnimation alone carries a pending
 * animation from the first call to the second.
 */
#include "common/Events/Screens/SuperDiscoBallEventIcon.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

namespace {

ProgressionHandler& Store() {
    return *ProgressionHandler::Instance();
}

bool IsUnlocked() {
    return Store().IsSuperDiscoBallFeatureUnlocked();
}

int WinsNeeded() {
    // Without a remote config the number comes from a freshly built SuperDiscoBallConfig, so there
    // is one to show either way.
    SuperDiscoBallRemoteConfig* remote = SuperDiscoBallRemoteConfig::Instance();
    const SuperDiscoBallConfig* config = remote != nullptr ? remote->Config() : nullptr;
    return config != nullptr ? config->numWinsNeededToActivate
                             : SuperDiscoBallConfig().numWinsNeededToActivate;
}

}

void SuperDiscoBallEventIcon::UpdateEventStatus() {
    _instance.Replace(*this);
    // An animation still pending from an earlier opening is dropped, since the count is drawn
    // afresh below.
    _showAnimation = false;
    Owner().SetActive(IsUnlocked());
    // While the feature is locked SaveProgress is not reached, so this call takes no win out of
    // the store.
    if (!IsUnlocked()) return;
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->ScaleIcons(IconLocation::LEFT, 0);
    SaveProgress();
}

// A win is counted at once, but the icon goes on showing the number before it.
void SuperDiscoBallEventIcon::SaveProgress() {
    ProgressionHandler& store = Store();
    store.UpdateSuperDiscoBallActiveStatus();
    const bool isWinDue = store.TakeSuperDiscoBallWin();
    if (!store.WasGameWon()) {
        if (store.GetTotalWinStreak() == 0) store.HandleLossSuperDiscoBall();
        store.SetSuperDiscoBallFeatureUnlocked(true);
    }
    // Drawn before the increment: with 2 of 5 wins stored the text reads 2/5, and SetVisuals
    // writes 3/5 once the ball has flown in.
    SetVisuals();
    SetUpRing(IconLocation::LEFT, 0, WinsNeeded());
    if (!isWinDue) return;
    // Asked before the increment, so the win that completes the count is judged by the state
    // before it and still gets its animation.
    _showAnimation = !store.IsSuperDiscoBallActive() && store.IsSuperDiscoBallUnlocked();
    store.IncrementSuperDiscoBallWinStreak();
}

void SuperDiscoBallEventIcon::SetVisuals() {
    const bool isActive = Store().IsSuperDiscoBallActive();
    Write(_numWinsProgressText,
          isActive ? _superDiscoBallActiveString.Text()
                   : Format("{0}/{1}", Store().GetSuperDiscoBallNumWinsTowardActive(), WinsNeeded()));
    _numWinsProgressText->SetOutlineColor(isActive ? _activeOutline : _inProgressOutline);
    Picture(_bannerImage, isActive ? _bannerActive : _bannerInProgress);
}

void SuperDiscoBallEventIcon::UpdateRadialProgressTracker(bool setImmediate) {
    if (_radialProgressTracker == nullptr) return;
    const int wins = Store().GetSuperDiscoBallNumWinsTowardActive();
    // The store already holds the new win, so the animated case starts one lower: with 3 wins of 5
    // it passes 2, the immediate case 3.
    _radialProgressTracker->SetProgressMeter(wins, WinsNeeded(), setImmediate ? wins : wins - 1,
                                             setImmediate);
}

void SuperDiscoBallEventIcon::ShowWinAnimations() {
    // The flag is cleared as it is read, so a second call plays nothing.
    if (std::exchange(_showAnimation, false) && IsUnlocked()) UpdateProgress("");
}

Routine SuperDiscoBallEventIcon::RunUpdateProgress(std::string, LevelProgress) {
    const PopupManager::Presentation presentation;
    co_await FlyItems(1, 1, _superDiscoBall);
    SetVisuals();
    co_await FillRing();
    UpdateRadialProgressTracker(true);
}

void SuperDiscoBallEventIcon::OnStepComplete(int index) {
    RadialEventIcon::OnStepComplete(index);
    StartRoutine(OpenActiveDialog());
}

Routine SuperDiscoBallEventIcon::OpenActiveDialog() {
    const PopupManager::Presentation presentation;
    co_await Seconds(DELAY_BEFORE_ACTIVE_DIALOG_SHOWN);
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    // Asked after the wait, as the player may have left the home page by then; the dialog is then
    // not opened at all. A missing menu counts as being at home.
    const bool isAtHome = menu == nullptr || (menu->IsMainMenuOnTop() && menu->IsMainMenuOnHomePage());
    if (isAtHome && _activeDialogTemplate != nullptr) Instantiate(*_activeDialogTemplate)->OpenDialog();
}

void SuperDiscoBallEventIcon::OpenDialogOnButtonPress() {
    const BasePopupDialogController* dialog =
        Store().IsSuperDiscoBallActive() ? _activeDialogTemplate : _descriptionDialogTemplate;
    if (dialog != nullptr) Instantiate(*dialog)->OpenDialog();
}

void SuperDiscoBallEventIcon::SetIconFirst() {
    if (IsUnlocked()) Owner().SetAsFirstSibling();
}

DESCRIBE(SuperDiscoBallEventIcon) {
    Field<&Self::_numWinsProgressText>();
    Field<&Self::_bannerImage>();
    Field<&Self::_bannerInProgress>();
    Field<&Self::_bannerActive>();
    Field<&Self::_superDiscoBall>();
    Field<&Self::_superDiscoBallActiveString>();
    Field<&Self::_inProgressOutline>();
    Field<&Self::_activeOutline>();
    Field<&Self::_activeDialogTemplate>();
    Field<&Self::_descriptionDialogTemplate>();
}

}
