/*
 * Decides whether a consumable may be aimed at a tile, and gives derived consumables the steps
 * around their work: paying, telling the tutorial and ending. Paying and reporting do without
 * managers that are absent. The tutorial receives a condition that it can ask later, and Complete
 * makes it true before the object goes.
 */
#include "match3/Powerups/Consumable.h"

#include "common/Items/PowerupManager.h"
#include "common/TutorialKit/TutorialElements.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/Match3AnalyticsManager.h"
#include "match3/GameMode/TutorialGameActions.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

bool Consumable::IsValidTarget(const Tile* tile) {
    if (tile == nullptr) return false;
    // What lies under a piece is only hit through it.
    const Piece* piece = tile->GetPiece();
    if (piece != nullptr && piece->IsIndestructibleObstaclePiece() && !tile->ObstacleBlocksMatching())
        return false;
    // An obstacle on top decides alone, whatever piece the tile holds. A tile with neither
    // obstacle nor piece is refused.
    if (const Obstacle* obstacle = tile->GetObstacleOnTop()) return obstacle->CanBeHit();
    return piece != nullptr && piece->IsAtRest();
}

void Consumable::Spend() const {
    if (PowerupManager* bar = PowerupManager::Instance()) bar->ConsumePowerup(int(_consumableType), 1);
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->AddPowerupUsed(GameModeMatch3::PowerupCode(_consumableType));
}

void Consumable::ReportUse() {
    TutorialManager* tutorial = TutorialManager::Instance();
    if (tutorial == nullptr) return;
    // The condition holds a Ref because the consumable destroys itself when done. One that has
    // vanished counts as complete, so the tutorial doesn't wait for it for ever.
    tutorial->TriggerNextStage(int(TutorialGameActionKeys::CONSUMABLE_USED),
                               [self = Ref(this)] { return self == nullptr || self->IsComplete(); });
}

void Consumable::Complete() {
    _isComplete = true;
    // The board may refuse by now what a hand shows.
    for (TutorialGesture* hand : World::FindAll<TutorialGesture>()) hand->Hide();
    Owner().Destroy();
}

DESCRIBE(Consumable) {
    Field<&Self::_numKey>();
    Field<&Self::_consumableType>();
}

}
