#pragma once
#include <string_view>
#include <vector>

namespace Engine {

class Json;
template <class T>
struct CustomValue;

// A number that changes with time: smooth pieces between keys, and before the first and after the last key
// their values. Content writes a number (always the same), the name of a preset ("Pop"), or a list of keys:
// [time, value], which finds its tangents itself, or [time, value, in, out].
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float in = 0, out = 0; // value per time, on the way to the key and from it
        bool operator==(const Key&) const = default;
    };

    Curve(float constant = 1) : _keys{{0, constant}} {}
    explicit Curve(std::vector<Key> keys); // in any order
    // Passes through the points without swinging beyond them.
    static Curve Through(const std::vector<std::pair<float, float>>& points);
    // None for an unknown name. All run from time 0 to 1:
    //   Linear, Smooth  from 0 to 1            Grow      from 0 to 1, fast at first
    //   FadeOut         stays 1, then falls    Shrink    from 1 to 0, fast at last
    //   FadeInOut       0, 1, 0                Pop       from 0 over 1.25 to 1
    //   Flash           at once 1, falls fast  PopShrink pops up, stays a while and shrinks away
    static const Curve* Preset(std::string_view name);

    float At(float time) const;
    const std::vector<Key>& Keys() const { return _keys; }
    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> _keys; // never empty
};

template <>
struct CustomValue<Curve> {
    static Json ToJson(const Curve& value);
    static void FromJson(Curve& value, const Json& json);
};

}
