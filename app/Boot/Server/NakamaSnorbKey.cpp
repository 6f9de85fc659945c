/*
 * Works out the address and keys of the game server. A host in the settings wins outright, with
 * everything that stands beside it; otherwise the table's selected entry gives the address, and
 * its keys are filled in from elsewhere.
 */
#include "app/Boot/Server/NakamaSnorbKey.h"

#include "engine/Core/Describe.h"
#include "local/Server/BuiltInServer.h"

namespace Snorb {

SETTINGS_SECTION(NakamaKey, serverSettings, "server");

// The first entry of that type wins. The pointer leads into ServerLibrary and holds only while
// that vector is unchanged.
const ServerValuesObject* ServerValuesDataAsset::GetServerValuesByType(ServerInstanceType type) const {
    const auto found = std::ranges::find(ServerLibrary, type, &ServerValuesObject::Type);
    return found != ServerLibrary.end() ? &*found : nullptr;
}

std::optional<NakamaKey> NakamaSnorbKey::GetNakamaKey() {
    if (!serverSettings->ServerIp.empty()) return *serverSettings;
    const auto* selected =
        _serverValues ? _serverValues->GetServerValuesByType(_serverValues->SelectedType) : nullptr;
    if (selected == nullptr) return std::nullopt;

    // A copy, so that the keys never end up in the asset.
    NakamaKey key = selected->nakamaKeyValues;
    const bool isBuiltIn = key.Scheme == IBuiltInServer::Scheme;
    key.ServerKey = isBuiltIn ? Local::BuiltInServer::Running().ServerKey() : serverSettings->ServerKey;
    key.HttpKey = isBuiltIn ? Local::BuiltInServer::Running().HttpKey() : serverSettings->HttpKey;
    return key;
}

DESCRIBE(ServerValuesObject) {
    Field<&Self::Type>();
    Field<&Self::nakamaKeyValues>();
}

DESCRIBE(ServerValuesDataAsset) {
    Field<&Self::SelectedType>();
    Field<&Self::ServerLibrary>();
}

DESCRIBE(NakamaSnorbKey) {
    Field<&Self::_serverValues>();
}

}
