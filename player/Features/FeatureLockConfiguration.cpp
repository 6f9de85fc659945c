#include "player/Features/FeatureLockConfiguration.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(FeatureLockDefinition) {
    Field("FeatureName", &Self::FeatureName);
    Field("Match3LevelsCompleted", &Self::Match3LevelsCompleted);
    Field("LockInOfflineMode", &Self::LockInOfflineMode);
    Field("LockWithoutConnection", &Self::LockWithoutConnection);
}

DESCRIBE(FeatureLockConfiguration) {
    Field("LockDefinitions", &Self::LockDefinitions);
}

}
