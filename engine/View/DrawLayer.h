#pragma once
#include <string>
#include <string_view>

namespace Engine {

class Json;
template <class T>
struct CustomValue;

// A layer in the order of drawing. The table SortingLayers lists them by name, the lowest first; in content a
// layer is written by its name. It is only a number: comparing two costs nothing.
struct DrawLayer {
    static constexpr int NotSet = -2147483647 - 1;

    int id = 0; // of "Default"; greater ones are drawn over it, smaller ones under it

    bool operator==(const DrawLayer&) const = default;
    // NotSet for an unknown name.
    static int Find(std::string_view name);
    // Empty for an unknown id.
    static const std::string& Name(int id);
};

template <>
struct CustomValue<DrawLayer> {
    static Json ToJson(const DrawLayer& value);
    static void FromJson(DrawLayer& value, const Json& json);
};

}
