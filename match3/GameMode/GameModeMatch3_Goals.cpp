/*
 * Decides when a level is won or over, and keeps count of moves and goals. OnFrame marks met goals
 * and runs the countdown to EndGame; OnLateFrame books the win, which sets _isWon and so lets that
 * countdown run even with moves left. Progress itself is read from GoalsManager through Remaining,
 * while _goals holds the thresholds and the Completed marks. A level with a COIN goal is the
 * exception throughout: its goals count as remaining to the end, yet DidPlayerWin says yes.
 */
#include "common/Events/EventManager.h"
#include "common/Items/PowerupManager.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Log.h"
#include "engine/Time/Clock.h"
#include "match3/Character/AnimatedCharacterUI.h"
#include "match3/Character/CharacterUIController.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/BoostManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- every frame

void GameModeMatch3::OnFrame() {
    if (!_isLoaded) {
        _timeToNextScene = _timeBeforeLeavingScene;
        return;
    }
    MarkGoals();
    CheckEnd();
}

// The win does not wait for the end game: the player may be gone by then.
void GameModeMatch3::OnLateFrame() {
    // A COIN level does not get past this test, since HasGoalsRemaining stays true for it. A level
    // with an empty _goals passes at once.
    if (_isLoaded && !_isWon && !HasGoalsRemaining()) CountWin(EndGameManager::GetStartCoins());
}

void GameModeMatch3::MarkGoals() {
    for (LevelGoal& goal : _goals) {
        // Completed makes each goal sound once. A goal held back is looked at again next frame,
        // and a COIN goal is not marked, as HasGoalRemaining says yes to it.
        if (goal.Completed || HasGoalRemaining(goal._goalType, goal.ColorPieceType()) ||
            IsGoalHeldBack(goal._goalType))
            continue;
        goal.Completed = true;
        // The goal just marked counts here too. When the last two are met in one frame, the first
        // plays the ordinary sound and the second the final one, if the dictionary has it.
        const bool isLast = std::all_of(_goals.begin(), _goals.end(),
                                        [](const LevelGoal& other) { return other.Completed; }) &&
                            SoundManager::Instance()->HasSound(SoundDictionary::LAST_GOAL_COMPLETED);
        SoundManager::TryPlay(isLast ? SoundDictionary::LAST_GOAL_COMPLETED
                                     : SoundDictionary::GOAL_COMPLETED);
    }
}

// What still falls and flies may take its time: the end game waits for it.
void GameModeMatch3::CheckEnd() {
    // Moves added during the countdown bring it back to full length, unless the level is won.
    if (_movesRemaining > 0 && !_isWon) {
        _timeToNextScene = _timeBeforeLeavingScene;
        return;
    }
    // Nobody leaves a won level before the bonus for his moves.
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu != nullptr && DidPlayerWin()) menu->SetAvailable(false);
    // Once the end game exists, the countdown stands still and EndGame is not called from here
    // again.
    if (EndGameManager::Instance() != nullptr) return;
    AnimatedCharacterUI* character = CharacterUIController::Character();
    // Equal only before the first subtraction below, so the character is told once per countdown
    // and not in each frame.
    if (_timeToNextScene == _timeBeforeLeavingScene && DidPlayerWin() && character != nullptr)
        character->DoIdle();
    _timeToNextScene -= float(Clock::StepSeconds());
    if (_timeToNextScene <= 0) EndGame(false);
}

// The coin stats are written before progression is handled, on each call. Only the first call
// finds _isWon false and books the streak, stars and first-try win; later ones just update the
// coins.
void GameModeMatch3::CountWin(int coins) {
    using Keys = Common::StatDescriptions;
    ProgressionHandler& player = *ProgressionHandler::Instance();
    EventManager& events = *EventManager::Instance();
    StatsCache& stats = InGameStats::Instance()->StatsCache();
    stats.Set(Keys::NUM_COINS, coins);
    stats.Set(Keys::COIN_CURRENCY_VARIANT, int(GetCoinColorType()));
    const bool isFirst = !std::exchange(_isWon, true);
    if (isFirst) {
        // Its lesson may still go on: the free one alone can win the level.
        if (PowerupManager* bar = PowerupManager::Instance()) bar->FinishDoUnlock();
        WinStreakManager::SetStreaks(true);
        stats.Set(StatDescriptions::COLLECTION_MULTIPLIER, events.WinStreakMultiplierActive());
        for (const auto stat : {EndGameManager::ProgressionKey, Keys::NUM_STARS, Keys::NUM_LIVES})
            stats.Set(stat, 1);
        stats.Set("CompleteLevels", 1);
        if (_reloadCount == 0) player.AddProfileStatValue(ProfileStatType::FIRST_TRY_WINS, 1);
        SendLevelCompleteAnalytics(); // while it is still the player's next level
    }
    events.SaveLastLevelEventProgress(NameOf(GetLevelDifficulty()));
    isFirst ? player.HandleProgression() : player.UpdateCoinMeta();
}

// ---- moves

void GameModeMatch3::OnInProgressMoveComplete() {
    // Of 2 moves with 2 in progress none is free; when one settles without being charged, 2 - 1
    // leaves one free and powerups come back.
    const bool seemedLast = !HasMovesRemaining();
    _movesInProgress--;
    if (seemedLast && HasMovesRemaining() && EndGameManager::Instance() == nullptr)
        PowerupManager::Toggle(true);
}

