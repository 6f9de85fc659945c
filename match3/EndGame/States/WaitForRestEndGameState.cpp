/*
 * Watches the board after the end of play and lets the result count only when it has been quiet
 * for a set time. Then it closes the settings menu to the player, settles the win or the loss with
 * progression, streaks and analytics, and branches to the fanfare or to the out-of-moves state.
 */
#include "match3/EndGame/States/WaitForRestEndGameState.h"

#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Character/AnimatedCharacterUI.h"
#include "match3/Character/CharacterUIController.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/EndGame/States/FanfareEndGameState.h"
#include "match3/EndGame/States/OutOfMovesEndGameState.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/Match3AnalyticsManager.h"

namespace Match3 {

void WaitForRestEndGameState::OnEnter() {
    _timeUntilStateProgression = _timeToStateProgression;
}

void WaitForRestEndGameState::OnStateUpdate() {
    if (!GameModeBase::Instance()->IsLoaded()) return; // the player has left
    if (!IsAtRest()) {
        // Any movement starts the wait afresh. With 0.5 seconds, a rest of 0.3 that a falling
        // piece breaks is followed by another full 0.5.
        _timeUntilStateProgression = _timeToStateProgression;
        return;
    }
    _timeUntilStateProgression -= float(Clock::StepSeconds());
    if (_timeUntilStateProgression <= 0) GoOn();
}

bool WaitForRestEndGameState::IsAtRest() {
    const FlyToUIParent* flights = FlyToUIParent::Instance();
    // A still board is not enough: a piece in flight to the goals can still complete one. Where
    // there is no parent for flights, nothing is awaited.
    return Board::Instance()->IsBoardAtRest(true) && (flights == nullptr || !flights->HasChildren());
}

void WaitForRestEndGameState::GoOn() {
    if (PieceCollectionManager* collection = PieceCollectionManager::Instance())
        collection->OnEndGameSequenceStart();
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu != nullptr) menu->SetAvailable(false);
    // ForceWin comes first, so a forced end is won whatever goals are open.
    if (_endGameManager->ForceWin || GameModeBase::Instance()->DidPlayerWin()) {
        OnGameWon();
        // The outcome is settled before the state changes, so the fanfare starts with spawn data
        // and counted coins in place.
        _stateMachine->SetState<FanfareEndGameState>();
    } else {
        OnGameLost();
        _stateMachine->SetState<OutOfMovesEndGameState>();
    }
}

void WaitForRestEndGameState::OnGameWon() {
    if (AnimatedCharacterUI* character = CharacterUIController::Character()) character->DoWin();
    // Has to come before GetExpectedCoins, which is asked about the moves that are to become
    // powerups.
    _endGameManager->SetUpSpawnData();
    // With what the moves that are left bring at least. The result adds the rest.
    GameModeMatch3::Instance()->CountWin(_endGameManager->GetExpectedCoins());
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->SendLevelAttempt(Match3AnalyticsManager::AttemptOutcomeType::WIN);
}

void WaitForRestEndGameState::OnGameLost() {
    // The streak is ended before the progression handler deals with the loss.
    WinStreakManager::SetStreaks(false);
    if (AnimatedCharacterUI* character = CharacterUIController::Character()) character->DoLose();
    ProgressionHandler::Instance()->HandleProgression();
}

DESCRIBE(WaitForRestEndGameState) {
    Field<&Self::_timeToStateProgression>();
}

}
