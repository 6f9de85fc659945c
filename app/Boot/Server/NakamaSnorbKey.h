#pragma once
#include "engine/App/Settings.h"
#include "engine/Assets/Asset.h"
#include "server_client/Handler/NakamaKeyReference.h"

namespace Snorb {

// "server": {"scheme": "http", "host": "127.0.0.1", "port": 7350, "serverKey": "...", "httpKey": "..."}
extern SettingsSection<NakamaKey> serverSettings;

enum class ServerInstanceType { Local = 0, Staging = 1, Production = 2 };

struct ServerValuesObject {
    RECORD(ServerValuesObject)

    ServerInstanceType Type = ServerInstanceType::Local;
    NakamaKey nakamaKeyValues;
};

// The servers that a build knows, and the one it plays on. Content holds no keys: those come from the settings.
class ServerValuesDataAsset : public DataAsset {
    DESCRIBED(ServerValuesDataAsset, DataAsset)
public:
    ServerInstanceType SelectedType = ServerInstanceType::Local;
    std::vector<ServerValuesObject> ServerLibrary;

    const ServerValuesObject* GetServerValuesByType(ServerInstanceType type) const;
};

// The game's server: the one that the settings name, else the table's. Where that is the built-in one, it is started.
class NakamaSnorbKey : public NakamaKeyReference {
    DESCRIBED(NakamaSnorbKey, NakamaKeyReference)
public:
    std::optional<NakamaKey> GetNakamaKey() override;

private:
    Ref<ServerValuesDataAsset> _serverValues;
};

}
