/*
 * Holds one MetaKitSystems, built from a server key and a session, and passes remote calls on to
 * it. InitMetaKit makes the client and the kit, lets AddSystems fill it and then initializes it;
 * ReloadMetaKit shuts down an initialized kit and takes the same path with the new session.
 * RpcAsync uses the kit held at the moment it starts.
 */
#include "server_client/Handler/MetaKitManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/NakamaKeyReference.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{MetaKitManager::LOG_CODE};

void MetaKitManager::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

Task<void> MetaKitManager::InitMetaKit(NakamaKeyReference* keyReference, SessionPointer session) {
    const std::optional<NakamaKey> key =
        keyReference != nullptr ? keyReference->GetNakamaKey() : std::nullopt;
    if (!key) co_return serverLog.Error("No nakama key reference. Cannot set up MetaKit.");

    const auto client = ServerClient::Create(*key, this);
    client->GlobalRetryConfiguration = {.BaseDelayMs = 60, .MaxRetries = 4};
    _metaKitSystem = std::make_shared<MetaKitSystems>(client, std::move(session));
    _metaKitSystem->ConnectivityChanged.Add(
        [](bool isOnline) { Log::Info(Format("Network is online: {0}", isOnline)); });
    // The systems go in before Initialize. AddSystems is virtual, so a derived manager can put in
    // others at this same point.
    AddSystems();
    _metaKitSystem->Initialize();
}

void MetaKitManager::AddSystems() {
    if (_metaKitSystem == nullptr) return serverLog.Error("No MetaKit System set up to add systems to.");
    _metaKitSystem->AddEventLeaderboards();
}

Task<void> MetaKitManager::ReloadMetaKit(NakamaKeyReference* keyReference, SessionPointer session) {
    // Before the first InitMetaKit there is nothing to replace, so a reload then is no error.
    if (_metaKitSystem == nullptr || !_metaKitSystem->IsInitialized()) co_return;
    _metaKitSystem->Shutdown();
    co_await InitMetaKit(keyReference, std::move(session));
    serverLog.Info("Reinitialized MetaKit for session expiring");
}

Task<RpcReply> MetaKitManager::RpcAsync(std::string id, std::string payload,
                                        std::optional<RetryConfiguration> retryConfiguration,
                                        CancelToken canceller) {
    // This copy keeps the kit alive across the wait, even if a reload puts another one into the
    // member meanwhile.
    const std::shared_ptr<MetaKitSystems> kit = _metaKitSystem;
    if (kit == nullptr) throw std::runtime_error("MetaKit is not set up");
    co_return co_await WithPlainErrors(
        kit->Rpc(std::move(id), std::move(payload), {retryConfiguration, canceller}));
}

DESCRIBE(MetaKitManager) {}

Task<RpcReply> WithPlainErrors(Task<RpcReply> call) {
    // Waits for the end first and looks at the outcome afterwards. A failure is thrown anew as a
    // runtime_error with its text alone, so a caller can't catch it as a ServerRefusal; what did
    // not fail is left to Result().
    co_await AnyTask(call);
    if (call.IsFailed()) throw std::runtime_error(call.ErrorText());
    co_return call.Result();
}

}
