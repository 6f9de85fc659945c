/*
 * Runs one level from loading to reload or quit and answers what is left of its goals. AwakenMode
 * must come first, as loading reads the settings; LoadAndInitialize then takes goals and moves
 * from the level's config and builds the board, and OnMoveComplete counts the moves down. Progress
 * towards the goals is not kept here: GoalsManager holds it, and each question compares it anew
 * with the threshold. ReloadGame starts over from the config already loaded. The lookups of
 * templates in the settings stand here too.
 */
#include "match3/Levels/GameModeMatch3.h"

#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "match3/Board/AnimateBoard.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyingPieceUI.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Input/Match3HintManager.h"
#include "match3/Levels/BoostManager.h"
#include "match3/Levels/EndGameManager.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

// ---- settings

Obstacle* Match3GameSettings::GetObstacleTemplate(ObstacleType type) const {
    for (const ObstacleTemplateDescription& description : ObstacleTemplates) {
        // The first row of the type decides, even if its template is empty.
        if (description.ObstacleType == type) return description.Template;
    }
    Log::Error("There is no template for the obstacle " + std::string(NameOf(type)));
    return nullptr;
}

Consumable* Match3GameSettings::GetConsumableTemplate(Consumable::ConsumableType type) const {
    for (Consumable* consumable : Consumables) {
        // Entries may be empty. The template itself is asked for its type, so there is no separate
        // key to keep in step.
        if (consumable != nullptr && consumable->GetConsumableType() == type) return consumable;
    }
    Log::Error("There is no template for the consumable " + std::string(NameOf(type)));
    return nullptr;
}

// ---- the level's life

void GameModeMatch3::AwakenMode() {
    _gameSettings = GameModeSettings::GetSettings<Match3GameSettings>(GAME_MODE);
}

int GameModeMatch3::ChooseLevelIndex() const {
    const int custom = GameModeRuntimeManager::Instance().CustomLevelIndex;
    // A custom level goes before the player's own: 7 loads level 7 wherever he stands, while 0 and
    // below mean none. Otherwise the sign of his level is dropped, so -12 loads 12. Without any
    // progression _levelIndex stays as it is.
    if (custom >= 1) return custom;
    return ProgressionHandler::Exists() ? std::abs(GetCurrentLevel(GAME_MODE)) : _levelIndex;
}

Routine GameModeMatch3::LoadAndInitialize() {
    _instance.Replace(*this);
    // The line above fills this class's own slot, this one the private slot of the base. Both come
    // before Board::Init, so code that runs during it can already find the mode.
    SetInstance();
    _levelIndex = ChooseLevelIndex();
    _config = LoadLevelConfig::LoadLevel<LevelConfigFile>(GAME_MODE, _levelIndex,
                                                          GameModeRuntimeManager::Instance().GameModeVariant);
    if (_config == nullptr) {
        Log::Error("There is no level " + std::to_string(_levelIndex));
        // Ends without raising _isLoaded, and before anything reads the null config.
        RequestQuitToMenu();
        co_return;
    }
    _hintSystemEnabled = GameSettings().HintSystemEnabled;
    Board::Instance()->Init(_config);
    _goals = _config->Goals;
    _movesRemaining = _config->TotalMoves;
    SendLevelStartAnalytics();
    if (AnimateBoard* show = AnimateBoard::Instance()) show->InitialShowBoard();
    Board::Instance()->GetBoardView().InitialShowUI();
    // Raised only once board, goals and moves are in place.
    _isLoaded = true;
    co_await NextFrame();
}

Routine GameModeMatch3::ShutdownAndUnload() {
    // The co_return is what makes this a coroutine; without it no Routine would be returned.
    co_return;
}

void GameModeMatch3::StartMode() {
    // Needs the tiles of the board, which is why ReloadGame calls this only after Init.
    Board::Instance()->GetBoardView().SetTileBorders();
}

void GameModeMatch3::EndGame(bool) {
    // The flag is not read: won or lost, the way out is the same.
    RequestQuitToMenu();
}

