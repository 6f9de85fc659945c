/*
 * Holds the rules by which players get the super disco ball, as a plain record with defaults and a
 * config class bound to one key.
 */
#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"

namespace Common {

struct SuperDiscoBallConfig : ABTestCommonInfo {
    RECORD(SuperDiscoBallConfig, ABTestCommonInfo)
    bool featureAvailable = true;
    // As declared here, 10 wins are needed, in a row or not, and the level is 292.
    int levelFeatureUnlocked = 292;
    int numWinsNeededToActivate = 10;
    bool winsMustBeConsecutive = false;
};

// When players get the super disco ball.
class SuperDiscoBallRemoteConfig
    : public RemoteConfigRecord<SuperDiscoBallRemoteConfig, SuperDiscoBallConfig> {
    DESCRIBED(SuperDiscoBallRemoteConfig,
              RemoteConfigRecord<SuperDiscoBallRemoteConfig, SuperDiscoBallConfig>)
public:
    static constexpr const char* KEY = "SuperDiscoBallConfig";
    SuperDiscoBallRemoteConfig() : RemoteConfigRecord(Rules()) {}
};

}
