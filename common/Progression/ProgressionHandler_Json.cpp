/*
 * Supplies the converters that JSON reading and writing use for rewards, their sources and the
 * collection types, either from the running handler or from a shared default set.
 */
#include "common/Json/SubclassConverter.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/Reward.h"

namespace Common {

namespace {

// The classes of the collections and their boxes stand in common/Spare, so they are found by name.
struct DefaultConverters {
    // Members are built in the order they stand, so a converter that is handed to another one has
    // to come before it.
    SubclassConverter nonChestReward{&NonChestReward::StaticType};
    SubclassConverter reward{&Reward::StaticType, &nonChestReward};
    SubclassConverter currencyRewardSource{Type::Find("CurrencyRewardSource")};
    SubclassConverter rewardSource{Type::Find("RewardSource"), &currencyRewardSource};
    SubclassConverter collectionConfig{Type::Find("CollectionConfig")};
    SubclassConverter gachaPrizePool{Type::Find("GachaPrizePool")};
    SubclassConverter collectionFilter{Type::Find("CollectionFilter")};
    SubclassConverter collectionSource{Type::Find("CollectionSource")};
};

}

SerializeJSON::Converters ProgressionHandler::GetDefaultConverters() {
    // The returned list holds pointers into this object, so it must be static to outlive the call.
    static DefaultConverters all;
    return {&all.reward,           &all.rewardSource,     &all.collectionConfig,     &all.gachaPrizePool,
            &all.collectionFilter, &all.collectionSource, &all.currencyRewardSource, &all.nonChestReward};
}

// Works before a handler exists too, and then gives the defaults.
SerializeJSON::Converters ProgressionHandler::GetJsonConverters() {
    return Exists() ? Instance()->GetConvertersInternal() : GetDefaultConverters();
}

}
