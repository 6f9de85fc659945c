/*
 * Names the configuration's fields for reflection; the remote config class adds none of its own.
 */
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(SuperDiscoBallConfig) {
    Field<&Self::featureAvailable>();
    Field<&Self::levelFeatureUnlocked>();
    Field<&Self::numWinsNeededToActivate>();
    Field<&Self::winsMustBeConsecutive>();
}
DESCRIBE(SuperDiscoBallRemoteConfig) {}

}
