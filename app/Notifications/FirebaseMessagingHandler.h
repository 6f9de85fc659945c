#pragma once
#include "common/Namespaces.h"
#include "engine/Platform/Notifications.h"

namespace Snorb {

// Makes the device reachable by push messages, once in a run: a fresh token for the game server, and the topics.
// Messages that come while the game runs are only logged, and no failure reaches the player.
class FirebaseMessagingHandler : public Component {
    DESCRIBED(FirebaseMessagingHandler, Component)
public:
    static constexpr const char* Topics[] = {"test-250521", "season-start", "new-top-post"};

    // When the device has given its permission.
    void TryInitialize();
    bool IsInitialized() const { return _initialized; }

private:
    Routine InitializeFirebase();
    Routine RegenerateFcmToken();
    void UpdateToken(std::string newToken);
    void OnMessageReceived(const PushMessage& message);

    Ref<PushMessaging> _service;
    RoutineHandle _initializing;
    bool _initialized = false;
    std::string _registrationToken;
};

}
