/*
 * Collects one clearing action per owner, told apart by address, and runs them in order of adding.
 */
#include "server_client/Calls/SavePlayerPrefs.h"

namespace QuorNakama {

void SavePlayerPrefs::AddClearAction(const void* owner, std::function<void()> action) {
    const auto isOwners = [owner](const auto& entry) { return entry.first == owner; };
    if (std::ranges::none_of(*_actions, isOwners)) _actions->emplace_back(owner, std::move(action));
}

void SavePlayerPrefs::DeleteAll() {
    // Those added meanwhile wait for the next DeleteAll.
    const auto actions = *_actions; // one may add others
    for (const auto& [owner, action] : actions) action();
}

}
