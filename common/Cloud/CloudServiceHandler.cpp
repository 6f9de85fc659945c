#include "common/Cloud/CloudServiceHandler.h"

#include "engine/Core/Describe.h"

namespace Common {

void CloudServiceHandler::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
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
