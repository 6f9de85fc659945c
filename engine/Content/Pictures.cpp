/*
 * Packs pages of pixels into runs, unpacks them again, and reads the list that says where each
 * picture lies on them. Compress and Unpack are the two halves of one format; Decompress and both
 * forms of ReadPage go through Unpack, which asks a Room for memory once it knows the size. ToJson
 * writes a picture's values in the order in which the Pictures constructor reads them by position,
 * so the two must change together.
 */
#include "engine/Content/Pictures.h"

#include "engine/Content/Pack.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"

namespace Engine {

namespace {

constexpr uint32_t Magic = 0x31474150; // "PAG1"
constexpr uint32_t RunFlag = 0x80000000;
constexpr size_t HeaderWords = 3;
constexpr int MostPixelsASide = 16384;

}

// Eleven values, and three for each place.
Json Picture::ToJson() const {
    Json values = Json::Array();
    for (const int value : {width, height, offsetX, offsetY, fullWidth, fullHeight}) values.Add(value);
    // Borders are stored as whole numbers; a fraction is cut off.
    for (const float value : {border.left, border.bottom, border.right, border.top}) values.Add(int(value));
    values.Add(pixelsPerUnit);
    for (const PagePlace& place : places) {
        for (const int value : {place.page, place.x, place.y}) values.Add(value);
    }
    return values;
}

PagePixels PagePixels::Empty(int width, int height) {
    return {width, height, std::make_unique<uint32_t[]>(size_t(width) * size_t(height))};
}

// Three words (magic, width, height), then stretches: a word with the count, and either that many pixels, or
// with RunFlag one pixel that is repeated.
std::string PagePixels::Compress() const {
    std::vector<uint32_t> words{Magic, uint32_t(width), uint32_t(height)};
    const uint32_t* const end = pixels.get() + size_t(width) * size_t(height);
    const uint32_t* single = pixels.get(); // start of the pixels that were not written yet
    const auto writeSingles = [&](const uint32_t* until) {
        if (single == until) return;
        words.push_back(uint32_t(until - single));
        words.insert(words.end(), single, until);
    };
    // The pixels A B C C C C C D become the words 2 A B, RunFlag|5 C, 1 D. A run that is too short
    // leaves "single" where it is, so its pixels go out with the next stretch of singles.
    for (const uint32_t* at = single; at < end;) {
        const uint32_t* next = at + 1;
        while (next < end && *next == *at) next++;
        // A run costs two words and may force a new count word for the singles after it, so three
        // equal pixels would save nothing.
        if (next - at >= 4) {
            writeSingles(at);
            words.push_back(RunFlag | uint32_t(next - at));
            words.push_back(*at);
            single = next;
        }
        at = next;
    }
    writeSingles(end);
    return {reinterpret_cast<const char*>(words.data()), words.size() * 4};
}

static bool Unpack(std::string_view bytes, const Pictures::Room& room) {
    const auto word = [&](size_t index) {
        uint32_t value;
        // Copied rather than cast, because the bytes of a string view need not be aligned for a
        // uint32_t.
        std::memcpy(&value, bytes.data() + index * 4, 4);
        return value;
    };
    const size_t words = bytes.size() / 4;
    if (words < HeaderWords || word(0) != Magic) return false;
    const int width = int(word(1)), height = int(word(2));
    // Checked before room is called, so that a damaged header cannot ask for more than 16384 by
    // 16384 pixels.
    if (width < 1 || height < 1 || width > MostPixelsASide || height > MostPixelsASide) return false;
    size_t left = size_t(width) * size_t(height);
    uint32_t* to = room(width, height);
    for (size_t at = HeaderWords; at < words;) {
        const uint32_t head = word(at++);
        const size_t count = head & ~RunFlag;
        const size_t stored = head & RunFlag ? 1 : count;
        // Both limits are tested before anything is copied: the pixels still free in the room, and
        // the words still left in the file. A run whose pixel is cut off fails here too, with 1 >
        // 0.
        if (count > left || stored > words - at) return false;
        if (head & RunFlag) {
            std::fill_n(to, count, word(at));
        } else {
            std::memcpy(to, bytes.data() + at * 4, count * 4);
        }
        at += stored;
        to += count;
        left -= count;
    }
    // A page that ends early is refused, though the room has been partly written by then.
    return left == 0;
}

static Pictures::Room RoomIn(PagePixels& page) {
    // Holds a reference to the page, which must therefore outlive the returned function.
    return [&page](int width, int height) {
        page = PagePixels::Empty(width, height);
        return page.pixels.get();
    };
}

std::optional<PagePixels> PagePixels::Decompress(std::string_view bytes) {
    PagePixels page;
    if (!Unpack(bytes, RoomIn(page))) return {};
    return page;
}

Pictures::Pictures(const Pack& pack) {
    const std::optional<std::string> text = pack.Read("pictures.json");
    if (!text) return;
    try {
        const Json index = Json::Parse(*text);
        for (const auto& [group, content] : index.Members()) {
            // Page numbers in the list count from the start of their group. If earlier groups
            // brought 3 pages, page 1 of this one becomes 4 in _pages.
            const int firstPage = int(_pages.size());
            for (const Json& page : content["pages"].Items()) _pages.push_back(page.AsText());
            for (const auto& [name, values] : content["pictures"].Members()) {
                const std::vector<Json>& v = values.Items();
                // Eleven values and at least one place of three.
                if (v.size() < 14) throw JsonError("too few values for " + name, values.Line());
                const auto whole = [&](size_t i) { return int(v[i].AsInteger()); };
                Picture& picture = _pictures.emplace_back();
                picture.name = name;
                picture.width = whole(0), picture.height = whole(1);
                picture.offsetX = whole(2), picture.offsetY = whole(3);
                picture.fullWidth = whole(4), picture.fullHeight = whole(5);
                picture.border = {float(whole(6)), float(whole(7)), float(whole(8)), float(whole(9))};
                picture.pixelsPerUnit = float(v[10].AsNumber());
                for (size_t i = 11; i + 2 < v.size(); i += 3)
                    picture.places.push_back({firstPage + whole(i), whole(i + 1), whole(i + 2)});
            }
        }
    } catch (const JsonError& error) {
        // Pictures read before the error stay in the list and can still be found.
        Log::Error(std::string("The packed list of pictures cannot be read: ") + error.what());
    }
    // Done only after the last picture is added: the keys are views of the names, and a growing
    // vector would move short names away from under them. Of two pictures with one name, emplace
    // keeps the first.
    for (size_t i = 0; i < _pictures.size(); i++) _places.emplace(_pictures[i].name, i);
}

const Picture* Pictures::Find(std::string_view name) const {
    // The pointer leads into _pictures, so it is good only as long as that vector is.
    const auto found = _places.find(name);
    return found != _places.end() ? &_pictures[found->second] : nullptr;
}

std::optional<PagePixels> Pictures::ReadPage(const Pack& pack, const std::string& page) {
    PagePixels pixels;
    if (!ReadPage(pack, page, RoomIn(pixels))) return {};
    return pixels;
}

bool Pictures::ReadPage(const Pack& pack, const std::string& page, const Room& room) {
    const std::optional<std::string> bytes = pack.Read(page);
    if (!bytes) return false;
    const bool isRead = Unpack(*bytes, room);
    if (!isRead) Log::Error("A packed page cannot be read: " + page);
    return isRead;
}

}
