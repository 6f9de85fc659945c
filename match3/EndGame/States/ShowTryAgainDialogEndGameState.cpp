/*
 * Shows the dialog of a lost level and carries out the player's choice. Giving up completes the
 * end game. Another try checks the lives, uses the chosen boosters, hides the end game and reloads
 * the level in place. Without a life it hands over to the out-of-lives state, which may come back
 * here.
 */
#include "match3/EndGame/States/ShowTryAgainDialogEndGameState.h"

#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Items/BoosterToggle.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Dialogs/TryAgainDialog.h"
#include "match3/EndGame/States/ShowOutOfLivesDialogEndGameState.h"
#include "match3/GameMode/BoostManager.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/GameMode/StatDescriptions.h"

namespace Match3 {

void ShowTryAgainDialogEndGameState::OnEnter() {
    if (!_sfx.empty()) SoundManager::TryPlay(_sfx);
    _endGameManager->ShowDarkenScreen(true);
    // On a return from the out-of-lives state the same dialog is shown again, with the callbacks
    // and booster toggles of the first entry.
    if (_dialog != nullptr) return _dialog->Show();
    GameModeBase& mode = *GameModeBase::Instance();
    _dialog = Instantiate(*_dialogTemplate);
    _dialog->SetUp(mode.GetGameName(), mode.GetGoalsWithStatus());
    const auto* boosters = GameModeSettings::GetBoosterAndPowerupGameModeSettings(
        mode.GetGameName(), GameModeRuntimeManager::Instance().GameModeVariant);
    if (boosters != nullptr)
        _boosterToggles =
            _dialog->CreateBoosterToggles(StatDescriptions::NUM_TYPES_OF_BOOSTS, boosters->BoosterLibrary);
    _dialog->Show(
        [self = Ref(this)] {
            if (self != nullptr) self->OnTryAgain();
        },
        [self = Ref(this)] {
            if (self != nullptr) self->OnEndGame();
        });
}

void ShowTryAgainDialogEndGameState::OnTryAgain() {
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    // Both must hold to turn him away: with 0 lives he may still play while his time of infinite
    // lives runs.
    if (progression.GetNumLives() < 1 &&
        progression.HasInfiniteTimeExpired(Common::StatDescriptions::INFINITE_LIVES_END_TIME)) {
        // Hidden and not destroyed, as OnEnter shows it again when he comes back with a life.
        _dialog->Hide();
        return _stateMachine->SetState<ShowOutOfLivesDialogEndGameState>();
    }
    // Boosters are used before ReloadGame, after the check for lives, so a player who is turned
    // away spends none.
    for (BoosterToggle* toggle : _boosterToggles) {
        toggle->SetUpUnlessChosen(); // it may have got more time in an advert break
        if (toggle->IsToggleOn() && BoostManager::Instance() != nullptr)
            BoostManager::Instance()->UseBoost(toggle->BoosterNum(), 1);
    }
    IAPDialogsController::Instance()->DestroyShopDialog();
    GameModeBase& mode = *GameModeBase::Instance();
    progression.PrepareToEnterLevel(mode.GetGameName(), "level_retry");
    mode.PlayMusic();
    ScreenFader::Dissolve(0.25f); // everything below changes within this step
    // Hiding the end game can take this state with it, so from there on the code uses locals and
    // no members. The dialog is closed last, once the level behind it has been set up anew.
    const Ref<TryAgainDialog> dialog = _dialog;
    _endGameManager->Hide(); // with this state
    mode.ReloadGame();
    if (dialog != nullptr) dialog->Owner().Destroy();
}

void ShowTryAgainDialogEndGameState::OnEndGame() {
    _endGameManager->OnComplete();
}

DESCRIBE(ShowTryAgainDialogEndGameState) {
    Field<&Self::_dialogTemplate>();
    Field<&Self::_sfx>();
}

}
