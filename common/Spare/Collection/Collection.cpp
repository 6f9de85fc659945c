/*
 * Works out where an item can be had, whether it still can, and how far a collection has come. An
 * item keeps a copy of its own configuration and shares ownership of its collection's, so it needs
 * the collection itself only to choose between source lists. Availability runs from IsAvailable
 * through WasPurchasedMaxTimes to the source list, and is weighed against the counts that
 * CollectionManager keeps. Single collections store their items, while nested ones gather them
 * anew from the singles below on each call.
 */
#include "common/Spare/Collection/Collection.h"

#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Common {

// ---- an item

CollectionItem::CollectionItem(CollectionItemConfig config, const Common::Collection& collection)
    : _config(std::move(config)), _collection(const_cast<Common::Collection*>(&collection)),
      _owner(collection.GetConfig()) {
    // With null sources gone from this copy, the loops below can dereference each source
    // unchecked.
    std::erase(_config.Sources, nullptr);
    std::erase(_config.SecondarySources, nullptr);
}

const Collection* CollectionItem::GetCollection() const {
    return _collection;
}

const std::vector<RewardSourcePtr>& CollectionItem::GetConfiguredSources() const {
    // The secondary list needs three things: entries of its own, a collection that still exists,
    // and a manager that asks for it. Failing one, the primary list is used.
    const bool usesSecondary = !_config.SecondarySources.empty() && _collection != nullptr &&
                               CollectionManager::Exists() &&
                               CollectionManager::Instance()->ShouldUseSecondarySources(*_collection);
    return usesSecondary ? _config.SecondarySources : _config.Sources;
}

std::vector<RewardSourcePtr> CollectionItem::GetRewardSources() const {
    // This is a copy of the list, so the default source appended below never gets into the item's
    // configuration.
    std::vector<RewardSourcePtr> sources = GetConfiguredSources();
    int64_t uncovered = Reward()->GetMaxUpgradeCount();
    // With 5 upgrades and sources that cover 2 and 1, 2 stay uncovered, and the default source is
    // added with a count of 2. Sources that cover too much are logged but returned unchanged.
    for (const RewardSourcePtr& source : sources) uncovered -= source->CountAvailable;
    if (uncovered < 0) Log::Error("More sources than unlocks for: " + Reward()->GetName());
    if (uncovered > 0 && _owner->DefaultRewardSource != nullptr)
        sources.emplace_back(_owner->DefaultRewardSource->Clone())->CountAvailable = int(uncovered);
    return sources;
}

RewardSourcePtr CollectionItem::FindSource(std::string_view sourceType) const {
    for (const RewardSourcePtr& source : GetRewardSources()) {
        if (source->GetSourceType() == sourceType) return source;
    }
    return nullptr;
}

std::shared_ptr<PurchaseableRewardSource>
CollectionItem::GetPurchaseableSource(std::string_view sourceType) const {
    for (const RewardSourcePtr& source : GetRewardSources()) {
        // An empty type matches any source. A match that is unavailable is passed over in favour
        // of a later one, whereas FindSource settles for the first of its type.
        if (!sourceType.empty() && source->GetSourceType() != sourceType) continue;
        const auto purchaseable = std::dynamic_pointer_cast<PurchaseableRewardSource>(source);
        if (purchaseable != nullptr && purchaseable->IsAvailable(*this)) return purchaseable;
    }
    return nullptr;
}

std::shared_ptr<CollectionRewardSource> CollectionItem::GetCollectionRewardSource() const {
    return GetRewardSource<CollectionRewardSource>(CollectionRewardSource::SOURCE);
}

std::shared_ptr<CurrencyRewardSource>
CollectionItem::GetCurrencyRewardSource(std::string_view sourceType) const {
    const auto source = IsAvailable(sourceType) ? GetCollectionRewardSource() : nullptr;
    return source != nullptr ? source->GetCurrencyReward() : nullptr;
}

RewardSourcePtr CollectionItem::LegacyRewardSource() const {
    if (RewardSourcePtr price = GetCurrencyRewardSource(CollectionRewardSource::SOURCE)) return price;
    // Stands for every case without a price, be it that the item is no longer available or that no
    // currency reward was found.
    return std::make_shared<AlreadyOwnedRewardSource>();
}

int CollectionItem::GetPurchaseCount(std::string_view sourceType) const {
    if (!CollectionManager::Exists()) return 0;
    return CollectionManager::Instance()->GetPurchaseCount(*this, CollectionID(), sourceType);
}

bool CollectionItem::WasPurchasedMaxTimes(std::string_view sourceType) const {
    const auto source = GetRewardSource<PurchaseableRewardSource>(sourceType);
    // A source that is missing or not purchaseable counts as used up, which makes the item
    // unavailable for that type. With a count of 3, two purchases leave it open and the third
    // closes it, unless the source is infinite.
    return source == nullptr ||
           (!source->IsInfiniteItem && GetPurchaseCount(sourceType) >= source->CountAvailable);
}

