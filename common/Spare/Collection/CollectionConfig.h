#pragma once
#include "common/Rewards/GachaBoxes.h"
#include "common/Rewards/Reward.h"
#include "common/Spare/Collection/RewardSources.h"

// What the remote configuration says of collections: sets of rewards that are bought or won item by item, and
// pay out as they fill.

namespace Common {

class Collection;
using RewardPtr = std::shared_ptr<Reward>;

struct AllCollectionConfigs {
    RECORD(AllCollectionConfigs)
    std::vector<std::string> CollectionKeys; // of the nested collections at the top
};

// Keys of the icon library.
struct CollectionCardImages {
    RECORD(CollectionCardImages)
    std::string Hero, Icon;
};
struct CollectionImages {
    RECORD(CollectionImages)
    std::string ExpandedCard, CollapsedCard;
};

// The way to a collection: its id, after those of the collections that it lies in.
struct CollectionDescription {
    RECORD(CollectionDescription)
    std::vector<std::string> Collection;
};

class CollectionSource : public Object {
    DESCRIBED(CollectionSource, Object)
public:
    virtual bool IsAvailable(const Collection& collection) const = 0;
    virtual CollectionImages GetCollectionImages() const = 0;
};

class AlwaysAvailableCollectionSource : public CollectionSource {
    DESCRIBED(AlwaysAvailableCollectionSource, CollectionSource)
public:
    bool IsAvailable(const Collection&) const override { return true; }
    CollectionImages GetCollectionImages() const override; // it has none, and throws
};

class CollectionFilter : public Object {
    DESCRIBED(CollectionFilter, Object)
public:
    virtual std::vector<CollectionItem> GetItems(const Collection& collection) const = 0;
};

class AllPassCollectionFilter : public CollectionFilter {
    DESCRIBED(AllPassCollectionFilter, CollectionFilter)
public:
    std::vector<CollectionItem> GetItems(const Collection& collection) const override;
};

enum class UnlockType { NONE = 0, UNLOCK = 1, MAX_OUT = 2 };

struct CollectionRewardMilestone {
    RECORD(CollectionRewardMilestone)
    Common::UnlockType UnlockType = Common::UnlockType::UNLOCK;
    bool FullCollection = false; // all its items, whatever Count says
    int Count = 10;
    RewardPtr Reward;

    int GetGoalCount(const Collection& collection) const;
};

struct CollectionItemConfig {
    RECORD(CollectionItemConfig)
    RewardPtr Reward;
    std::vector<RewardSourcePtr> Sources, SecondarySources;
    int LevelLocked = 0;
};

class CollectionConfig : public Object {
    DESCRIBED(CollectionConfig, Object)
public:
    std::string DisplayName = "Test Collection", CollectionID = "Unknown ID";
    bool IsHiddenCollection = false;
    bool IsItemSourceOfTruth = true; // else it only shows items that belong to another
    CollectionCardImages Images;
    std::shared_ptr<Common::CollectionSource> CollectionSource =
        std::make_shared<AlwaysAvailableCollectionSource>();
    RewardSourcePtr DefaultRewardSource = std::make_shared<CollectionRewardSource>();
    std::vector<CollectionRewardMilestone> CompletionRewardMilestones; // claimed in this order

    // None when all are claimed. A collection without any has the debug milestone, once.
    std::optional<CollectionRewardMilestone> GetCurrentMilestone() const;
    CollectionRewardMilestone GetPreviousMilestone() const;
    static CollectionRewardMilestone GetDebugMilestone();
    const RewardSourcePtr& GetDefaultRewardSource() const { return DefaultRewardSource; }

protected:
    CollectionConfig() = default;
};

class SingleCollectionConfig : public CollectionConfig {
    DESCRIBED(SingleCollectionConfig, CollectionConfig)
public:
    std::vector<CollectionItemConfig> Items;
    std::vector<RewardPtr> CompletionRewards;
    bool ExpandInPlace = false; // its card grows instead of opening a dialog

    int CalculateCollectedCount() const;
    int GetTotalCount() const { return int(Items.size()); }
    ChestRewardType GetChestRewardType() const { return ChestRewardType::None; }
    std::vector<EventRewardParameter> GetCompletionRewardsOld() const;
};

class NestedCollectionConfig : public CollectionConfig {
    DESCRIBED(NestedCollectionConfig, CollectionConfig)
public:
    std::vector<std::string> CollectionKeys; // of its single collections
};

// For tools that write configurations. Sources that use it include engine/Core/Describe.h.
struct SerializeCollectionJson {
    template <class T>
    static std::string ToJson(const T& value) {
        return SerializeJSON::ToJson(value, ProgressionHandler::GetDefaultConverters());
    }
    template <class T>
    static T FromJson(std::string_view json, T defaultValue = {}) {
        return SerializeJSON::FromJson<T>(json, std::move(defaultValue),
                                          ProgressionHandler::GetDefaultConverters());
    }
};

}
