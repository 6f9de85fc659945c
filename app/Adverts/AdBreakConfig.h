#pragma once
#include "engine/Assets/Asset.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

enum class AdBreakType { SessionResume, LevelFail, LevelWon };

struct AdBreak {
    RECORD(AdBreak)
    AdBreakType Type = AdBreakType::SessionResume;
    int TriggerAmount = 0; // what must be exceeded, such as the length of a streak
    PKXReward Reward;
    bool Enabled = false;
};

// When the game pauses for an advert, and what the player gets for it. The first entry of a type counts.
class AdBreakConfig : public DataAsset {
    DESCRIBED(AdBreakConfig, DataAsset)
public:
    int MinLevel = 0;        // completed levels before the first break
    float AutoplayDelay = 0; // seconds
    std::vector<AdBreak> AdBreaks;
};

}
