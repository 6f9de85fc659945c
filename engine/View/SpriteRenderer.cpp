/*
 * Draws one sprite centred on its object, whole, sliced or tiled, in the size that its kind
 * allows.
 */
#include "engine/View/SpriteRenderer.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"

namespace Engine {

Sprite* SpriteRenderer::GetSprite() const {
    return _sprite;
}
void SpriteRenderer::SetSprite(const Sprite* sprite) {
    _sprite = sprite;
}

Vector2 SpriteRenderer::Size() const {
    // A simple picture ignores _size, and a zero size counts as not set; both fall back to the
    // sprite's own units.
    if (_kind != SpriteKind::Simple && _size != Vector2()) return _size;
    return _sprite != nullptr ? _sprite->Units() : Vector2();
}

void SpriteRenderer::SetSize(Vector2 size) {
    _size = size;
    // A simple one would ignore the new size. A tiled one stays tiled.
    if (_kind == SpriteKind::Simple) _kind = SpriteKind::Sliced;
}

Rect SpriteRenderer::LocalBounds() const {
    const Vector2 size = Size();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void SpriteRenderer::Draw(Painter& painter, const Camera*) {
    const Sprite* sprite = _sprite;
    // Fully transparent pictures are skipped, as they would add nothing.
    if (sprite == nullptr || _color.a <= 0) return;
    const Paint paint{.color = _color, .flipX = _flipX, .flipY = _flipY, .grey = _grey, .white = _white};
    const Matrix& place = Owner().World();
    if (_kind == SpriteKind::Simple) {
        painter.Draw(*sprite, LocalBounds(), place, paint);
    } else if (_kind == SpriteKind::Sliced) {
        // The size of one sprite pixel in local units, 0.01 at 100 pixels per unit.
        painter.DrawSliced(*sprite, LocalBounds(), place, paint, 1 / sprite->pixelsPerUnit);
    } else {
        painter.DrawTiled(*sprite, LocalBounds(), place, paint, 1 / sprite->pixelsPerUnit);
    }
}

DESCRIBE(SpriteRenderer) {
    FoundOnOwnObject();
    Field<&Self::_sprite>("sprite");
    Field<&Self::_color>("color");
    Field<&Self::_flipX>("flipX");
    Field<&Self::_flipY>("flipY");
    Field<&Self::_kind>("kind");
    Field<&Self::_size>("size");
    Field<&Self::_masking>("masking");
    Field<&Self::_grey>("grey");
    Field<&Self::_white>("white");
}

}
