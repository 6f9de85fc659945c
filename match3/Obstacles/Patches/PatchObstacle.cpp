/*
 * Passes a hit on one tile of a patch up to the parent obstacle together with that tile, so that
 * the parent can charge the hit to the right place.
 */
#include "match3/Obstacles/Patches/PatchObstacle.h"

#include "engine/Core/Describe.h"

namespace Match3 {

void PatchHelperObstacle::OnTileMatched(Object* source, int numHits) {
    if (AcceptsTileHit(source)) OnHit(numHits);
}

void PatchHelperObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    if (AcceptsSideHit(match)) OnHit(numHits);
}

void PatchHelperObstacle::OnHit(int numHits) {
    As<PatchObstacle>(ParentObstacle.Get())->OnHit(numHits, *GetTile());
}

DESCRIBE(PatchObstacle) {
    Field<&Self::_helperParent>();
}
DESCRIBE(PatchHelperObstacle) {}

}
