/*
 * Draws the prizes of a box. RollRewards asks each slot in turn, the slot picks one of its pools
 * by weight, and the pool picks an item and reports it to the CollectionManager as purchased. A
 * slot with no pool to draw from turns to its EndOfContentBehavior, and a slot that yields null
 * adds nothing to the result.
 */
#include "common/Spare/Gacha/GachaBox.h"

#include "common/Spare/Collection/AllCollectionsManager.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "common/Styles/IconManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"

namespace Common {

RewardSourcePtr GachaRewardSource::Clone() const {
    const auto clone = std::make_shared<GachaRewardSource>();
    clone->IsInfiniteItem = IsInfiniteItem;
    clone->DisplayName = DisplayName;
    return clone;
}

// ---- pools

std::vector<CollectionItem> CollectionGachaPrizePool::Items() const {
    // Without a collection or a manager the list is empty, so GetAvailableCount is 0 and
    // ChoosePool passes this pool over. ChooseReward relies on the same check before it uses the
    // manager and the collection.
    const Collection* collection = GetCollection();
    if (collection == nullptr || !CollectionManager::Exists()) return {};
    return Filter != nullptr ? Filter->GetItems(*collection) : collection->GetItems();
}

RewardPtr CollectionGachaPrizePool::ChooseReward(const GachaBox&, bool) const {
    const std::vector<CollectionItem> items = Items();
    if (items.empty()) return nullptr;
    const RewardPtr& reward = items[size_t(Random::Range(0, int(items.size())))].Reward();
    // Recorded under the source name by which HasRewardLeft asks for the purchase count.
    CollectionManager::Instance()->OnItemPurchased(reward, GetCollection()->GetCollectionID(),
                                                   GachaRewardSource::SOURCE);
    return reward;
}

std::vector<CollectionItem> CollectionGachaPrizePool::GetAvailableItems(const GachaBox& box,
                                                                        std::vector<CollectionItem> items,
                                                                        bool includeAllItems) {
    // With includeAllItems nothing is removed; otherwise only items that HasRewardLeft accepts
    // stay.
    std::erase_if(items,
                  [&](const CollectionItem& item) { return !includeAllItems && !box.HasRewardLeft(item); });
    return items;
}

const Collection* MainCollectionGachaPrizePool::GetCollection() const {
    if (!AllCollectionsManager::Exists()) return nullptr;
    return AllCollectionsManager::Instance()->GetCollection(CollectionDescription);
}

// ---- slots and boxes

const GachaPrizePool* GachaSlot::ChoosePool(const GachaBox& box, bool includeAllOptions) const {
    // Weights 100 and 50 give the ends 100 and 150: a roll of 0 to 99 takes the first pool, 100 to
    // 149 the second. Pools that are skipped add nothing, so the others share the whole range.
    std::vector<std::pair<int, const GachaPrizePool*>> ends; // of each pool's share of the total
    int total = 0;
    for (const auto& [weight, pool] : Pools) {
        if (weight <= 0 || pool == nullptr || !IsPoolAvailable(box, *pool, includeAllOptions)) continue;
        // The sum stops at the largest int instead of overflowing. A pool added after that has the
        // same end as the one before it and is never picked.
        total += std::min(weight, std::numeric_limits<int>::max() - total);
        ends.emplace_back(total, pool.get());
    }
    // Past this check there is at least one end and the roll lies below the last, so the search
    // below cannot fail.
    if (total == 0) return nullptr;
    const int roll = Random::Range(0, total);
    return std::ranges::find_if(ends, [roll](const auto& end) { return roll < end.first; })->second;
}

RewardPtr GachaSlot::RollReward(const GachaBox& box, bool includeAllOptions) const {
    if (const GachaPrizePool* pool = ChoosePool(box, false))
        return pool->ChooseReward(box, includeAllOptions);
    // Reached only when no pool qualified. Without a behavior the slot gives null.
    return EndOfContentBehavior != nullptr ? EndOfContentBehavior->GetReward(box, *this) : nullptr;
}

std::vector<RewardPtr> GachaBox::RollRewards() const {
    std::vector<RewardPtr> rewards;
    for (const GachaSlot& slot : Config.Slots) {
        if (RewardPtr reward = slot.RollReward(*this, false)) rewards.push_back(std::move(reward));
    }
    return rewards;
}

const Sprite* GachaBox::GetBoxIcon() const {
    return IconManager::Exists() ? IconManager::Instance()->GetIcon(Config.BoxImageKey) : nullptr;
}

bool GachaBox::HasRewardLeft(const CollectionItem& item) const {
    const auto source = item.GetRewardSource<GachaRewardSource>(GachaRewardSource::SOURCE);
    // An item without a gacha source has no limit. With CountAvailable 3, the counts 0 to 2 leave
    // something to win and 3 does not.
    return source == nullptr || source->IsInfiniteItem ||
           item.GetPurchaseCount(GachaRewardSource::SOURCE) < source->CountAvailable;
}

// CountAvailable, the limit that HasRewardLeft checks, is described with the base RewardSource.
DESCRIBE(GachaRewardSource) {
    Field<&Self::IsInfiniteItem>();
    Field<&Self::DisplayName>();
}
DESCRIBE(GachaPrizePool) {}
DESCRIBE(CollectionGachaPrizePool) {
    Field<&Self::Filter>();
}
DESCRIBE(MainCollectionGachaPrizePool) {
    Field<&Self::CollectionDescription>();
}
DESCRIBE(GachaEndOfContentBehavior) {}
DESCRIBE(NoRewardEndOfContentBehavior) {}
DESCRIBE(SingleRewardGachaEndOfContent) {
    Field<&Self::Reward>();
}
// ChoosePool unpacks this record by position, so the order of its two members in the struct
// matters.
DESCRIBE(GachaPoolWeight) {
    Field<&Self::Weight>();
    Field<&Self::PrizePool>();
}
DESCRIBE(GachaSlot) {
    Field<&Self::EndOfContentBehavior>();
    Field<&Self::Pools>();
}
DESCRIBE(GachaBoxImages) {
    Field<&Self::BoxIcon>();
}
DESCRIBE(GachaBoxConfig) {
    Field<&Self::GachaName>();
    Field<&Self::DisplayName>();
    Field<&Self::BoxImageKey>();
    Field<&Self::Images>();
    Field<&Self::Slots>();
}

}
