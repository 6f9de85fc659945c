/*
 * Offers tests an obstacle whose blocking they choose and whose hits they can read. Put makes one
 * on a tile; matches on or beside that tile then raise its counters, and being hit changes nothing
 * else.
 */
#pragma once
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

// An obstacle that only stands there and counts its hits.
class Blocker : public Obstacle {
    DESCRIBED(Blocker, Obstacle)
public:
    bool blocksFalling = true, blocksMatching = false;
    int tileHits = 0, adjacentHits = 0;

    // Adds 1 or 0, depending on whether the source may hit.
    void OnTileMatched(Object* source, int) override { tileHits += DefaultCheckForAllowHit(source); }
    void OnAdjacentTileMatched(Match* match, int) override {
        // A hit without a match counts at once, and the test for null also keeps it from being
        // dereferenced. Otherwise TryAddMatch decides.
        adjacentHits += match == nullptr || TryAddMatch(*match);
    }
    bool BlocksFalling() const override { return blocksFalling; }
    bool BlocksMatching() const override { return blocksMatching; }
    void OnHit(int) override {}
    void OnMatch() override {}

    static Blocker& Put(Tile& tile, bool blocksFalling = true, bool blocksMatching = false) {
        Blocker& blocker = *SceneObject::Create("Blocker", tile.Owner().Parent())->AddComponent<Blocker>();
        blocker.blocksFalling = blocksFalling;
        blocker.blocksMatching = blocksMatching;
        // Both sides have to know each other: the blocker its tile, and the tile its blocker.
        blocker.Tiles = {&tile};
        tile.AddObstacle(blocker);
        return blocker;
    }
};

}
