#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"

namespace Match3 {

struct Match3Config : ABTestCommonInfo {
    RECORD(Match3Config, ABTestCommonInfo)
    int num_free_coin_offers = 0; // how often a player may go on after a lost level without paying
};

// What the remote configuration says of levels.
class Match3RemoteConfig : public RemoteConfigRecord<Match3RemoteConfig, Match3Config> {
    DESCRIBED(Match3RemoteConfig, RemoteConfigRecord<Match3RemoteConfig, Match3Config>)
public:
    static constexpr const char* KEY = "Match3Config";
    Match3RemoteConfig() : RemoteConfigRecord(Rules()) {}
};

}
