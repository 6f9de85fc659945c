/*
 * Gives a mask its shape, a sprite or a plain rectangle, centred on its object.
 */
#include "engine/View/SpriteMask.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"

namespace Engine {

Sprite* SpriteMask::GetSprite() const {
    return _sprite;
}
void SpriteMask::SetSprite(const Sprite* sprite) {
    _sprite = sprite;
}

Rect SpriteMask::LocalBounds() const {
    // A sprite's own size wins over _size. A size of 2 by 1 gives {-1, -0.5, 2, 1}.
    const Vector2 size = _sprite != nullptr ? _sprite->Units() : _size;
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool SpriteMask::IsPlain() const {
    const Matrix& world = Owner().World();
    // Turned by one degree at scale 1, the sum is about 0.035, so it no longer counts as upright.
    return _sprite == nullptr && std::abs(world.right.y) + std::abs(world.up.x) < 1e-4f;
}

void SpriteMask::DrawShape(Painter& painter) const {
    if (_sprite != nullptr) {
        painter.Draw(*_sprite, LocalBounds(), Owner().World());
    } else {
        painter.FillRect(LocalBounds(), Owner().World());
    }
}

DESCRIBE(SpriteMask) {
    Field<&Self::_sprite>("sprite");
    Field<&Self::_size>("size");
}

}
