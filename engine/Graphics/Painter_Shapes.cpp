/*
 * Finds or makes the pixels that a picture, a rounded shape or a soft shadow is drawn from. A
 * sprite first gets the copy that fits its size on the target, then either its page's own texture
 * or a recoloured copy. Shapes and shadows come from small white pictures that take their colour
 * only when drawn. Made pictures stay in two atlases under keys of rounded values, so equal
 * requests share one. Work on pages runs against the frame's loading time; what comes too late
 * yields a Source without a texture and is counted in `_lacks`, unless another copy can stand in.
 */
#include "engine/Graphics/PainterParts.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/WarmMemory.h"

namespace Engine {

// Pictures that the Painter makes itself: recoloured copies of sprites, rounded shapes and soft shadows.

enum class Made : uint64_t { Round = 1, SpriteShadow = 2 }; // in the key's highest bits; glyphs have 0

// How far a smaller copy may be stretched: a half 2000 pixels wide serves for up to 3000, provided
// it is tall enough for the view.
static constexpr float MostZoomOfScenery = 1.5f;

// Turns the hue first, then moves each channel towards or away from the brightness of the original
// colour. Results may leave 0 to 1; PackColor clamps them later.
static Color Recolored(Color color, float grey, float hue, float saturation) {
    const float light = color.r * 0.299f + color.g * 0.587f + color.b * 0.114f;
    if (hue != 0) {
        // Turned round the grey axis, so that its brightness stays about the same.
        const float c = std::cos(hue * Degrees), s = std::sin(hue * Degrees);
        // 0.57735 is one over the root of three, for a turn about the axis (1, 1, 1). At 120
        // degrees `third` and `root` are both 0.5 and `c + third` is 0, so red moves wholly to
        // green, green to blue and blue to red.
        const float third = (1 - c) / 3, root = s * 0.57735f;
        const Color o = color;
        color.r = o.r * (c + third) + o.g * (third - root) + o.b * (third + root);
        color.g = o.r * (third + root) + o.g * (c + third) + o.b * (third - root);
        color.b = o.r * (third - root) + o.g * (third + root) + o.b * (c + third);
    }
    // The share of the distance from grey that is kept: 0 leaves only the brightness, 2 doubles
    // the distance.
    const float colorful = saturation * (1 - grey);
    return {light + (color.r - light) * colorful, light + (color.g - light) * colorful,
            light + (color.b - light) * colorful, color.a};
}

// With the line of pixels around it, as smoothing needs them.
static Bitmap RecoloredPart(const Bitmap& page, Rect part, const auto& pack) {
    // Pixel (0, 0) of the copy is the one up and left of the part. At the rim of the page the
    // clamping below repeats the last pixel instead of reading outside.
    Bitmap copy(int(part.width) + 2, int(part.height) + 2);
    uint32_t before = 0; // most pixels are like their neighbour
    for (int y = 0; y < copy.height; y++) {
        for (int x = 0; x < copy.width; x++) {
            const uint32_t pixel = page.At(std::clamp(int(part.x) + x - 1, 0, page.width - 1),
                                           std::clamp(int(part.y) + y - 1, 0, page.height - 1));
            // The first pixel of a row is packed anew, because it has no left neighbour to copy
            // from; that also makes the starting value of `before` harmless.
            if (std::exchange(before, pixel) == pixel && x > 0) {
                copy.At(x, y) = copy.At(x - 1, y);
                continue;
            }
            // Alpha is taken from the page, not from `pack`, so recolouring can not change the
            // outline.
            const uint32_t packed = pack({float(pixel >> 16 & 255) / 255, float(pixel >> 8 & 255) / 255,
                                          float(pixel & 255) / 255, float(pixel >> 24) / 255});
            // Packed for the graphics card red comes first, here last.
            copy.At(x, y) =
                (pixel & 0xFF000000) | (packed & 255) << 16 | (packed & 0xFF00) | (packed >> 16 & 255);
        }
    }
    return copy;
}

// Whether what a worker brings is there before the frame's time or patience is over.
static bool ComesInTime(LoadingTime& time, const auto& wait) {
    // Without a limit `wait` is not even called, so the caller must itself cope with pixels that
    // are still on their way.
    if (!time.left) return true;
    const LoadingTime::Spending spending(time);
    const auto begin = std::chrono::steady_clock::now();
    // Once the time is up this only asks, without waiting. A wait uses up patience for the later
    // ones too: of 10 ms, a wait of 4 ms leaves 6.
    const bool isThere = wait(time.IsUp() ? LoadingTime::Duration() : time.patience);
    time.patience -= std::min(time.patience, std::chrono::steady_clock::now() - begin);
    // Arriving is not enough: with no time left the work that would follow is put off as well.
    return isThere && !time.IsUp();
}

bool Painter::CanWaitFor(SpritePage& page) {
    return ComesInTime(_loading, [&page](auto patience) { return page.WaitForPixels(patience); });
}

// Drivers round the sides of a texture up.
static size_t BytesOfTexture(const Bitmap& image) {
    // An image of 100 by 30 counts as 128 by 64, which is 32768 bytes.
    return size_t((image.width + 63) / 64 * 64) * size_t((image.height + 63) / 64 * 64) * sizeof(uint32_t);
}

// Callers know the result by its missing texture. The count is what IsLacking reports.
Painter::Source Painter::Lacking() {
    _lacks++;
    return {};
}

// Pixels cut away around the picture show in x0 to y1: of 100 pixels with an offset of 10 and 80
// left, x runs from 0.1 to 0.9. A sprite without page or area gives no texture, yet does not count
// as lacking.
Painter::Source Painter::SourceOf(const Sprite& sprite, const Paint& paint) {
    Source source;
    const Rect& from = sprite.source;
    if (!sprite.page || from.width <= 0 || from.height <= 0) return source;
    source.x0 = sprite.offset.x / sprite.size.x;
    source.y0 = sprite.offset.y / sprite.size.y;
    source.x1 = (sprite.offset.x + from.width) / sprite.size.x;
    source.y1 = (sprite.offset.y + from.height) / sprite.size.y;

    // To multiply, the colours must have faded with their alpha already: SDL's mode adds them as they are.
    const bool multiplied = paint.blend == Blend::Multiply;
    if (paint.grey <= 0 && paint.hue == 0 && paint.saturation == 1 && paint.white <= 0 && !multiplied) {
        // Declared out here so that it lives until the return and spans the making of the texture,
        // not just the inner block.
        std::optional<LoadingTime::Spending> spending;
        if (!sprite.page->IsOn(_renderer)) {
            if (!CanWaitFor(*sprite.page)) return Lacking();
            const size_t bytes = BytesOfTexture(sprite.page->Pixels());
            if (!ComesInTime(_loading, [bytes](auto patience) { return WarmMemory::Has(bytes, patience); }))
                return Lacking();
            spending.emplace(_loading);
        }
        source.texture = sprite.page->TextureOn(_renderer);
        if (!source.texture) return source;
        const float u = 1 / float(source.texture->Width()), v = 1 / float(source.texture->Height());
        source.u0 = from.x * u;
        source.v0 = from.y * v;
        source.u1 = (from.x + from.width) * u;
        source.v1 = (from.y + from.height) * v;
        return source;
    }

    // Rounded to sixteenths, and the hue to steps of 5 degrees, which bounds the number of copies.
    // A hue of -5 becomes step 71, that is 355 degrees.
    const int grey = int(std::lround(Clamp01(paint.grey) * 16)),
              saturation = int(std::lround(Clamp(paint.saturation, 0, 3) * 16));
    const int white = int(std::lround(Clamp01(paint.white) * 16));
    const int hue = (int(std::lround(paint.hue / 5)) % 72 + 72) % 72;
    // Each value has bits of its own, which needs corners below 65536 on the page. The paint's
    // colour and gradient are missing because they are applied at the corners when drawing, not in
    // the copy.
    const DynamicAtlas::Key key{reinterpret_cast<uintptr_t>(sprite.page),
                                uint64_t(from.x) | uint64_t(from.y) << 16 | uint64_t(grey) << 32 |
                                    uint64_t(hue) << 40 | uint64_t(saturation) << 48 |
                                    uint64_t(multiplied) << 56 | uint64_t(white) << 57};
    const DynamicAtlas::Slot* slot = _recolored.Find(key);
    if (!slot) {
        if (!CanWaitFor(*sprite.page)) { // a button that turns grey must not be gone in between
            // The plain picture stands in only if its texture exists, so the inner call takes the
            // short way without waiting. Whitened or multiplied pictures have no such substitute,
            // as plain pixels would look quite different.
            const bool staysPlain = sprite.page->IsOn(_renderer) && white == 0 && !multiplied;
            return staysPlain ? SourceOf(sprite, {}) : Lacking();
        }
        const LoadingTime::Spending spending(_loading);
        const Bitmap& page = sprite.page->Pixels();
        if (page.width == 0) return source;
        // Works with the rounded values, not those of the paint, so the copy matches its key
        // whoever asks first.
        const auto pack = [&](const Color& color) {
            const Color made = Recolored(color, float(grey) / 16, float(hue) * 5, float(saturation) / 16);
            const Color paled = Lerp(made, Color(), float(white) / 16);
            return PackColor({paled.r, paled.g, paled.b, color.a}, multiplied);
        };
        slot = &_recolored.Add(key, RecoloredPart(page, from, pack));
    }
    source.texture = slot->texture;
    const float u = 1 / float(slot->texture->Width()), v = 1 / float(slot->texture->Height());
    // Steps over the extra line of pixels on each side: 30 by 20 is stored as 32 by 22 and shown
    // as 30 by 20.
    source.u0 = slot->u0 + u;
    source.v0 = slot->v0 + v;
    source.u1 = slot->u1 - u;
    source.v1 = slot->v1 - v;
    return source;
}

Painter::Source Painter::SourceAt(const Sprite& sprite, Rect rect, const Matrix& place, const Paint& paint) {
    if (sprite.half == nullptr) return SourceOf(sprite, paint);
    const Affine pixels = Pixels(place);
    // Target pixels for each pixel of the full size, by the more demanding direction.
    const float share =
        std::max(Vector2(pixels.ax, pixels.ay).Length() * std::abs(rect.width) / sprite.size.x,
                 Vector2(pixels.bx, pixels.by).Length() * std::abs(rect.height) / sprite.size.y);
    const Sprite* chosen = &sprite;
    // The last percent is forgiven: a picture of 1024 drawn 515 wide needs 509.85 and takes the
    // half of 512.
    while (chosen->half != nullptr && chosen->half->size.x >= sprite.size.x * share * 0.99f)
        chosen = chosen->half;
    // Scenery that is zoomed into makes do with the size that fills the view: the next takes four times the memory.
    if (const Sprite* half = chosen->half;
        half != nullptr && half->size.y >= std::max(_view.pixels.height, LeastBackdropHeight) &&
        half->size.x * MostZoomOfScenery >= sprite.size.x * share)
        chosen = half;

    // Canvases also draw what lies just outside their lists: that is what comes next.
    if (!chosen->page->IsLoaded()) {
        const Vector2 size = _renderer.TargetSize();
        // Loading starts early here, but nothing is counted as lacking, since nothing visible is
        // missing.
        if (!PixelBounds(rect, place).Overlaps(_clip.value_or(Rect(0, 0, size.x, size.y)))) {
            chosen->page->Load();
            return {};
        }
    }
    const int lacks = _lacks;
    Source source = SourceOf(*chosen, paint);
    // What grows or shrinks keeps the size that it had until the new one is there.
    for (const Sprite* size = &sprite; size != nullptr && !source.texture; size = size->half) {
        // Goes from the largest size down and tries only those already on the graphics card, so a
        // substitute needs no upload.
        if (size != chosen && size->page->IsOn(_renderer)) source = SourceOf(*size, paint);
    }
    // With a substitute found the frame is complete enough, so the count made by the failed
    // attempt is taken back.
    if (source.texture) _lacks = lacks;
    return source;
}

// A rounded square with its edge blurred: as wide as its corners need, and two pixels to stretch.
const DynamicAtlas::Slot& Painter::RoundPicture(int radius, int softness, bool multiplied) {
    const DynamicAtlas::Key key{uint64_t(radius) | uint64_t(softness) << 32,
                                uint64_t(Made::Round) << 60 | uint64_t(multiplied)};
    if (const DynamicAtlas::Slot* slot = _glyphs.Find(key)) return *slot;
    // The shape ends `softness` pixels inside the picture, leaving room for the blur. With radius
    // 8 and softness 4 the edge is 17 and the size 36; the shape reaches 14 of the 18 pixels from
    // the centre.
    const int edge = radius + softness * 2 + 1, size = edge * 2 + 2;
    const float half = float(size) / 2, straight = half - float(softness) - float(radius);
    std::vector<uint8_t> alpha(size_t(size) * size_t(size));
    for (int y = 0; y < size; y++) {
        for (int x = 0; x < size; x++) {
            const float dx = std::max(std::abs(float(x) + 0.5f - half) - straight, 0.0f);
            const float dy = std::max(std::abs(float(y) + 0.5f - half) - straight, 0.0f);
            const float outside = std::sqrt(dx * dx + dy * dy) - float(radius);
            // Coverage of the pixel by its centre's distance from the outline: half a pixel inside
            // is full, on the line half, half a pixel outside nothing.
            alpha[size_t(y * size + x)] = uint8_t(Clamp01(0.5f - outside) * 255 + 0.5f);
        }
    }
    BlurAlpha(alpha, size, size, float(softness));
    Bitmap image(size, size);
    for (size_t i = 0; i < alpha.size(); i++) {
        image.pixels[i] = uint32_t(alpha[i]) << 24 | (multiplied ? alpha[i] * 0x010101u : 0xFFFFFF);
    }
    return _glyphs.Add(key, image);
}

// Stretches a round picture: its edge of so many units keeps its shape.
void Painter::Round(const DynamicAtlas::Slot& slot, float edge, Rect rect, const Affine& place,
                    const Colors& colors) {
    // Leaves exactly the two middle pixels to stretch: of 20 pixels, 9 belong to each edge. The
    // picture is square, so this serves both directions.
    const float middle = float(slot.width / 2 - 1) / float(slot.width);
    const float u[4] = {0, middle, 1 - middle, 1};
    const float ex = std::min(edge, rect.width / 2), ey = std::min(edge, rect.height / 2);
    const float x[4] = {rect.x, rect.x + ex, rect.Right() - ex, rect.Right()};
    const float y[4] = {rect.y, rect.y + ey, rect.Top() - ey, rect.Top()};
    const float du = slot.u1 - slot.u0, dv = slot.v1 - slot.v0;
    for (int j = 0; j < 3; j++) {
        for (int i = 0; i < 3; i++) {
            // Where the edges meet, as in a circle, the middle strips have no size and are
            // skipped.
            if (x[i + 1] <= x[i] || y[j + 1] <= y[j]) continue;
            Quad(place, {x[i], y[j], x[i + 1] - x[i], y[j + 1] - y[j]}, slot.u0 + u[i] * du,
                 slot.v1 - u[j + 1] * dv, slot.u0 + u[i + 1] * du, slot.v1 - u[j] * dv, colors);
        }
    }
}

// Sizes in pixels are rounded to steps of some percent: a shape that grows needs few pictures.
static int Step(float pixels) {
    // Rounds up, by about a twelfth at most: 100 becomes 104 in steps of 8, while below 24 every
    // whole pixel has its own step.
    const int step = std::max(int(pixels) / 12, 1);
    return (int(std::ceil(pixels)) + step - 1) / step * step;
}

void Painter::FillRound(Rect rect, float radius, const Matrix& place, const Paint& paint) {
    radius = std::min({radius, rect.width / 2, rect.height / 2});
    const Affine pixels = Pixels(place);
    // The root of the area's growth, a mean when the directions differ: 2 by 8 gives 4. A
    // placement without area gives 0 and must leave before the division below.
    const float scale = std::sqrt(std::abs(pixels.ax * pixels.by - pixels.ay * pixels.bx));
    if (rect.width <= 0 || rect.height <= 0 || scale <= 0) return;
    // Even a sharp corner has a smooth edge when it is turned.
    const int drawn = std::clamp(Step(radius * scale), 1, 400);
    const DynamicAtlas::Slot& slot = RoundPicture(drawn, 0, paint.blend == Blend::Multiply);
    Use(slot.texture, paint.blend);
    // The picture's edge is one pixel wider than its radius, so the units grow alike: radius 10
    // drawn with 10 pixels has an edge of 11.
    const float edge = std::max(radius, 1 / scale) * float(drawn + 1) / float(drawn);
    Round(slot, edge, rect, pixels, Colors(rect, paint));
}

void Painter::DrawShadow(Rect rect, float radius, float softness, const Matrix& place, Color color) {
    radius = std::min({radius, rect.width / 2, rect.height / 2});
    const Affine pixels = Pixels(place);
    const float scale = std::sqrt(std::abs(pixels.ax * pixels.by - pixels.ay * pixels.bx));
    if (scale <= 0 || softness <= 0 || color.a <= 0) return;
    // What is blurred needs few pixels.
    const float coarse = std::max(softness * scale / 16, 1.0f);
    const int soft = std::max(Step(softness * scale / coarse), 1);
    const float unit = softness / float(soft); // of one pixel of the picture
    const int drawn = std::clamp(int(std::lround(radius / unit)), 0, 300);
    const DynamicAtlas::Slot& slot = RoundPicture(drawn, soft);
    Use(slot.texture, Blend::Alpha);
    const Rect outer(rect.x - softness, rect.y - softness, rect.width + softness * 2,
                     rect.height + softness * 2);
    const Paint paint{.color = color};
    // The same edge as in RoundPicture, turned into units. Since the shape ends `soft` pixels
    // inside the picture, it falls on the given rectangle once that is widened by the softness.
    Round(slot, float(drawn + soft * 2 + 1) * unit, outer, pixels, Colors(outer, paint));
}

void Painter::DrawShadow(const Sprite& sprite, Rect rect, float softness, const Matrix& place, Color color) {
    if (!sprite.page || rect.width <= 0 || color.a <= 0) return;
    const float unit = rect.width / sprite.size.x;
    // Counted in the sprite's own pixels, so zooming the view needs no new shadow. A softness of
    // 24 gives squares of 3 by 3 pixels and, below, a margin of 9 squares.
    const int soft = std::max(Step(softness / unit), 1), coarse = std::clamp(soft / 8, 1, 16);
    const Rect& from = sprite.source;
    const DynamicAtlas::Key key{reinterpret_cast<uintptr_t>(sprite.page),
                                uint64_t(from.x) | uint64_t(from.y) << 16 | uint64_t(soft) << 32 |
                                    uint64_t(Made::SpriteShadow) << 60};
    const DynamicAtlas::Slot* slot = _glyphs.Find(key);
    const int margin = (soft + coarse - 1) / coarse + 1;
    if (!slot) {
        if (!CanWaitFor(*sprite.page)) {
            _lacks++;
            return;
        }
        const LoadingTime::Spending spending(_loading);
        const Bitmap& page = sprite.page->Pixels();
        if (page.width == 0) return;
        const int width = (int(from.width) + coarse - 1) / coarse + margin * 2;
        const int height = (int(from.height) + coarse - 1) / coarse + margin * 2;
        std::vector<int> sums(size_t(width) * size_t(height));
        for (int y = 0; y < int(from.height); y++) {
            for (int x = 0; x < int(from.width); x++) {
                sums[size_t((y / coarse + margin) * width + x / coarse + margin)] +=
                    int(page.At(int(from.x) + x, int(from.y) + y) >> 24);
            }
        }
        std::vector<uint8_t> alpha(sums.size());
        // Divides by the full square even at the rim, where fewer pixels were added, so partly
        // filled squares come out fainter: 3 opaque pixels of 9 give 85.
        for (size_t i = 0; i < sums.size(); i++) alpha[i] = uint8_t(sums[i] / (coarse * coarse));
        BlurAlpha(alpha, width, height, float(soft) / float(coarse));
        Bitmap image(width, height);
        for (size_t i = 0; i < alpha.size(); i++) image.pixels[i] = uint32_t(alpha[i]) << 24 | 0xFFFFFF;
        slot = &_glyphs.Add(key, image);
    }
    Use(slot->texture, Blend::Alpha);
    // Height has its own scale, as the rectangle may stretch the picture unevenly.
    const float pixel = unit * float(coarse), pixelY = rect.height / sprite.size.y * float(coarse);
    const float left = rect.x + sprite.offset.x * unit - float(margin) * pixel;
    const float top =
        rect.y + (sprite.offset.y + from.height) * pixelY / float(coarse) + float(margin) * pixelY;
    // Hung from the top, because the squares were counted from the picture's upper row; one that
    // is only partly filled lies at the bottom.
    const Rect outer(left, top - float(slot->height) * pixelY, float(slot->width) * pixel,
                     float(slot->height) * pixelY);
    const Paint paint{.color = color};
    Quad(Pixels(place), outer, slot->u0, slot->v0, slot->u1, slot->v1, Colors(outer, paint));
}

}
