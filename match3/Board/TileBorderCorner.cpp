/*
 * Places one corner piece of a tile's outline, and moves, turns or hides it as its TileBorder
 * asks. When created, it sizes its hit box and sets itself just outside the tile. FlipXY, Pinch
 * and GrowScale then add to that position, so their effects pile up and repeated calls do not
 * start afresh. Its draw points tell the border where lines begin and which way they go.
 */
#include "match3/Board/TileBorderCorner.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Physics/HitShape.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Tile.h"

namespace Match3 {

// 16 pixels at 32 pixels per unit make 0.5 units. Without a sprite, BASE_PIXEL_SIZE stands in.
float TileBorderCorner::ToUnits(float pixels) const {
    const Sprite* sprite = _myRenderer->GetSprite();
    return pixels / (sprite != nullptr ? sprite->pixelsPerUnit : BASE_PIXEL_SIZE);
}

Vector2 TileBorderCorner::Outward() const {
    switch (_cornerType) {
    case CornerType::TOP_LEFT:
        return {-1, 1};
    case CornerType::TOP_RIGHT:
        return {1, 1};
    case CornerType::BOTTOM_LEFT:
        return {-1, -1};
    case CornerType::BOTTOM_RIGHT:
        return {1, -1};
    default:
        return {};
    }
}

void TileBorderCorner::OnCreated() {
    // Without autospacing _offset stays 0, and Pinch then moves the corner by the stretch alone.
    if (!_doAutospace) return;
    _offset = ToUnits(_actualPixelSize);
    _myCollider->SetSize({_offset, _offset});
    if (_cornerType == CornerType::NONE) return;
    // Half a tile plus half the corner's own size, so that the two touch. With 8 pixels at 32 per
    // unit, _offset is 0.25 and TOP_LEFT is centred on (-0.625, 0.625). The depth is kept.
    Owner().SetLocalPosition(Vector3(Outward() * (0.5f + _offset * 0.5f), Owner().LocalPosition().z));
}

SceneObject* TileBorderCorner::GetDrawPoint(DrawDirection direction) const {
    for (const DrawPoint& point : _drawPoints) {
        if (point.Direction == direction) return point.Point;
    }
    return nullptr;
}

// GenerateLines walks this same list, so points must be removed before it runs, not during it.
// After FlipXY the directions are the reversed ones.
void TileBorderCorner::RemoveDrawPoint(DrawDirection direction) {
    std::erase_if(_drawPoints, [direction](const DrawPoint& point) { return point.Direction == direction; });
}

TileBorder::DrawDirection TileBorderCorner::ClockwiseDirection() const {
    switch (_cornerType) {
    case CornerType::TOP_LEFT:
        return DrawDirection::RIGHT;
    case CornerType::TOP_RIGHT:
        return DrawDirection::DOWN;
    case CornerType::BOTTOM_LEFT:
        return DrawDirection::UP;
    default:
        return DrawDirection::LEFT;
    }
}

void TileBorderCorner::FlipXY() {
    _isFlipped = true;
    // The smaller the corner's actual size, the further it moves: 8 of 32 pixels at 32 per unit
    // give 0.75, taking x from -0.625 to -1.375. The signs come from the present position, with 0
    // counted as positive.
    const float outward = ToUnits(BASE_PIXEL_SIZE - _actualPixelSize);
    const Vector3 pos = Owner().LocalPosition();
    Owner().SetLocalPosition(pos + Vector3(pos.x >= 0 ? outward : -outward, pos.y >= 0 ? outward : -outward));
    Owner().SetLocalEulerAngles(Owner().LocalEulerAngles() + Vector3(180, 180));
    static constexpr DrawDirection Opposite[] = {DrawDirection::DOWN, DrawDirection::UP, DrawDirection::RIGHT,
                                                 DrawDirection::LEFT};
    // Half a turn about both x and y turns the picture upside down and left to right, so each line
    // must now leave the opposite way.
    for (DrawPoint& point : _drawPoints) point.Direction = Opposite[size_t(point.Direction)];
}

void TileBorderCorner::Pinch(float stretchAmount, bool doGrowTopBorders) {
    const float inward = stretchAmount * 0.5f + _offset * 0.2f;
    const Vector2 outward = Outward();
    // The tile below a hole is drawn higher, so the hole's lower corners rise with it. With a
    // stretch of 0.2 and an _offset of 0.25, inward is 0.15: BOTTOM_LEFT moves by (0.15, 0.35),
    // TOP_LEFT by (0.15, -0.15).
    const float rise = doGrowTopBorders && outward.y < 0 ? stretchAmount : 0;
    GrowScale(-outward * inward + Vector2(0, rise));
    if (_cornerBacking != nullptr) _cornerBacking->SetActive(true);
}

// Changes the position, not the scale.
void TileBorderCorner::GrowScale(Vector3 growVector) {
    Owner().SetLocalPosition(Owner().LocalPosition() + growVector);
}

void TileBorderCorner::ShowBacking(bool showOnlyBacking) {
    if (_cornerBacking == nullptr) return;
    // The object has to be active for the backing to show, so picture and hit box are switched off
    // one by one. GenerateLines still counts the corner as active and starts lines from the draw
    // points it has left.
    if (showOnlyBacking) {
        Show();
        _myRenderer->SetEnabled(false);
        _myCollider->SetEnabled(false);
    }
    _cornerBacking->SetActive(true);
}

DESCRIBE(TileBorderCorner::DrawPoint) {
    Field<&Self::Direction>();
    Field<&Self::Point>();
}
DESCRIBE(TileBorderCorner) {
    Field<&Self::_borderManager>();
    Field<&Self::_cornerType>();
    Field<&Self::_drawPoints>();
    Field<&Self::_myRenderer>();
    Field<&Self::_myCollider>();
    Field<&Self::_cornerBacking>();
    Field<&Self::_actualPixelSize>();
    Field<&Self::_doAutospace>();
}

}
