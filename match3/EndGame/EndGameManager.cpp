/*
 * Manages what follows the last move of a won level: powerups for the moves left, the coins they
 * bring and the way to the final dialog. The stages are states of a state machine, which this
 * class asks where things stand. SetUpSpawnData plans the powerups and GetSpawnData deals them out
 * one by one. Coins are kept as a goal in GoalsManager, and SkipFanfare pays all that is
 * outstanding before it jumps to the last state.
 */
#include "match3/EndGame/EndGameManager.h"

#include "common/Events/EventManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/States/StateMachine.h"
#include "engine/Animation/Animator.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Localisation/LocalisedText.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToGoalUI.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/GoalFlyers.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Dialogs/LevelCanvas.h"
#include "match3/EndGame/EndGamePowerupSpawn.h"
#include "match3/EndGame/States/ExplodePowerupsEndGameState.h"
#include "match3/EndGame/States/ShowLevelCompleteEndGameState.h"
#include "match3/EndGame/States/SpawnPowerupsEndGameState.h"
#include "match3/EndGame/States/WaitForRestEndGameState.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void EndGameManager::OnCreated() {
    _instance.Replace(*this);
    HideDarkenScreen();
    // The function may be called after this object has gone, so it holds a Ref and tests it first.
    App::EndAfter([self = Ref(this)] { return self != nullptr && self->FinishWin(); });
}

void EndGameManager::OnStarted() {
    if (_overlayCanvas != nullptr) LevelCanvas::ShowInLevel(*_overlayCanvas);
}

void EndGameManager::OnComplete() {
    // A copy is called, so the callback may replace the stored one or end this object.
    if (const auto callback = _callback) callback();
}

void EndGameManager::Hide() {
    Owner().Destroy();
}

void EndGameManager::ShowDarkenScreen(bool isAfterBanner) {
    // An overlay that is already up is left alone, so a second call does not restart its
    // animation.
    if (_darkOverlay == nullptr || _darkOverlay->ActiveSelf()) return;
    _darkOverlay->SetActive(true);
    Animator* animator = _darkOverlay->GetComponent<Animator>();
    if (animator != nullptr && isAfterBanner) animator->Play("AfterBanner");
}
void EndGameManager::HideDarkenScreen() {
    if (_darkOverlay != nullptr) _darkOverlay->SetActive(false);
}

// Decided means that the machine has moved past waiting for the board to rest. With no state yet,
// nothing is decided.
bool EndGameManager::IsDecided() const {
    State* state = _stateMachine->CurrentState();
    return state != nullptr && As<WaitForRestEndGameState>(state) == nullptr;
}

// Progress counts while the board comes to rest and while powerups are made, but not in the later
// stages, such as the explosions.
bool EndGameManager::ShouldCountEventProgress() const {
    State* state = _stateMachine->CurrentState();
    return As<WaitForRestEndGameState>(state) != nullptr || As<SpawnPowerupsEndGameState>(state) != nullptr;
}

void EndGameManager::OnTileExploded(Tile& tile) {
    // In any other state the explosion is of no interest here and is dropped.
    if (auto* state = As<ExplodePowerupsEndGameState>(_stateMachine->CurrentState()))
        state->OnTileExploded(tile);
}

// ---- powerups for the moves that are left

void EndGameManager::SetUpSpawnData() {
    _powerupSpawnDatas.clear();
    const std::vector<PieceType> overrides = GetEventPowerups();
    // A negative number of moves is treated as none.
    const int moves = std::max(0, GameModeBase::Instance()->GetMovesRemaining());
    // The plan follows the tiles returned, so fewer tiles than moves would give fewer powerups.
    for (Tile* tile : Board::Instance()->GetRandomTilesWithBasicPiece(moves)) {
        SetPowerupSpawnType(overrides);
        _powerupSpawnDatas.push_back({tile, _currSpawnPowerupType});
        // Read now, while the basic piece is still on the tile. Its type is what gets the credit
        // below.
        const PieceType replaced = tile->GetPiece()->GetPieceType();
        if (PieceCollectionManager* collection = PieceCollectionManager::Instance()) {
            collection->NotifyPieceReplacedByPowerupEvent(
                PieceCollectionManager::GetEventGoalType_Goal(replaced), 5,
                PieceCollectionManager::GetEventGoalType_Powerup(_currSpawnPowerupType), 1);
        }
        // Each planned powerup counts in the statistics as five matched pieces of the replaced
        // type and one powerup created. They are counted at planning, so skipping the rest loses
        // none of them.
        InGameStats::Count(StatDescriptions::GetPieceMatchedStat(replaced), 5);
        InGameStats::Count(StatDescriptions::GetPowerupCreatedStat(_currSpawnPowerupType), 1);
    }
    // The types were chosen in turn along the list; shuffling whole entries mixes the order but
    // keeps each tile with its type.
    Random::Shuffle(_powerupSpawnDatas);
}

