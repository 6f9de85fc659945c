#pragma once
#include "engine/Core/Math.h"

namespace Engine {

// The colour at a time from 0 to 1 on an even way through the list; white for an empty one.
inline Color ColorAt(const std::vector<Color>& colors, float time) {
    if (colors.empty()) return {};
    const float place = Clamp01(time) * float(colors.size() - 1);
    const size_t i = size_t(place);
    return i + 1 < colors.size() ? Lerp(colors[i], colors[i + 1], place - float(i)) : colors.back();
}

}
