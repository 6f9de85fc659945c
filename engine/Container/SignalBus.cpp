/*
 * Looks a signal's event up by the address of its ServiceType, the same key that Declare stores it
 * under.
 */
#include "engine/Container/SignalBus.h"

#include "engine/Container/Container.h"
#include "engine/Core/Log.h"

namespace Engine {

void* SignalBus::Find(const ServiceType& type, bool required) const {
    const auto found = _signals.find(&type);
    if (found != _signals.end()) return found->second.get();
    if (required) Log::Error("The signal " + Detail::NameOfService(type) + " is not declared");
    return nullptr;
}

}
