#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "engine/Core/Event.h"

namespace Common {

// Takes a link and answers whether it was meant for it.
using DeepLinkListener = std::function<bool(const std::string& url)>;

// Hands each link that opens the app to the first listener that takes it. A link that nobody takes waits for
// the listeners to come. It is made when it is first asked for.
class DeepLinkManager : public SceneSingleton<DeepLinkManager> {
    DESCRIBED(DeepLinkManager, SceneSingleton<DeepLinkManager>)
public:
    // It is offered what waits at once. The number unregisters it.
    ListenerId RegisterListener(DeepLinkListener listener);
    void UnregisterListener(ListenerId id);

protected:
    void OnCreated() override;

private:
    void FollowDeepLink(std::string url);

    std::vector<std::pair<ListenerId, DeepLinkListener>> _listeners;
    std::vector<std::string> _pendingDeepLinks;
    ListenerId _lastId = 0;
};

}