void GameModeMatch3::ReloadGame() {
    _reloadCount++;
    // Down while the board is taken apart and rebuilt, so that IsLoaded does not vouch for half a
    // level.
    _isLoaded = false;
    // A reload is a fresh attempt, so resumes count from 0 again, while _reloadCount goes on.
    RetryCount = IAPRetryCount = 0;
    _goals = _config->Goals;
    _movesRemaining = _config->TotalMoves;
    _movesInProgress = 0;
    SendLevelRetryAnalytics();
    Board::Instance()->Clear();
    // After Clear, so that anything counted while the old board goes is wiped too, and before
    // Init, so that the new one starts from clean values.
    GoalsManager::Instance()->Reset();
    Board::Instance()->Init(_config);
    StartMode();
    if (AnimateBoard* show = AnimateBoard::Instance()) show->Redo();
    _isLoaded = true;
}

void GameModeMatch3::ResumeGame(bool isCarousel) {
    RetryCount++;
    // The bool adds 0 or 1: one plain resume and one from the carousel make RetryCount 2 and
    // IAPRetryCount 1.
    IAPRetryCount += isCarousel;
    PieceCollectionManager::Instance()->OnResumeGame();
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) {
        input->OnResumeGame();
        input->OnMasterUnpauseGame();
    }
}

void GameModeMatch3::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType) {
    // Counted first, so the boosts, the streak bonus and the collection below already meet the
    // lower number.
    _movesRemaining--;
    if (BoostManager* boosts = BoostManager::Instance()) boosts->DoDelayedBoosts();
    if (WinStreakManager* streak = WinStreakManager::Instance()) streak->DoDelayedStreakBonus();
    PieceCollectionManager::Instance()->OnMoveComplete(movedPiece, swappedPiece, swappedPieceType);
}

// ---- goals

int GameModeMatch3::Remaining(const LevelGoal& goal) {
    // Falls below 0 when more was gathered than asked: a threshold of 10 with 12 gathered gives
    // -2. Callers therefore test for > 0 or < 1 and not for equality with 0.
    return goal.Threshold() - GoalsManager::Instance()->GetCurrentVal(goal._goalType, goal.ColorPieceType());
}

bool GameModeMatch3::IsInfinitePlayLevel() const {
    // A single COIN goal is enough to make the level endless, whatever other goals stand beside
    // it.
    return std::any_of(_goals.begin(), _goals.end(),
                       [](const LevelGoal& goal) { return goal._goalType == GoalType::COIN; });
}

bool GameModeMatch3::HasGoalsRemaining() const {
    return IsInfinitePlayLevel() || std::any_of(_goals.begin(), _goals.end(),
                                                [](const LevelGoal& goal) { return Remaining(goal) > 0; });
}

bool GameModeMatch3::HasGoalRemaining(GoalType type, PieceType color) {
    // Coins are wanted without end, so this holds even if the level lists no such goal.
    if (type == GoalType::COIN) return true;
    const LevelGoal *own = nullptr, *any = nullptr;
    for (const LevelGoal& goal : _goals) {
        if (goal._goalType != type) continue;
        if (goal.ColorPieceType() == color) own = &goal;
        // A goal with a disco type as its colour stands for every colour.
        if (IsDiscoType(goal.ColorPieceType())) any = &goal;
    }
    // The goal of the very colour goes first, even when it is done. With red finished and 3 left
    // of the goal for every colour, red gets false and blue true.
    const LevelGoal* goal = own != nullptr ? own : any;
    return goal != nullptr && Remaining(*goal) > 0;
}

std::vector<LevelGoal> GameModeMatch3::GetRemainingGoals() {
    std::vector<LevelGoal> goals;
    // An empty list can thus also mean an endless level, not a finished one; HasGoalsRemaining
    // tells them apart.
    if (IsInfinitePlayLevel()) return goals;
    std::copy_if(_goals.begin(), _goals.end(), std::back_inserter(goals),
                 [](const LevelGoal& goal) { return Remaining(goal) > 0; });
    return goals;
}

std::vector<LevelGoalWithStatus> GameModeMatch3::GetGoalsWithStatus() {
    std::vector<LevelGoalWithStatus> goals;
    // Lists all goals in the config's order, the finished ones and COIN included.
    for (const LevelGoal& goal : _goals) goals.push_back({goal, Remaining(goal) < 1});
    return goals;
}

