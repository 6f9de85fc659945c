#include "app/Level/WinStreakWidgets.h"

#include "app/Menu/MenuDialogs.h"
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
    if (ProgressionHandler* player = ProgressionHandler::Instance())
        _streakAmountText->SetText(Format("{0:n0}", player->GetTotalWinStreak()));
}

void WinStreakThresholdEnabler::OnStarted() {
    if (!ProgressionHandler::Exists()) return;
    const bool isReached = ProgressionHandler::Instance()->GetBonusWinStreak() >= _winStreakthreshold;
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToEnable, isReached);
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToDisable, !isReached);
}

void WinStreakFromLossEnabler::OnStarted() {
    const WinStreakManager* level = WinStreakManager::Instance();
    if (level == nullptr || !ProgressionHandler::Exists()) return;
    const bool hasDropped = ProgressionHandler::Instance()->GetTotalWinStreak() < level->PreviousStreak();
    SceneObjectUtility::SetSceneObjectsActive(_sceneObjectsToEnableFromLoss, hasDropped != _negate);
}

void WinStreakLockedHider::OnStarted() {
    ProgressionHandler* player = ProgressionHandler::Instance();
    if (player != nullptr && player->IsBonusWinStreakLocked(false)) Owner().SetActive(false);
}

void WinStreakUnlockTip::OnStarted() {
    if (_winStreakLockedParent == nullptr || _winStreakUnlockLevelText == nullptr ||
        !ProgressionHandler::Exists())
        return;
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    _winStreakUnlockLevelText->SetText(LocalisedText("WinStreak", "unlocks_at_level"));
    _winStreakUnlockLevelText->SetArguments({settings->MinWinStreakLevel + 1});
    _winStreakLockedParent->SetActive(
        ProgressionHandler::Instance()->IsBonusWinStreakLocked(_decrementLevelCheck));
}

void AnimatedWinStreakCharacter::SetNextState(AnimationState state) {
    if (std::exchange(_animationState, state) != state && _animator != nullptr)
        _animator->SetTrigger(NameOf(state));
}

void PKXWinStreakDescription::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    Owner().SetActive(true);
}

void WinStreakProgressHandler::OpenInfoDialog() {
    Log::Info("Display Info dialog!");
    if (auto* dialogs = MenuDialogs::Instance()) return dialogs->InstantiateWinStreakInfoDialog();
    if (_winStreakDescriptionInstance == nullptr)
        _winStreakDescriptionInstance = Instantiate(*_winStreakDescriptionTemplate);
    _winStreakDescriptionInstance->OpenDialog();
}

DESCRIBE(WinStreakButton) {
    Field("_streakAmountText", &Self::_streakAmountText);
}
DESCRIBE(WinStreakThresholdEnabler) {
    Field("winStreakthreshold", &Self::_winStreakthreshold);
    Field("sceneObjectsToEnable", &Self::_sceneObjectsToEnable);
    Field("sceneObjectsToDisable", &Self::_sceneObjectsToDisable);
}
DESCRIBE(WinStreakFromLossEnabler) {
    Field("sceneObjectsToEnableFromLoss", &Self::_sceneObjectsToEnableFromLoss);
    Field("negate", &Self::_negate);
}
DESCRIBE(WinStreakLockedHider) {}
DESCRIBE(WinStreakUnlockTip) {
    Field("winStreakLockedParent", &Self::_winStreakLockedParent);
    Field("winStreakUnlockLevelText", &Self::_winStreakUnlockLevelText);
    Field("decrementLevelCheck", &Self::_decrementLevelCheck);
}
DESCRIBE(AnimatedWinStreakCharacter) {
    Field("_animator", &Self::_animator);
    Field("_startState", &Self::_startState);
    Operation("DoHide", &Self::DoHide);
    Operation("DoShow", &Self::DoShow);
    Operation("DoIdle", &Self::DoIdle);
    Operation("DoPowerUp", &Self::DoPowerUp);
    Operation("DoLoss", &Self::DoLoss);
    Operation("DoMaxed", &Self::DoMaxed);
    Operation("DoLocked", &Self::DoLocked);
    Operation("DoLockedEnter", &Self::DoLockedEnter);
}
DESCRIBE(PKXWinStreakDescription) {}
DESCRIBE(WinStreakProgressHandler) {
    Field("_winStreakDescriptionTemplate", &Self::_winStreakDescriptionTemplate);
    Operation("OpenInfoDialog", &Self::OpenInfoDialog);
}

}
