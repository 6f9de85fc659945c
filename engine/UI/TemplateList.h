#pragma once
#include "engine/Scene/World.h"

namespace Engine {

// The rows or cards of a list: copies of one template under one parent, one for each thing that is shown. A
// member of the screen that shows them; it owns nothing, the parent does.
//   _rows.Fill(*_rowTemplate, *_content, tasks, [](TaskRow& row, const DailyTask& task) { row.Show(task); });
template <class T>
class TemplateList {
public:
    // Makes the list show these values and no others. Copies that are there already are used again, so `show`
    // sets all that can differ, and a row adds its listeners when it is created, not when it is shown.
    template <class Values, class Show>
    void Fill(const T& source, SceneObject& parent, const Values& values, const Show& show) {
        std::erase_if(_items, [](const Ref<T>& item) { return item == nullptr; });
        size_t count = 0;
        for (const auto& value : values) {
            T& item = count < _items.size() ? *_items[count] : Add(source, parent);
            count++;
            show(item, value);
        }
        CutTo(count);
    }
    // One more at the end, switched on even where the template is a hidden part of the screen.
    T& Add(const T& source, SceneObject& parent) {
        T* item = Instantiate(source, &parent);
        item->Owner().SetActive(true);
        _items.push_back(item);
        return *item;
    }
    void Clear() { CutTo(0); }

    size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    T* operator[](size_t index) const { return _items[index]; }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

private:
    void CutTo(size_t count) {
        while (_items.size() > count) {
            const Ref<T> last = _items.back();
            _items.pop_back();
            if (last != nullptr) last->Owner().Destroy();
        }
    }

    std::vector<Ref<T>> _items;
};

}
