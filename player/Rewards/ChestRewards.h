#pragma once
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

// What lies in one chest: EventRewardParameters in an area's own, Rewards in its bonus chest and in a season pass's.
struct ChestRewardData {
    RECORD(ChestRewardData)

    std::string Id;
    std::vector<PKXReward> Rewards;
    std::vector<EventRewardParameter> EventRewardParameters, WithoutFeed;

    ChestRewardData Clone() const { return *this; }
};

class ChestRewardsContainer : public BaseSheetDataContainer {
    DESCRIBED(ChestRewardsContainer, BaseSheetDataContainer)
public:
    std::vector<ChestRewardData> chestRewardDataList;

    // A copy of the first chest of that id as this player gets it, which the caller may change.
    std::optional<ChestRewardData> GetRewardChest(std::string_view id) const;

protected:
    void OnLoaded() override;
};

// What screens take to look into a chest.
class ChestRewardService {
public:
    explicit ChestRewardService(const ChestRewardsContainer& chests) : _chests(chests) {}

    std::optional<ChestRewardData> GetRewardChest(std::string_view id) const {
        return _chests.GetRewardChest(id);
    }

private:
    const ChestRewardsContainer& _chests;
};

}
