/*
 * Registers an action with the device store through a weak pointer, so that it lapses with its
 * owner.
 */
#include "player/Save/ClearAction.h"

#include "engine/Store/DeviceStore.h"

namespace Snorb {

ClearAction::ClearAction(std::function<void()> action)
    : _action(std::make_shared<std::function<void()>>(std::move(action))) {
    DeviceStore::AddClearAction([weak = std::weak_ptr(_action)] {
        if (const auto alive = weak.lock()) (*alive)();
    });
}

}
