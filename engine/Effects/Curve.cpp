/*
 * Builds, evaluates and stores curves made of cubic pieces between keys. A list of keys passes
 * through the constructor that sorts it, and At relies on that order to find the piece around a
 * time. Through derives tangents from the sorted neighbours, and Preset uses both ways for its
 * fixed table. Json gets the finished tangents, so a curve read back needs no deriving.
 */
#include "engine/Effects/Curve.h"

#include "engine/Core/Json.h"

namespace Engine {

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
    if (_keys.empty()) _keys.push_back({0, 1});
    // Keys of equal time keep their given order and make a jump inside the curve: the piece before
    // ends at the first of them, the piece after starts at the last.
    std::stable_sort(_keys.begin(), _keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::Through(const std::vector<std::pair<float, float>>& points) {
    std::vector<Key> keys;
    for (const auto& [time, value] : points) keys.push_back({time, value});
    Curve curve(std::move(keys));
    std::vector<Key>& sorted = curve._keys;
    const auto slope = [&](size_t i) {
        const float time = sorted[i + 1].time - sorted[i].time;
        return time > 0 ? (sorted[i + 1].value - sorted[i].value) / time : 0;
    };
    // An end key has one piece beside it and takes its slope for both sides. A single key has
    // none, so the size check keeps slope from reading past the end.
    for (size_t i = 0; i < sorted.size() && sorted.size() > 1; i++) {
        const float before = slope(i > 0 ? i - 1 : i), after = slope(i + 1 < sorted.size() ? i : i - 1);
        // Twice the harmonic mean keeps each piece between its ends.
        const float tangent = before * after > 0 ? 2 * before * after / (before + after) : 0;
        // Slopes of 1 and 3 give 2 * 3 / 4 = 1.5. A flat piece or a turn gives 0, which holds
        // FadeOut at 1 until 0.55.
        sorted[i].in = sorted[i].out = tangent;
    }
    return curve;
}

const Curve* Curve::Preset(std::string_view name) {
    static const std::map<std::string_view, Curve> presets{
        {"Linear", Through({{0, 0}, {1, 1}})},
        {"Smooth", Curve({{0, 0}, {1, 1}})},
        {"Grow", Curve({{0, 0, 0, 3}, {1, 1, 0, 0}})},
        {"Shrink", Curve({{0, 1, 0, 0}, {1, 0, -3, 0}})},
        {"FadeOut", Through({{0, 1}, {0.55f, 1}, {1, 0}})},
        {"FadeInOut", Through({{0, 0}, {0.25f, 1}, {0.6f, 1}, {1, 0}})},
        {"Flash", Curve({{0, 1, 0, -2.5f}, {1, 0, 0, 0}})},
        {"Pop", Curve({{0, 0, 0, 7}, {0.35f, 1.25f}, {0.7f, 0.95f}, {1, 1}})},
        {"PopShrink", Curve({{0, 0, 0, 12}, {0.15f, 1.15f}, {0.3f, 1}, {0.6f, 0.95f}, {1, 0, -3, 0}})},
    };
    const auto found = presets.find(name);
    return found != presets.end() ? &found->second : nullptr;
}

float Curve::At(float time) const {
    if (time <= _keys.front().time) return _keys.front().value;
    if (time >= _keys.back().time) return _keys.back().value;
    // A single key has returned above. Passing over keys at or before the time also leaves a piece
    // longer than 0 to divide by.
    size_t i = 1;
    while (_keys[i].time <= time) i++;
    const Key &from = _keys[i - 1], &to = _keys[i];
    const float length = to.time - from.time, t = (time - from.time) / length, rest = 1 - t;
    // Tangents are per time, so the length of the piece scales them. Smooth at 0.25 gives 0.0625 *
    // 2.5 = 0.156.
    return rest * rest * ((1 + 2 * t) * from.value + t * length * from.out) +
           t * t * ((3 - 2 * t) * to.value - rest * length * to.in);
}

Json CustomValue<Curve>::ToJson(const Curve& value) {
    const std::vector<Curve::Key>& keys = value.Keys();
    // At gives a single key's value at any time, so its time and tangents can be dropped.
    if (keys.size() == 1) return keys[0].value;
    Json json = Json::Array();
    for (const Curve::Key& key : keys) {
        Json item = Json::Array();
        for (const float number : {key.time, key.value, key.in, key.out}) item.Add(number);
        json.Add(std::move(item));
    }
    return json;
}

void CustomValue<Curve>::FromJson(Curve& value, const Json& json) {
    if (json.IsNumber()) {
        value = Curve(float(json.AsNumber()));
        return;
    }
    if (json.IsText()) {
        const Curve* preset = Curve::Preset(json.AsText());
        if (preset == nullptr) throw JsonError("there is no curve " + json.AsText(), json.Line());
        value = *preset;
        return;
    }
    // The constructor would turn an empty list into a constant 1.
    if (json.Items().empty()) throw JsonError("expected keys of a curve, found none", json.Line());
    std::vector<Curve::Key> keys;
    std::vector<std::pair<float, float>> points;
    for (const Json& item : json.Items()) {
        const std::vector<Json>& numbers = item.Items();
        if (numbers.size() != 2 && numbers.size() != 4) {
            throw JsonError("expected [time, value] or [time, value, in, out]", item.Line());
        }
        const auto number = [&](size_t i) { return i < numbers.size() ? float(numbers[i].AsNumber()) : 0; };
        keys.push_back({number(0), number(1), number(2), number(3)});
        if (numbers.size() == 2) points.emplace_back(number(0), number(1));
    }
    // Only keys of two numbers are in points, so it must be empty or as long as keys.
    if (!points.empty() && points.size() != keys.size()) {
        throw JsonError("either all keys of a curve have tangents or none", json.Line());
    }
    value = points.empty() ? Curve(std::move(keys)) : Curve::Through(points);
}

}
