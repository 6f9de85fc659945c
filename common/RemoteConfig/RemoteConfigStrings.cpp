/*
 * Finds the text of a record by its key, from the remote service where there is one and else from
 * the packaged files. Once a service exists, its answer is handed on as it is.
 */
#include "common/RemoteConfig/RemoteConfigStrings.h"

#include "common/Services/IRemoteConfiguration.h"
#include "engine/Assets/Assets.h"

namespace Common {

std::optional<std::string> RemoteConfigStrings::Find(std::string_view key) {
    if (IRemoteConfiguration* service = IRemoteConfiguration::Instance()) return service->GetString(key);
    return Assets::Text("remote/" + std::string(key) + ".json");
}

std::optional<std::string> RemoteConfigStrings::AssignmentHash() {
    IRemoteConfiguration* service = IRemoteConfiguration::Instance();
    // Without a service the hash is constant, so records with oncePerAssignment are read once.
    return service != nullptr ? service->AssignmentHash() : "packaged";
}

}
