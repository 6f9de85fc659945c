/*
 * Fits masks to a soil patch so that its picture follows the outline of the patch. The obstacle
 * cuts the mask of its own tile, then hands each helper the neighbour matrix of that helper's
 * tile.
 */
#include "match3/Obstacles/Patches/BubbleBathObstacle.h"

#include "engine/Core/Describe.h"
#include "match3/Obstacles/Patches/SpriteMaskAutotiler.h"

namespace Match3 {

void BubbleBathHelperObstacle::HandleMaskAutotiling(const SpriteAutotiler::Neighbours& matrix) {
    spriteMaskAutotiler->BuildTileQuad8Directions(matrix);
}

void BubbleBathObstacle::SetObstacleType(ObstacleType type) {
    // The base call comes first because it creates the helpers that the loop below looks for.
    SoilObstacle::SetObstacleType(type);
    spriteMaskAutotiler->BuildTileQuad8Directions(GetAdjacencyMatrix(*GetTile()));
    for (BubbleBathHelperObstacle* helper : GetComponentsInChildren<BubbleBathHelperObstacle>())
        helper->HandleMaskAutotiling(GetAdjacencyMatrix(*helper->GetTile()));
}

DESCRIBE(BubbleBathHelperObstacle) {
    Field<&Self::spriteMaskAutotiler>();
}
DESCRIBE(BubbleBathObstacle) {
    Field<&Self::spriteMaskAutotiler>();
}

}
