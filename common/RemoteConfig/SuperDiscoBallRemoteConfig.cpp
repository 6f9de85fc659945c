#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Common {

static const RemoteRecord<SuperDiscoBallConfig> record{"SuperDiscoBallConfig"};

DESCRIBE(SuperDiscoBallConfig) {
    Field<&Self::featureAvailable>();
    Field<&Self::levelFeatureUnlocked>();
    Field<&Self::numWinsNeededToActivate>();
    Field<&Self::winsMustBeConsecutive>();
}
DESCRIBE(SuperDiscoBallRemoteConfig) {}

}
