#pragma once

namespace Engine {

class Json;
template <class T>
struct CustomValue;

// A number that is drawn anew each time, between two ends. Content writes [1, 2], or 1 where both are the
// same.
struct Between {
    float from = 0, to = 0;

    constexpr Between() = default;
    constexpr Between(float value) : from(value), to(value) {}
    constexpr Between(float from, float to) : from(from), to(to) {}
    bool operator==(const Between&) const = default;
    float At(float share) const { return from + (to - from) * share; }
};

template <>
struct CustomValue<Between> {
    static Json ToJson(const Between& value);
    static void FromJson(Between& value, const Json& json);
};

}
