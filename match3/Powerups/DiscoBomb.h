#pragma once
#include "match3/Powerups/Bomb.h"

namespace Match3 {

// Two disco balls: a wave that starts on their tile and clears the whole board, one tile further in each
// step. It holds all pieces until the wave comes. Its radius is the board.
class DiscoBomb : public Bomb {
    DESCRIBED(DiscoBomb, Bomb)
public:
    void Init(int radius) override;

protected:
    void HitAlgorithm() override;
    void CheckMultiTileObstacles(const Tile& tile) override { MarkDyingObstacle(tile, *HitTiles, false); }
    void DestroyBomb() override;
    virtual void PlaySound(); // called by the animation

    void InitExplosion();
    void OnExplodingDisco();

private:
    HitSet _visitedTiles;
    std::vector<Ref<Tile>> _checkNowQueue; // where the wave is
};

// With a second wave, which hits anew.
class SuperDiscoBomb : public DiscoBomb {
    DESCRIBED(SuperDiscoBomb, DiscoBomb)
public:
    void Init(int radius) override;

private:
    void PlaySound() override;
    void OnExplodingDisco2();
};

}
