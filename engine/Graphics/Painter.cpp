/*
 * Gathers everything drawn into one list of triangles and hands it to the renderer when the
 * texture, blend, clip or target changes. Begin starts a frame and sets the view; each drawing
 * method then finds its source, calls Use, turns units into pixels with Pixels and adds corners
 * and indices. Targets and masks are stacks: what is pushed must be popped in reverse order, and
 * each entry keeps the view, target or clip to return to. A mask that is no plain rectangle sends
 * the drawing into a layer of its own, which PopMask cuts to shape and lays back.
 */
#include "engine/Graphics/Painter.h"

#include "engine/Graphics/PainterParts.h"
#include "engine/Graphics/Sprites.h"

namespace Engine {

Painter::Painter(Engine::Renderer& renderer, Fonts* fonts)
    : _renderer(renderer), _fonts(fonts), _glyphs(renderer, 1024, 6), _recolored(renderer, 1024, 6) {}

Painter::~Painter() = default;

void Painter::Shrink() {
    _glyphs.Shrink();
    _recolored.Shrink();
}

void Painter::Begin(const View& view) {
    SpritePage::BeginFrame();
    _vertices.clear();
    _indices.clear();
    _masks.clear();
    _targets.clear();
    _texture = nullptr;
    _backdrop = nullptr;
    _veils.clear();
    _lacks = 0;
    _glyphs.BeginFrame();
    _recolored.BeginFrame();
    // Comes after the lists are cleared, because it flushes: leftovers of an earlier frame would
    // be drawn otherwise.
    SetView(view);
}

void Painter::SetView(const View& view) {
    _view = view;
    // Replaces the clip with the whole view, so a narrower one set before is lost.
    SetClip(view.pixels);
}

void Painter::SetClip(std::optional<Rect> clip) {
    // What is gathered so far belongs to the old clip and has to be drawn under it.
    Flush();
    _clip = clip;
    _renderer.SetClip(clip);
}

void Painter::Flush() {
    _renderer.Draw(_texture, _blend, _vertices, _indices);
    _vertices.clear();
    _indices.clear();
}

void Painter::Use(const Texture* texture, Blend blend) {
    // One batch has one texture and one blend, so this must be called before the corners that need
    // them are added. Calls that change nothing let the batch grow.
    if (texture == _texture && blend == _blend) return;
    if (!_indices.empty()) Flush();
    _texture = texture;
    _blend = blend;
}

void Painter::PushTarget(Texture& target, Rect units) {
    Flush();
    _targets.push_back({_view, _renderer.Target(), _clip});
    _renderer.SetTarget(&target);
    // The units given fill the whole texture, and the clip becomes its full size.
    SetView({units, {0, 0, float(target.Width()), float(target.Height())}});
}

void Painter::PopTarget() {
    Flush();
    const Target outside = _targets.back();
    _targets.pop_back();
    _renderer.SetTarget(outside.target);
    // Set directly, since SetView would widen the clip to the full view instead of restoring the
    // saved one.
    _view = outside.view;
    SetClip(outside.clip);
}

// Spread, it is the mean of five copies that lie a pixel apart: a picture that grows then shows no squares. The first one
// covers the edges, too.
void Painter::CopyTarget(const Texture& from, Texture& to, float alpha, bool spread) {
    // Switches without a flush, so the caller must have drawn what was gathered for the old
    // target. Afterwards this target stays set.
    _renderer.SetTarget(&to);
    // Below full strength the old content stays and shows through the copy.
    if (alpha >= 1) _renderer.Clear({0, 0, 0, 0});
    const Rect whole(0, 0, float(to.Width()), float(to.Height()));
    static constexpr Vector2 ways[] = {{0, 0}, {1, 1}, {-1, -1}, {-1, 1}, {1, -1}};
    const int count = spread ? 5 : 1;
    Use(&from, Blend::Layer);
    for (int i = 0; i < count; i++) {
        // Each covers those before it, so the first ones are drawn more strongly.
        const float share = alpha / float(count) / (1 - alpha * float(count - 1 - i) / float(count));
        const Paint paint{.color = {1, 1, 1, share}};
        const Rect rect(ways[i].x, ways[i].y, whole.width, whole.height);
        // This placement is in pixels, where y points down: the rectangle's top is the lower edge
        // and takes v = 1, which keeps the picture upright.
        Quad({1, 0, 0, 1, 0, 0}, rect, 0, 1, 1, 0, Colors(rect, paint, !_renderer.IsSoftware()));
    }
    Flush();
}

// Made ever smaller and then larger again, which costs little at any softness. The smallest step is laid over
// the one before it only in part, so that the softness grows without jumps.
void Painter::BlurTarget(float softness) {
    Texture* target = _renderer.Target();
    const float pixels = softness * _view.pixels.height / _view.units.height;
    // Softness is in units and is compared in pixels here. Up to one pixel the logarithm below
    // would give no step, so nothing is done; the same goes for drawing without a target.
    if (!target || pixels <= 1) return;
    Flush();
    // Six pixels give a depth of 2.58 and so three steps: a half, a quarter and an eighth of the
    // size. On the way back the eighth is laid over the quarter at 0.58, the others at full
    // strength. From 128 pixels on the softness grows no further.
    const float depth = std::min(std::log2(pixels), 7.0f);
    const int steps = int(std::ceil(depth));
    std::vector<Texture*> chain{target};
    for (int i = 0; i < steps; i++) {
        if (i == int(_blurSteps.size())) _blurSteps.emplace_back();
        const int width = std::max(target->Width() >> (i + 1), 1),
                  height = std::max(target->Height() >> (i + 1), 1);
        // The steps are kept for later calls and made anew when the target's size differs. The
        // chain holds plain pointers to them, which stay good while the list grows, as the
        // textures themselves do not move.
        std::unique_ptr<Texture>& step = _blurSteps[size_t(i)];
        if (!step || step->Width() != width || step->Height() != height) {
            const LoadingTime::Spending spending(_loading);
            step = _renderer.CreateTarget(width, height);
        }
        chain.push_back(step.get());
    }
    for (int i = 0; i < steps; i++) CopyTarget(*chain[size_t(i)], *chain[size_t(i) + 1], 1);
    // The last copy goes into the first link, the original target, so that one is set again when
    // the loop ends.
    for (int i = steps; i > 0; i--) {
        CopyTarget(*chain[size_t(i)], *chain[size_t(i) - 1], i == steps ? depth - float(steps - 1) : 1, true);
    }
    SetClip(_clip);
}

Painter::Affine Painter::Pixels(const Matrix& place) const {
    // Units go up and pixels go down, hence the minus. With units of 100 by 50 shown on 200 by 100
    // pixels from 0, the point (10, 10) lands at 20 and 100 - 20 = 80. The view's units must not
    // be empty.
    const float sx = _view.pixels.width / _view.units.width, sy = -_view.pixels.height / _view.units.height;
    return {place.right.x * sx,
            place.right.y * sy,
            place.up.x * sx,
            place.up.y * sy,
            _view.pixels.x + (place.origin.x - _view.units.x) * sx,
            _view.pixels.Top() + (place.origin.y - _view.units.y) * sy};
}

// Turns the placement round the middle of what is drawn.
static void Flip(auto& place, Rect rect, const Paint& paint) {
    if (paint.flipX) {
        // A point x becomes twice - x: for a rectangle from 10 to 14, twice is 24 and 10 turns
        // into 14. The origin has to move before the axis changes its sign.
        const float twice = rect.x * 2 + rect.width;
        place.x += place.ax * twice;
        place.y += place.ay * twice;
        place.ax = -place.ax;
        place.ay = -place.ay;
    }
    if (paint.flipY) {
        const float twice = rect.y * 2 + rect.height;
        place.x += place.bx * twice;
        place.y += place.by * twice;
        place.bx = -place.bx;
        place.by = -place.by;
    }
}

void Painter::Quad(const Affine& place, Rect rect, float u0, float v0, float u1, float v1,
                   const Colors& colors) {
    // Taken after Use, which may flush and empty the list, and before the corners are added:
    // indices count from the start of the batch.
    const int first = int(_vertices.size());
    const float right = rect.x + rect.width, top = rect.y + rect.height;
    Corner(place.At(rect.x, top), u0, v0, colors.At(rect.x, top));
    Corner(place.At(right, top), u1, v0, colors.At(right, top));
    Corner(place.At(right, rect.y), u1, v1, colors.At(right, rect.y));
    Corner(place.At(rect.x, rect.y), u0, v1, colors.At(rect.x, rect.y));
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

// Draws a part of the picture (0 to 1, y up) into the rectangle, without what the packer cut away.
void Painter::Piece(const Affine& place, const Source& source, Rect rect, Rect part, const Colors& colors) {
    // Both are shares of the uncut picture. If the left half goes into 100 units and the packer
    // kept it from 0.1 on, sx is 200, and the quad starts 20 units in and is 80 wide.
    const float x0 = std::max(part.x, source.x0), x1 = std::min(part.x + part.width, source.x1);
    const float y0 = std::max(part.y, source.y0), y1 = std::min(part.y + part.height, source.y1);
    // This part of the picture is nothing but cut-away emptiness.
    if (x0 >= x1 || y0 >= y1) return;
    const float sx = rect.width / part.width, sy = rect.height / part.height;
    Quad(place, {rect.x + (x0 - part.x) * sx, rect.y + (y0 - part.y) * sy, (x1 - x0) * sx, (y1 - y0) * sy},
         source.U(x0), source.V(y1), source.U(x1), source.V(y0), colors);
}

void Painter::Draw(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint) {
    if (paint.color.a <= 0) return;
    // A tall, opaque picture with nothing cut away that takes 70 percent of the view is noted as
    // the backdrop. Veils noted earlier lie beneath it and are dropped. This happens even if its
    // texture turns out not to be there below, and as just the address is kept, the sprite must
    // outlive its use.
    if (sprite.size.y >= LeastBackdropHeight && paint.color.a >= 1 && sprite.source.Size() == sprite.size) {
        if (ShareOfView(rect, place) >= 0.7f) {
            _backdrop = &sprite;
            _veils.clear();
        }
    }
    const Source source = SourceAt(sprite, rect, place, paint);
    if (!source.texture) return;
    Use(source.texture, paint.blend);
    Affine pixels = Pixels(place);
    Flip(pixels, rect, paint);
    // The quad shrinks to what the packer kept, while the colours are still spread over the full
    // rectangle, so a gradient does not depend on the cutting.
    const Rect part{rect.x + source.x0 * rect.width, rect.y + source.y0 * rect.height,
                    (source.x1 - source.x0) * rect.width, (source.y1 - source.y0) * rect.height};
    Quad(pixels, part, source.u0, source.v0, source.u1, source.v1, Colors(rect, paint));
}

void Painter::DrawSliced(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint,
                         float unitsPerPixel, bool fillCenter) {
    Sliced(sprite, rect, place, paint, unitsPerPixel, fillCenter, false);
}

void Painter::DrawTiled(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint,
                        float unitsPerPixel) {
    Sliced(sprite, rect, place, paint, unitsPerPixel, true, true);
}

void Painter::Sliced(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint,
                     float unitsPerPixel, bool fillCenter, bool tiled) {
    const Source source = SourceOf(sprite, paint);
    if (!source.texture || rect.width <= 0 || rect.height <= 0) return;
    Use(source.texture, paint.blend);
    Affine pixels = Pixels(place);
    Flip(pixels, rect, paint);
    const Colors colors(rect, paint);

    // Each axis has three stretches: where they begin in the rectangle and in the picture.
    struct Axis {
        float to[4], from[4], tile;
        int count;
    };
    const auto axis = [&](float start, float length, float size, float low, float high) {
        const float borders = (low + high) * unitsPerPixel;
        // Borders that do not fit are squeezed evenly: two of 20 units in a length of 30 shrink by
        // 0.75 to 15 each, and the middle has no length left.
        const float shrink = borders > length ? length / borders : 1;
        Axis result{{start, start + low * unitsPerPixel * shrink,
                     start + length - high * unitsPerPixel * shrink, start + length},
                    {0, low / size, 1 - high / size, 1},
                    0,
                    1};
        const float middle = result.to[2] - result.to[1];
        result.tile = tiled ? (size - low - high) * unitsPerPixel : middle;
        // Thousands of tiles are a mistake in the content; then fewer, larger ones are drawn.
        if (result.tile < middle / 256) result.tile = middle / 256;
        // A middle of 100 with tiles of 30 takes four, the last one cut to 10. The small allowance
        // keeps a rounding error from adding a sliver of a tile. An untiled middle without length
        // keeps the count 0 and is skipped.
        if (result.tile > 0) result.count = std::max(int(std::ceil(middle / result.tile - 0.001f)), 1);
        return result;
    };
    const Axis x = axis(rect.x, rect.width, sprite.size.x, sprite.border.left, sprite.border.right);
    const Axis y = axis(rect.y, rect.height, sprite.size.y, sprite.border.bottom, sprite.border.top);
    const auto stretch = [](const Axis& a, int i, int n, float& to, float& length, float& from, float& part) {
        to = a.to[i];
        length = a.to[i + 1] - to;
        from = a.from[i];
        part = a.from[i + 1] - from;
        if (i != 1 || a.count == 1) {
            // A single tile longer than its stretch is cropped, not squeezed: 20 units of a tile
            // of 30 show two thirds of it. An untiled middle is as long as its tile and passes
            // unchanged.
            if (i == 1 && a.tile > length && length > 0) part *= length / a.tile;
            return;
        }
        to += a.tile * float(n);
        const float rest = a.to[2] - to;
        // The last tile shows just the share of the picture that still fits, at the same scale as
        // the others.
        if (rest < a.tile) part *= rest / a.tile;
        length = std::min(a.tile, rest);
    };
    for (int row = 0; row < 3; row++) {
        for (int column = 0; column < 3; column++) {
            if (row == 1 && column == 1 && !fillCenter) continue;
            // Edges repeat along their own direction alone, the centre in both, and corners are
            // drawn once.
            for (int j = 0; j < (row == 1 ? y.count : 1); j++) {
                for (int i = 0; i < (column == 1 ? x.count : 1); i++) {
                    Rect to, part;
                    stretch(x, column, i, to.x, to.width, part.x, part.width);
                    stretch(y, row, j, to.y, to.height, part.y, part.height);
                    if (to.width > 0 && to.height > 0 && part.width > 0 && part.height > 0) {
                        Piece(pixels, source, to, part, colors);
                    }
                }
            }
        }
    }
}

// Cuts a convex shape at one side of an upright rectangle.
static void Cut(std::vector<Vector2>& shape, float Vector2::* axis, float limit, bool above) {
    std::vector<Vector2> result;
    for (size_t i = 0; i < shape.size(); i++) {
        // Walks round the edges, the last one back to the first corner. A corner within is kept,
        // and where an edge crosses the limit a new one is added: from 0 to 4 with the limit 1
        // that is a quarter of the way. The two ends differ there, so the division is by no zero.
        // A shape wholly outside comes out empty.
        const Vector2 a = shape[i], b = shape[(i + 1) % shape.size()];
        const bool aInside = above ? a.*axis >= limit : a.*axis <= limit;
        const bool bInside = above ? b.*axis >= limit : b.*axis <= limit;
        if (aInside) result.push_back(a);
        if (aInside != bInside) result.push_back(a + (b - a) * ((limit - a.*axis) / (b.*axis - a.*axis)));
    }
    shape = std::move(result);
}

void Painter::DrawFilled(const Sprite& sprite, Rect rect, const Matrix& place, const Fill& fill,
                         const Paint& paint) {
    const float amount = Clamp01(fill.amount);
    if (amount <= 0) return;
    // A full picture needs no fan and can still count as the backdrop in Draw.
    if (amount >= 1) return Draw(sprite, rect, place, paint);
    const Source source = SourceAt(sprite, rect, place, paint);
    if (!source.texture) return;
    Use(source.texture, paint.blend);
    Affine pixels = Pixels(place);
    Flip(pixels, rect, paint);
    const Colors colors(rect, paint);
    const auto inRect = [&](Vector2 p) {
        return Vector2(rect.x + p.x * rect.width, rect.y + p.y * rect.height);
    };

    if (fill.method != Fill::Method::Radial) {
        Rect part{0, 0, 1, 1};
        if (fill.method == Fill::Method::Horizontal) {
            // A quarter from the right is the part from 0.75 to 1. Position and picture are cut
            // alike, so the picture is uncovered and not squeezed.
            part.width = amount;
            if (fill.start == Side::Right) part.x = 1 - amount;
        } else {
            part.height = amount;
            if (fill.start == Side::Top) part.y = 1 - amount;
        }
        const Vector2 corner = inRect(part.Min());
        Piece(pixels, source, {corner.x, corner.y, part.width * rect.width, part.height * rect.height}, part,
              colors);
        return;
    }

    // A fan from the middle to the picture's edge, with a ray at each corner it passes.
    const float start = (fill.start == Side::Right  ? 0.0f
                         : fill.start == Side::Top  ? 90.0f
                         : fill.start == Side::Left ? 180.0f
                                                    : 270.0f);
    // Degrees from the starting side. An amount of 0.3 ends at 108 and gives the rays 0, 45 and
    // 108; without the one at 45 the triangle would slice off the picture's corner.
    std::vector<float> rays{0};
    for (float corner = 45; corner < amount * 360; corner += 90) rays.push_back(corner);
    rays.push_back(amount * 360);
    const auto edge = [&](float ray) {
        // Angles are measured in the unit square, before the rectangle stretches it, so 45 degrees
        // points at a corner whatever the proportions.
        const float angle = (start + (fill.clockwise ? -ray : ray)) * Degrees;
        const Vector2 way(std::cos(angle), std::sin(angle));
        // Lengthens the ray until its longer component is 0.5: at 45 degrees that ends exactly in
        // the corner (1, 1).
        return Vector2(0.5f, 0.5f) + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    for (size_t i = 0; i + 1 < rays.size(); i++) {
        std::vector<Vector2> shape{{0.5f, 0.5f}, edge(rays[i]), edge(rays[i + 1])};
        // The packer's cut applies here, too. A triangle may gain corners by it or vanish, so the
        // loop below makes as many triangles as are left: three from five corners, none from an
        // empty shape.
        Cut(shape, &Vector2::x, source.x0, true);
        Cut(shape, &Vector2::x, source.x1, false);
        Cut(shape, &Vector2::y, source.y0, true);
        Cut(shape, &Vector2::y, source.y1, false);
        const int first = int(_vertices.size());
        for (const Vector2 p : shape) {
            const Vector2 to = inRect(p);
            Corner(pixels.At(to.x, to.y), source.U(p.x), source.V(p.y), colors.At(to.x, to.y));
        }
        for (int k = 2; k < int(shape.size()); k++) {
            _indices.insert(_indices.end(), {first, first + k - 1, first + k});
        }
    }
}

void Painter::DrawShine(const Sprite& sprite, Rect rect, const Matrix& place, float progress, float width,
                        Color color) {
    static constexpr float slant = 0.35f;
    const Source source = SourceAt(sprite, rect, place, {.white = 1});
    if (!source.texture || width <= 0 || progress <= 0 || progress >= 1) return;
    Use(source.texture, Blend::Alpha);
    const Affine pixels = Pixels(place);
    // The band starts and ends just outside the picture. With a width of 0.2 its middle goes from
    // -0.1 to 1.45, where even its leaning upper end has passed the right edge.
    const float middle = LerpUnclamped(-width / 2, 1 + slant + width / 2, progress);
    // Two halves, each from clear to bright.
    for (const float edge : {middle - width / 2, middle + width / 2}) {
        std::vector<Vector2> shape{{edge, 0}, {edge - slant, 1}, {middle - slant, 1}, {middle, 0}};
        Cut(shape, &Vector2::x, source.x0, true);
        Cut(shape, &Vector2::x, source.x1, false);
        Cut(shape, &Vector2::y, source.y0, true);
        Cut(shape, &Vector2::y, source.y1, false);
        const int first = int(_vertices.size());
        for (const Vector2 p : shape) {
            // Adding the slant back gives the place where the line through this point meets the
            // lower edge. The light follows from that, 1 on the middle line and 0 at the band's
            // border, so corners made by the cuts get the right brightness, too.
            const float light = 1 - std::abs(p.x + p.y * slant - middle) / (width / 2);
            Corner(pixels.At(rect.x + p.x * rect.width, rect.y + p.y * rect.height), source.U(p.x),
                   source.V(p.y), PackColor(color.WithAlpha(color.a * Clamp01(light))));
        }
        for (int k = 2; k < int(shape.size()); k++) {
            _indices.insert(_indices.end(), {first, first + k - 1, first + k});
        }
    }
}

void Painter::DrawTexture(const Texture& texture, Rect rect, const Matrix& place, const Paint& paint,
                          Rect part) {
    // What was drawn into has colours that are multiplied already; so must be those it is tinted with.
    const bool layer = texture.IsTarget() && paint.blend == Blend::Alpha;
    Use(&texture, layer ? Blend::Layer : paint.blend);
    Affine pixels = Pixels(place);
    Flip(pixels, rect, paint);
    // The part is measured upwards and v downwards: the lowest quarter, y 0 and height 0.25, reads
    // v from 0.75 to 1.
    Quad(pixels, rect, part.x, 1 - part.Top(), part.Right(), 1 - part.y,
         Colors(rect, paint, layer && !_renderer.IsSoftware()));
}

bool Painter::CoversTarget(Rect rect, const Matrix& place) const {
    const Affine pixels = Pixels(place);
    // A clear fills the target whatever the shape, so even a slight tilt is refused. A quarter
    // turn is refused as well, which merely costs a quad.
    if (pixels.ay != 0 || pixels.bx != 0) return false;
    const Rect bounds = PixelBounds(rect, place), seen = _clip ? _clip->Overlap(bounds) : bounds;
    // Up to a quarter of a pixel may be missing at each side, so that rounding does not spoil the
    // match.
    if (seen.x > 0.25f || seen.y > 0.25f) return false;
    const Vector2 size = _renderer.TargetSize();
    return seen.Right() > size.x - 0.25f && seen.Top() > size.y - 0.25f;
}

void Painter::FillRect(Rect rect, const Matrix& place, const Paint& paint) {
    // Whole screens lie over one another, and what their ground hides need not be painted.
    if (paint.color.a >= 1 && !paint.gradient && paint.blend == Blend::Alpha && CoversTarget(rect, place)) {
        // What is gathered lies beneath this ground. Left in the list, it would be drawn after the
        // clear and appear on top.
        Flush();
        return _renderer.Clear(paint.color);
    }
    if (paint.color.a > 0 && paint.color.a < 1 && !paint.gradient && paint.blend == Blend::Alpha &&
        ShareOfView(rect, place) > 0.99f)
        _veils.push_back(paint.color);
    // A plain colour is a quad as well, tinted from a white spot in the glyph atlas, so it runs
    // through the same batches as pictures.
    const DynamicAtlas::Slot& white = _glyphs.White();
    Use(white.texture, paint.blend);
    Quad(Pixels(place), rect, white.u0, white.v0, white.u1, white.v1, Colors(rect, paint));
}

void Painter::DrawMesh(const Sprite* sprite, const std::vector<Point>& points,
                       const std::vector<int>& indices, const Matrix& place, Blend blend) {
    Source source;
    if (sprite) {
        source = SourceOf(*sprite, {.blend = blend});
        if (!source.texture) return;
    } else {
        const DynamicAtlas::Slot& white = _glyphs.White();
        // The white spot stands for a whole picture from 0 to 1, so the points below need no case
        // of their own.
        source = {white.texture, 0, 0, 1, 1, white.u0, white.v0, white.u1, white.v1};
    }
    Use(source.texture, blend);
    const Affine pixels = Pixels(place);
    const int first = int(_vertices.size());
    for (const Point& point : points) {
        // Empty edges that were cut away have no pixels of their own: the nearest ones are taken.
        const float x = Clamp(point.part.x, source.x0, source.x1),
                    y = Clamp(point.part.y, source.y0, source.y1);
        Corner(pixels.At(point.position.x, point.position.y), source.U(x), source.V(y),
               PackColor(point.color));
    }
    // Indices come in relative to the mesh. If the batch already has 12 corners, index 0 becomes
    // 12.
    for (const int index : indices) _indices.push_back(first + index);
}

float Painter::ShareOfView(Rect rect, const Matrix& place) const {
    // Measured by the upright bounds, so a tilted rectangle counts for more than it covers. The
    // divisor of at least 1 guards against an empty view.
    const Rect covered = PixelBounds(rect, place).Overlap(_view.pixels);
    return covered.width * covered.height / std::max(_view.pixels.width * _view.pixels.height, 1.0f);
}

Rect Painter::PixelBounds(Rect rect, const Matrix& place) const {
    const Affine pixels = Pixels(place);
    Vector2 low = pixels.At(rect.x, rect.y), high = low;
    // All four corners are compared, since a turn or a mirrored axis can make any of them the
    // outermost.
    for (const Vector2 corner : {Vector2(rect.Right(), rect.y), Vector2(rect.x, rect.Top()), rect.Max()}) {
        const Vector2 p = pixels.At(corner.x, corner.y);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Painter::PushMask(Rect rect, const Matrix& place, float radius) {
    const Affine pixels = Pixels(place);
    // Quarter turns count as upright, too: either pair of terms may vanish. Such a rectangle can
    // be a mere clip, while a turned or rounded one needs a layer.
    const bool upright = std::abs(pixels.ay) + std::abs(pixels.bx) < 1e-4f ||
                         std::abs(pixels.ax) + std::abs(pixels.by) < 1e-4f;
    if (radius > 0 || !upright) {
        // The shape is drawn in PopMask, long after this returns, so the values are copied into
        // it.
        PushLayer(rect, place, [this, rect, place, radius] { FillRound(rect, radius, place); });
        return;
    }
    Mask mask;
    mask.clip = _clip;
    const Rect bounds = PixelBounds(rect, place);
    _masks.push_back(std::move(mask));
    // Overlapping with the clip in force lets nested masks narrow the view but not widen it. The
    // entry has no content, by which PopMask knows that restoring the clip is enough.
    SetClip(_clip ? _clip->Overlap(bounds) : bounds);
}

void Painter::PushSoftMask(Rect rect, const Matrix& place, const Border& softness, float radius) {
    if (softness == Border()) return PushMask(rect, place, radius);
    PushLayer(rect, place,
              [this, rect, place, softness, radius] { FillSoft(rect, place, softness, radius); });
}

// Solid within, and a band that fades out along each soft side. Corners are round where both sides are hard.
void Painter::FillSoft(Rect rect, const Matrix& place, const Border& softness, float radius) {
    constexpr Color solid, none(1, 1, 1, 0);
    const Rect core(rect.x + softness.left, rect.y + softness.bottom,
                    rect.width - softness.left - softness.right,
                    rect.height - softness.bottom - softness.top);
    FillRound(core, radius, place);
    const auto fade = [&](Rect band, Rect corners, const Gradient& gradient) {
        // A hard side has no band and returns before its corners are filled, so they keep their
        // rounding. With softness on the left alone, the strip over the core's left corners makes
        // those square and leaves the right ones round.
        if (band.width <= 0 || band.height <= 0) return;
        FillRect(corners, place);
        FillRect(band, place, {.gradient = &gradient});
    };
    const float left = core.x, right = core.Right(), bottom = core.y, top = core.Top();
    fade({rect.x, bottom, softness.left, core.height}, {left, bottom, radius, core.height},
         Gradient::Horizontal(none, solid));
    fade({right, bottom, softness.right, core.height}, {right - radius, bottom, radius, core.height},
         Gradient::Horizontal(solid, none));
    fade({left, rect.y, core.width, softness.bottom}, {left, bottom, core.width, radius},
         Gradient::Vertical(solid, none));
    fade({left, top, core.width, softness.top}, {left, top - radius, core.width, radius},
         Gradient::Vertical(none, solid));
}

void Painter::PushMask(const Sprite& sprite, Rect rect, const Matrix& place, bool sliced,
                       float unitsPerPixel) {
    // The sprite is held by reference and read in PopMask, so it must live until then.
    PushLayer(rect, place, [this, &sprite, rect, place, sliced, unitsPerPixel] {
        if (sliced) {
            DrawSliced(sprite, rect, place, {}, unitsPerPixel);
        } else {
            Draw(sprite, rect, place);
        }
    });
}

void Painter::PushMaskShape(Rect bounds, std::function<void()> shape, bool outside) {
    PushLayer(bounds, {}, std::move(shape));
    // PushLayer adds an entry even when nothing is visible, so the last one is the mask just
    // pushed. The shape runs in PopMask, and what it refers to must last that long.
    _masks.back().outside = outside;
}

// Layers come in few sizes: SDL keeps the memory of one texture for each that was ever drawn into.
static int LayerLength(float needed, float whole) {
    int length = 64;
    // Lengths go 64, 96, 128, 192, 256 and so on. The cap is the target's length rounded up to a
    // multiple of 64: on 1080 pixels, 1030 would take 1536 but gets 1088.
    while (float(length) < needed)
        length = std::has_single_bit(unsigned(length)) ? length * 3 / 2 : length * 4 / 3;
    return std::min(length, (int(whole) + 63) / 64 * 64);
}

std::unique_ptr<Texture> Painter::TakeLayer(int width, int height) {
    // A layer that is reused still has its old pixels, so the caller clears it.
    for (auto& layer : _freeLayers) {
        if (layer->Width() != width || layer->Height() != height) continue;
        std::unique_ptr<Texture> taken = std::move(layer);
        std::erase(_freeLayers, nullptr);
        return taken;
    }
    // Layers are returned at the end of the list, so the first one has waited longest.
    if (_freeLayers.size() >= 8) _freeLayers.erase(_freeLayers.begin());
    return _renderer.CreateTarget(width, height);
}

void Painter::PushLayer(Rect rect, const Matrix& place, std::function<void()> shape) {
    const Vector2 size = _renderer.TargetSize();
    Rect bounds = PixelBounds(rect, place).Overlap(_clip.value_or(Rect(0, 0, size.x, size.y)));
    bounds = bounds.Overlap({0, 0, size.x, size.y});
    // Rounded outwards to whole pixels, so that the layer's pixels match the target's: 10.3 to
    // 20.6 becomes 10 to 21. The far edges are taken first, because they depend on the unrounded
    // origin.
    const float right = std::ceil(bounds.Right()), bottom = std::ceil(bounds.Top());
    bounds.x = std::floor(bounds.x);
    bounds.y = std::floor(bounds.y);
    bounds.width = right - bounds.x;
    bounds.height = bottom - bounds.y;
    Mask mask;
    mask.clip = _clip;
    if (bounds.width <= 0 || bounds.height <= 0) {
        // Nothing can be seen, yet an entry is needed for the PopMask that follows. The empty clip
        // hides what is drawn until then.
        _masks.push_back(std::move(mask));
        SetClip(Rect());
        return;
    }
    Flush();
    mask.view = _view;
    mask.target = _renderer.Target();
    mask.content = TakeLayer(LayerLength(bounds.width, size.x), LayerLength(bounds.height, size.y));
    mask.pixels = bounds;
    mask.shape = std::move(shape);
    _renderer.SetTarget(mask.content.get());
    _masks.push_back(std::move(mask));
    // No clip at all, unlike the empty rectangle above: the saved one is in the old target's
    // pixels and would be wrong here.
    SetClip({});
    _renderer.Clear({0, 0, 0, 0});
    // Moves the view so that the corner of the bounds falls on the layer's origin: with bounds
    // from 300, what was at pixel 310 lands at 10.
    _view.pixels.x -= bounds.x;
    _view.pixels.y -= bounds.y;
}

void Painter::PopMask() {
    Flush();
    // Taken off the stack before the shape is drawn, which may push and pop masks of its own.
    Mask mask = std::move(_masks.back());
    _masks.pop_back();
    if (!mask.content) {
        SetClip(mask.clip);
        return;
    }
    std::unique_ptr<Texture> shape = TakeLayer(mask.content->Width(), mask.content->Height());
    _renderer.SetTarget(shape.get());
    SetClip({});
    _renderer.Clear({0, 0, 0, 0});
    // The view is still the layer's shifted one, so the shape lands exactly where the content
    // does. It is restored after this.
    mask.shape();
    Flush();
    _renderer.Mask(*mask.content, *shape, mask.outside);
    _renderer.SetTarget(mask.target);
    _view = mask.view;
    SetClip(mask.clip);

    const Rect& to = mask.pixels;
    // The layer is often larger than what it shows: 100 pixels in a layer of 128 end at u = 0.78.
    const float u = to.width / float(mask.content->Width()), v = to.height / float(mask.content->Height());
    Use(mask.content.get(), Blend::Layer);
    // From the upper left corner on: such a rectangle SDL's software renderer copies.
    Quad({1, 0, 0, 1, 0, 0}, {to.x, to.Top(), to.width, -to.height}, 0, 0, u, v, Colors(to, {}));
    // The quad must be drawn before the layer goes back to the free ones, where the next mask may
    // clear or drop it.
    Flush();
    _freeLayers.push_back(std::move(mask.content));
    _freeLayers.push_back(std::move(shape));
}

}
