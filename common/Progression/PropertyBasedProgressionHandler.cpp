/*
 * Fills in the player id and the random level when they are first asked for, and commits local
 * changes to the device store.
 */
#include "common/Progression/PropertyBasedProgressionHandler.h"

#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "engine/Core/Describe.h"
#include "engine/Store/Credentials.h"
#include "engine/Text/Digest.h"

namespace Common {

const std::string& PropertyBasedProgressionHandler::PlayerID() {
    return GetOrSetLazy(_playerID, [this] { return GeneratePlayerID(); }, "PlayerID");
}

// The device's id itself is its login and stays secret; this one may be shown and sent.
std::string PropertyBasedProgressionHandler::GeneratePlayerID() {
    // The same device id always gives the same digest, so a cleared store does not change the
    // player id.
    return Md5(DeviceId::Get());
}

int PropertyBasedProgressionHandler::RandomLevel() {
    const int level = GetOrSetLazy(_randomLevel, [this] { return RollRandomLevel(); }, "RandomLevel");
    // A remembered level can lie outside the present range, and then a new one is drawn.
    if (level < 1 || level > GameLevelsConfigDataAsset::Instance().MaxLevel())
        SetRandomLevel(RollRandomLevel());
    return *_randomLevel;
}

int PropertyBasedProgressionHandler::RollRandomLevel() {
    return GameLevelsConfigDataAsset::Instance().DrawRandomLevel();
}

void PropertyBasedProgressionHandler::ApplyChanges() {
    // A failed commit leaves the flag set, so the next call tries again.
    if (_localChangesPresent && DeviceStore::Commit()) _localChangesPresent = false;
}

void PropertyBasedProgressionHandler::OnStoreCleared() {
    ProgressionHandler::OnStoreCleared();
    _playerID.reset();
    _randomLevel.reset();
}

DESCRIBE(PropertyBasedProgressionHandler) {}

}
