#pragma once
#include "engine/Core/Math.h"
#include "match3/Board/TileBorder.h"

namespace Match3 {

class Obstacle;

// One tile's part of the frame round a teacup shelf: it runs along every side where the shelf ends.
class TeacupShelfBorder : public TileBorder {
    DESCRIBED(TeacupShelfBorder, TileBorder)
public:
    void Init(const Obstacle& master);
    void AdjustCorner() override;

protected:
    void DefineMatrix() override;
    bool Belongs(int dx, int dy) const; // the tile so far from its own is one of the shelf

    Ref<Obstacle> _master;
};

// For a frame whose lines must not lie on one another: each is drawn from one end only, and they meet at inner
// corners without a picture.
class TeacupShelfBorderOverride : public TeacupShelfBorder {
    DESCRIBED(TeacupShelfBorderOverride, TeacupShelfBorder)
public:
    // No line comes twice, and a tile with two inner corners has two on one side.
    bool HasBorderSide(BorderSide) const override { return false; }
    void AdjustCorner() override;

protected:
    void DefineMatrix() override;

private:
    void DisableDuplicateLines();
};

}
