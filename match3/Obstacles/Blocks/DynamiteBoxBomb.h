#pragma once
#include "match3/Powerups/Bomb.h"

namespace Match3 {

// The blast of a dynamite box. Eight lines run out along the box's rows and columns, a tile every other step,
// and the quarters between them fill up. Each tile is hit once, and all pieces wait until it is over.
class DynamiteBoxBomb : public Bomb {
    DESCRIBED(DynamiteBoxBomb, Bomb)
public:
    static constexpr int FINISHED_EXPLODE_ANIMATOR_STATE = 0;

    using Bomb::Init;
    // The box's four tiles.
    void Init(Vector3 center, const std::vector<Ref<Tile>>& startTiles);

protected:
    void HitAlgorithm() override;
    void DestroyBomb() override;

private:
    using Queue = std::vector<Ref<Tile>>;

    void QueueLines(int distance, Queue& queue);
    void Enqueue(Vector2Int pos, Queue& queue); // unless it has been visited

    int _haloMaxScaleSize = 30;
    HitSet _visitedTiles;
    Queue _checkNowQueue, _checkNextQueue, _checkFutureQueue;
    bool _noMoreLinesWaves = false;
    int _lineOffset = 2; // how far from the box the lines go next
};

}
