#pragma once
#include "common/Spare/Collection/CollectionConfig.h"
#include "engine/Scene/Component.h"

namespace Common {

// One item of a collection: what it is, where it can be had, and whether it still can. It is a value that views
// may keep; it stays readable when the collections are built anew.
class CollectionItem {
public:
    CollectionItem(CollectionItemConfig config, const Common::Collection& collection);

    const CollectionItemConfig& Config() const { return _config; }
    const RewardPtr& Reward() const { return _config.Reward; }
    const Common::Collection* GetCollection() const; // none once that is gone
    const std::string& CollectionID() const { return _owner->CollectionID; }
    std::string GetDisplayName() const { return Reward()->GetName(); }
    bool IsLevelLocked() const { return false; }

    const std::vector<RewardSourcePtr>& GetConfiguredSources() const;
    // These, and the collection's default source for the upgrades that they leave uncovered.
    std::vector<RewardSourcePtr> GetRewardSources() const;
    // The first of that kind, or none if that one is no T.
    template <class T>
    std::shared_ptr<T> GetRewardSource(std::string_view sourceType) const {
        return std::dynamic_pointer_cast<T>(FindSource(sourceType));
    }
    // Of any kind where none is named.
    std::shared_ptr<PurchaseableRewardSource> GetPurchaseableSource(std::string_view sourceType = {}) const;
    std::shared_ptr<CollectionRewardSource> GetCollectionRewardSource() const;
    std::shared_ptr<CurrencyRewardSource> GetCurrencyRewardSource(std::string_view sourceType) const;
    // The one source that simple views show: its price, or that it is owned.
    RewardSourcePtr LegacyRewardSource() const;

    int GetPurchaseCount(std::string_view sourceType) const;
    bool WasPurchasedMaxTimes(std::string_view sourceType) const;
    bool IsAvailable(std::string_view sourceType) const;
    // Counts and grants it, if it is available. The caller has paid.
    void Purchase(std::string_view source, std::string_view subsource,
                  std::string_view rewardSourceType) const;

private:
    RewardSourcePtr FindSource(std::string_view sourceType) const;

    CollectionItemConfig _config;
    Ref<Common::Collection> _collection;
    std::shared_ptr<const CollectionConfig> _owner;
};

// A collection as it lives under AllCollectionsManager: it answers how far it is, and what may be claimed. It
// keeps nothing of the player's; that is with the rewards themselves and with CollectionManager.
class Collection : public Component {
    DESCRIBED(Collection, Component)
public:
    virtual std::shared_ptr<const CollectionConfig> GetConfig() const = 0;
    virtual std::vector<CollectionItem> GetItems() const = 0;
    // Takes what the scene has set on it in place of the remote configuration.
    virtual void DebugInitialize() = 0;

    std::string GetDisplayName() const { return GetConfig()->DisplayName; }
    std::string GetCollectionID() const { return GetConfig()->CollectionID; }
    bool IsHiddenCollection() const { return GetConfig()->IsHiddenCollection; }
    bool IsAvailable() const;

    int GetTotalItemCount() const { return int(GetItems().size()); }
    int CalculateCollectedCount() const;
    int CalculateMaxedOutCount() const;
    std::optional<CollectionItem> FindCollectionItem(const Reward& reward) const;
    bool HasItem(const Reward& reward) const { return FindCollectionItem(reward).has_value(); }
    // What its items are paid with, each once.
    std::vector<CurrencyType> GetPurchaseCurrencies(std::string_view rewardSourceType = {}) const;

    int GetCurrentMilestoneProgress() const;
    bool CanClaimRewards() const;
    bool AreAllRewardsClaimed() const { return !GetConfig()->GetCurrentMilestone(); }
};

class SingleCollection : public Collection {
    DESCRIBED(SingleCollection, Collection)
public:
    void Initialize(std::shared_ptr<SingleCollectionConfig> config);
    const SingleCollectionConfig& Config() const { return *_config; }
    const Sprite* GetCollectionIcon() const { return nullptr; }
    bool ShouldShowNotifications() const { return false; }

    std::shared_ptr<const CollectionConfig> GetConfig() const override { return _config; }
    std::vector<CollectionItem> GetItems() const override { return _items; }
    void DebugInitialize() override { Initialize(_config); }

private:
    std::shared_ptr<SingleCollectionConfig> _config = std::make_shared<SingleCollectionConfig>();
    std::vector<CollectionItem> _items;
};

class NestedCollection : public Collection {
    DESCRIBED(NestedCollection, Collection)
public:
    void Initialize(std::shared_ptr<NestedCollectionConfig> config) { _config = std::move(config); }
    std::vector<Collection*> GetCollections() const; // the single ones below it

    std::shared_ptr<const CollectionConfig> GetConfig() const override { return _config; }
    std::vector<CollectionItem> GetItems() const override;
    void DebugInitialize() override;

private:
    std::shared_ptr<NestedCollectionConfig> _config = std::make_shared<NestedCollectionConfig>();
};

// A collection that a scene describes under a key.
class CollectionDefinition : public Component {
    DESCRIBED(CollectionDefinition, Component)
public:
    bool IsForCollection(std::string_view key) const { return key == _key; }
    const std::shared_ptr<SingleCollectionConfig>& Config() const { return _config; }

private:
    std::string _key;
    std::shared_ptr<SingleCollectionConfig> _config;
};

}
