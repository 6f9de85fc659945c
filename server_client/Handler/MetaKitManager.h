#pragma once
#include "server_client/Wire/MetaKitSystems.h"

namespace QuorNakama {

class NakamaKeyReference;

// Builds the meta-game kit for the player's session, and again whenever the session is replaced.
class MetaKitManager : public Component {
    DESCRIBED(MetaKitManager, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[MetaKitManager] </color>";

    static MetaKitManager* Instance() { return _instance.Get(); }

    // None until the first session. Hold it for as long as a request of it runs.
    const std::shared_ptr<MetaKitSystems>& MetaKitSystem() const { return _metaKitSystem; }

    Task<void> InitMetaKit(NakamaKeyReference* keyReference, SessionPointer session);
    // Does nothing unless there is an initialized kit.
    Task<void> ReloadMetaKit(NakamaKeyReference* keyReference, SessionPointer session);
    Task<RpcReply> RpcAsync(std::string id, std::string payload,
                            std::optional<RetryConfiguration> retryConfiguration, CancelToken canceller);

protected:
    void OnCreated() override;
    virtual void AddSystems();

private:
    static inline InstanceSlot<MetaKitManager> _instance;
    std::shared_ptr<MetaKitSystems> _metaKitSystem;
};

// The same call, for those who are to know no more of a failure than its message and whether it was a cancellation.
Task<RpcReply> WithPlainErrors(Task<RpcReply> call);

}
