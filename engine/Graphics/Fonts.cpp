/*
 * Loads the fonts and styles that a table names, then measures and draws glyphs through SDL_ttf.
 * Glyph comes first: it turns a piece of text into a number, which Advance, Kerning and Draw take
 * as an index. Measuring uses a font of fixed size and keeps its results as parts of the size,
 * while drawing resizes a second font of the same file. A drawn glyph goes from fine pixels
 * through outline, closed holes, averaging and blur to a white picture. Both fonts of a file are
 * shared by its glyphs, so direction and outline must be set or put back round each use.
 */
#include "engine/Graphics/Fonts.h"

#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Core/MathValues.h"
#include "engine/Graphics/Markup.h"

#include <SDL2/SDL_ttf.h>
#include <charconv>

namespace Engine {

// Letters are measured once at this size, so that texts break at the same places in every window.
static constexpr int MeasuredSize = 1000;

// Both fonts read from the bytes as long as they are open, so the bytes must neither change nor go
// before them. The destructor's body closes the fonts before the members are destroyed.
struct Fonts::File {
    std::string bytes;
    TTF_Font* measured = nullptr;
    TTF_Font* drawn = nullptr;
    int drawnSize = 0;

    ~File() {
        if (measured) TTF_CloseFont(measured);
        if (drawn) TTF_CloseFont(drawn);
    }
};

// The weight is a part of the size. The opened file belongs to the cache of files and is null when
// it could not be loaded; several faces may share one.
struct Fonts::Face {
    std::string name, file, bold;
    float weight = 0; // fattens every letter
    File* opened = nullptr;
};

// Answers nothing when the file can not be opened or is read only in part. An unknown size, which
// SDL reports as a negative number, counts as 0.
Fonts::Reader Fonts::Folder(std::string folder) {
    return [folder = std::move(folder)](const std::string& file) -> std::optional<std::string> {
        SDL_RWops* stream =
            SDL_RWFromFile((file.starts_with('/') ? file : folder + "/" + file).c_str(), "rb");
        if (!stream) return {};
        std::string bytes(size_t(std::max<Sint64>(SDL_RWsize(stream), 0)), 0);
        const size_t read = SDL_RWread(stream, bytes.data(), 1, bytes.size());
        SDL_RWclose(stream);
        if (read != bytes.size()) return {};
        return bytes;
    };
}

static float Number(const Json& object, const char* name, float otherwise) {
    const Json* value = object.Find(name);
    return value ? float(value->AsNumber()) : otherwise;
}

// A missing entry gives the default, but one that can not be parsed throws with its line, so that
// a misspelt colour does not pass unseen.
static Color ReadColor(const Json& object, const char* name, Color otherwise) {
    const Json* value = object.Find(name);
    if (!value) return otherwise;
    const std::optional<Color> color = ParseColor(value->AsText());
    if (!color) throw JsonError(std::string(name) + ": expected a colour of the palette", value->Line());
    return *color;
}

// Faces are read before styles, since a style keeps the index of its face. Font files are opened
// last; a missing one is only logged, and its face then relies on the fallbacks.
Fonts::Fonts(const Json& table, Reader reader) : _reader(std::move(reader)) {
    TTF_Init();
    for (const Json::Member& member : table["faces"].Members()) {
        Face face;
        face.name = member.first;
        face.file = member.second["file"].AsText();
        face.weight = Number(member.second, "weight", 0);
        if (const Json* bold = member.second.Find("bold")) face.bold = bold->AsText();
        _faces.push_back(std::move(face));
    }
    // One map for each face, which Glyph indexes without a check.
    _glyphsByText.resize(_faces.size());
    if (const Json* fallbacks = table.Find("fallbacks")) {
        for (const Json& file : fallbacks->Items()) _fallbacks.push_back(file.AsText());
    }
    if (const Json* sprites = table.Find("sprites")) {
        for (const Json& sprite : sprites->Items()) _inlineSprites.push_back(sprite.AsText());
    }
    for (const Json::Member& member : table["styles"].Members()) {
        const Json& json = member.second;
        FontStyle style;
        style.name = member.first;
        const std::string& name = json["face"].AsText();
        const auto face = std::ranges::find(_faces, name, &Face::name);
        if (face == _faces.end()) throw JsonError("there is no face \"" + name + "\"", json["face"].Line());
        style.face = int(face - _faces.begin());
        style.size = Number(json, "size", style.size);
        style.color = ReadColor(json, "color", style.color);
        // Falls back to the colour read just above, so a style that names only one colour has an
        // even face.
        style.colorLow = ReadColor(json, "colorLow", style.color);
        style.outline = Number(json, "outline", 0);
        style.outlineColor = ReadColor(json, "outlineColor", style.outlineColor);
        style.depth = Number(json, "depth", 0);
        style.shadowColor = ReadColor(json, "shadowColor", style.shadowColor);
        if (const Json* offset = json.Find("shadowOffset")) {
            if (offset->Items().size() != 2) throw JsonError("shadowOffset: expected [x, y]", offset->Line());
            style.shadowOffset = {float(offset->Items()[0].AsNumber()), float(offset->Items()[1].AsNumber())};
        }
        style.shadowSoftness = Number(json, "shadowSoftness", 0);
        style.spacing = Number(json, "spacing", 0);
        style.lineSpacing = Number(json, "lineSpacing", 1);
        // The map sorts styles by name, so the first one in the table is remembered here.
        if (_firstStyle.empty()) _firstStyle = style.name;
        _styles.emplace(style.name, style);
    }
    if (_styles.empty()) throw JsonError("styles: expected at least one style", table.Line());
    for (Face& face : _faces) {
        face.opened = Open(face.file);
        if (!face.opened) Log::Error("The font " + face.file + " is missing or damaged.");
    }
}

Fonts::~Fonts() {
    // The fonts must be closed before SDL_ttf shuts down; left to the members' own destruction,
    // they would close after it.
    _files.clear();
    TTF_Quit();
}

Fonts::File* Fonts::Open(const std::string& name) {
    // The entry is made before loading, so a file that fails stays as null and is not read again
    // on later calls.
    const auto [place, isNew] = _files.try_emplace(name);
    if (!isNew) return place->second.get();
    std::optional<std::string> bytes = _reader(name);
    if (!bytes) return nullptr;
    auto file = std::make_unique<File>();
    file->bytes = std::move(*bytes);
    const auto open = [&](int size) {
        TTF_Font* font =
            TTF_OpenFontRW(SDL_RWFromConstMem(file->bytes.data(), int(file->bytes.size())), 1, size);
        // Hinting would bend letters to the pixel grid of each size; without it the widths
        // measured at the large size fit the drawn ones.
        if (font) TTF_SetFontHinting(font, TTF_HINTING_NONE);
        return font;
    };
    file->measured = open(MeasuredSize);
    file->drawn = open(100);
    if (!file->measured || !file->drawn) return nullptr;
    file->drawnSize = 100;
    return (place->second = std::move(file)).get();
}

const FontStyle& Fonts::Style(std::string_view name) const {
    const auto place = _styles.find(name);
    if (place != _styles.end()) return place->second;
    Log::Warning("There is no font style \"" + std::string(name) + "\".");
    // The constructor refuses a table without styles, so this lookup finds one.
    return _styles.at(_firstStyle);
}

std::string_view Fonts::InlineSprite(std::string_view name) const {
    size_t number = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    // Only a text that is a number to its end counts: "3" means the fourth sprite, "3a" stays a
    // name. A number beyond the list is also answered as it came, and that view lives only as long
    // as the caller's text.
    const bool isNumber = error == std::errc() && end == name.data() + name.size();
    return isNumber && number < _inlineSprites.size() ? std::string_view(_inlineSprites[number]) : name;
}

// Letters that join are shaped as whole words, from right to left.
static void SetJoined(TTF_Font* font, bool joined) {
    TTF_SetFontDirection(font, joined ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
    TTF_SetFontScriptName(font, joined ? "Arab" : "Zyyy");
}

static int Width(TTF_Font* font, const std::string& text) {
    int width = 0, height = 0;
    TTF_SizeUTF8(font, text.c_str(), &width, &height);
    return width;
}

// Each text is looked up once for a face and then kept. Numbers are places in a list that only
// grows, which keeps them valid. The first letter alone decides the font file and whether the text
// is shaped as joined.
int Fonts::Glyph(int face, std::string_view text) {
    std::string key(text);
    const auto place = _glyphsByText[size_t(face)].find(key);
    if (place != _glyphsByText[size_t(face)].end()) return place->second;

    size_t at = 0;
    const uint32_t letter = NextLetter(text, at);
    GlyphData glyph;
    glyph.face = face;
    glyph.text = key;
    glyph.joined = IsJoined(letter);
    glyph.file = _faces[size_t(face)].opened;
    // Fallbacks are opened only when a letter needs them, in the order of the table. If none has
    // the letter, the face's own file stays; without that too, the glyph has no width and draws
    // nothing.
    if (!glyph.file || !TTF_GlyphIsProvided32(glyph.file->measured, letter)) {
        for (const std::string& name : _fallbacks) {
            File* file = Open(name);
            if (!file || !TTF_GlyphIsProvided32(file->measured, letter)) continue;
            glyph.file = file;
            break;
        }
    }
    if (glyph.file) {
        TTF_Font* font = glyph.file->measured;
        int advance = 0;
        if (glyph.joined) {
            SetJoined(font, true);
            advance = Width(font, key);
            // Put back at once, because Kerning measures with the same font and expects text from
            // left to right.
            SetJoined(font, false);
        } else {
            TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, nullptr, &advance);
        }
        glyph.advance = float(advance) / MeasuredSize;
        // Fattening widens the ink by twice the weight, of which the advance takes up 1.2 times: a
        // weight of 0.05 adds 0.06. A space has no ink to fatten.
        if (letter != ' ') glyph.advance += _faces[size_t(face)].weight * 1.2f;
    }
    _glyphs.push_back(std::move(glyph));
    const int number = int(_glyphs.size()) - 1;
    _glyphsByText[size_t(face)].emplace(std::move(key), number);
    return number;
}

int Fonts::BoldFace(int face) const {
    // The bold face is found by name; a name that no face bears leaves the face as it is.
    const auto place = std::ranges::find(_faces, _faces[size_t(face)].bold, &Face::name);
    return place == _faces.end() ? face : int(place - _faces.begin());
}

float Fonts::Advance(int glyph) const {
    return _glyphs[size_t(glyph)].advance;
}

float Fonts::Kerning(int left, int right) {
    const GlyphData &a = _glyphs[size_t(left)], &b = _glyphs[size_t(right)];
    // Kerning exists only within one font file, and joined words already have their spacing from
    // shaping.
    if (!a.file || a.file != b.file || a.joined || b.joined) return 0;
    const auto [place, isNew] = _kerning.try_emplace(uint64_t(left) << 32 | uint32_t(right), 0.0f);
    if (isNew) {
        // The distance is only known for whole texts; a stroke at the end makes their widths comparable.
        TTF_Font* font = a.file->measured;
        // Both differences hold the width that the right letter adds, once after the left letter
        // and once after a stroke; what remains is the pair's own shift. With 1100 - 600 = 500 and
        // 950 - 380 = 570 it is -70, or -0.07 of the size.
        const int pair = Width(font, a.text + b.text + "|") - Width(font, a.text + "|");
        place->second = float(pair - (Width(font, "|" + b.text + "|") - Width(font, "||"))) / MeasuredSize;
        // A larger shift counts as no kerning at all; it is not cut down to the limit.
        if (std::abs(place->second) > 0.3f) place->second = 0;
    }
    return place->second;
}

float Fonts::Ascent(int face) const {
    const File* file = _faces[size_t(face)].opened;
    return file ? float(TTF_FontAscent(file->measured)) / MeasuredSize : 1;
}

float Fonts::Descent(int face) const {
    const File* file = _faces[size_t(face)].opened;
    // SDL_ttf gives the descent as a negative number. Without a file, 0.25 here and 1 for the
    // ascent still give lines a height.
    return file ? float(-TTF_FontDescent(file->measured)) / MeasuredSize : 0.25f;
}

namespace {

// The alpha of a rendered text with its pen's place, in fine pixels.
struct Ink {
    int width = 0, height = 0, penX = 0, penY = 0;
    std::vector<uint8_t> alpha;