void GameModeMatch3::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType) {
    _movesRemaining--;
    PaidMoves::Use();
    // If this move still counts as in progress, 2 moves become 1 - 1 = 0 and powerups go off;
    // OnInProgressMoveComplete then finds 1 - 0 and switches them on again.
    if (!HasMovesRemaining()) PowerupManager::Toggle(false);
    if (BoostManager* boosts = BoostManager::Instance()) boosts->DoDelayedBoosts();
    if (WinStreakManager* streak = WinStreakManager::Instance()) streak->DoDelayedStreakBonus();
    CheckLowMoves();
    PieceCollectionManager::Instance()->OnMoveComplete(movedPiece, swappedPiece, swappedPieceType);
}

void GameModeMatch3::AddMovesRemaining(int moves) {
    // Must be read before the moves are added, or the count would no longer show that they had run
    // out.
    const bool wasLastMade = _movesRemaining <= 0 && EndGameManager::Instance() == nullptr;
    _movesRemaining += moves;
    if (wasLastMade) PowerupManager::Toggle(true);
    PaidMoves::Lend(moves);
    CheckLowMoves();
}

// Exactly so many: it is a moment, not a state.
void GameModeMatch3::CheckLowMoves() {
    // The difficulty is asked last because it needs a loaded _config.
    AnimatedCharacterUI* character = CharacterUIController::Character();
    if (character != nullptr && _movesRemaining == GameSettings().LowMovesValue &&
        GetLevelDifficulty() != LevelDifficulty::BONUS)
        character->DoLowMoves();
}

// Gives -1 when no config is loaded.
int GameModeMatch3::GetTotalMoves() const {
    if (_config != nullptr) return _config->TotalMoves;
    Log::Error("No match3 config file");
    return -1;
}

// ---- goals

int GameModeMatch3::Remaining(const LevelGoal& goal) {
    // Goes below zero when more is collected than asked: 10 wanted and 12 collected give -2.
    // Callers therefore test for > 0 or < 1, not for 0.
    return goal.Threshold() - GoalsManager::Instance()->GetCurrentVal(goal._goalType, goal.ColorPieceType());
}

bool GameModeMatch3::IsInfinitePlayLevel() const {
    return GetGoal(GoalType::COIN) != nullptr;
}

// Finds the first goal of the type, whatever its colour, or null. The pointer leads into _goals,
// so it does not outlive a change to that vector.
const LevelGoal* GameModeMatch3::GetGoal(GoalType type) const {
    const auto found = std::find_if(_goals.begin(), _goals.end(),
                                    [type](const LevelGoal& goal) { return goal._goalType == type; });
    return found != _goals.end() ? &*found : nullptr;
}

bool GameModeMatch3::HasGoalsRemaining() const {
    return IsInfinitePlayLevel() || std::any_of(_goals.begin(), _goals.end(),
                                                [](const LevelGoal& goal) { return Remaining(goal) > 0; });
}

// A goal of a disco type stands for any colour, but only where the colour has no goal of its own.
// With a red and a disco goal of one type, red is judged by the red goal alone, even when that is
// met, and blue by the disco one.
bool GameModeMatch3::HasGoalRemaining(GoalType type, PieceType color) {
    if (type == GoalType::COIN) return true;
    const LevelGoal *own = nullptr, *any = nullptr;
    for (const LevelGoal& goal : _goals) {
        if (goal._goalType != type) continue;
        if (goal.ColorPieceType() == color) own = &goal;
        if (IsDiscoType(goal.ColorPieceType())) any = &goal;
    }
    const LevelGoal* goal = own != nullptr ? own : any;
    return goal != nullptr && Remaining(*goal) > 0;
}

std::vector<LevelGoal> GameModeMatch3::GetRemainingGoals() {
    std::vector<LevelGoal> goals;
    // Empty for a COIN level, although HasGoalsRemaining says yes there.
    if (IsInfinitePlayLevel()) return goals;
    std::copy_if(_goals.begin(), _goals.end(), std::back_inserter(goals),
                 [](const LevelGoal& goal) { return Remaining(goal) > 0; });
    return goals;
}

std::vector<LevelGoalWithStatus> GameModeMatch3::GetGoalsWithStatus() {
    std::vector<LevelGoalWithStatus> goals;
    // The status comes from the count, not from the Completed mark, so a goal held back in
    // MarkGoals can already show as met here.
    for (const LevelGoal& goal : _goals) goals.push_back({goal, Remaining(goal) < 1, Remaining(goal)});
    return goals;
}

// Wants the exact colour; a disco goal does not stand in for others as it does in
// HasGoalRemaining.
bool GameModeMatch3::ContainsGoal(GoalType type, PieceType color) {
    return std::any_of(_goals.begin(), _goals.end(), [=](const LevelGoal& goal) {
        return goal._goalType == type && goal.ColorPieceType() == color;
    });
}

// ---- what the level is

LevelDifficulty GameModeMatch3::GetLevelDifficulty() {
    // Needs a loaded _config, as does LevelHasTutorial; HasBoard tells whether there is one.
    return _config->LevelDifficulty;
}
bool GameModeMatch3::LevelHasTutorial() {
    return !_config->TutorialGameInfo.Name.empty() && _config->TutorialGameInfo.TriggerOnStart;
}
PieceType GameModeMatch3::GetCoinColorType() const {
    return _config != nullptr ? _config->GetCoinColorType() : PieceType::NONE;
}

}
