#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Enumeration.h"

namespace Common {

class Extensions {
public:
    // The enumeration's next value; after the last, and for one that it does not have, the first.
    template <class E>
        requires std::is_enum_v<E>
    static E Next(E value) {
        const std::vector<E> values = ValuesOf<E>();
        const size_t next = size_t(std::find(values.begin(), values.end(), value) - values.begin()) + 1;
        return values[next < values.size() ? next : 0];
    }
};

}
