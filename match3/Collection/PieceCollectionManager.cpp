/*
 * Passes the news of removed pieces on to the goals, the live events and the obstacles that
 * collect pieces. NofityMatch has the goal counted either directly or by a flyer on landing, then
 * updates the event statistics and offers the piece to one collecting spawner. Pieces replaced by
 * a powerup come through two calls, one for flyer and collectors and one for the event numbers.
 * The event methods share UpdateEventStats and ShowDingDong, which each decide for themselves
 * whether a type counts.
 */
#include "match3/Collection/PieceCollectionManager.h"

#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Progression/InGameStats.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "match3/Collection/FlyingPieceUI.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Pieces/ObstaclePieceGoalTracker.h"

namespace Match3 {

namespace {

// The flyers of these count them when they land.
bool DoIncrementGoal(PieceType type) {
    switch (type) {
    case PieceType::COIN:
    case PieceType::DUCK:
    case PieceType::BIGDUCK:
    case PieceType::FROG:
    case PieceType::POLARBEAR:
        return false;
    default:
        return true;
    }
}

}

void PieceCollectionManager::OnCreated() {
    // False means that another instance holds the slot and this one is being destroyed.
    if (_instance.TakeOrDestroy(*this)) return;
    Log::Warning("Instance of PieceCollectionManager already exists. Destroying extra instance.");
}

void PieceCollectionManager::NofityMatch(const PieceInfo& pieceInfo, Tile& spawnTile, Vector3 position) {
    const PieceType type = pieceInfo.PieceType;
    // The active number drops as soon as the piece goes, even where a flyer counts the goal only
    // later.
    if (IsObstaclePiece(type)) ObstaclePieceGoalTracker::Instance()->IncrementNumActive(type, -1);
    if (DoIncrementGoal(type)) {
        // The two branches exclude each other because a flyer counts 1 itself when it lands; doing
        // both would count the piece twice. The check also makes sure that the spawner is set.
        if (DoSpawnFlyingPieceUI(type)) {
            _flyingPieceUISpawner->NotifyMatch(type, spawnTile);
        } else {
            GoalsManager::Instance()->Increment(GoalsManager::GetPieceGoal(type), pieceInfo.ColorType, 1);
        }
    }
    const Match3EventGoalTypes event = GetEventGoalType_Goal(type);
    UpdateEventStats(event, 1);
    // A powerup already maps to None above, so its removal adds nothing to the statistics either.
    // Events count powerups when they are made, in NotifyPowerupFormed.
    if (!IsPowerup(type)) ShowDingDong(event, 1, position);
    NotifyCollectors(type, spawnTile);
}

// Leaves the event statistics alone: those of replaced pieces come as whole amounts through
// NotifyPieceReplacedByPowerupEvent.
void PieceCollectionManager::NotifyPieceReplacedByPowerup(PieceType type, Tile& spawnTile) {
    if (DoIncrementGoal(type) && DoSpawnFlyingPieceUI(type))
        _flyingPieceUISpawner->NotifyMatch(type, spawnTile);
    NotifyCollectors(type, spawnTile);
}

bool PieceCollectionManager::DoSpawnFlyingPieceUI(PieceType type) const {
    GameModeBase* mode = GameModeBase::Instance();
    // The order matters, since && stops at the first false and the later terms dereference mode.
    // The last term ends the flights once the goal has nothing remaining.
    return _flyingPieceUISpawner != nullptr && mode != nullptr &&
           mode->GameSettings().FlyingPieceUITemplate != nullptr && IsFlyingGoalPiece(type) &&
           mode->HasGoalRemaining(GoalsManager::GetPieceGoal(type), PieceType::NONE);
}

// Of several that want the piece, chance picks one.
void PieceCollectionManager::NotifyCollectors(PieceType type, Tile& spawnTile) {
    std::vector<IFlyingPieceSpawner*> wanting;
    for (IFlyingPieceSpawner* spawner : _obstacleFlyingPieceSpawners) {
        if (spawner != nullptr && spawner->CanMatch(type)) wanting.push_back(spawner);
    }
    // Without this return, front() would be called on an empty list, which is undefined.
    if (wanting.empty()) return;
    // Only this local list is shuffled; the spawners keep their own order.
    Random::Shuffle(wanting);
    wanting.front()->NotifyMatch(type, spawnTile);
}

void PieceCollectionManager::AddCollectObstacle(ObstacleType type, PieceCollectObstacle& obstacle,
                                                int index) {
    for (IFlyingPieceSpawner* spawner : _obstacleFlyingPieceSpawners) {
        // The first spawner of the type takes the obstacle and ends the search. Where none has the
        // type, the obstacle is registered nowhere and the caller isn't told.
        if (spawner != nullptr && spawner->ObstacleType() == type)
            return spawner->AddOrderedObstacle(obstacle, index);
    }
}

std::optional<int> PieceCollectionManager::GetCollectablesStartingTotal(PieceType color) const {
    return SumOf(&IFlyingPieceSpawner::GetCollectableStartingTotal, color);
}
std::optional<int> PieceCollectionManager::GetCollectableTotalRemaining(PieceType color) const {
    return SumOf(&IFlyingPieceSpawner::GetCollectableTotalRemaining, color);
}

// Keeps "nobody collects this colour" apart from "nothing left". Answers of 3, none and 2 give 5,
// a single answer of 0 gives 0, and no answer at all gives nullopt.
std::optional<int> PieceCollectionManager::SumOf(std::optional<int> (IFlyingPieceSpawner::*ask)(PieceType),
                                                 PieceType color) const {
    std::optional<int> total;
    for (IFlyingPieceSpawner* spawner : _obstacleFlyingPieceSpawners) {
        const std::optional<int> wanted = spawner != nullptr ? (spawner->*ask)(color) : std::nullopt;
        if (wanted) total = total.value_or(0) + *wanted;
    }
    return total;
}

void PieceCollectionManager::Reset() {
    for (IFlyingPieceSpawner* spawner : _obstacleFlyingPieceSpawners) spawner->Reset();
    if (_flyingPieceUISpawner != nullptr) _flyingPieceUISpawner->Reset();
}

void PieceCollectionManager::OnEndGameSequenceStart() {
    // Only the flights to the goals are told; the obstacles' spawners hear nothing from here.
    if (_flyingPieceUISpawner != nullptr) _flyingPieceUISpawner->OnEndGameSequenceStart();
}

void PieceCollectionManager::OnResumeGame() {
    if (_flyingPieceUISpawner != nullptr) _flyingPieceUISpawner->OnResumeGame();
}

// ---- live events

void PieceCollectionManager::NotifyObstacleMatched(Match3EventGoalTypes event, Vector3 position) {
    // The statistics and the notice have separate conditions, so one can happen without the other.
    UpdateEventStats(event, 1);
    ShowDingDong(event, 1, position);
}

void PieceCollectionManager::NotifyPowerupFormed(PieceType powerupType, int amount) {
    // No position is passed, so there is no notice on the board as there is for a combo.
    UpdateEventStats(GetEventGoalType_Powerup(powerupType), amount);
}

void PieceCollectionManager::NotifyComboFormed(Vector3 position) {
    UpdateEventStats(Match3EventGoalTypes::CombosMade, 1);
    ShowDingDong(Match3EventGoalTypes::CombosMade, 1, position);
}

void PieceCollectionManager::NotifyPieceReplacedByPowerupEvent(Match3EventGoalTypes replacedGemType,
                                                               int replacedGemAmount,
                                                               Match3EventGoalTypes powerupType,
                                                               int powerupAmount) {
    // The two amounts are judged separately, and a caller can pass None or Unknown for a part that
    // should not count.
    UpdateEventStats(replacedGemType, replacedGemAmount);
    UpdateEventStats(powerupType, powerupAmount);
}

void PieceCollectionManager::UpdateEventStats(Match3EventGoalTypes type, int amount) {
    // Relies on the order of the enum: Unknown is 0 and None is 1, so this drops both, while
    // RedGems at 2 goes on. A new type must be added after None or it will never count.
    if (type <= Match3EventGoalTypes::None ||
        !EventManager::Instance()->IsGoalTypeInRunningCollectionEvent(type))
        return;
    // The enumerator's name is the key, so renaming one changes where its numbers are kept.
    InGameStats::Instance()->StatsCache().Increment(NameOf(type), amount);
}

void PieceCollectionManager::ShowDingDong(Match3EventGoalTypes type, int amount, Vector3 position) {
    const EndGameManager* endGame = EndGameManager::Instance();
    // With no EndGameManager the notice is allowed; where there is one, it decides.
    if (type <= Match3EventGoalTypes::None || (endGame != nullptr && !endGame->ShouldCountEventProgress()))
        return;
    if (const EventDingDongFactory* notices = EventDingDongFactory::Instance())
        notices->CreateDingDong(type, amount, position);
}

Match3EventGoalTypes PieceCollectionManager::GetEventGoalType_Goal(PieceType type) {
    using enum Match3EventGoalTypes;
    // Has to stand before the switch, whose default would answer Unknown for these.
    // UpdateEventStats and ShowDingDong drop both answers alike.
    if (type == PieceType::NONE || type == PieceType::COIN || IsPowerup(type)) return None;
    switch (type) {
    case PieceType::BLUE:
        return BlueGems;
    case PieceType::GREEN:
        return GreenGems;
    case PieceType::YELLOW:
        return YellowGems;
    case PieceType::RED:
        return RedGems;
    case PieceType::PURPLE:
        return PurpleGems;
    case PieceType::BALLOON:
        return Balloons;
    case PieceType::DUCK:
        return Ducks;
    case PieceType::BIGDUCK:
        return BigDucks;
    case PieceType::VASE:
        return Vases;
    case PieceType::PIGGYBANK:
        return PiggyBanks;
    case PieceType::OYSTER:
        return Oysters;
    default:
        return Unknown;
    }
}

Match3EventGoalTypes PieceCollectionManager::GetEventGoalType_Powerup(PieceType type) {
    switch (type) {
    // Both directions share one number: a vertical and a horizontal rocket together make 2
    // RocketsMade. The two disco types below are joined in the same way.
    case PieceType::ROCKET_VERTICAL:
    case PieceType::ROCKET_HORIZONTAL:
        return Match3EventGoalTypes::RocketsMade;
    case PieceType::BOMB:
        return Match3EventGoalTypes::BombsMade;
    case PieceType::HELICOPTER:
        return Match3EventGoalTypes::HelicoptersMade;
    case PieceType::DISCO:
    case PieceType::SUPER_DISCO:
        return Match3EventGoalTypes::DiscoBallsMade;
    default:
        return Match3EventGoalTypes::Unknown;
    }
}

DESCRIBE(PieceCollectionManager) {
    Field<&Self::_obstacleFlyingPieceSpawners>();
    Field<&Self::_flyingPieceUISpawner>();
}

}
