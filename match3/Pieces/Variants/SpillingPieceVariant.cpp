/*
 * Spreads obstacles over the neighbouring tiles when a pot breaks. The base class counts the hits;
 * once it reports the break, OnMatched walks over the board and hands each adjacent tile to
 * SpillOn, where the subclass decides what grows there. Honey is created as a new obstacle and
 * entered in the goals, while the plant leaves the work to GrassObstacle. Hits before the last
 * spill nothing.
 */
#include "match3/Pieces/Variants/SpillingPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/Layers/GrassObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

bool SpillingPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (!MultiHitPieceVariant::OnMatched(numHits, source, match)) return false;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // Holes are sorted out here, so SpillOn need not test for them.
        if (!tile->IsMissingTile() && IsAdjacent(tile->BoardPos())) SpillOn(*tile);
    }
    return true;
}

// ---- honey

void HoneyPotPieceVariant::OnCreated() {
    SpillingPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::HONEY_POT_HIT;
    _matchSoundKey = SoundDictionary::HONEY_POT_MATCH;
}

void HoneyPotPieceVariant::SpillOn(const Tile& tile) {
    // One blocking obstacle is enough to keep honey off; a tile without obstacles passes, since
    // any_of is false on an empty list.
    if (std::ranges::any_of(tile.GetObstacles(),
                            [](const Obstacle* obstacle) { return obstacle->BlocksHoneySpawning(); }))
        return;
    const Vector2Int pos = tile.BoardPos();
    Obstacle* honey = ObstacleFactory::Instance()->CreateObstacle(ObstacleType::HONEY,
                                                                  Match3::PieceType::NONE, pos.x, pos.y);
    if (honey == nullptr)
        return Log::Error(Format("Could not create HONEY at Tile_({0}, {1})", pos.x, pos.y));
    // Comes after the null check, because the goal needs the colour type of the new honey and must
    // not change for honey that was never made.
    GoalsManager::Instance()->Increment(GoalType::HONEY, honey->GetColorType(), -1);
    honey->SpawnIn();
}

VariantExplodeAnimationSystem* HoneyPotPieceVariant::GetVariantExplodeAnimationSystem() {
    const SceneObject* blueprint = GameModeBase::Instance()->GameSettings().HoneyPotAnimationSystemTemplate;
    // No template means no animation; the null goes on to the caller.
    if (blueprint == nullptr) return nullptr;
    return Instantiate(*blueprint, CopyOptions{.position = Owner().Position()})
        ->GetComponent<VariantExplodeAnimationSystem>();
}

void HoneyPotExplodeAnimationSystem::OnCreated() {
    // The object removes itself at its explode event, so whoever asked for the animation need not
    // destroy it.
    AddListenerToExplode([this] { Owner().Destroy(); });
}

void HoneyPotExplodeAnimationSystem::PlaySound() {
    SoundManager::TryPlayRestart(SoundDictionary::HONEY_POT_MATCH);
}

// ---- grass

void PottedPlantPieceVariant::OnCreated() {
    SpillingPieceVariant::OnCreated();
    _hitSoundKey = SoundDictionary::POTTED_PLANT_HIT;
    _matchSoundKey = SoundDictionary::POTTED_PLANT_MATCH;
}

void PottedPlantPieceVariant::SpillOn(const Tile& tile) {
    constexpr Match3::PieceType Purple = Match3::PieceType::PURPLE;
    // These refusals are normal and stay silent. They must be tested before Grow, whose failure is
    // logged as an error.
    if (GrassObstacle::IsBlockedOn(tile) || tile.HasObstacle(ObstacleType::GRASS_2)) return;
    if (!GrassObstacle::Grow(tile, ObstacleType::GRASS, Purple, Purple))
        Log::Error(
            Format("Could not create PURPLE GRASS at Tile_({0}, {1})", tile.BoardPos().x, tile.BoardPos().y));
}

DESCRIBE(SpillingPieceVariant) {}
DESCRIBE(HoneyPotPieceVariant) {}
DESCRIBE(HoneyPotExplodeAnimationSystem) {}
DESCRIBE(PottedPlantPieceVariant) {}

}
