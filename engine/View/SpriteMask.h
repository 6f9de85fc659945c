#pragma once
#include "engine/View/Layered.h"

namespace Engine {

struct Sprite;

// A shape in the world that cuts the sprites which ask for it: those of its own sorting group, or all where
// it is in none. It is not seen itself. Where several masks lie side by side, a sprite shows inside any of
// them.
class SpriteMask : public Layered {
    DESCRIBED(SpriteMask, Layered)
public:
    Sprite* GetSprite() const;
    void SetSprite(const Sprite* sprite);
    // Of a plain rectangle, the one shape that costs next to nothing; used without a picture.
    void SetSize(Vector2 size) { _size = size; }

    void Draw(Painter& painter, const Camera* camera) override {}
    Rect LocalBounds() const;
    Rect Bounds() const { return Owner().World().Bounds(LocalBounds()); } // in the world
    // Its shape in white.
    void DrawShape(Painter& painter) const;
    // Whether it is an upright rectangle.
    bool IsPlain() const;

private:
    Ref<Sprite> _sprite;
    Vector2 _size{1, 1};
};

}
