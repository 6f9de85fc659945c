#pragma once
#include "engine/View/Layered.h"

namespace Engine {

struct Sprite;

enum class SpriteKind { Simple, Sliced, Tiled };

// Shows a picture in the world, its middle on the object.
class SpriteRenderer : public Layered {
    DESCRIBED(SpriteRenderer, Layered)
public:
    Sprite* GetSprite() const;
    void SetSprite(const Sprite* sprite);
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }
    bool FlipX() const { return _flipX; }
    void SetFlipX(bool flip) { _flipX = flip; }
    bool FlipY() const { return _flipY; }
    void SetFlipY(bool flip) { _flipY = flip; }
    // 1: no colour left.
    void SetGrey(float grey) { _grey = grey; }
    // 1: nothing but its outline, in white; for a flash.
    void SetWhite(float white) { _white = white; }
    // In local units. Setting it turns a simple picture into a sliced one.
    Vector2 Size() const;
    void SetSize(Vector2 size);
    SpriteKind Kind() const { return _kind; }
    void SetKind(SpriteKind kind) { _kind = kind; }
    MaskInteraction Masking() const override { return _masking; }
    void SetMasking(MaskInteraction masking) { _masking = masking; }

    Rect LocalBounds() const;
    Rect Bounds() const { return Owner().World().Bounds(LocalBounds()); } // in the world

    void Draw(Painter& painter, const Camera* camera) override;

private:
    Ref<Sprite> _sprite;
    Color _color;
    bool _flipX = false, _flipY = false;
    SpriteKind _kind = SpriteKind::Simple;
    MaskInteraction _masking = MaskInteraction::None;
    Vector2 _size; // of a sliced or tiled one
    float _grey = 0, _white = 0;
};

}