bool CollectionItem::IsAvailable(std::string_view sourceType) const {
    return !Reward()->IsFulyUpgraded() && !WasPurchasedMaxTimes(sourceType);
}

void CollectionItem::Purchase(std::string_view source, std::string_view subsource,
                              std::string_view rewardSourceType) const {
    // The caller gets no sign when nothing is granted, so availability has to be checked before
    // payment is taken.
    if (!IsAvailable(rewardSourceType) || !CollectionManager::Exists()) return;
    CollectionManager::Instance()->OnItemPurchased(Reward(), CollectionID(), rewardSourceType);
    Reward()->Purchase(source, subsource, "", 0, "", "");
}

// ---- a collection

bool Collection::IsAvailable() const {
    const auto& source = GetConfig()->CollectionSource;
    // A collection without a source of its own is open to everyone.
    return source == nullptr || source->IsAvailable(*this);
}

int Collection::CalculateCollectedCount() const {
    return int(std::ranges::count_if(
        GetItems(), [](const CollectionItem& item) { return item.Reward()->IsCollected(); }));
}

int Collection::CalculateMaxedOutCount() const {
    return int(std::ranges::count_if(
        GetItems(), [](const CollectionItem& item) { return !item.Reward()->IsPurchasable(); }));
}

std::optional<CollectionItem> Collection::FindCollectionItem(const Reward& reward) const {
    for (const CollectionItem& item : GetItems()) {
        if (item.Reward()->SameAs(reward)) return item;
    }
    return std::nullopt;
}

std::vector<CurrencyType> Collection::GetPurchaseCurrencies(std::string_view rewardSourceType) const {
    std::vector<CurrencyType> currencies;
    for (const CollectionItem& item : GetItems()) {
        // Items whose sources are all unavailable add no currency. For the others only the first
        // available source is asked, even if it has no cost.
        const auto source = item.GetPurchaseableSource(rewardSourceType);
        const auto cost = source != nullptr ? source->GetCurrencyReward() : nullptr;
        if (cost != nullptr && std::ranges::count(currencies, cost->GetCurrencyType()) == 0)
            currencies.push_back(cost->GetCurrencyType());
    }
    return currencies;
}

int Collection::GetCurrentMilestoneProgress() const {
    const auto milestone = GetConfig()->GetCurrentMilestone();
    if (!milestone) return 0;
    // The milestone's type picks the measure: UNLOCK counts collected items, any other type counts
    // those that can't be purchased any more.
    return milestone->UnlockType == UnlockType::UNLOCK ? CalculateCollectedCount() : CalculateMaxedOutCount();
}

bool Collection::CanClaimRewards() const {
    const auto milestone = GetConfig()->GetCurrentMilestone();
    // Without a current milestone there is nothing to claim. Reaching the goal exactly is enough.
    return milestone && GetCurrentMilestoneProgress() >= milestone->GetGoalCount(*this);
}

void SingleCollection::Initialize(std::shared_ptr<SingleCollectionConfig> config) {
    _config = std::move(config);
    // Items dereference their reward unchecked, so entries without one must go first. This edits
    // the shared configuration itself, and other holders of it see the shorter list.
    std::erase_if(_config->Items, [](const CollectionItemConfig& item) { return item.Reward == nullptr; });
    _items.clear();
    // Each item takes its owner from GetConfig(), so _config must already be the new one here.
    for (const CollectionItemConfig& item : _config->Items) _items.emplace_back(item, *this);
}

// Asks the scene on each call and keeps no list, so a single collection created under this one
// later is included without registration.
std::vector<Collection*> NestedCollection::GetCollections() const {
    const std::vector<SingleCollection*> singles = GetComponentsInChildren<SingleCollection>(true);
    return {singles.begin(), singles.end()};
}

std::vector<CollectionItem> NestedCollection::GetItems() const {
    std::vector<CollectionItem> items;
    for (const Collection* collection : GetCollections())
        std::ranges::move(collection->GetItems(), std::back_inserter(items));
    return items;
}

void NestedCollection::DebugInitialize() {
    for (Collection* collection : GetCollections()) collection->DebugInitialize();
}

DESCRIBE(Collection) {}
// The items are not described, as Initialize derives them from _config.
DESCRIBE(SingleCollection) {
    Field<&Self::_config>();
}
DESCRIBE(NestedCollection) {
    Field<&Self::_config>();
}
DESCRIBE(CollectionDefinition) {
    Field<&Self::_key>();
    Field<&Self::_config>();
}

}
