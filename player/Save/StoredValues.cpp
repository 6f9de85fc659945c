/*
 * Reads and writes lists of names in the device store as JSON, and ties a clean-up action to the
 * life of its owner.
 */
#include "player/Save/StoredValues.h"

#include "common/Progression/DeviceStoreValue.h"
#include "engine/Core/Describe.h"

namespace Snorb {

std::vector<std::string> StoredNames::Load(std::string_view key) {
    DeviceStoreValue<std::vector<std::string>> stored{std::string(key)};
    stored.LoadFromDisk();
    return std::move(*stored.Value);
}

std::set<std::string> StoredNames::LoadSet(std::string_view key) {
    const std::vector<std::string> names = Load(key);
    return {names.begin(), names.end()};
}

// An empty list is written too, so this overload can clear what is stored, which the one for sets
// does not.
void StoredNames::Save(std::string_view key, const std::vector<std::string>& names) {
    DeviceStore::SetText(key, ToJson(names));
}

void StoredNames::Save(std::string_view key, const std::set<std::string>& names) {
    if (!names.empty()) DeviceStore::SetText(key, ToJson(names));
}

ClearAction::ClearAction(std::function<void()> action)
    : _action(std::make_shared<std::function<void()>>(std::move(action))) {
    // The store gets only a weak pointer, so a destroyed owner's action is skipped. The lock keeps
    // the function alive while it runs, even if the action destroys its owner.
    DeviceStore::AddClearAction([weak = std::weak_ptr(_action)] {
        if (const auto alive = weak.lock()) (*alive)();
    });
}

}
