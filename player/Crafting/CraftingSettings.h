#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Assets/Asset.h"

namespace Snorb {

class CraftingSettings : public DataAsset {
    DESCRIBED(CraftingSettings, DataAsset)
public:
    // Copies of one size that make one of the next.
    int CharactersNeededToCraft() const { return _charactersNeededToCraft; }
    const EventRewardParameter& FirstTimeMediumCraftReward() const { return _firstTimeMediumCraftReward; }

private:
    int _charactersNeededToCraft = 3;
    EventRewardParameter _firstTimeMediumCraftReward;
};

}
