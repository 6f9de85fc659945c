#pragma once
#include "engine/Core/Math.h"

namespace Engine {

class Fonts;
class Sprites;
struct FontStyle;
struct Sprite;

enum class HorizontalAlign : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };
enum class TextOverflow : uint8_t {
    Visible,  // runs out of its box
    Ellipsis, // ends in three dots
    Cut,      // lines that do not fit are left out
};

// How a text is set into its box, apart from the look its font style gives it.
struct TextFormat {
    const FontStyle* style = nullptr;
    float size = 0;                         // 0: that of the style
    float minimumSize = 0, maximumSize = 0; // the largest size that fits, when there is a maximum
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    TextOverflow overflow = TextOverflow::Visible;
    bool wrap = true;
    bool markup = true;
    float lineSpacing = 1, spacing = 0;       // times and beside what the style says
    std::optional<Color> color, outlineColor; // in place of the style's

    bool operator==(const TextFormat&) const = default;
};

// A text that was broken into lines and set into a box: every letter with its place. It measures the same in
// every window and without one. Effects may move the letters; the Painter draws them where they then are.
class TextLayout {
public:
    // One letter, a joined word or an inline picture.
    struct Character {
        bool visible = false;
        // Lower left, upper left, upper right, lower right, in the units of the box. The left and right edges
        // are the letter's own, below and above are those of its line.
        std::array<Vector2, 4> corners;
        float baseline = 0;
        Color color; // of the letter, or what an inline picture is multiplied with
        Color colorLow;
        float size = 0;
        int line = 0;
        size_t place = 0; // in the text as it was given, with its tags

        // For the Painter.
        int glyph = -1;
        const Sprite* sprite = nullptr;
        bool bold = false, italic = false;
        Rect cell; // where the letter stood before effects moved it
    };

    explicit TextLayout(Fonts& fonts, const Sprites* sprites = nullptr) : _fonts(&fonts), _sprites(sprites) {}

    // Does nothing when nothing has changed.
    void Set(std::string_view text, const TextFormat& format, Rect box);
    // Sets everything anew, as effects want it that moved the letters before.
    void Rebuild();
    // Grows with every layout.
    int Version() const { return _version; }

    const std::string& Text() const { return _text; }
    const TextFormat& Format() const { return _format; }
    std::vector<Character>& Characters() { return _characters; }
    const std::vector<Character>& Characters() const { return _characters; }
    // The rectangle round all lines.
    Rect Bounds() const { return _bounds; }
    float Size() const { return _size; } // in use; see the automatic size
    int LineCount() const { return int(_lines.size()); }
    // False when something was left out or runs out of the box.
    bool Fits() const { return _fits; }
    // The room this text takes at its size when lines may be so wide (0: as wide as they like).
    Vector2 PreferredSize(float width = 0) const;

    // Links count from 0 in the order of the text; -1 is none.
    int LinkAt(Vector2 point) const;
    const std::string& LinkId(int link) const { return _links[size_t(link)]; }
    int LinkCount() const { return int(_links.size()); }

private:
    friend class Painter;
    struct Item {
        int glyph = -1;
        const Sprite* sprite = nullptr;
        float factor = 1, offset = 0; // of its size from the size of the text
        float kerning = 0;
        int link = -1;
        int face = 0;
        size_t place = 0;
        uint32_t letter = 0;
        std::optional<Color> color;
        bool bold = false, italic = false;

        float Size(float text) const { return text * factor + offset; }
    };
    struct Line {
        size_t first = 0, end = 0;
        float width = 0, ascent = 0, descent = 0;
    };

    void Parse();
    void AddLetter(Item item, std::string_view letter);
    float WidthOf(const Item& item, float size) const;
    // Breaks the items from first up to end. False when a word was wider than a line and had to be broken.
    bool Break(float size, float width, std::vector<Line>& lines, size_t first, size_t end) const;
    bool Break(float size, float width, std::vector<Line>& lines) const {
        return Break(size, width, lines, 0, _items.size());
    }
    void ShareWords(float width);
    Vector2 Measure(float size, const std::vector<Line>& lines) const;
    float LineGap(float size) const;
    float FittingSize() const;
    void Shorten();
    void Place();
    std::vector<size_t> VisualOrder(const Line& line) const;

    Fonts* _fonts;
    const Sprites* _sprites;
    std::string _text;
    TextFormat _format;
    Rect _box;
    bool _isSet = false;

    std::vector<Item> _items;
    std::optional<Item> _dots; // end a shortened text
    std::vector<std::string> _links;
    std::vector<Line> _lines;
    std::vector<Character> _characters;
    std::vector<int> _characterLinks;
    Rect _bounds;
    float _size = 0;
    bool _fits = true, _rightToLeft = false;
    int _version = 0;

    mutable Vector2 _preferred; // for the last width that was asked for
    mutable float _preferredWidth = 0;
    mutable int _preferredVersion = -1;

    // Letters are drawn at the size in which they are seen; while that changes, they keep their last one.
    mutable float _seenScale = 0, _drawnScale = 0;
};

}
