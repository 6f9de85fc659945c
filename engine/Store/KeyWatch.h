#pragma once
#include "engine/Store/StoreFile.h"

namespace Engine {

// Learns which keys of the device store are read during its life, also those that hold nothing, but not by FindInt.
// One at a time.
class KeyWatch {
public:
    KeyWatch() { _current = this; }
    ~KeyWatch() { _current = nullptr; }
    KeyWatch(const KeyWatch&) = delete;

    // Each with an empty value of the kind that was asked for; a whole number where it was only looked for.
    const StoreFile::Values& Keys() const { return _keys; }

    template <class T>
    static void Note(std::string_view key) {
        if (_current != nullptr) _current->_keys.insert_or_assign(std::string(key), T());
    }
    static void NoteLookedFor(std::string_view key) {
        if (_current != nullptr) _current->_keys.try_emplace(std::string(key), 0);
    }

private:
    static inline KeyWatch* _current = nullptr;
    StoreFile::Values _keys;
};

}
