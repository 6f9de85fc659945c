/*
 * Hides a rectangle of floor and later gives it back. Cover runs during a subclass's setup, which
 * has to stop when it answers false, as the obstacle has then been taken away.
 * AdjustBehindLayerObstacles lowers grass and jelly for the hiding and restores their own order
 * for the opening.
 */
#include "match3/Obstacles/Collectors/CoverObstacle.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/JellyObstacle.h"
#include "match3/Obstacles/Layers/GrassObstacle.h"

namespace Match3 {

bool CoverObstacle::Cover() {
    if (_width < 2 || _height < 2) {
        Log::Error(
            Format("[{0}] {1} is too small. Please set it to a minimum of 2x2", GetType().Name(), Name()));
        TakeAway();
        return false;
    }
    _noGrassMaskTransform->SetLocalScale({Size().x, Size().y, 1});
    // A cover of 2 by 3 gives a mask of 2.15 by 3.15.
    _grassMaskTransform->SetLocalScale({Size().x + GRASS_MASK_PADDING, Size().y + GRASS_MASK_PADDING, 1});
    AdjustBehindLayerObstacles(false);
    return true;
}

void CoverObstacle::AdjustBehindLayerObstacles(bool show) const {
    const auto adjust = [show](auto& floor) {
        show ? floor.ResetSortOrder() : floor.ChangeSortOrder(BEHIND_OBSTACLE_HIGHEST_LAYER_ORDER);
    };
    for (const Tile* tile : Tiles) {
        // A tile may have grass, jelly, both or neither.
        if (GrassObstacle* grass = GrassObstacle::On(*tile)) adjust(*grass);
        if (auto* jelly = As<JellyObstacle>(tile->GetObstacle(ObstacleType::JELLY))) adjust(*jelly);
    }
}

DESCRIBE(CoverObstacle) {
    Field<&Self::_helperParent>();
    Field<&Self::_noGrassMaskTransform>();
    Field<&Self::_grassMaskTransform>();
}

}
