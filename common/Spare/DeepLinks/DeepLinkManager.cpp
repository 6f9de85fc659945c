/*
 * Offers each link to the listeners in the order they registered and queues it when all of them
 * refuse. A new listener is offered the queue before RegisterListener returns.
 */
#include "common/Spare/DeepLinks/DeepLinkManager.h"

#include "engine/App/LaunchLinks.h"
#include "engine/Core/Describe.h"

namespace Common {

void DeepLinkManager::OnCreated() {
    if (!SetInstance()) return;
    LaunchLinks::Opened().Add(this, &DeepLinkManager::FollowDeepLink);
    if (!LaunchLinks::First().empty()) FollowDeepLink(LaunchLinks::First());
}

void DeepLinkManager::FollowDeepLink(std::string url) {
    for (const auto& [id, listener] : std::vector(_listeners)) { // one may register or leave meanwhile
        if (listener(url)) return;
    }
    _pendingDeepLinks.push_back(std::move(url));
}

ListenerId DeepLinkManager::RegisterListener(DeepLinkListener listener) {
    _listeners.emplace_back(++_lastId, listener);
    // Taken before the listener runs, since a listener that registers another would move _lastId
    // on.
    const ListenerId id = _lastId;
    // Emptying the queue first lets refused links go back into it without changing the list being
    // walked.
    for (const std::string& url : std::exchange(_pendingDeepLinks, {})) {
        if (!listener(url)) _pendingDeepLinks.push_back(url);
    }
    return id;
}

void DeepLinkManager::UnregisterListener(ListenerId id) {
    std::erase_if(_listeners, [id](const auto& entry) { return entry.first == id; });
}

DESCRIBE(DeepLinkManager) {
    InstantiateDefault();
}

}
