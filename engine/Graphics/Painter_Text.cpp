#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/PainterParts.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Graphics/TextLayout.h"

namespace Engine {

static constexpr float CapitalHeight = 0.7f; // about that of every face; the colours of a letter run over it
static constexpr float Slant = 0.2f;

namespace {

// One of the copies of a text that lie over one another: its shadow, its outlines, the letters themselves.
struct Layer {
    Vector2 offset; // in parts of the size
    float outline, softness;
    const Color* color; // none is the letter's own
};

std::vector<Layer> LayersOf(const FontStyle& style, const Color& outlineColor) {
    std::vector<Layer> layers;
    if (style.shadowColor.a > 0) {
        const Vector2 low(0, -style.depth);
        layers.push_back({style.shadowOffset + low, style.outline, style.shadowSoftness, &style.shadowColor});
    }
    if (style.outline > 0) {
        // Copies close below one another look like one thick letter.
        const int copies = int(std::ceil(style.depth / std::max(style.outline, 0.02f)));
        for (int i = copies; i >= 0; i--) {
            layers.push_back(
                {{0, copies ? -style.depth * float(i) / float(copies) : 0}, style.outline, 0, &outlineColor});
        }
    }
    layers.push_back({{}, 0, 0, nullptr});
    return layers;
}

}

bool Painter::FindLetters(const TextLayout& text, const Affine& pixels, float scale, float drawn,
                          const Color& outlineColor, bool mayWait) {
    const bool upright = drawn == scale && std::abs(pixels.ay) + std::abs(pixels.bx) < 1e-4f &&
                         pixels.ax > 0 && pixels.by < 0 && std::abs(pixels.ax + pixels.by) < scale * 0.01f;
    _letters.clear();
    for (const Layer& layer : LayersOf(*text.Format().style, outlineColor)) {
        for (const TextLayout::Character& character : text.Characters()) {
            if (!character.visible || character.glyph < 0) continue;
            const float size = character.size * drawn;
            const Rect& cell = character.cell;
            const bool moved = character.corners[0] != cell.Min() || character.corners[2] != cell.Max() ||
                               character.corners[1] != Vector2(cell.x, cell.Top());
            const bool sharp = upright && !moved && !character.italic;
            const Vector2 pen(cell.x + layer.offset.x * character.size,
                              character.baseline + layer.offset.y * character.size);
            Vector2 at = pixels.At(pen.x, pen.y);

            Fonts::Raster raster;
            raster.glyph = character.glyph;
            raster.size = std::clamp(int(std::lround(size * 4)), 1, 600 * 4);
            raster.outline = int(std::lround(layer.outline * size * 4));
            raster.softness = int(std::lround(layer.softness * size * 4));
            raster.bold = character.bold;
            if (sharp && raster.size < 40 * 4) {
                raster.phase = int(std::floor((at.x - std::floor(at.x)) * 4));
                at.x = std::floor(at.x);
            } else {
                at.x = std::round(at.x);
            }
            at.y = std::round(at.y);

            const auto keyAt = [&raster](int phase) {
                return DynamicAtlas::Key{uint64_t(raster.glyph) | uint64_t(raster.size) << 32 |
                                             uint64_t(phase) << 48 | uint64_t(raster.bold) << 50,
                                         uint64_t(raster.outline) | uint64_t(raster.softness) << 24};
            };
            const DynamicAtlas::Key key = keyAt(raster.phase);
            const DynamicAtlas::Slot* slot = _glyphs.Find(key);
            // Without time for a new one, the same letter a part of a pixel aside will do.
            for (int phase = 0; !slot && phase < 4 && _loading.IsUp(); phase++)
                slot = _glyphs.Find(keyAt(phase));
            if (!slot) {
                if (mayWait && _loading.IsUp()) return false;
                const LoadingTime::Spending spending(_loading);
                Vector2 offset;
                const Bitmap image = _fonts->Draw(raster, offset);
                slot = &_glyphs.Add(key, image, offset);
            }
            if (slot->width > 0) _letters.push_back({slot, &character, layer.color, pen, at, moved, sharp});
        }
    }
    return true;
}

void Painter::DrawLetter(const Letter& letter, const Affine& pixels, float drawn, Color color) {
    const DynamicAtlas::Slot* slot = letter.slot;
    const TextLayout::Character& character = *letter.character;
    const Rect& cell = character.cell;
    const Vector2 pen = letter.pen, at = letter.at;
    const float size = character.size * drawn;
    Use(slot->texture, Blend::Alpha);

    // From the top of the capitals to the baseline; what lies beyond goes on in the same way.
    const auto shade = [&](float above) {
        if (letter.color) {
            // Half transparent letters would show their outline through themselves; it fades sooner.
            return PackColor(*letter.color *
                             Color(color.r, color.g, color.b, color.a * color.a * character.color.a));
        }
        const float t = above / CapitalHeight;
        const Color &high = character.color, &low = character.colorLow;
        return PackColor(color * Color(LerpUnclamped(low.r, high.r, t), LerpUnclamped(low.g, high.g, t),
                                       LerpUnclamped(low.b, high.b, t), LerpUnclamped(low.a, high.a, t)));
    };
    const uint32_t upper = shade(-slot->offset.y / size),
                   lower = shade(-(slot->offset.y + float(slot->height)) / size);

    const int first = int(_vertices.size());
    if (letter.isSharp) {
        const float x0 = at.x + slot->offset.x, y0 = at.y + slot->offset.y;
        const float x1 = x0 + float(slot->width), y1 = y0 + float(slot->height);
        Corner({x0, y0}, slot->u0, slot->v0, upper);
        Corner({x1, y0}, slot->u1, slot->v0, upper);
        Corner({x1, y1}, slot->u1, slot->v1, lower);
        Corner({x0, y1}, slot->u0, slot->v1, lower);
    } else {
        const auto corner = [&](float x, float y, float u, float v, uint32_t shade) {
            y = pen.y - y / drawn;
            x = pen.x + x / drawn + (character.italic ? (y - pen.y) * Slant : 0);
            Vector2 to(x, y);
            if (letter.isMoved && cell.width > 0 && cell.height > 0) {
                const float s = (x - cell.x) / cell.width, t = (y - cell.y) / cell.height;
                const auto& c = character.corners;
                const Vector2 below = c[0] + (c[3] - c[0]) * s, above = c[1] + (c[2] - c[1]) * s;
                to = below + (above - below) * t;
            }
            Corner(pixels.At(to.x, to.y), u, v, shade);
        };
        const float x0 = slot->offset.x, y0 = slot->offset.y, x1 = x0 + float(slot->width),
                    y1 = y0 + float(slot->height);
        corner(x0, y0, slot->u0, slot->v0, upper);
        corner(x1, y0, slot->u1, slot->v0, upper);
        corner(x1, y1, slot->u1, slot->v1, lower);
        corner(x0, y1, slot->u0, slot->v1, lower);
    }
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Painter::Draw(const TextLayout& text, const Matrix& place, Color color) {
    if (!_fonts || !text.Format().style || color.a <= 0) return;
    const Affine pixels = Pixels(place);
    const float scale = std::sqrt(std::abs(pixels.ax * pixels.by - pixels.ay * pixels.bx));
    if (scale <= 0) return;

    // The frame's loading time is for what is in sight.
    if (text._seenScale == 0 && _loading.left) {
        const Vector2 size = _renderer.TargetSize();
        const Rect sight = _clip.value_or(Rect(0, 0, size.x, size.y));
        const auto isInSight = [&](const TextLayout::Character& character) {
            return character.visible && PixelBounds(character.cell, place).Overlaps(sight);
        };
        if (std::ranges::none_of(text.Characters(), isInSight)) return;
    }

    // Letters are sharp when they are drawn in the size in which they are seen. A text that grows or shrinks
    // keeps its letters until it rests, or they would all be made anew in each frame.
    const bool rests = std::abs(text._seenScale - scale) < scale * 0.001f;
    const float ratio = text._drawnScale > 0 ? scale / text._drawnScale : 0;
    const bool wantsNew = (rests || ratio < 0.6f || ratio > 1.5f) && !_loading.IsUp();
    const float wanted = wantsNew ? scale : text._drawnScale;
    if (wanted == 0) { // never seen yet, and no time for it in this frame
        _lacks++;
        return;
    }

    // Letters of a new size may take several frames. Meanwhile the text keeps those it had, or is not seen yet.
    const Color outlineColor = text.Format().outlineColor.value_or(text.Format().style->outlineColor);
    const bool isNew = text._seenScale == 0;
    if (FindLetters(text, pixels, scale, wanted, outlineColor, isNew || wanted != text._drawnScale)) {
        text._drawnScale = wanted;
    } else if (isNew) {
        text._drawnScale = wanted;
        _lacks++;
        return;
    } else {
        FindLetters(text, pixels, scale, text._drawnScale, outlineColor, false);
    }
    text._seenScale = scale;
    for (const Letter& letter : _letters) DrawLetter(letter, pixels, text._drawnScale, color);

    for (const TextLayout::Character& character : text.Characters()) {
        if (!character.sprite) continue;
        const auto& c = character.corners;
        const Matrix inner{c[3] - c[0], c[1] - c[0], {0, 0, 1}, c[0]};
        Draw(*character.sprite, {0, 0, 1, 1}, place * inner, {.color = color * character.color});
    }
}

}
