/*
 * Finds the saved counters by linear search and appends a fresh entry on a miss, so callers get a
 * reference that they can change in place.
 */
#include "common/Spare/Collection/CollectionData.h"

#include "engine/Core/Describe.h"

namespace Common {

// The reference points into Counts: a later look-up that appends can move the entries and leave it
// dangling.
RewardPurchaseCount& RewardPurchaseCounts::GetCountData(std::string_view source) {
    const auto found = std::ranges::find(Counts, source, &RewardPurchaseCount::Source);
    return found != Counts.end() ? *found : Counts.emplace_back(RewardPurchaseCount{std::string(source)});
}

RewardPurchaseCounts& CollectionData::GetCountData(const std::shared_ptr<Reward>& reward) {
    // By identity too, since some rewards are not even the same as themselves.
    const auto found = std::ranges::find_if(ItemsPurchased, [&](const RewardPurchaseCounts& item) {
        return item.Reward == reward || (item.Reward != nullptr && item.Reward->SameAs(*reward));
    });
    // A new entry shares ownership of the reward and starts without any counts.
    return found != ItemsPurchased.end() ? *found : ItemsPurchased.emplace_back(RewardPurchaseCounts{reward});
}

DESCRIBE(RewardPurchaseCount) {
    Field<&Self::Source>();
    Field<&Self::Count>();
}
DESCRIBE(RewardPurchaseCounts) {
    Field<&Self::Reward>();
    Field<&Self::Counts>();
}
DESCRIBE(CollectionData) {
    Field<&Self::CollectionID>();
    Field<&Self::ItemsPurchased>();
    Field<&Self::CollectionRewardsClaimedCount>();
    Field<&Self::WasSeen>();
}
DESCRIBE(AllCollectionData) {
    Field<&Self::AllData>();
}

}
