#pragma once
#include "engine/Core/Event.h"

namespace Engine {

// A list that tells when it has changed: several services and screens share one. It never tells of a change
// that was none.
template <class T>
class ObservableList {
public:
    Event<> changed;

    const std::vector<T>& Items() const { return _items; }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    int Count() const { return int(_items.size()); }
    const T& operator[](int index) const { return _items[size_t(index)]; }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

    void Add(T item) {
        _items.push_back(std::move(item));
        changed();
    }
    // The first that is equal; false when there is none.
    bool Remove(const T& item) {
        const auto found = std::find(_items.begin(), _items.end(), item);
        if (found == _items.end()) return false;
        _items.erase(found);
        changed();
        return true;
    }
    void Set(std::vector<T> items) {
        if (items == _items) return;
        _items = std::move(items);
        changed();
    }
    void Clear() { Set({}); }

private:
    std::vector<T> _items;
};

}
