/*
 * Reads the player's streak from the progression handler and turns it into text or into objects
 * that are switched on and off. These parts do so in OnStarted, so a streak that changes later
 * does not reach them. The animated character and the info dialog work on demand instead: their
 * operations can be called again and again.
 */
#include "app/Level/WinStreakWidgets.h"

#include "app/Navigation/MenuDialogs.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/Match3GameSettings.h"

namespace Snorb {

void WinStreakButton::OnStarted() {
    _streakAmountText->SetText(Format("{0:n0}", ProgressionHandler::Instance()->GetTotalWinStreak()));
}

void WinStreakThresholdEnabler::OnStarted() {
    // Reaching the threshold is enough: at the default of 5, a bonus streak of 5 shows the first
    // list and hides the second, while 4 does the reverse.
    const bool isReached = ProgressionHandler::Instance()->GetBonusWinStreak() >= _winStreakthreshold;
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToEnable, isReached);
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToDisable, !isReached);
}

void WinStreakFromLossEnabler::OnStarted() {
    const WinStreakManager* level = WinStreakManager::Instance();
    // With no manager there is no earlier streak to compare with, so the objects stay as they are,
    // negated or not.
    if (level == nullptr) return;
    const bool hasDropped = ProgressionHandler::Instance()->GetTotalWinStreak() < level->PreviousStreak();
    // A streak that went from 7 to 0 has dropped and shows the objects, or hides them if negated.
    // One that went from 7 to 8 does the opposite.
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToEnableFromLoss, hasDropped != _negate);
}

void WinStreakLockedHider::OnStarted() {
    if (ProgressionHandler::Instance()->IsBonusWinStreakLocked(false)) Owner().SetActive(false);
}

void WinStreakUnlockTip::OnStarted() {
    if (_winStreakLockedParent == nullptr || _winStreakUnlockLevelText == nullptr) return;
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    _winStreakUnlockLevelText->SetText(LocalisedText("WinStreak", "unlocks_at_level"));
    // The text names the level after the stored minimum: 31 is written as 32.
    _winStreakUnlockLevelText->SetArguments({settings->MinWinStreakLevel + 1});
    _winStreakLockedParent->SetActive(
        ProgressionHandler::Instance()->IsBonusWinStreakLocked(_decrementLevelCheck));
}

void AnimatedWinStreakCharacter::SetNextState(AnimationState state) {
    // The new state is stored first and the old one compared, so asking twice for the same state
    // sets the trigger once.
    if (std::exchange(_animationState, state) != state && _animator != nullptr)
        _animator->SetTrigger(NameOf(state));
}

void PKXWinStreakDescription::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    Owner().SetActive(true);
}

void WinStreakProgressHandler::OpenInfoDialog() {
    Log::Info("Display Info dialog!");
    // Where the menu's dialogs exist they make this one. Elsewhere the first call makes an
    // instance from the template, and later calls open that same instance.
    if (auto* dialogs = MenuDialogs::Instance()) return dialogs->InstantiateWinStreakInfoDialog();
    if (_winStreakDescriptionInstance == nullptr)
        _winStreakDescriptionInstance = Instantiate(*_winStreakDescriptionTemplate);
    _winStreakDescriptionInstance->OpenDialog();
}

DESCRIBE(WinStreakButton) {
    Field<&Self::_streakAmountText>();
}
DESCRIBE(WinStreakThresholdEnabler) {
    Field<&Self::_winStreakthreshold>("winStreakthreshold");
    Field<&Self::_sceneObjectsToEnable>("sceneObjectsToEnable");
    Field<&Self::_sceneObjectsToDisable>("sceneObjectsToDisable");
}
DESCRIBE(WinStreakFromLossEnabler) {
    Field<&Self::_sceneObjectsToEnableFromLoss>("sceneObjectsToEnableFromLoss");
    Field<&Self::_negate>("negate");
}
DESCRIBE(WinStreakLockedHider) {}
DESCRIBE(WinStreakUnlockTip) {
    Field<&Self::_winStreakLockedParent>("winStreakLockedParent");
    Field<&Self::_winStreakUnlockLevelText>("winStreakUnlockLevelText");
    Field<&Self::_decrementLevelCheck>("decrementLevelCheck");
}
DESCRIBE(AnimatedWinStreakCharacter) {
    Field<&Self::_animator>();
    Field<&Self::_startState>();
    Operation<&Self::DoHide>();
    Operation<&Self::DoShow>();
    // Leads to BOOST_IDLE; none of these operations asks for IDLE.
    Operation<&Self::DoIdle>();
    Operation<&Self::DoPowerUp>();
    Operation<&Self::DoLoss>();
    Operation<&Self::DoMaxed>();
    Operation<&Self::DoLocked>();
    Operation<&Self::DoLockedEnter>();
}
DESCRIBE(PKXWinStreakDescription) {}
DESCRIBE(WinStreakProgressHandler) {
    Field<&Self::_winStreakDescriptionTemplate>();
    Operation<&Self::OpenInfoDialog>();
}

}