std::optional<EndGameManager::SpawnData> EndGameManager::GetSpawnData() {
    if (_powerupSpawnDatas.empty()) return std::nullopt;
    const SpawnData next = _powerupSpawnDatas.front();
    // A plan handed out leaves the list, so GetCoinsOfPowerups no longer counts it as planned. An
    // empty result tells the caller that all are dealt out.
    _powerupSpawnDatas.erase(_powerupSpawnDatas.begin());
    return next;
}

// What a running event has the player collect, he gets.
std::vector<PieceType> EndGameManager::GetEventPowerups() {
    std::vector<PieceType> types;
    const auto add = [&](Match3EventGoalTypes goal, std::initializer_list<PieceType> powerups) {
        if (EventManager::Instance()->IsGoalTypeInRunningCollectionEvent(goal))
            types.insert(types.end(), powerups);
    };
    add(Match3EventGoalTypes::HelicoptersMade, {PieceType::HELICOPTER});
    // Rockets add two entries. If all three events run, the list has four, and a random pick gives
    // a rocket half the time and a helicopter or a bomb a quarter each.
    add(Match3EventGoalTypes::RocketsMade, {PieceType::ROCKET_HORIZONTAL, PieceType::ROCKET_VERTICAL});
    add(Match3EventGoalTypes::BombsMade, {PieceType::BOMB});
    return types;
}

// Else bombs and rockets take turns.
void EndGameManager::SetPowerupSpawnType(const std::vector<PieceType>& overrideTypes) {
    if (!overrideTypes.empty()) {
        _currSpawnPowerupType = overrideTypes[size_t(Random::Range(0, int(overrideTypes.size())))];
        return;
    }
    const bool wasRocket = _currSpawnPowerupType == PieceType::ROCKET_HORIZONTAL ||
                           _currSpawnPowerupType == PieceType::ROCKET_VERTICAL;
    const bool wasBomb = _currSpawnPowerupType == PieceType::BOMB;
    // A rocket is followed by a bomb and a bomb by a rocket. Only when the last type was neither
    // does chance decide, so a first bomb leads to bomb, rocket, bomb.
    const bool isBomb = wasRocket || (!wasBomb && Random::Range(0, 2) == 0);
    _currSpawnPowerupType = isBomb ? PieceType::BOMB : Piece::GetRandomRocket();
}

// ---- coins

static const Match3GameSettings* FindSettings() {
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(GameModeMatch3::GAME_MODE);
    if (settings == nullptr) Log::Error("Missing game settings");
    return settings;
}

// Adding, reading and showing coins must all use this same type, or the display would follow a
// different goal from the one that is paid.
static PieceType CoinColor() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr ? mode->GetCoinColorType() : PieceType::NONE;
}

void EndGameManager::SetUpCoinsGoal() {
    // Only the first call acts, so the starting coins are paid once even though SkipFanfare calls
    // this again.
    if (std::exchange(setUpCoinsGoal, true)) return;
    // Paid before the display is looked for, so the player gets them without one too.
    AddCoins(GetStartCoins());
    LevelGoalsUI* display = LevelGoalsUI::Instance();
    if (display == nullptr) return;
    LevelGoal coins;
    coins._goalType = GoalType::COIN;
    coins._colorPieceType = NameOf(CoinColor());
    display->Clear();
    display->Init({coins}, true);
    display->SetText(LocalisedText("EndGame", "reward").Text());
}

int EndGameManager::GetStartCoins() {
    const Match3GameSettings* settings = FindSettings();
    if (settings == nullptr) return 0;
    const LevelDifficulty difficulty = GameModeBase::Instance()->GetLevelDifficulty();
    for (const LevelDifficultyValuePair& pair : settings->LevelDifficultyCoinRewards) {
        if (pair.LevelDifficulty == difficulty) return pair.Value;
    }
    // Every difficulty is expected in the list. A gap is logged and pays nothing.
    Log::Error("Unknown difficulty: " + std::string(NameOf(difficulty)));
    return 0;
}

int EndGameManager::GetPowerupCoinValue(PieceType type) {
    const Match3GameSettings* settings = FindSettings();
    if (settings == nullptr) return 0;
    for (const PieceTypeValuePair& pair : settings->EndGameBurstCoinRewards) {
        if (pair.PieceType == type) return pair.Value;
    }
    // A type that is not listed is simply worth nothing, without an error.
    return 0;
}

int EndGameManager::GetCoins() const {
    return GoalsManager::Instance()->GetCurrentVal(GoalType::COIN, CoinColor());
}

void EndGameManager::AddCoins(int amount) {
    GoalsManager::Instance()->Increment(GoalType::COIN, CoinColor(), amount);
}

