/*
 * Reads a list item by item; a null list counts as empty, and only JsonError is caught, so other
 * exceptions end the loop.
 */
#include "common/Json/ReadableList.h"

#include "engine/Core/Log.h"

namespace Common {

void EachReadable(const Json& list, const std::function<void(const Json& item)>& read) {
    if (list.IsNull()) return;
    for (const Json& item : list.Items()) {
        try {
            read(item);
        } catch (const JsonError& error) {
            Log::Warning(std::string("Left out an item that can't be read: ") + error.what());
        }
    }
}

}
