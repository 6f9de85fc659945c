/*
 * Draws a sprite, or a plain rectangle where there is none, in the painter's way that suits the
 * kind of the image. Draw gathers the colour effects into one Paint, takes the place from
 * DrawnRect and adds the glint at the end. Bars with borders and the glint's own band are cut with
 * the painter's masks, and each push needs its pop; PushAsMask leaves that to its caller. Borders
 * and the native size share UnitsPerPixel, which turns pixels into canvas units.
 */
#include "engine/UI/Image.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"

namespace Engine {

Sprite* Image::GetSprite() const {
    return _sprite;
}
void Image::SetSprite(const Sprite* sprite) {
    _sprite = sprite;
}

void Image::SetSprite(std::string_view name) {
    _sprite = Assets::Load<Sprite>(name);
    if (_sprite == nullptr) Log::Error("There is no picture " + std::string(name) + " for " + Owner().Path());
}

ImageKind Image::Kind() const {
    if (_kind) return *_kind;
    return _sprite != nullptr && _sprite->border != Border() ? ImageKind::Sliced : ImageKind::Simple;
}

void Image::SetGradient(GradientKind kind, Color first, Color last) {
    _gradient = kind;
    _gradientFirst = first;
    _gradientLast = last;
}

float Image::UnitsPerPixel() const {
    if (_sprite == nullptr) return 1;
    const Canvas* canvas = GetCanvas();
    // With 100 on the canvas and 200 pixels per unit in the sprite, a pixel is 0.5 units and 64
    // pixels become 32. Without a canvas 100 is taken, which is also a canvas's default.
    return (canvas != nullptr ? canvas->ReferencePixelsPerUnit() : 100) / _sprite->pixelsPerUnit;
}

Vector2 Image::NativeSize() const {
    return _sprite != nullptr ? _sprite->size * UnitsPerPixel() : Vector2(100, 100);
}

Rect Image::DrawnRect() const {
    const Rect rect = LocalRect();
    // A sprite without width or height has no aspect to keep and would be a division by zero
    // below.
    if (!_keepsAspect || _sprite == nullptr || _sprite->size.x <= 0 || _sprite->size.y <= 0) return rect;
    // The smaller factor fits both sides: a sprite of 100 by 50 in a rectangle of 200 by 200 is
    // scaled by 2 to 200 by 100, with 50 left free above and below.
    const float scale = std::min(rect.width / _sprite->size.x, rect.height / _sprite->size.y);
    const Vector2 size = _sprite->size * scale, spare = rect.Size() - size;
    return {rect.x + spare.x / 2, rect.y + spare.y / 2, size.x, size.y};
}

void Image::Draw(Painter& painter, Color visible) {
    // Declared out here because the paint only points to it: it has to live until the painter
    // calls below are done.
    Gradient gradient;
    Paint paint{.color = visible,
                .grey = Clamp01(_grey),
                .hue = _hue,
                .saturation = _saturation,
                .white = Clamp01(_white)};
    if (_gradient != GradientKind::None) {
        gradient = _gradient == GradientKind::Vertical ? Gradient::Vertical(_gradientFirst, _gradientLast)
                                                       : Gradient::Horizontal(_gradientFirst, _gradientLast);
        paint.gradient = &gradient;
    }
    const Matrix& place = Owner().World();
    const Rect rect = DrawnRect();
    if (_sprite == nullptr) {
        painter.FillRect(Kind() == ImageKind::Filled ? FilledPart(rect) : rect, place, paint);
    } else if (Kind() == ImageKind::Sliced) {
        painter.DrawSliced(*_sprite, rect, place, paint, BorderScale(), _fillsCenter);
    } else if (Kind() == ImageKind::Tiled) {
        painter.DrawTiled(*_sprite, rect, place, paint, BorderScale());
    } else if (Kind() == ImageKind::Filled) {
        DrawFilled(painter, *_sprite, paint);
    } else {
        painter.Draw(*_sprite, rect, place, paint);
    }
    // Comes last so that it lies over the picture. It takes only the opacity, as the glint is
    // white whatever the image's colour.
    if (_shineSeconds > 0) DrawShine(painter, visible.a);
}

Rect Image::FilledPart(Rect rect) const {
    Rect part = rect;
    if (_fillKind == FillKind::Vertical) {
        part.height *= _fillAmount;
        // The height has shrunk already, so this keeps the top edge in place: of a rectangle from
        // 0 to 100, filled by 0.3, the part from 70 to 100 is left.
        if (_fillStart == FillStart::Top) part.y = rect.Top() - part.height;
    } else {
        part.width *= _fillAmount;
        if (_fillStart == FillStart::Right) part.x = rect.Right() - part.width;
    }
    return part;
}

void Image::DrawFilled(Painter& painter, const Sprite& sprite, const Paint& paint) const {
    const Rect rect = DrawnRect();
    const Matrix& place = Owner().World();
    if (_fillKind == FillKind::Radial || sprite.border == Border()) {
        // The casts go by number, so FillKind and FillStart have to keep the order of the
        // painter's own kinds and sides.
        const Fill fill{Fill::Method(_fillKind), Side(_fillStart), _clockwise, _fillAmount};
        painter.DrawFilled(sprite, rect, place, fill, paint);
        return;
    }
    // A bar with round ends keeps them round: the whole bar is drawn and cut.
    painter.PushMask(FilledPart(rect), place);
    painter.DrawSliced(sprite, rect, place, paint, BorderScale());
    painter.PopMask();
}

void Image::PushAsMask(Painter& painter) const {
    if (_sprite == nullptr) {
        painter.PushMask(DrawnRect(), Owner().World());
    } else {
        // Slicing and border scale go along so that the outline of a sliced picture is the one
        // that Draw paints.
        painter.PushMask(*_sprite, DrawnRect(), Owner().World(), Kind() == ImageKind::Sliced, BorderScale());
    }
}

// The glint crosses in the first part of its time and rests for the others.
void Image::DrawShine(Painter& painter, float alpha) const {
    constexpr float CrossingSeconds = 0.7f;
    // The time comes from the world's steps, so images with the same period glint together. The
    // product is taken in double because a float would lose fractions of a second as the number of
    // steps grows.
    const float seconds =
        float(std::fmod(double(World::StepNumber()) * World::StepSeconds, double(_shineSeconds)));
    // With a period of 3 seconds the glint crosses during the first 0.7 and rests until 3; at 0.35
    // seconds it is half way. A period shorter than 0.7 is all crossing.
    const float way = seconds / std::min(CrossingSeconds, _shineSeconds);
    if (way >= 1 || alpha <= 0) return;
    const Rect rect = DrawnRect();
    if (_sprite != nullptr && Kind() != ImageKind::Sliced) {
        painter.DrawShine(*_sprite, rect, Owner().World(), way, 0.35f, {1, 1, 1, _shineStrength * alpha});
        return;
    }
    const float width = rect.height * 0.35f + rect.width * 0.06f, slant = rect.height * 0.5f;
    // Runs from wholly left of the rectangle to its right edge. At 200 by 100 the band is 47 wide
    // and leans by 50, so x goes from 97 left of the rectangle to 200 right of its left edge.
    const float x = LerpUnclamped(rect.x - width - slant, rect.Right(), way);
    const Color none(1, 1, 1, 0), bright(1, 1, 1, _shineStrength * alpha);
    std::vector<Painter::Point> points;
    // Three pairs of points, bottom and top, of which only the middle one is bright, so the band
    // fades out to both sides. The indices below join neighbouring pairs into two quads of two
    // triangles each.
    for (int i = 0; i < 3; i++) {
        const float at = x + width * float(i) / 2;
        points.push_back({{at, rect.y}, {0.5f, 0.5f}, i == 1 ? bright : none});
        points.push_back({{at + slant, rect.Top()}, {0.5f, 0.5f}, i == 1 ? bright : none});
    }
    PushAsMask(painter);
    painter.DrawMesh(nullptr, points, {0, 1, 3, 0, 3, 2, 2, 3, 5, 2, 5, 4}, Owner().World());
    painter.PopMask();
}

DESCRIBE(Image) {
    FoundOnOwnObject();
    Field<&Self::_sprite>("sprite");
    Field<&Self::_kind>("kind");
    Field<&Self::_fillKind>("fillKind");
    Field<&Self::_fillStart>("fillStart");
    Field<&Self::_fillAmount>("fillAmount");
    Field<&Self::_clockwise>("clockwise");
    Field<&Self::_keepsAspect>("keepsAspect");
    Field<&Self::_fillsCenter>("fillsCenter");
    Field<&Self::_borderScale>("borderScale");
    Field<&Self::_grey>("grey");
    Field<&Self::_hue>("hue");
    Field<&Self::_saturation>("saturation");
    Field<&Self::_white>("white");
    Field<&Self::_gradient>("gradient");
    Field<&Self::_gradientFirst>("gradientFirst");
    Field<&Self::_gradientLast>("gradientLast");
    Field<&Self::_shineSeconds>("shineSeconds");
    Field<&Self::_shineStrength>("shineStrength");
}

}
