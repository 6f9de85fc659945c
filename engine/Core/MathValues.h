#pragma once
#include "engine/Core/Json.h"
#include "engine/Core/Math.h"

namespace Engine {

template <class T>
struct CustomValue;

// A colour by its palette name ("blue.dark") or as "#rrggbb" or "#rrggbbaa".
std::optional<Color> ParseColor(std::string_view text);

// In content these are written as lists of numbers, in stored records as objects; both are read.
#define ENGINE_MATH_VALUE(T)                                                                                 \
    template <>                                                                                              \
    struct CustomValue<T> {                                                                                  \
        static Json ToJson(const T& value);                                                                  \
        static void FromJson(T& value, const Json& json);                                                    \
    };
ENGINE_MATH_VALUE(Vector2)
ENGINE_MATH_VALUE(Vector3)
ENGINE_MATH_VALUE(Vector2Int)
ENGINE_MATH_VALUE(Color)
ENGINE_MATH_VALUE(Rect)
ENGINE_MATH_VALUE(Border)
#undef ENGINE_MATH_VALUE

}
