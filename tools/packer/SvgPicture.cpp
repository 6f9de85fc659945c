/*
 * Turns the text of an SVG file into pixels in two stages. Prepare puts in the colours, checks the
 * tags, picks the shared definitions and reads the settings of the root element; it adds what is
 * wrong to the mistakes, with the line. Draw needs what Prepare left behind: it gets the full-size
 * pixels through the cache, cuts the empty edge off and derives the smaller sizes. The key covers
 * the text after the colours and definitions are known, so it must be taken after Prepare.
 */
#include "tools/packer/SvgPicture.h"

#include "engine/Content/Pack.h"
#include "tools/packer/Cache.h"
#include "tools/packer/Shapes.h"

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <regex>

namespace Packing {

using Engine::PagePixels;

namespace {

// IsLarge compares areas, not sides: 640 by 160 is as large as 320 by 320.
constexpr int LargeSide = 320;
constexpr int LeastSideToShrink = 192, SmallestSide = 64;
constexpr int MostSmallerSizes = 3;

// Comments become blanks, so that line numbers stay and nothing in them is taken for a colour.
void BlankComments(std::string& text) {
    for (size_t start = 0; (start = text.find("<!--", start)) != text.npos;) {
        // A comment without an end is blanked to the end of the text: npos gives way to size - 3,
        // and the 3 is added again. The four characters just found keep that subtraction from
        // wrapping.
        const size_t end = std::min(text.find("-->", start), text.size() - 3) + 3;
        for (; start < end; start++) {
            if (text[start] != '\n') text[start] = ' ';
        }
    }
}

int LineAt(const std::string& text, size_t position) {
    return 1 + int(std::count(text.begin(), text.begin() + ptrdiff_t(position), '\n'));
}

// Reads numbers parted by commas or blanks. If anything else is left over the result is empty, so
// "320px" is refused by its count like a missing number.
std::vector<float> Numbers(const std::string& text) {
    std::vector<float> numbers;
    const char* at = text.c_str();
    for (char* end = nullptr;; at = end) {
        const float value = std::strtof(at, &end);
        if (end == at) break;
        numbers.push_back(value);
        while (*end == ',' || *end == ' ') end++;
    }
    if (*at != '\0') numbers.clear();
    return numbers;
}

// Cairo stores colours multiplied by their alpha; this divides it out again, rounding to the
// nearest. With alpha 128 a part of 64 becomes (64 * 255 + 64) / 128 = 128.
uint32_t Straight(uint32_t premultiplied) {
    const uint32_t alpha = premultiplied >> 24;
    if (alpha == 0 || alpha == 255) return premultiplied;
    const auto part = [&](int shift) {
        return std::min(255u, ((premultiplied >> shift & 0xFF) * 255 + alpha / 2) / alpha) << shift;
    };
    return alpha << 24 | part(16) | part(8) | part(0);
}

// Each pixel is the mean of four; what is clear adds nothing to its colour.
PagePixels Halved(const PagePixels& from) {
    // Wants even sides, which Draw checks before each call; the last column or row of an odd side
    // would be dropped.
    PagePixels half = PagePixels::Empty(from.width / 2, from.height / 2);
    for (int y = 0; y < half.height; y++) {
        for (int x = 0; x < half.width; x++) {
            const uint32_t* const upper = &from.pixels[size_t(2 * y * from.width + 2 * x)];
            uint32_t alpha = 0, red = 0, green = 0, blue = 0;
            for (const uint32_t pixel : {upper[0], upper[1], upper[from.width], upper[from.width + 1]}) {
                // Colours are weighted by alpha. One opaque pixel of red 200 beside three clear
                // ones gives red 200 * 255 / 255 = 200 and alpha (255 + 2) / 4 = 64, so edges fade
                // without turning dark.
                const uint32_t weight = pixel >> 24;
                alpha += weight;
                red += (pixel >> 16 & 0xFF) * weight;
                green += (pixel >> 8 & 0xFF) * weight;
                blue += (pixel & 0xFF) * weight;
            }
            if (alpha == 0) continue;
            half.pixels[size_t(y * half.width + x)] =
                (alpha + 2) / 4 << 24 | red / alpha << 16 | green / alpha << 8 | blue / alpha;
        }
    }
    return half;
}

}

SvgPicture::SvgPicture(std::string path, std::string name, std::string text)
    : _path(std::move(path)), _text(std::move(text)) {
    picture.name = std::move(name);
}

bool SvgPicture::Prepare(const Engine::Palette& palette, const Shapes& shapes, Mistakes& mistakes) {
    // A wrong colour does not end the preparation, so that one run reports as many mistakes as it
    // can. Broken tags do, because the later steps search the text for tags and attributes.
    const bool colorsFound = PutColors(_text, _path, palette, mistakes);
    if (!CheckTags(mistakes)) return false;
    _shapes = shapes.For(_text);
    const bool settingsRead = ReadSettings(mistakes);
    // CheckReferences stands first so that it runs even when colours or settings were wrong. It
    // needs _shapes, which is why that is filled before.
    return CheckReferences(mistakes) && colorsFound && settingsRead;
}

uint64_t SvgPicture::Key() const {
    // Both texts count: a changed palette colour or shared definition gives a new key only to
    // pictures that use it. The settings are part of the text too.
    return Engine::Pack::Checksum(_text, Engine::Pack::Checksum(_shapes));
}

bool SvgPicture::IsLarge() const {
    return picture.fullWidth * picture.fullHeight >= LargeSide * LargeSide;
}

bool SvgPicture::Draw(const Cache& cache, Mistakes& mistakes) {
    // What is stored is the whole picture before trimming. Trimming and halving are done anew from
    // it on every call, so changes to them need no new key.
    const std::optional<std::string> bytes = cache.Get(Key(), [&]() -> std::optional<std::string> {
        const std::optional<PagePixels> drawn = Rasterise(mistakes);
        return drawn ? std::optional(drawn->Compress()) : std::nullopt;
    });
    if (!bytes) return false;
    // Holds for an untrimmed picture; Trim replaces both with the size of what it leaves.
    picture.width = picture.fullWidth;
    picture.height = picture.fullHeight;
    PagePixels whole = PagePixels::Decompress(*bytes).value();
    sizes.push_back(_trim ? Trim(std::move(whole)) : std::move(whole));
    // Each size is made from the one before it, and the row ends early at an odd side. Trim cuts
    // to multiples that can be halved often enough, except where the picture's own edge stops it.
    for (int i = 0; i < SmallerSizes() && sizes.back().width % 2 == 0 && sizes.back().height % 2 == 0; i++)
        sizes.push_back(Halved(sizes.back()));
    return true;
}

int SvgPicture::SmallerSizes() const {
    // Counts by the longer side of the whole picture, not of the trimmed one, because Trim itself
    // asks for the count. A side of 192 gives one smaller size (96), 256 gives two (128, 64), and
    // 1024 stops at three.
    const int side = std::max(picture.fullWidth, picture.fullHeight);
    if (side < LeastSideToShrink || picture.border != Engine::Border()) return 0;
    int count = 0;
    while (count < MostSmallerSizes && side >> (count + 1) >= SmallestSide) count++;
    return count;
}

bool SvgPicture::ReadSettings(Mistakes& mistakes) {
    const size_t start = _text.find("<svg");
    _rootEnd = _text.find('>', start);
    // A search that starts at npos finds nothing, so a missing "<svg" also ends here.
    if (start == _text.npos || _rootEnd == _text.npos) {
        mistakes.Add(_path, 1, "there is no <svg> element, expected a picture");
        return false;
    }
    // Now just behind the ">", where Rasterise inserts the shared definitions.
    _rootEnd++;
    bool right = true;
    const std::string root = _text.substr(start, _rootEnd - start);
    static const std::regex attribute(R"re(([\w:-]+)\s*=\s*"([^"]*)")re");
    for (std::sregex_iterator it(root.begin(), root.end(), attribute), end; it != end; ++it) {
        const std::string name = it->str(1), value = it->str(2);
        // Notes the mistake and lets the loop go on, so that all wrong settings are named at once.
        // The match counts from the start of the root tag, hence the added start; in a tag of
        // several lines the attribute's own line is reported.
        const auto refuse = [&](const char* expected) {
            mistakes.Add(_path, LineAt(_text, start + size_t(it->position())),
                         name + "=\"" + value + "\", expected " + expected);
            right = false;
        };
        const std::vector<float> numbers = Numbers(value);
        if (name == "width" || name == "height") {
            // The count is tested first, since numbers may be empty.
            const bool fits = numbers.size() == 1 && numbers[0] >= 1 && numbers[0] <= 2048 &&
                              numbers[0] == std::floor(numbers[0]);
            if (!fits)
                refuse("whole pixels from 1 to 2048, without a unit");
            else
                (name == "width" ? picture.fullWidth : picture.fullHeight) = int(numbers[0]);
        } else if (name == "data-border") {
            if (numbers.size() == 1)
                picture.border = {numbers[0], numbers[0], numbers[0], numbers[0]};
            else if (numbers.size() == 4)
                picture.border = {numbers[0], numbers[1], numbers[2], numbers[3]};
            else
                refuse("one number, or four: left bottom right top");
            _trim = false; // a stretched picture is laid out by its whole size
        } else if (name == "data-pixels-per-unit") {
            if (numbers.size() == 1 && numbers[0] > 0)
                picture.pixelsPerUnit = numbers[0];
            else
                refuse("a number above 0");
        } else if (name == "data-trim") {
            if (value == "no")
                _trim = false;
            else
                refuse("\"no\"");
        } else if (name.starts_with("data-")) {
            // Refuses unknown data- names, so that a misspelt setting is not silently ignored.
            // Other attributes, such as viewBox, are left to the library.
            refuse("data-border, data-pixels-per-unit or data-trim");
        }
    }
    // Asked only if nothing was refused, or a wrong width would be reported a second time as a
    // missing one.
    if (right && (picture.fullWidth == 0 || picture.fullHeight == 0)) {
        mistakes.Add(_path, LineAt(_text, start), "<svg> has no size, expected width and height in pixels");
        right = false;
    }
    const Engine::Border& border = picture.border;
    if (right && (border.left + border.right > float(picture.fullWidth) ||
                  border.bottom + border.top > float(picture.fullHeight))) {
        mistakes.Add(_path, LineAt(_text, start),
                     "data-border is larger than the picture, expected room between its sides");
        right = false;
    }
    return right;
}

bool SvgPicture::PutColors(std::string& text, const std::string& path, const Engine::Palette& palette,
                           Mistakes& mistakes) {
    // Has to come first: an "@" inside a comment must not be looked up as a colour.
    BlankComments(text);
    const auto isOfName = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.' || c == '-'; };
    bool right = true;
    std::string replaced;
    size_t copied = 0;
    for (size_t at = text.find('@'); at != text.npos; at = text.find('@', at + 1)) {
        // An "@" without a letter behind it stays as it is. At the very end of the text this reads
        // the string's closing zero, which is no letter.
        if (!std::isalpha(static_cast<unsigned char>(text[at + 1]))) continue;
        const auto begin = text.begin() + ptrdiff_t(at) + 1;
        const std::string name(begin, std::find_if_not(begin, text.end(), isOfName));
        const std::string* color = palette.Text(name);
        if (color == nullptr) {
            mistakes.Add(path, LineAt(text, at),
                         "@" + name + " is no colour of the palette, expected a name in palette.json");
            right = false;
            // Since copied does not move, the unknown name goes into the result unchanged with the
            // next piece.
            continue;
        }
        // Takes over what lies between the last colour and this one. In "a=@red;" the "@" is at 2,
        // so "a=" and the colour are appended and copied becomes 6, the place of ";". The search
        // stays in the old text, so a colour put in is not searched itself.
        replaced.append(text, copied, at - copied).append(*color);
        copied = at + 1 + name.size();
    }
    text = replaced.append(text, copied);
    return right;
}

// The library would name the last line that does not fit, not the first. By hand: regular expressions
// recurse, and a traced outline can be very long.
bool SvgPicture::CheckTags(Mistakes& mistakes) const {
    // The tags still open, innermost last, each with the line where it starts.
    std::vector<std::pair<std::string, int>> open;
    int line = 1;
    for (size_t at = _text.find('<'), counted = 0; at != _text.npos; at = _text.find('<', at)) {
        // Counts on from the last tag instead of from the beginning, so the text is counted
        // through only once.
        for (; counted < at; counted++) line += _text[counted] == '\n';
        const size_t begin = at + 1;
        // Walks to the ">" that ends the tag. One inside quotes does not count, and within one
        // kind of quote the other is plain text.
        for (char quote = 0; ++at < _text.size() && (quote != 0 || _text[at] != '>');) {
            if (quote == 0 && (_text[at] == '"' || _text[at] == '\''))
                quote = _text[at];
            else if (_text[at] == quote)
                quote = 0;
        }
        if (at >= _text.size()) {
            mistakes.Add(_path, line, "this tag has no end, expected \">\"");
            return false;
        }
        // Declarations such as "<?xml ...?>" and "<!DOCTYPE ...>" have no closing tag, so they are
        // not put on the stack.
        const bool closes = _text[begin] == '/',
                   alone = _text[at - 1] == '/' || _text[begin] == '?' || _text[begin] == '!';
        const size_t nameBegin = begin + (closes ? 1 : 0);
        const std::string name =
            _text.substr(nameBegin, _text.find_first_of(" \t\r\n/>", nameBegin) - nameBegin);
        if (!closes) {
            if (!alone) open.emplace_back(name, line);
        } else if (open.empty() || open.back().first != name) {
            const std::string expected =
                open.empty() ? "nothing to close here"
                             : "</" + open.back().first + "> for line " + std::to_string(open.back().second);
            mistakes.Add(_path, line, "</" + name + ">, expected " + expected);
            // Stops at the first tag that does not fit, as further ones would mostly follow from
            // it.
            return false;
        } else {
            open.pop_back();
        }
    }
    if (open.empty()) return true;
    mistakes.Add(_path, open.back().second,
                 "<" + open.back().first + "> is never closed, expected </" + open.back().first + ">");
    return false;
}

// The library draws nothing for a reference that leads nowhere, and says nothing either.
bool SvgPicture::CheckReferences(Mistakes& mistakes) const {
    bool right = true;
    for (const auto& [id, position] : ReferencesIn(_text)) {
        // _shapes holds just the definitions that For picked for this text, which suffices, as For
        // went by the same references.
        if (Defines(_text, id) || Defines(_shapes, id)) continue;
        mistakes.Add(_path, LineAt(_text, position),
                     "#" + std::string(id) +
                         " does not exist, expected an id of this picture or of shapes.svg");
        right = false;
    }
    return right;
}

std::optional<PagePixels> SvgPicture::Rasterise(Mistakes& mistakes) const {
    // The inserted definitions are a single line without a break, so the lines in the library's
    // messages are still those of the file.
    const std::string text = std::string(_text).insert(_rootEnd, _shapes);
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    const int width = picture.fullWidth, height = picture.fullHeight;
    PagePixels whole = PagePixels::Empty(width, height);
    if (handle != nullptr) {
        // Cairo draws straight into the pixels of whole, which must therefore outlive the surface.
        // Its ARGB32 is one 32-bit number per pixel with alpha on top, as the shifts in this file
        // expect.
        cairo_surface_t* surface =
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(whole.pixels.get()),
                                                CAIRO_FORMAT_ARGB32, width, height, width * 4);
        cairo_t* cairo = cairo_create(surface);
        // The drawing is scaled to fit this rectangle, whatever its viewBox says.
        const RsvgRectangle viewport{0, 0, double(width), double(height)};
        rsvg_handle_render_document(handle, cairo, &viewport, &error);
        cairo_destroy(cairo);
        // Completes all pending drawing and lets go of the pixels before they are read below.
        cairo_surface_finish(surface);
        cairo_surface_destroy(surface);
        g_object_unref(handle);
    }
    // Serves both calls above: drawing is tried only if loading gave a handle, so error is still
    // null then.
    if (error != nullptr) {
        // A copy, because the error is freed next, and the matches below point into this string.
        const std::string message = error->message;
        g_error_free(error);
        std::smatch line; // "... on line 5 column 3 of data: ..."
        const bool known =
            std::regex_search(message, line, std::regex("line (\\d+) column \\d+[^:]*: *([^\\n]*)"));
        mistakes.Add(_path, known ? std::stoi(line[1]) : 0,
                     (known ? line[2].str() : message) + ", expected a well-formed picture");
        return {};
    }
    std::transform(whole.pixels.get(), whole.pixels.get() + width * height, whole.pixels.get(), Straight);
    return whole;
}

// Cuts the empty edge off, but for one pixel of the smallest size, which keeps smooth scaling soft.
PagePixels SvgPicture::Trim(PagePixels whole) {
    const int width = picture.fullWidth, height = picture.fullHeight;
    // Starts as an inside-out rectangle that any visible pixel corrects. Right and bottom lie one
    // behind the last such pixel, so right stays 0 only if there is none.
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (whole.pixels[size_t(y) * size_t(width) + size_t(x)] >> 24 == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    if (right == 0) return whole; // wholly empty: somebody wants a blank
    // One pixel of the smallest size covers this many of the full one; without smaller sizes it is
    // 1.
    const int step = 1 << SmallerSizes();
    // Rounds outwards to a multiple of step and goes one step further, but not beyond the picture.
    // With step 4, a left edge of 10 becomes 4 and a right edge of 21 becomes 28; the width of 24
    // can then be halved to 12 and 6.
    const auto before = [step](int edge) { return std::max(0, (edge / step - 1) * step); };
    const auto behind = [step](int edge, int most) {
        return std::min(most, ((edge + step - 1) / step + 1) * step);
    };
    left = before(left), top = before(top);
    right = behind(right, width), bottom = behind(bottom, height);
    // Where the cut lies in the whole picture, counted from its top left corner. The full size
    // stays as it was.
    picture.offsetX = left;
    picture.offsetY = top;
    picture.width = right - left;
    picture.height = bottom - top;
    PagePixels cut = PagePixels::Empty(picture.width, picture.height);
    for (int y = 0; y < cut.height; y++)
        std::copy_n(&whole.pixels[size_t((top + y) * width + left)], cut.width,
                    &cut.pixels[size_t(y * cut.width)]);
    return cut;
}

}
