#pragma once
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Obstacles/Patches/PatchObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class TeacupShelfBorder;

// One cup.
class TeacupBreakablePiece : public BreakablePiece {
    DESCRIBED(TeacupBreakablePiece, BreakablePiece)
public:
    enum class AnimationState { NONE, SHAKE };

    bool IsStanding() const { return Owner().ActiveSelf(); }
    void Shake();

protected:
    void OnCreated() override;

private:
    Ref<Animator> _animator;
};

// One tile's share of a shelf: its cup, its part of the frame, and what makes its board rattle.
struct TeacupCell {
    RECORD(TeacupCell)
    Ref<TeacupBreakablePiece> _breakablePiece;
    Ref<TeacupShelfBorder> _border;
    Ref<Animator> _animator;
};

class TeacupHelperObstacle : public PatchHelperObstacle {
    DESCRIBED(TeacupHelperObstacle, PatchHelperObstacle)
public:
    TeacupCell Cell;

    bool CanBeHit() const override { return Cell._breakablePiece->IsStanding(); }
};

// A cup stands on each of its tiles. A hit on a tile or beside it breaks that cup, which counts; the shelf goes
// with the last one.
class TeacupShelfObstacle : public PatchObstacle {
    DESCRIBED(TeacupShelfObstacle, PatchObstacle)
public:
    enum class AnimationState { NONE, HIT };

    void SetObstacleType(ObstacleType type) override;
    bool CanBeHit() const override { return Cell._breakablePiece->IsStanding(); }
    int CountsLeft() const override { return HitsRemaining; }
    using PatchObstacle::OnHit;
    void OnHit(int numHits, Tile& tile) override;
    void OnMatch() override;

private:
    struct Part {
        Ref<Tile> tile;
        TeacupCell cell;
    };
    Routine BuildBorders();

    TeacupCell Cell; // of its first tile
    std::vector<Ref<TeacupHelperObstacle>> _helperObstacles;
    std::vector<Part> _parts; // of all tiles
};

}
