#pragma once
#include "common/Namespaces.h"

namespace Common {

// What is counted for the player stays at the ends of its range instead of turning from a fortune into a
// debt.
inline int SaturatedSum(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) + b, INT32_MIN, INT32_MAX));
}
inline int SaturatedProduct(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) * b, INT32_MIN, INT32_MAX));
}

inline int SaturatedDifference(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) - b, INT32_MIN, INT32_MAX));
}

}