    // Takes over the surface and frees it; null adds nothing. The larger alpha wins, so a letter
    // and its outline merge without growing too bright where they overlap. Right and bottom are
    // clipped, but left and top must not be negative.
    void Add(SDL_Surface* surface, int left, int top) {
        if (!surface) return;
        for (int y = 0; y < surface->h && y + top < height; y++) {
            const auto* row =
                reinterpret_cast<const uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
            uint8_t* to = &alpha[size_t(y + top) * size_t(width) + size_t(left)];
            for (int x = 0; x < surface->w && x + left < width; x++)
                to[x] = std::max(to[x], uint8_t(row[x] >> 24));
        }
        SDL_FreeSurface(surface);
    }

    // An outline leaves pinholes in the middle of letters such as "e"; the background would glitter through
    // them.
    void CloseHoles(int largest) {
        // Fills each connected area below full alpha, row stretch by row stretch, and so counts
        // its pixels. The soft grey rim of a hole belongs to it.
        std::vector<uint8_t> closed = alpha; // what has been visited is 255 here, like the ink
        std::vector<int> starts;
        std::vector<std::pair<int, int>> runs;
        for (int start = 0; start < int(closed.size()); start++) {
            if (closed[size_t(start)] == 255) continue;
            starts.assign(1, start);
            runs.clear();
            bool outside = false;
            int area = 0;
            while (!starts.empty()) {
                const int y = starts.back() / width;
                int left = starts.back() % width, right = left;
                starts.pop_back();
                uint8_t* row = closed.data() + y * width;
                if (row[left] == 255) continue;
                while (left > 0 && row[left - 1] != 255) left--;
                while (right < width && row[right] != 255) right++;
                // Marked before the neighbouring rows are searched, so that no pixel is counted
                // twice.
                std::fill(row + left, row + right, 255);
                runs.emplace_back(y * width + left, right - left);
                area += right - left;
                // An area that touches the border is the surroundings of the letter and stays
                // open, however small.
                outside |= left == 0 || y == 0 || right == width || y == height - 1;
                for (const int nextY : {y - 1, y + 1}) {
                    if (nextY < 0 || nextY >= height) continue;
                    const uint8_t* next = closed.data() + nextY * width;
                    for (int x = left; x < right; x++) {
                        // Only the first pixel of each open stretch is noted, since the search
                        // widens it to both sides by itself.
                        if (next[x] != 255 && (x == left || next[x - 1] == 255))
                            starts.push_back(nextY * width + x);
                    }
                }
            }
            if (outside || area > largest) continue;
            // The stretches were noted because the copy can no longer tell this hole from ink.
            for (const auto& [first, count] : runs) std::fill_n(alpha.begin() + first, count, 255);
        }
    }
};

}

// The result is empty, with a zero offset, when the glyph has no file, the size is not positive,
// rendering fails or there is no ink, as with a space.
Bitmap Fonts::Draw(const Raster& raster, Vector2& offset) {
    const GlyphData& glyph = _glyphs[size_t(raster.glyph)];
    offset = {};
    if (!glyph.file || raster.size <= 0) return {};

    // Small letters are drawn finer than needed and then averaged: this places them, and sets their outline,
    // at quarters of a pixel.
    const int fine = raster.size <= 60 * 4 ? 4 : raster.size <= 120 * 4 ? 2 : 1;
    // Sizes come in quarters of a pixel: 20 pixels are 80, drawn four times finer at 80; 100
    // pixels are 400, drawn twice as fine at 200.
    const int size = std::max((raster.size * fine + 2) / 4, 1);
    TTF_Font* font = glyph.file->drawn;
    if (glyph.file->drawnSize != size) TTF_SetFontSize(font, size);
    glyph.file->drawnSize = size;
    SetJoined(font, glyph.joined);

    const float weight = _faces[size_t(glyph.face)].weight + (raster.bold ? 0.022f : 0);
    // Fine pixels added on every side. A weight of 0.02 at size 80 gives 1.6 and an outline of 6
    // quarters at four times finer gives 6, together rounded to 8.
    const int band = int(std::lround(weight * float(size) + float(raster.outline * fine) / 4));
    int left = 0;
    size_t at = 0;
    if (!glyph.joined) {
        TTF_GlyphMetrics32(font, NextLetter(glyph.text, at), &left, nullptr, nullptr, nullptr, nullptr);
    }
    Ink ink;
    SDL_Surface* letter = TTF_RenderUTF8_Blended(font, glyph.text.c_str(), {255, 255, 255, 255});
    if (!letter) return {};
    ink.width = letter->w + band * 2;
    ink.height = letter->h + band * 2;
    // A letter that reaches left of its pen starts the surface there, so the pen lies further in:
    // with a left edge of -3 and a band of 8 it stands at 11.
    ink.penX = std::max(0, -left) + band;
    ink.penY = TTF_FontAscent(font) + band;
    ink.alpha.resize(size_t(ink.width) * size_t(ink.height));
    // The plain letter sits inside the band, while the outlined one is already larger by the band
    // on each side and so starts at the corner.
    ink.Add(letter, band, band);
    if (band > 0) {
        TTF_SetFontOutline(font, band);
        ink.Add(TTF_RenderUTF8_Blended(font, glyph.text.c_str(), {255, 255, 255, 255}), 0, 0);
        // The font is shared, and an outline left on would change the next glyph's letter and
        // measures.
        TTF_SetFontOutline(font, 0);
    }
    // The limit grows with the letter: at size 80 it is 160 fine pixels, which are 10 whole ones
    // when drawn four times finer.
    if (raster.outline > 0) ink.CloseHoles(size * size / 40);

    // The rectangle that holds ink, so that the atlas holds no empty edges.
    int x0 = ink.width, x1 = -1, y0 = ink.height, y1 = -1;
    for (int y = 0; y < ink.height; y++) {
        const uint8_t* row = ink.alpha.data() + size_t(y) * size_t(ink.width);
        int first = 0, last = ink.width - 1;
        while (first <= last && !row[first]) first++;
        if (first > last) continue;
        while (!row[last]) last--;
        x0 = std::min(x0, first);
        x1 = std::max(x1, last);
        y0 = std::min(y0, y);
        y1 = y;
    }
    if (x1 < 0) return {};

    const int shift = raster.phase * fine / 4;
    // Room for the blur, rounded up to whole pixels with two to spare: a softness of 8 quarters
    // gives 4.
    const int soft = (raster.softness + 3) / 4 + (raster.softness ? 2 : 0);
    // Rounds down also left of and above the pen, where values are negative: -1 of 4 belongs to
    // pixel -1, while plain division would put it into pixel 0.
    const auto coarse = [&](int value) { return int(std::floor(float(value) / float(fine))); };
    const int outX = coarse(x0 - ink.penX + shift) - soft, outY = coarse(y0 - ink.penY) - soft;
    const int width = coarse(x1 - ink.penX + shift) + 1 + soft - outX,
              height = coarse(y1 - ink.penY) + 1 + soft - outY;
    std::vector<int> sums(size_t(width) * size_t(height));
    std::vector<int> columns;
    // The target column of each fine column is the same in every row, so it is worked out once.
    for (int x = x0; x <= x1; x++) columns.push_back(coarse(x - ink.penX + shift) - outX);
    for (int y = y0; y <= y1; y++) {
        int* row = sums.data() + (coarse(y - ink.penY) - outY) * width;
        const uint8_t* from = ink.alpha.data() + y * ink.width + x0;
        for (const int column : columns) row[column] += *from++;
    }
    std::vector<uint8_t> alpha(sums.size());
    // Divides by all fine pixels of a whole one, also those outside the ink: 8 full ones of 16
    // give 127. The sum can not pass 255 times their number, so the byte holds it.
    for (size_t i = 0; i < sums.size(); i++) alpha[i] = uint8_t(sums[i] / (fine * fine));
    if (raster.softness) BlurAlpha(alpha, width, height, float(raster.softness) / 4);
    Bitmap image(width, height);
    // Clear pixels are white too, so that smoothing does not darken the letter's edges.
    for (size_t i = 0; i < alpha.size(); i++) image.pixels[i] = uint32_t(alpha[i]) << 24 | 0xFFFFFF;
    offset = {float(outX), float(outY)};
    return image;
}

}
