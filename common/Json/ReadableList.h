#pragma once
#include "common/Namespaces.h"
#include "engine/Core/JsonForm.h"

#include <functional>
#include <vector>

namespace Engine {
template <class T>
struct CustomValue;
template <class T>
struct ValueOf;
}

namespace Common {

// For lists from outside: an item that can't be read costs only itself, and a line in the log.
void EachReadable(const Json& list, const std::function<void(const Json& item)>& read);

// A field of a described record that is read so.
template <class T>
struct ReadableList : std::vector<T> {
    using std::vector<T>::vector;
    ReadableList(std::vector<T> items) : std::vector<T>(std::move(items)) {}
};

}

template <class T>
struct Engine::CustomValue<Common::ReadableList<T>> {
    static Json ToJson(const Common::ReadableList<T>& list) {
        return WriteValue(ValueOf<std::vector<T>>::value, static_cast<const std::vector<T>*>(&list));
    }
    static void FromJson(Common::ReadableList<T>& list, const Json& json) {
        list.clear();
        Common::EachReadable(json, [&list](const Json& item) {
            T read;
            ReadValue(ValueOf<T>::value, &read, item);
            list.push_back(std::move(read));
        });
    }
};
