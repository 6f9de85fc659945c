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

// The first row whose member has this value, or none:  FindBy(chests, &Chest::Id, id)
template <class List, class Member, class Value>
auto* FindBy(List& rows, Member member, const Value& value) {
    const auto found =
        std::find_if(std::begin(rows), std::end(rows), [&](const auto& row) { return row.*member == value; });
    return found != std::end(rows) ? &*found : nullptr;
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

}
