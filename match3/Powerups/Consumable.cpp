#include "match3/Powerups/Consumable.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/ConsumablesScreen.h"
#include "match3/Powerups/PowerupManager.h"

namespace Match3 {

bool Consumable::IsValidTarget(const Tile* tile) {
    if (tile == nullptr) return false;
    if (const Obstacle* obstacle = tile->GetObstacleOnTop()) return obstacle->CanBeHit();
    const Piece* piece = tile->GetPiece();
    return piece != nullptr && !piece->IsIndestructibleObstaclePiece() && piece->IsAtRest();
}

DESCRIBE(Consumable) {
    Field("_numKey", &Self::_numKey);
    Field("_consumableType", &Self::_consumableType);
}
DESCRIBE(ConsumablesScreen) {}
DESCRIBE(PowerupManager) {}

}
