#include "tools/packer/SvgPicture.h"

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <regex>

namespace Packing {

namespace {

// Comments become blanks, so that line numbers stay and nothing in them is taken for a colour.
void BlankComments(std::string& text) {
    for (size_t start = 0; (start = text.find("<!--", start)) != text.npos;) {
        const size_t end = std::min(text.find("-->", start), text.size() - 3) + 3;
        for (; start < end; start++) {
            if (text[start] != '\n') text[start] = ' ';
        }
    }
}

int LineAt(const std::string& text, size_t position) {
    return 1 + int(std::count(text.begin(), text.begin() + ptrdiff_t(position), '\n'));
}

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

uint32_t Straight(uint32_t premultiplied) {
    const uint32_t alpha = premultiplied >> 24;
    if (alpha == 0 || alpha == 255) return premultiplied;
    const auto part = [&](int shift) {
        return std::min(255u, ((premultiplied >> shift & 0xFF) * 255 + alpha / 2) / alpha) << shift;
    };
    return alpha << 24 | part(16) | part(8) | part(0);
}

}

SvgPicture::SvgPicture(std::string path, std::string name, std::string text)
    : _path(std::move(path)), _text(std::move(text)) {
    picture.name = std::move(name);
}

bool SvgPicture::Draw(const Engine::Palette& palette, const std::string& shapes, Mistakes& mistakes) {
    const bool colorsFound = PutColors(_text, _path, palette, mistakes);
    if (!CheckTags(mistakes)) return false;
    const bool settingsRead = ReadSettings(mistakes);
    const bool referencesFound = CheckReferences(shapes, mistakes);
    if (!colorsFound || !settingsRead || !referencesFound) return false;
    if (!Rasterise(shapes, mistakes)) return false;
    if (_trim) Trim();
    return true;
}

bool SvgPicture::ReadSettings(Mistakes& mistakes) {
    const size_t start = _text.find("<svg");
    _rootEnd = _text.find('>', start);
    if (start == _text.npos || _rootEnd == _text.npos) {
        mistakes.Add(_path, 1, "there is no <svg> element, expected a picture");
        return false;
    }
    _rootEnd++;
    bool right = true;
    const std::string root = _text.substr(start, _rootEnd - start);
    static const std::regex attribute(R"re(([\w:-]+)\s*=\s*"([^"]*)")re");
    for (std::sregex_iterator it(root.begin(), root.end(), attribute), end; it != end; ++it) {
        const std::string name = it->str(1), value = it->str(2);
        const auto refuse = [&](const char* expected) {
            mistakes.Add(_path, LineAt(_text, start + size_t(it->position())),
                         name + "=\"" + value + "\", expected " + expected);
            right = false;
        };
        const std::vector<float> numbers = Numbers(value);
        if (name == "width" || name == "height") {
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
            refuse("data-border, data-pixels-per-unit or data-trim");
        }
    }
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
    BlankComments(text);
    static const std::regex name(R"re(@([A-Za-z][\w.-]*))re");
    bool right = true;
    std::string replaced;
    size_t copied = 0;
    for (std::sregex_iterator it(text.begin(), text.end(), name), end; it != end; ++it) {
        const size_t at = size_t(it->position());
        const std::string* color = palette.Text(it->str(1));
        if (color == nullptr) {
            mistakes.Add(path, LineAt(text, at),
                         it->str() + " is no colour of the palette, expected a name in palette.json");
            right = false;
            continue;
        }
        replaced.append(text, copied, at - copied).append(*color);
        copied = at + size_t(it->length());
    }
    text = replaced.append(text, copied);
    return right;
}

// The library would name the last line that does not fit, not the first. By hand: regular expressions
// recurse, and a traced outline can be very long.
bool SvgPicture::CheckTags(Mistakes& mistakes) const {
    std::vector<std::pair<std::string, int>> open;
    for (size_t at = _text.find('<'); at != _text.npos; at = _text.find('<', at)) {
        const int line = LineAt(_text, at);
        const size_t begin = at + 1;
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
bool SvgPicture::CheckReferences(const std::string& shapes, Mistakes& mistakes) const {
    static const std::regex reference(R"re((?:url\(|href\s*=\s*")#([^)"]*))re");
    bool right = true;
    for (std::sregex_iterator it(_text.begin(), _text.end(), reference), end; it != end; ++it) {
        const std::string id = " id=\"" + it->str(1) + "\"";
        if (_text.find(id) != _text.npos || shapes.find(id) != shapes.npos) continue;
        mistakes.Add(_path, LineAt(_text, size_t(it->position())),
                     "#" + it->str(1) + " does not exist, expected an id of this picture or of shapes.svg");
        right = false;
    }
    return right;
}

bool SvgPicture::Rasterise(const std::string& shapes, Mistakes& mistakes) {
    _text.insert(_rootEnd, shapes);
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(_text.data()), _text.size(), &error);
    const int width = picture.fullWidth, height = picture.fullHeight;
    std::vector<uint32_t> whole(size_t(width) * size_t(height));
    if (handle != nullptr) {
        cairo_surface_t* surface = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(whole.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
        cairo_t* cairo = cairo_create(surface);
        const RsvgRectangle viewport{0, 0, double(width), double(height)};
        rsvg_handle_render_document(handle, cairo, &viewport, &error);
        cairo_destroy(cairo);
        cairo_surface_finish(surface);
        cairo_surface_destroy(surface);
        g_object_unref(handle);
    }
    if (error != nullptr) {
        const std::string message = error->message;
        g_error_free(error);
        std::smatch line; // "... on line 5 column 3 of data: ..."
        const bool known =
            std::regex_search(message, line, std::regex("line (\\d+) column \\d+[^:]*: *([^\\n]*)"));
        mistakes.Add(_path, known ? std::stoi(line[1]) : 0,
                     (known ? line[2].str() : message) + ", expected a well-formed picture");
        return false;
    }
    for (uint32_t& pixel : whole) pixel = Straight(pixel);
    picture.width = width;
    picture.height = height;
    pixels = std::move(whole);
    return true;
}

// Cuts the empty edge off, but for one pixel that keeps smooth scaling soft.
void SvgPicture::Trim() {
    const int width = picture.fullWidth, height = picture.fullHeight;
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (pixels[size_t(y) * size_t(width) + size_t(x)] >> 24 == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    if (right == 0) return; // wholly empty: somebody wants a blank
    left = std::max(0, left - 1), top = std::max(0, top - 1);
    right = std::min(width, right + 1), bottom = std::min(height, bottom + 1);
    picture.offsetX = left;
    picture.offsetY = top;
    picture.width = right - left;
    picture.height = bottom - top;
    std::vector<uint32_t> cut;
    cut.reserve(size_t(picture.width) * size_t(picture.height));
    for (int y = top; y < bottom; y++) {
        const auto row = pixels.begin() + ptrdiff_t(y) * width;
        cut.insert(cut.end(), row + left, row + right);
    }
    pixels = std::move(cut);
}

}
