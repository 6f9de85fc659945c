/*
 * Purchases are counted on three levels: collection, then reward, then source. OnRewardPurchased
 * walks down them and adds one at the bottom. Nothing here writes to storage, so whoever changes a
 * record must also save it.
 */
#pragma once
#include "common/Rewards/Reward.h"
#include "common/Values/Sums.h"

// What is saved of the player's collections. Every look-up adds the entry that it does not find.

namespace Common {

struct RewardPurchaseCount {
    RECORD(RewardPurchaseCount)
    std::string Source = "UNKNOWN";
    int Count = 0;
};

struct RewardPurchaseCounts {
    RECORD(RewardPurchaseCounts)
    std::shared_ptr<Common::Reward> Reward;
    std::vector<RewardPurchaseCount> Counts;

    RewardPurchaseCount& GetCountData(std::string_view source);
    // Not const, as asking for an unknown source adds it with a count of 0.
    int GetCount(std::string_view source) { return GetCountData(source).Count; }
    void IncrementPurchaseCount(std::string_view source) {
        int& count = GetCountData(source).Count;
        // A plain increment at the largest int would be undefined behaviour.
        count = SaturatedSum(count, 1);
    }
};

struct CollectionData {
    RECORD(CollectionData)
    std::string CollectionID = "Unknown ID";
    std::vector<RewardPurchaseCounts> ItemsPurchased;
    // A count, not a set of flags: rewards are claimed in order, so 2 means the first two.
    int CollectionRewardsClaimedCount = 0;
    bool WasSeen = false;

    RewardPurchaseCounts& GetCountData(const std::shared_ptr<Reward>& reward);
    void OnRewardPurchased(const std::shared_ptr<Reward>& reward, std::string_view source) {
        GetCountData(reward).IncrementPurchaseCount(source);
    }
};

struct AllCollectionData {
    RECORD(AllCollectionData)
    static JsonOptions KeptForm();
    std::vector<CollectionData> AllData;
};

}