// The starting coins are added only until SetUpCoinsGoal has put them into the count. With 12
// counted, 20 to start and 15 in powerups it gives 47 before that; afterwards the count is 32 and
// the sum is still 47.
int EndGameManager::GetExpectedCoins() const {
    return GetCoins() + (setUpCoinsGoal ? 0 : GetStartCoins()) + GetCoinsOfPowerups();
}

std::vector<EndGamePowerupSpawn*> EndGameManager::GetFlyingPowerups() const {
    if (_spawnedPowerupParent == nullptr) return {};
    return _spawnedPowerupParent->GetComponentsInChildren<EndGamePowerupSpawn>();
}

// Adds up powerups in three places: on the board, in flight and still planned. A flight counts
// only while it is running.
int EndGameManager::GetCoinsOfPowerups() const {
    int total = 0;
    for (const Piece* powerup : GetAllPowerupsOnBoard())
        total += GetPowerupCoinValue(powerup->GetPieceType());
    for (const EndGamePowerupSpawn* spawn : GetFlyingPowerups()) {
        if (spawn->IsRunning()) total += GetPowerupCoinValue(spawn->SpawnData.PowerupType);
    }
    for (const SpawnData& planned : _powerupSpawnDatas) total += GetPowerupCoinValue(planned.PowerupType);
    return total;
}

void EndGameManager::CollectFlyingCoins() {
    // Coins that the explosions still owe are fetched from the state, whether or not it is the
    // current one.
    if (auto* explode = _stateMachine->GetState<ExplodePowerupsEndGameState>())
        AddCoins(explode->TakePendingCoins());
    FlyToUIParent* flights = FlyToUIParent::Instance();
    if (flights == nullptr) return;
    for (FlyToGoalUI* flyer : flights->GetFlyers()) {
        // The total is fixed before the flyer arrives, and only the difference is added. With 10
        // coins, a flying coin makes 11 expected: if its arrival counts it, 0 is added, otherwise
        // 1.
        const int expected = GetCoins() + (flyer->GetComponent<FlyingCoin>() != nullptr);
        flyer->Arrive();
        AddCoins(expected - GetCoins()); // one that has not set off yet does not know that it is a coin
    }
}

// ---- enough of it

void EndGameManager::SkipFanfare() {
    DoSkip = true;
    // The starting coins come first, in case the skip happens before they were paid.
    SetUpCoinsGoal();
    ZeroOutMoves();
    // Must come before the plans are cleared and the flights destroyed, since both are part of
    // this sum.
    AddCoins(GetCoinsOfPowerups());
    _powerupSpawnDatas.clear();
    for (EndGamePowerupSpawn* spawn : GetFlyingPowerups()) spawn->Owner().Destroy();
    CollectFlyingCoins();
    // Last, so the final state begins with the full number of coins.
    _stateMachine->SetState<ShowLevelCompleteEndGameState>();
}

// A win in the middle of its explosions is cut short and paid in full. Otherwise the answer is
// true only while the level is undecided but its goals are met.
bool EndGameManager::FinishWin() {
    if (As<ExplodePowerupsEndGameState>(_stateMachine->CurrentState()) != nullptr) {
        SkipFanfare();
        return true;
    }
    return !IsDecided() && GameModeBase::Instance()->DidPlayerWin();
}

void EndGameManager::ZeroOutMoves() {
    // Each move is used up through the mode's own OnMove. The loop relies on that call lowering
    // the number, or it would not end.
    GameModeBase* mode = GameModeBase::Instance();
    while (mode->GetMovesRemaining() > 0) mode->OnMove();
}

// From above, row by row; without those whose coins are on their way.
std::vector<Piece*> EndGameManager::GetAllPowerupsOnBoard() const {
    const auto* explode = _stateMachine->GetState<ExplodePowerupsEndGameState>();
    const Board& board = *Board::Instance();
    std::vector<Piece*> powerups;
    // The highest row has the index Height() - 1, so counting down goes from top to bottom.
    for (int y = board.Height() - 1; y >= 0; y--) {
        for (const Tile* tile : board.GetRowOfTiles(y)) {
            Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
            // A piece is taken only at the tile that it names as its own, so one found on several
            // tiles is listed once.
            if (piece == nullptr || !piece->IsPowerup() || piece->GetTile() != tile) continue;
            // Powerups already paid for are left out, or SkipFanfare would pay them again.
            if (explode == nullptr || !explode->HasPaidFor(*piece)) powerups.push_back(piece);
        }
    }
    return powerups;
}

DESCRIBE(EndGameManager) {
    Field<&Self::_stateMachine>();
    Field<&Self::_spawnedPowerupParent>();
    Field<&Self::_darkOverlay>();
    Field<&Self::_overlayCanvas>();
}

}
