#pragma once
#include "common/Singletons/SingletonDataAsset.h"

namespace Snorb {

struct FeatureLockDefinition {
    RECORD(FeatureLockDefinition)

    std::string FeatureName;
    int Match3LevelsCompleted = 0;      // from which it is open
    bool LockInOfflineMode = false;     // locked while no data may be collected
    bool LockWithoutConnection = false; // locked while the game server is out of reach
};

// When each feature opens. FeatureLockService applies it.
class FeatureLockConfiguration : public SingletonDataAsset<FeatureLockConfiguration> {
    DESCRIBED(FeatureLockConfiguration, DataAsset)
public:
    std::vector<FeatureLockDefinition> LockDefinitions;
};

}