bool GameModeMatch3::ContainsGoal(GoalType type, PieceType color) {
    return std::any_of(_goals.begin(), _goals.end(), [=](const LevelGoal& goal) {
        // Only the very colour counts here. Unlike in HasGoalRemaining, a goal for every colour
        // does not answer for a single one.
        return goal._goalType == type && goal.ColorPieceType() == color;
    });
}

LevelDifficulty GameModeMatch3::GetLevelDifficulty() {
    return _config->LevelDifficulty;
}
bool GameModeMatch3::LevelHasTutorial() {
    // A tutorial that has a name but does not trigger on start does not count.
    return !_config->TutorialGameInfo.Name.empty() && _config->TutorialGameInfo.TriggerOnStart;
}
PieceType GameModeMatch3::GetCoinColorType() const {
    // Can be asked before a config is there, and then answers NONE.
    return _config != nullptr ? _config->GetCoinColorType() : PieceType::NONE;
}

DESCRIBE(ObstacleTemplateDescription) {
    // The name is given as text apart from the member, so renaming the member alone leaves the
    // described name as it was.
    Field("ObstacleType", &Self::ObstacleType);
    Field("Template", &Self::Template);
}
DESCRIBE(GoalImage) {
    Field("_goalType", &Self::_goalType);
    Field("_coloredSprites", &Self::_coloredSprites);
}
DESCRIBE(Match3GameSettings) {
    Field("TileTemplate", &Self::TileTemplate);
    Field("PieceTemplate", &Self::PieceTemplate);
    Field("MaxBoardSize", &Self::MaxBoardSize);
    Field("ObstacleTemplates", &Self::ObstacleTemplates);
    Field("HorizontalRocketTemplate", &Self::HorizontalRocketTemplate);
    Field("VerticalRocketTemplate", &Self::VerticalRocketTemplate);
    Field("BombTemplate", &Self::BombTemplate);
    Field("DoubleBombTemplate", &Self::DoubleBombTemplate);
    Field("HelicopterTemplate", &Self::HelicopterTemplate);
    Field("DiscoBallTemplate", &Self::DiscoBallTemplate);
    Field("SuperDiscoBallTemplate", &Self::SuperDiscoBallTemplate);
    Field("DiscoBombTemplate", &Self::DiscoBombTemplate);
    Field("SuperDiscoBombTemplate", &Self::SuperDiscoBombTemplate);
    Field("RocketBombTemplate", &Self::RocketBombTemplate);
    Field("RotateHelicopter", &Self::RotateHelicopter);
    Field("CoinTemplate", &Self::CoinTemplate);
    Field("BalloonTemplate", &Self::BalloonTemplate);
    Field("BombRadius", &Self::BombRadius);
    Field("BigBombRadius", &Self::BigBombRadius);
    Field("HintSystemEnabled", &Self::HintSystemEnabled);
    Field("WaitForMatchesInPostGame", &Self::WaitForMatchesInPostGame);
    Field("TileLayer", &Self::TileLayer);
    Field("Consumables", &Self::Consumables);
    Field("FlyingPieceUITemplate", &Self::FlyingPieceUITemplate);
    Field("GoalImages", &Self::GoalImages);
    Field("SmokeParticlesTemplate", &Self::SmokeParticlesTemplate);
    Field("NormalMatchEffectTemplate", &Self::NormalMatchEffectTemplate);
    Field("PowerupMatchEffectTemplate", &Self::PowerupMatchEffectTemplate);
    Field("HelicopterExplosionEffectTemplate", &Self::HelicopterExplosionEffectTemplate);
    Field("HelicopterCrashEffectTemplate", &Self::HelicopterCrashEffectTemplate);
    Field("DiscoExplosionEffectTemplate", &Self::DiscoExplosionEffectTemplate);
    Field("PowerupGlowEffectTemplate", &Self::PowerupGlowEffectTemplate);
}
DESCRIBE(GameModeBase) {}
// No fields are described: the settings come from AwakenMode, and goals, moves and config from
// LoadAndInitialize.
DESCRIBE(GameModeMatch3) {}
DESCRIBE(EndGameManager) {}
DESCRIBE(BoostManager) {}
DESCRIBE(HandlePlayerClicks) {}

}
