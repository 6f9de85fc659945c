#pragma once
#include "engine/Core/Math.h"
#include "engine/Graphics/Bitmap.h"

namespace Engine {

class Json;

// How a kind of text looks. All lengths but the size are parts of the size, so that a style keeps its look at
// any size.
struct FontStyle {
    std::string name;
    int face = 0;
    float size = 40;       // in units
    Color color, colorLow; // the face, from its top to its baseline
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    float depth = 0; // how far the outline is pulled down, as if the letters were thick
    Color shadowColor{0, 0, 0, 0};
    Vector2 shadowOffset;
    float shadowSoftness = 0;
    float spacing = 0;     // between letters
    float lineSpacing = 1; // times the face's own distance of lines
};

// All font faces and text styles, read from one table. It measures letters and draws them into pictures;
// where they stand is TextLayout's matter, and colours are the Painter's. It needs no window.
class Fonts {
public:
    // Answers the bytes of a font file by its name in the table.
    using Reader = std::function<std::optional<std::string>(const std::string& file)>;

    // Files by name in a folder; names that begin with a slash are the system's.
    static Reader Folder(std::string folder);

    // Those of the running app, from fonts/FontStyles.json.
    static Fonts& Game();

    // Throws JsonError, with the line, for a table that is not as it should be.
    Fonts(const Json& table, Reader reader);
    ~Fonts();
    Fonts(const Fonts&) = delete;
    Fonts& operator=(const Fonts&) = delete;

    // The style of that name; the first one, with a line in the log, when there is none.
    const FontStyle& Style(std::string_view name) const;

    // The sprite that a text means by a number or a name.
    std::string_view InlineSprite(std::string_view name) const;

    // A letter with its accents, or a whole word of a script whose letters join. Its number stays valid.
    int Glyph(int face, std::string_view text);
    // The face that draws bold text of this one; the same face when it has none.
    int BoldFace(int face) const;
    // In parts of the size.
    float Advance(int glyph) const;
    float Kerning(int left, int right);
    float Ascent(int face) const;
    float Descent(int face) const; // below the baseline, positive
    float LineHeight(int face) const { return Ascent(face) + Descent(face); }

    // What a glyph's picture depends on, in quarters of a pixel.
    struct Raster {
        int glyph = 0;
        int size = 0;
        int phase = 0;    // how far right of a whole pixel its pen stands, 0 to 3
        int outline = 0;  // how much fatter than the letter
        int softness = 0; // how far its edge is blurred
        int bold = 0;     // 1: fattened, for faces without a bold one
    };
    // White, with the letter as alpha. The offset leads from the pen to the upper left corner, in pixels, y
    // down.
    Bitmap Draw(const Raster& raster, Vector2& offset);

private:
    struct File;
    struct Face;
    struct GlyphData {
        int face = 0;
        File* file = nullptr;
        std::string text;
        float advance = 0;
        bool joined = false;
    };

    File* Open(const std::string& name);

    Reader _reader;
    std::map<std::string, std::unique_ptr<File>> _files;
    std::vector<Face> _faces;
    std::vector<std::string> _fallbacks, _inlineSprites;
    std::map<std::string, FontStyle, std::less<>> _styles;
    std::string _firstStyle;
    std::vector<GlyphData> _glyphs;
    std::vector<std::unordered_map<std::string, int>> _glyphsByText; // by face
    std::unordered_map<uint64_t, float> _kerning;
};

}
