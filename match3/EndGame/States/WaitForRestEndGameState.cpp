#include "match3/EndGame/States/WaitForRestEndGameState.h"

#include "common/Events/EventManager.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Progression/InGameStats.h"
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
#include "match3/GameMode/StatDescriptions.h"

namespace Match3 {

void WaitForRestEndGameState::OnEnter() {
    _timeUntilStateProgression = _timeToStateProgression;
}

void WaitForRestEndGameState::OnStateUpdate() {
    if (!GameModeBase::Instance()->IsLoaded()) return; // the player has left
    if (!IsAtRest()) {
        _timeUntilStateProgression = _timeToStateProgression;
        return;
    }
    _timeUntilStateProgression -= float(Clock::StepSeconds());
    if (_timeUntilStateProgression <= 0) GoOn();
}

bool WaitForRestEndGameState::IsAtRest() {
    const FlyToUIParent* flights = FlyToUIParent::Instance();
    return Board::Instance()->IsBoardAtRest(true) && (flights == nullptr || !flights->HasChildren());
}

void WaitForRestEndGameState::GoOn() {
    if (PieceCollectionManager* collection = PieceCollectionManager::Instance())
        collection->OnEndGameSequenceStart();
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu != nullptr) menu->SetAvailable(false);
    if (_endGameManager->ForceWin || GameModeBase::Instance()->DidPlayerWin()) {
        OnGameWon();
        _stateMachine->SetState<FanfareEndGameState>();
    } else {
        OnGameLost();
        _stateMachine->SetState<OutOfMovesEndGameState>();
    }
}

void WaitForRestEndGameState::OnExit() {
    ProgressionHandler::Instance()->HandleProgression();
}

// Answers whether what the player collected counts more than once.
static bool RecordStreaks(bool didWin) {
    WinStreakManager* streak = WinStreakManager::Instance();
    if (streak != nullptr) {
        streak->SetWinStreak(didWin);
        streak->SetLossStreak(didWin);
    }
    return streak != nullptr && streak->MultiplierActive();
}

void WaitForRestEndGameState::OnGameWon() {
    if (AnimatedCharacterUI* character = CharacterUIController::Character()) character->DoWin();
    const bool multiplies = RecordStreaks(true);
    _endGameManager->SetUpSpawnData();
    using Common::StatDescriptions;
    StatsCache& stats = InGameStats::Instance()->StatsCache();
    stats.Set(Match3::StatDescriptions::COLLECTION_MULTIPLIER, multiplies);
    stats.Set(_endGameManager->ProgressionKey, 1);
    // What the level brings at least is paid with the win, the rest with its result.
    stats.Set(StatDescriptions::NUM_COINS, _endGameManager->GetExpectedCoins());
    stats.Set(StatDescriptions::COIN_CURRENCY_VARIANT, int(GameModeMatch3::Instance()->GetCoinColorType()));
    stats.Set(StatDescriptions::NUM_STARS, 1);
    stats.Set(StatDescriptions::NUM_LIVES, 1);
    stats.Increment("CompleteLevels", 1);
    GameModeBase& mode = *GameModeBase::Instance();
    EventManager::Instance()->SaveLastLevelEventProgress(NameOf(mode.GetLevelDifficulty()));
    if (GameModeMatch3::Instance()->ReloadCount() == 0)
        ProgressionHandler::Instance()->AddProfileStatValue(ProfileStatType::FIRST_TRY_WINS, 1);
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->SendLevelAttempt(Match3AnalyticsManager::AttemptOutcomeType::WIN);
    mode.SendLevelCompleteAnalytics();
}

void WaitForRestEndGameState::OnGameLost() {
    RecordStreaks(false);
    if (AnimatedCharacterUI* character = CharacterUIController::Character()) character->DoLose();
}

DESCRIBE(WaitForRestEndGameState) {
    Field<&Self::_timeToStateProgression>();
}

}
