/*
 * Turns a text with tags into lines of placed letters inside a box. Parse makes one item for each
 * letter, joined word or picture, with its size kept relative to that of the text, so the same
 * items serve every size that is tried. Rebuild then finds the size, breaks the items into lines,
 * evens out or shortens these, and lets Place turn them into characters. Break and Measure change
 * no member, which lets FittingSize and PreferredSize try sizes and widths freely.
 */
#include "engine/Graphics/TextLayout.h"

#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Markup.h"
#include "engine/Graphics/Sprites.h"

#include <charconv>
#include <unicode/ubidi.h>

namespace Engine {

static constexpr float PictureHeight = 1.15f, PictureDrop = 0.2f; // of inline pictures, in parts of the size
static constexpr size_t LongestLetter = 96; // in bytes; it is measured and drawn as one piece
static constexpr int MostMarks = 3;         // on one letter; a heap of them would cover what stands above

void TextLayout::Set(std::string_view text, const TextFormat& format, Rect box) {
    if (_isSet && text == _text && format == _format && box == _box) return;
    // Compared before the members are overwritten. Size, box, alignment and the format's colour do
    // not touch the items, so a change of those skips Parse.
    const bool same =
        _isSet && text == _text && format.style == _format.style && format.markup == _format.markup;
    _isSet = true;
    _text = text;
    _format = format;
    _box = box;
    if (!same) Parse();
    Rebuild();
}

// The plus sign has to go because from_chars does not accept one. Reading stops at the first sign
// that is no part of a number, so "50%" gives 50; what can't be read gives 0.
static float Value(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    float value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

// The bytes may hold a letter with its marks or a whole joined word: the first code point decides
// about breaks and direction, the glyph stands for all of them. A carriage return is dropped, so
// that it makes no second break beside a line feed. A line feed keeps glyph -1 and thus has no
// width.
void TextLayout::AddLetter(Item item, std::string_view letter) {
    size_t at = 0;
    item.letter = NextLetter(letter, at);
    if (item.letter == '\r') return;
    if (item.letter != '\n') {
        item.face = item.bold ? _fonts->BoldFace(_format.style->face) : _format.style->face;
        // Bold stays set only where BoldFace gave back the style's own face; otherwise the other
        // face already carries the weight.
        item.bold = item.bold && item.face == _format.style->face;
        item.glyph = _fonts->Glyph(item.face, letter == "\t" || letter == "\u00A0" ? " " : letter);
        // Kerning needs two glyphs of the same face. Line feeds and pictures have glyph -1, so a
        // letter after them gets none.
        if (!_items.empty() && _items.back().glyph >= 0 && _items.back().face == item.face) {
            item.kerning = _fonts->Kerning(_items.back().glyph, item.glyph);
        }
    }
    if (IsJoined(item.letter) || (item.letter >= 0x590 && item.letter < 0x600)) _rightToLeft = true;
    _items.push_back(std::move(item));
}

void TextLayout::Parse() {
    _items.clear();
    _links.clear();
    _rightToLeft = false;
    if (!_format.style) return;

    Item now;
    std::vector<std::pair<float, float>> sizes;
    std::vector<std::optional<Color>> colors;
    int bold = 0, italic = 0;
    const std::string_view text = _text;
    for (size_t at = 0; at < text.size();) {
        now.place = at;
        const std::optional<Tag> tag =
            _format.markup && text[at] == '<' ? Tag::Parse(text.substr(at)) : std::nullopt;
        if (!tag) {
            size_t end = at;
            const uint32_t letter = NextLetter(text, end);
            // Marks stay with their letter, and words whose letters join stay whole.
            size_t drawn = end;
            int marks = 0;
            // What lies between drawn and end is skipped: of five marks on a letter, three are
            // drawn and two swallowed. A joined word ends at such a heap, since a further letter
            // would move drawn past the surplus and bring it back. After 96 bytes no further
            // letter joins either.
            for (size_t next = end; next < text.size(); end = next) {
                const uint32_t following = NextLetter(text, next);
                const bool goesOn =
                    IsJoined(letter) && IsJoined(following) && marks <= MostMarks && end - at < LongestLetter;
                if (!IsMark(following) && !goesOn) break;
                marks = IsMark(following) ? marks + 1 : 0;
                if (marks <= MostMarks) drawn = next;
            }
            AddLetter(now, text.substr(at, drawn - at));
            at = end;
            continue;
        }
        at += tag->length;
        if (tag->name == "br") {
            AddLetter(now, "\n");
        } else if (tag->name == "b") {
            // Counted, so that tags may nest: after two opening ones and one closing, the count is
            // 1 and the text still bold.
            now.bold = (bold += tag->closes ? -1 : 1) > 0;
        } else if (tag->name == "i") {
            now.italic = (italic += tag->closes ? -1 : 1) > 0;
        } else if (tag->name == "size") {
            if (!tag->closes) {
                // The outer size is kept for the closing tag. An item's size is the text's times
                // factor plus offset: "50%" sets 0.5 and 0, "+4" adds 4 to the offset in force,
                // and "20" sets 0 and 20, which stays 20 even when FittingSize shrinks the text.
                sizes.emplace_back(now.factor, now.offset);
                const float value = Value(tag->value);
                if (tag->value.ends_with('%')) {
                    now.factor = value / 100;
                    now.offset = 0;
                } else if (tag->value.starts_with('+') || tag->value.starts_with('-')) {
                    now.offset += value;
                } else {
                    now.factor = 0;
                    now.offset = value;
                }
            } else if (!sizes.empty()) {
                std::tie(now.factor, now.offset) = sizes.back();
                sizes.pop_back();
            }
        } else if (tag->name == "color") {
            if (!tag->closes) {
                // Pushed even when the colour turns out to be unknown, so that its closing tag
                // takes back its own entry and not that of an outer tag.
                colors.push_back(now.color);
                if (const std::optional<Color> color = TextColor(tag->value)) now.color = color;
            } else if (!colors.empty()) {
                now.color = colors.back();
                colors.pop_back();
            }
        } else if (tag->name == "link") {
            // The number is the index that the next line gives to the id. Links do not nest: a
            // closing tag ends whichever is open.
            now.link = tag->closes ? -1 : int(_links.size());
            if (!tag->closes) _links.emplace_back(tag->value);
        } else if (tag->name == "sprite" && _sprites) {
            Item picture = now;
            picture.sprite = _sprites->Find(_fonts->InlineSprite(tag->value));
            if (picture.sprite) _items.push_back(picture);
        }
    }
}

float TextLayout::WidthOf(const Item& item, float size) const {
    const float own = item.Size(size);
    // Keeps the picture's proportions at 1.15 times the letter size: 64 by 32 pixels at size 20
    // become 46 wide and 23 high. The lower bound of 1 avoids a division by zero.
    if (item.sprite) return own * PictureHeight * item.sprite->size.x / std::max(item.sprite->size.y, 1.0f);
    if (item.glyph < 0) return 0;
    return own * (_fonts->Advance(item.glyph) + item.kerning + _format.style->spacing + _format.spacing);
}

static bool IsSpace(uint32_t letter) {
    return letter == ' ' || letter == '\t' || letter == '\n' || letter == 0x3000;
}

// Whether a line may end between these two letters.
static bool MayBreak(uint32_t before, uint32_t after) {
    static constexpr std::u32string_view closing =
        U"、。，．：；！？）」』】〉》ーっゃゅょッャュョ々…!?,.:;)";
    // A break comes after the last space of a run, so spaces hang at the end of a line and do not
    // begin the next one.
    if (IsSpace(before)) return !IsSpace(after);
    if (before == '-' || before == 0x2013 || before == 0x2014 || before == 0x200B) return after != '-';
    if (!IsIdeograph(before) && !IsIdeograph(after)) return false;
    return closing.find(char32_t(after)) == closing.npos && before != 0x300C && before != 0xFF08;
}

// Fills each line as far as it goes. With a limit of 4 and letters of width 1, "aa bbb" overflows
// at the second b; the line ends before the first b, which carries its width of 1 over into the
// next line. The 0.01 absorbs rounding, and a width of 0 means no limit.
bool TextLayout::Break(float size, float width, std::vector<Line>& lines, size_t first, size_t last) const {
    lines.clear();
    bool whole = true;
    const float limit = width > 0 ? width + 0.01f : std::numeric_limits<float>::max();
    Line line;
    line.first = first;
    float used = 0;         // up to the letter in hand, spaces included
    size_t breakAt = first; // where the line may end
    const auto end = [&](size_t at) {
        line.end = at;
        line.width = line.ascent = line.descent = 0;
        // Spaces at which a line wraps do not count in its width, or centred and right-aligned
        // lines would look shifted.
        size_t seen = at;
        while (seen > line.first && _items[seen - 1].glyph >= 0 && IsSpace(_items[seen - 1].letter)) seen--;
        for (size_t i = line.first; i < at; i++) {
            const Item& item = _items[i];
            const float own = item.Size(size);
            if (i < seen) line.width += WidthOf(item, size);
            line.ascent = std::max(line.ascent, own * _fonts->Ascent(item.face));
            line.descent = std::max(line.descent, own * _fonts->Descent(item.face));
        }
        // A line without items, such as the one after a closing line feed, takes the height of the
        // text's own font.
        if (line.ascent == 0) {
            line.ascent = size * _fonts->Ascent(_format.style->face);
            line.descent = size * _fonts->Descent(_format.style->face);
        }
        lines.push_back(line);
        line.first = breakAt = at;
        used = 0;
    };
    for (size_t i = first; i < last; i++) {
        const Item& item = _items[i];
        if (item.letter == '\n') {
            end(i + 1);
            continue;
        }
        if (i > line.first && MayBreak(_items[i - 1].sprite ? 0 : _items[i - 1].letter, item.letter))
            breakAt = i;
        const float own = WidthOf(item, size);
        // Without a break in this line, the word itself is cut before this letter, and the result
        // is no longer whole. The loop runs again because the part carried over may also be too
        // wide with this letter. A single letter wider than the limit keeps a line to itself,
        // which is what ends the loop.
        while (used + own > limit && i > line.first && !IsSpace(item.letter)) {
            const bool inWord = breakAt <= line.first;
            whole &= !inWord;
            end(inWord ? i : breakAt);
            for (size_t k = line.first; k < i; k++) used += WidthOf(_items[k], size);
        }
        used += own;
    }
    if (line.first < last || (last > 0 && last == _items.size() && _items.back().letter == '\n')) end(last);
    return whole;
}

// What lies between two lines beside their own heights.
float TextLayout::LineGap(float size) const {
    // Zero when both spacings multiply to 1, negative below that. At size 20, with a line height
    // of 1.2 and a spacing of 1.5, it is 12.
    return size * _fonts->LineHeight(_format.style->face) *
           (_format.style->lineSpacing * _format.lineSpacing - 1);
}

Vector2 TextLayout::Measure(float size, const std::vector<Line>& lines) const {
    Vector2 result;
    for (const Line& line : lines) {
        result.x = std::max(result.x, line.width);
        result.y += line.ascent + line.descent;
    }
    if (lines.size() > 1) result.y += LineGap(size) * float(lines.size() - 1);
    return result;
}

Vector2 TextLayout::PreferredSize(float width) const {
    if (_items.empty()) return {};
    // Layouts ask in every step.
    if (_preferredVersion == _version && _preferredWidth == width) return _preferred;
    std::vector<Line> lines;
    // With an automatic size the largest one is asked for, since the size in use already depends
    // on the box.
    const float size = _format.maximumSize > 0 ? _format.maximumSize : _size;
    Break(size, _format.wrap ? width : 0, lines);
    _preferredVersion = _version;
    _preferredWidth = width;
    return _preferred = Measure(size, lines);
}

// Needs a style. With a maximum, it halves the range between the bounds, counted in half units: 10
// to 20 becomes 20 to 40, and 40 is tried first, then 30. The smallest size is the fallback even
// if it does not fit, so Rebuild has to check again. A size at which a word must be cut counts as
// too large.
float TextLayout::FittingSize() const {
    if (_format.maximumSize <= 0) return _format.size > 0 ? _format.size : _format.style->size;
    std::vector<Line> lines;
    const auto fits = [&](float size) {
        const bool whole = Break(size, _format.wrap ? _box.width : 0, lines);
        const Vector2 room = Measure(size, lines);
        return whole && room.x <= _box.width + 0.01f && room.y <= _box.height + 0.01f;
    };
    // Half units are fine enough for the eye.
    int low = int(std::max(_format.minimumSize, 1.0f) * 2),
        high = std::max(int(_format.maximumSize * 2), low);
    if (fits(float(high) / 2)) return float(high) / 2;
    while (high - low > 1) {
        const int middle = (low + high) / 2;
        (fits(float(middle) / 2) ? low : high) = middle;
    }
    return float(low) / 2;
}

// Leaves out the lines that do not fit, and ends the last one that does in three dots.
void TextLayout::Shorten() {
    size_t count = 0;
    float height = 0;
    for (const Line& line : _lines) {
        height += line.ascent + line.descent + (count ? LineGap(_size) : 0);
        // The first line stays even when it alone is too high, so something is left to show.
        if (count > 0 && height > _box.height + 0.01f) break;
        count++;
    }
    const bool cut = count < _lines.size();
    _lines.resize(count);
    if (_format.overflow != TextOverflow::Ellipsis || _lines.empty()) return;
    Line& line = _lines.back();
    if (!cut && line.width <= _box.width + 0.01f) return;
    // A copy of the line's last item, so that the dots take over its size and colour, but not its
    // link.
    Item& dots = _dots.emplace(_items[line.end - 1]);
    dots.sprite = nullptr;
    dots.letter = 0x2026;
    dots.kerning = 0;
    dots.link = -1;
    dots.glyph = _fonts->Glyph(dots.face, "\u2026");
    const float width = WidthOf(dots, _size);
    float used = 0;
    // Added up anew, since the line's width leaves out its trailing spaces. With six letters of
    // 20, dots of 10 and a box of 100, two letters go and the width becomes 90. Spaces before the
    // dots go too; in a very narrow box the dots may remain alone.
    for (size_t i = line.first; i < line.end; i++) used += WidthOf(_items[i], _size);
    while (line.end > line.first && (used + width > _box.width || IsSpace(_items[line.end - 1].letter))) {
        used -= WidthOf(_items[--line.end], _size);
    }
    line.width = used + width;
}

std::vector<size_t> TextLayout::VisualOrder(const Line& line) const {
    std::vector<size_t> order;
    for (size_t i = line.first; i < line.end; i++) order.push_back(i);
    if (!_rightToLeft) return order;

    // Each letter or word stands for one sign of its direction.
    std::u16string signs;
    for (const Item& item : _items)
        signs += item.letter > 0 && item.letter < 0x10000 ? char16_t(item.letter) : u'\uFFFC';
    UBiDi* bidi = ubidi_open();
    UErrorCode status = U_ZERO_ERROR;
    ubidi_setPara(bidi, signs.data(), int32_t(signs.size()), UBIDI_DEFAULT_LTR, nullptr, &status);
    const UBiDiLevel* levels = ubidi_getLevels(bidi, &status);
    if (U_SUCCESS(status) && !order.empty()) {
        std::vector<int32_t> places(order.size());
        // Gives for each place from left to right the item that belongs there, counted from the
        // line's first. If ICU fails, the order of the text remains.
        ubidi_reorderVisual(levels + line.first, int32_t(order.size()), places.data());
        for (size_t i = 0; i < order.size(); i++) order[i] = line.first + size_t(places[i]);
    }
    ubidi_close(bidi);
    return order;
}

// Gives each paragraph as many lines as it has, at the narrowest width that still gives that number: no word stands
// alone on its last one.
void TextLayout::ShareWords(float width) {
    std::vector<Line> lines;
    for (size_t first = 0, next = 1; first < _lines.size(); first = next++) {
        while (next < _lines.size() && _items[_lines[next - 1].end - 1].letter != '\n') next++;
        // Halves the range down to one unit; a paragraph of one line starts at 0 and is left
        // alone. Four words of 30 with spaces of 5 in a width of 100 stand three and one; the
        // search ends just above 65, with two and two.
        for (float low = 0, high = next - first > 1 ? width : 0; high - low > 1;) {
            const float middle = (low + high) / 2;
            const bool isEnough = Break(_size, middle, lines, _lines[first].first, _lines[next - 1].end) &&
                                  lines.size() == next - first;
            (isEnough ? high : low) = middle;
            // Copied only on success, so the lines kept are those of the narrowest width that
            // worked. Their number is the same, so they fit into the old places.
            if (isEnough) std::ranges::copy(lines, _lines.begin() + ptrdiff_t(first));
        }
    }
}

void TextLayout::Rebuild() {
    // Raised before the early returns, so that PreferredSize drops its stored answer after every
    // rebuild.
    _version++;
    _lines.clear();
    _characters.clear();
    _characterLinks.clear();
    _bounds = {_box.x, _box.y, 0, 0};
    _fits = true;
    _dots.reset();
    if (!_format.style) return;
    _size = FittingSize();
    if (_items.empty()) return;
    _fits = Break(_size, _format.wrap ? _box.width : 0, _lines);
    const Vector2 room = Measure(_size, _lines);
    _fits &= room.x <= _box.width + 0.01f && room.y <= _box.height + 0.01f;
    // Only for a text that fits: one that is to be shortened needs the full width of its lines.
    if (_fits) ShareWords(room.x);
    if (!_fits && _format.overflow != TextOverflow::Visible) Shorten();
    Place();
}

void TextLayout::Place() {
    // Measured again, since sharing and shortening have changed the lines. The spare height is
    // negative for a text higher than its box, which in the middle then sticks out equally above
    // and below.
    const Vector2 room = Measure(_size, _lines);
    const float spare = _box.height - room.y;
    float top = _box.Top() - (_format.vertical == VerticalAlign::Top      ? 0
                              : _format.vertical == VerticalAlign::Middle ? spare / 2
                                                                          : spare);
    float left = std::numeric_limits<float>::max(), right = -left;
    _bounds.y = top - room.y;
    _bounds.height = room.y;
    const FontStyle& style = *_format.style;
    for (size_t number = 0; number < _lines.size(); number++) {
        const Line& line = _lines[number];
        const float free = _box.width - line.width;
        float x = _box.x + (_format.horizontal == HorizontalAlign::Left     ? 0
                            : _format.horizontal == HorizontalAlign::Center ? free / 2
                                                                            : free);
        const float baseline = top - line.ascent;
        left = std::min(left, x);
        right = std::max(right, x + line.width);
        // Adds one character at x and moves x on. Kerning is a shift before the letter and not
        // part of its cell; the first item of a line skips it, as its neighbour stands on another
        // line. Links are pushed in step with the characters, because LinkAt reads both by the
        // same index.
        const auto put = [&](const Item& item, bool first) {
            if (item.letter == '\n') return;
            Character character;
            character.size = item.Size(_size);
            const float kerning = item.kerning * character.size;
            if (!first) x += kerning;
            character.visible = item.sprite || !IsSpace(item.letter);
            character.cell = {x, baseline - line.descent, WidthOf(item, _size) - kerning,
                              line.ascent + line.descent};
            if (item.sprite) {
                character.cell.y = baseline - character.size * PictureDrop;
                character.cell.height = character.size * PictureHeight;
            }
            const Rect& cell = character.cell;
            character.corners = {cell.Min(), Vector2(cell.x, cell.Top()), cell.Max(),
                                 Vector2(cell.Right(), cell.y)};
            character.baseline = baseline;
            // Pictures ignore the colours of tags and format. A letter takes its tag's colour,
            // then the format's, and either fills both ends; only the style's own can differ from
            // top to bottom.
            const std::optional<Color> color = item.sprite  ? Color()
                                               : item.color ? item.color
                                                            : _format.color;
            character.color = color.value_or(style.color);
            character.colorLow = color.value_or(style.colorLow);
            character.line = int(number);
            character.place = item.place;
            character.glyph = item.glyph;
            character.sprite = item.sprite;
            character.bold = item.bold;
            character.italic = item.italic;
            _characters.push_back(character);
            _characterLinks.push_back(item.link);
            x += cell.width;
        };
        const bool shortened = _dots && number + 1 == _lines.size();
        // In a text with right-to-left letters the dots go to the left end, so they must be put
        // before the letters.
        if (shortened && _rightToLeft) put(*_dots, true);
        for (const size_t i : VisualOrder(line)) put(_items[i], i == line.first);
        if (shortened && !_rightToLeft) put(*_dots, true);
        top -= line.ascent + line.descent + LineGap(_size);
    }
    _bounds.x = left;
    _bounds.width = right - left;
}

int TextLayout::LinkAt(Vector2 point) const {
    // Tests the cells and not the corners, so a link stays where it was laid out while effects
    // move its letters.
    for (size_t i = 0; i < _characters.size(); i++) {
        if (_characterLinks[i] >= 0 && _characters[i].cell.Contains(point)) return _characterLinks[i];
    }
    return -1;
}

}
