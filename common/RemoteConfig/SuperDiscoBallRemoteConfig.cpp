#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(SuperDiscoBallConfig) {
    Field("featureAvailable", &Self::featureAvailable);
    Field("levelFeatureUnlocked", &Self::levelFeatureUnlocked);
    Field("numWinsNeededToActivate", &Self::numWinsNeededToActivate);
    Field("winsMustBeConsecutive", &Self::winsMustBeConsecutive);
}
DESCRIBE(SuperDiscoBallRemoteConfig) {}

}
