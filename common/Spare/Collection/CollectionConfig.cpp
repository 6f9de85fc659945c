/*
 * Answers questions about a collection's configuration: how many items a milestone asks for, which
 * milestone is next or was claimed last, and how many items are collected. The configuration holds
 * no claim state. The number of claimed rewards is read from CollectionManager at each call and
 * serves as an index into CompletionRewardMilestones, so the order of that list matters. A debug
 * milestone can stand in when the list has no entry to give.
 */
#include "common/Spare/Collection/CollectionConfig.h"

#include "common/Spare/Collection/Collection.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"

#include <stdexcept>

namespace Common {

CollectionImages AlwaysAvailableCollectionSource::GetCollectionImages() const {
    throw std::logic_error("GetCollectionImages is not implemented");
}

std::vector<CollectionItem> AllPassCollectionFilter::GetItems(const Collection& collection) const {
    return collection.GetItems();
}

int CollectionRewardMilestone::GetGoalCount(const Collection& collection) const {
    // With 12 items, a FullCollection milestone asks for 12 even if Count is 10.
    return FullCollection ? collection.GetTotalItemCount() : Count;
}

static size_t Claimed(const CollectionConfig& config) {
    if (!CollectionManager::Exists()) return 0;
    // Clamped at zero before the cast, as a negative int would turn into a huge size_t.
    return size_t(std::max(CollectionManager::Instance()->GetRewardsCollected(config.CollectionID), 0));
}

std::optional<CollectionRewardMilestone> CollectionConfig::GetCurrentMilestone() const {
    const size_t claimed = Claimed(*this);
    // The claimed count is also the index of the next one: of three milestones with one claimed,
    // this gives the second.
    if (claimed < CompletionRewardMilestones.size()) return CompletionRewardMilestones[claimed];
    // Reached with nothing claimed only if the list is empty. The explicit optional gives both
    // branches a common type.
    return claimed == 0 ? std::optional(GetDebugMilestone()) : std::nullopt;
}

CollectionRewardMilestone CollectionConfig::GetPreviousMilestone() const {
    const size_t claimed = Claimed(*this);
    // The upper bound matters when more was claimed than the list now holds; that gives the debug
    // milestone, as does zero claimed.
    const bool exists = claimed >= 1 && claimed <= CompletionRewardMilestones.size();
    return exists ? CompletionRewardMilestones[claimed - 1] : GetDebugMilestone();
}

CollectionRewardMilestone CollectionConfig::GetDebugMilestone() {
    // FullCollection makes GetGoalCount ignore the zero Count. Reward is null without a manager.
    return {.FullCollection = true,
            .Count = 0,
            .Reward =
                CollectionManager::Exists() ? CollectionManager::Instance()->DebugDefaultReward : nullptr};
}

int SingleCollectionConfig::CalculateCollectedCount() const {
    return int(std::count_if(Items.begin(), Items.end(), [](const CollectionItemConfig& item) {
        // An item without a reward is never collected, yet GetTotalCount still counts it.
        return item.Reward != nullptr && item.Reward->IsCollected();
    }));
}

std::vector<EventRewardParameter> SingleCollectionConfig::GetCompletionRewardsOld() const {
    std::vector<EventRewardParameter> rewards;
    for (const RewardPtr& reward : CompletionRewards) {
        // Null rewards and those without a parameter are left out, so indices need not match
        // CompletionRewards.
        if (const auto parameter = reward != nullptr ? reward->GetEventRewardParameter() : std::nullopt)
            rewards.push_back(*parameter);
    }
    return rewards;
}

DESCRIBE(AllCollectionConfigs) {
    Field<&Self::CollectionKeys>();
}
DESCRIBE(CollectionCardImages) {
    Field<&Self::Hero>();
    Field<&Self::Icon>();
}
DESCRIBE(CollectionImages) {
    Field<&Self::ExpandedCard>();
    Field<&Self::CollapsedCard>();
}
DESCRIBE(CollectionDescription) {
    Field<&Self::Collection>();
}
DESCRIBE(CollectionSource) {}
DESCRIBE(AlwaysAvailableCollectionSource) {}
DESCRIBE(CollectionFilter) {}
DESCRIBE(AllPassCollectionFilter) {}
DESCRIBE(CollectionRewardMilestone) {
    Field<&Self::UnlockType>();
    Field<&Self::FullCollection>();
    Field<&Self::Count>();
    Field<&Self::Reward>();
}
DESCRIBE(CollectionItemConfig) {
    Field<&Self::Reward>();
    Field<&Self::Sources>();
    Field<&Self::SecondarySources>();
    Field<&Self::LevelLocked>();
}
DESCRIBE(CollectionConfig) {
    Field<&Self::DisplayName>();
    Field<&Self::CollectionID>();
    Field<&Self::IsHiddenCollection>();
    Field<&Self::IsItemSourceOfTruth>();
    Field<&Self::Images>();
    Field<&Self::CollectionSource>();
    Field<&Self::DefaultRewardSource>();
    Field<&Self::CompletionRewardMilestones>();
}
DESCRIBE(SingleCollectionConfig) {
    Field<&Self::Items>();
    Field<&Self::CompletionRewards>();
    Field<&Self::ExpandInPlace>();
}
DESCRIBE(NestedCollectionConfig) {
    Field<&Self::CollectionKeys>();
}

}
