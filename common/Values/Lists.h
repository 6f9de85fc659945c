#pragma once
#include "common/Namespaces.h"

#include <algorithm>
#include <vector>

namespace Common {

// Keeps an ascending list ascending. What equals the last item goes behind it, what equals an earlier one before it.
template <class T>
void AddSorted(std::vector<T>& list, T item) {
    const bool isLast = list.empty() || !(item < list.back());
    list.insert(isLast ? list.end() : std::lower_bound(list.begin(), list.end(), item), std::move(item));
}

}
