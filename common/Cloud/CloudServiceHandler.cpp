/*
 * Holds what server handlers of whatever kind have in common: the single instance that outlives
 * scene changes, the player's id with a fallback to the device's account, and a connection attempt
 * on demand that is built from the virtual calls of the derived handler.
 */
#include "common/Cloud/CloudServiceHandler.h"

#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"

namespace Common {

void CloudServiceHandler::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

std::string CloudServiceHandler::OwnId() {
    const std::string id = Instance() != nullptr ? Instance()->GetUserId() : "";
    return id.empty() ? DeviceStore::Account() : id;
}

// True means that the server answered, not that the sign-in succeeded.
Task<bool> CloudServiceHandler::ReachNow(Source source) {
    const Ref<CloudServiceHandler> self = this;
    const OnlineState state = co_await HasInternetConnectionAsync();
    // The handler may have been destroyed during the wait; the reference then equals null, and no
    // member may be touched.
    if (self == nullptr) co_return false;
    SetOnlineStatus(state);
    if (state != OnlineState::ONLINE) co_return false;
    // It also signs in, where the game has started without a connection.
    co_await AnyTask(OnConnectionReachedAsync(source, true, true));
    co_return true;
}

Task<std::optional<std::string>> CloudServiceHandler::RpcAsync(RpcSignature, std::string, std::string,
                                                               std::optional<RetryConfiguration>,
                                                               CancelToken) {
    co_return std::nullopt;
}

void CloudServiceHandler::Reset() {
    _initialized = false;
    if (_authenticationService != nullptr) _authenticationService->ResetData();
}

DESCRIBE(CloudServiceHandler) {}

DESCRIBE(LinkedAuthTypes) {
    Field<&Self::LinkedAuthTypesList>();
}

DESCRIBE(BaseRemoteSaveData) {
    Field<&Self::IsDirty>();
}

}
