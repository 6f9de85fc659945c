/*
 * Settles what a purchasable source costs, copies sources and lists the fields that each kind
 * describes. A price left unset falls back to the CollectionManager's, and the copy of a
 * CollectionRewardSource carries the price settled that way.
 */
#include "common/Spare/Collection/RewardSources.h"

#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

std::shared_ptr<CurrencyRewardSource> PurchaseableRewardSource::GetCurrencyReward() const {
    // Null when there is neither a cost here nor a manager to ask, so callers have to check.
    if (Cost != nullptr || !CollectionManager::Exists()) return Cost;
    return CollectionManager::Instance()->DefaultCurrencyRewardSource;
}

RewardSourcePtr CollectionRewardSource::Clone() const {
    const auto clone = std::make_shared<CollectionRewardSource>();
    // The clone owns the settled price, so a later change of the manager's default does not reach
    // it. Clone returns the base type, hence the cast back.
    if (const auto cost = GetCurrencyReward())
        clone->Cost = std::dynamic_pointer_cast<CurrencyRewardSource>(cost->Clone());
    clone->CountAvailable = CountAvailable;
    return clone;
}

RewardSourcePtr LevelLockedRewardSource::Clone() const {
    const auto clone = std::make_shared<LevelLockedRewardSource>();
    clone->UnlockLevel = UnlockLevel;
    return clone;
}

std::string LevelLockedRewardSource::GetTooltip() const {
    return Format("Unlock in level {0}", UnlockLevel);
}

DESCRIBE(RewardSource) {
    Field<&Self::CountAvailable>();
}
DESCRIBE(CurrencyRewardSource) {
    Field<&Self::Amount>();
}
DESCRIBE(PurchaseableRewardSource) {
    Field<&Self::Cost>();
    Field<&Self::IsInfiniteItem>();
}
DESCRIBE(CollectionRewardSource) {}
DESCRIBE(LevelLockedRewardSource) {
    Field<&Self::UnlockLevel>();
}
DESCRIBE(AlreadyOwnedRewardSource) {}
DESCRIBE(UnavailableRewardSource) {}

}
