/*
 * Turns vectors, rectangles, borders and colours into JSON and back. Write and Read treat each of
 * them as a plain row of equal numbers, with a list of names that gives their order. Writing makes
 * an object with named numbers; reading takes such an object or a bare list. A border can also be
 * one number, and a colour a name that is looked up in the game's palette, which is loaded at the
 * first need.
 */
#include "engine/Core/MathValues.h"

#include "engine/Assets/Assets.h"
#include "engine/Content/Palette.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Engine {

namespace {

const Palette& GamePalette() {
    static AppStatic<std::optional<Palette>> palette;
    // An empty palette is put in place before the file is read, so a missing or damaged file is
    // tried once, and its error logged once, instead of at each colour.
    if (!*palette) {
        *palette = Palette();
        try {
            if (const std::optional<std::string> text = Assets::Text("palette.json"))
                *palette = Palette(*text);
        } catch (const JsonError& error) {
            Log::Error(std::string("palette.json: ") + error.what());
        }
    }
    return **palette;
}

// T is a plain record of N numbers of type F.
template <class F, size_t N, class T>
Json Write(const T& value, const char* const (&names)[N]) {
    // The names must stand in the order of the record's members, since the bytes are copied as
    // they lie. The assertion catches a wrong count, not a wrong order.
    F numbers[N];
    static_assert(sizeof(numbers) == sizeof(T));
    std::memcpy(numbers, &value, sizeof(T));
    Json json = Json::Object();
    for (size_t i = 0; i < N; i++) json.Set(names[i], numbers[i]);
    return json;
}

template <class F, size_t N, class T>
void Read(T& value, const Json& json, const char* const (&names)[N], size_t least = N) {
    F numbers[N];
    // Starts from the present value, so whatever the JSON leaves out is kept: {"y": 5} read into
    // (1, 2) gives (1, 5). A list may stop early down to the least count: with a least of 2, [4,
    // 5] read into (0, 0, 7) gives (4, 5, 7).
    std::memcpy(numbers, &value, sizeof(T));
    if (json.IsObject()) {
        for (size_t i = 0; i < N; i++) {
            if (const Json* item = json.Find(names[i])) ReadValue(ValueOf<F>::value, &numbers[i], *item);
        }
    } else {
        const std::vector<Json>& items = json.Items();
        if (items.size() < least || items.size() > N) {
            throw JsonError("expected " + std::to_string(N) + " numbers, found " +
                                std::to_string(items.size()),
                            json.Line());
        }
        for (size_t i = 0; i < items.size(); i++) ReadValue(ValueOf<F>::value, &numbers[i], items[i]);
    }
    // The value changes only here, so an error in one of the numbers leaves it whole as it was.
    std::memcpy(&value, numbers, sizeof(T));
}

constexpr const char* const Axes2[] = {"x", "y"};
constexpr const char* const Axes3[] = {"x", "y", "z"};
constexpr const char* const Channels[] = {"r", "g", "b", "a"};
constexpr const char* const Area[] = {"x", "y", "width", "height"};
// Also the order of a bare list: [1, 2, 3, 4] means left 1, bottom 2, right 3, top 4.
constexpr const char* const Sides[] = {"left", "bottom", "right", "top"};

}

std::optional<Color> ParseColor(std::string_view text) {
    return GamePalette().Find(text);
}

Json CustomValue<Vector2>::ToJson(const Vector2& value) {
    return Write<float>(value, Axes2);
}
void CustomValue<Vector2>::FromJson(Vector2& value, const Json& json) {
    Read<float>(value, json, Axes2);
}
Json CustomValue<Vector3>::ToJson(const Vector3& value) {
    return Write<float>(value, Axes3);
}
void CustomValue<Vector3>::FromJson(Vector3& value, const Json& json) {
    Read<float>(value, json, Axes3, 2);
}
Json CustomValue<Vector2Int>::ToJson(const Vector2Int& value) {
    return Write<int>(value, Axes2);
}
void CustomValue<Vector2Int>::FromJson(Vector2Int& value, const Json& json) {
    Read<int>(value, json, Axes2);
}
Json CustomValue<Rect>::ToJson(const Rect& value) {
    return Write<float>(value, Area);
}
void CustomValue<Rect>::FromJson(Rect& value, const Json& json) {
    Read<float>(value, json, Area);
}
Json CustomValue<Border>::ToJson(const Border& value) {
    return Write<float>(value, Sides);
}
void CustomValue<Border>::FromJson(Border& value, const Json& json) {
    if (json.IsNumber()) {
        // One number serves all four sides: 8 gives {8, 8, 8, 8}.
        const float all = float(json.AsNumber());
        value = {all, all, all, all};
    } else {
        Read<float>(value, json, Sides);
    }
}

Json CustomValue<Color>::ToJson(const Color& value) {
    return Write<float>(value, Channels);
}
void CustomValue<Color>::FromJson(Color& value, const Json& json) {
    // Three numbers are enough, and the alpha then stays what it was before.
    if (!json.IsText()) return Read<float>(value, json, Channels, 3);
    const std::optional<Color> color = ParseColor(json.AsText());
    if (!color)
        throw JsonError("expected a colour of the palette, such as \"ink\" or \"ink/40\", found \"" +
                            json.AsText() + "\"",
                        json.Line());
    value = *color;
}

}
