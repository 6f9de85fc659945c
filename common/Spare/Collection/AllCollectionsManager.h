#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "common/Spare/Collection/Collection.h"

namespace Common {

// Marks the object under which the collections live.
class CollectionsParent : public Component {
    DESCRIBED(CollectionsParent, Component)
};

// Builds the tree of collections from the remote configuration, owns it, and finds things in it. The game that
// uses the kit calls Initialize when the configuration is there.
class AllCollectionsManager : public SceneSingleton<AllCollectionsManager> {
    DESCRIBED(AllCollectionsManager, SceneSingleton<AllCollectionsManager>)
public:
    void Initialize();

    std::vector<Collection*> GetCollections() const; // those at the top
    Collection* GetCollection(std::string_view collectionID) const;
    Collection* GetCollection(const CollectionDescription& path) const;

    std::optional<CollectionItem> FindCollectionItem(const Reward& reward) const;
    // These ask only the collections that are their items' source of truth.
    std::optional<CollectionItem> GetCollectionItem(const Reward& reward) const;
    std::vector<CollectionItem> GetAllItems() const;
    template <class T>
    std::vector<CollectionItem> GetItemsWithSource(std::string_view rewardSourceType) const {
        std::vector<CollectionItem> items = GetAllItems();
        std::erase_if(items,
                      [&](const CollectionItem& item) { return !item.GetRewardSource<T>(rewardSourceType); });
        return items;
    }

    // By key they answer none where the configuration has nothing readable. None of them joins those at the top.
    NestedCollection* CreateCollection(std::shared_ptr<NestedCollectionConfig> config);
    NestedCollection* CreateCollection(const std::string& key) { return CreateNestedCollection(key); }
    NestedCollection* CreateNestedCollection(const std::string& key);
    SingleCollection* CreateCollection(NestedCollection& parent,
                                       std::shared_ptr<SingleCollectionConfig> config);
    SingleCollection* CreateCollection(NestedCollection& parent, const std::string& key);

    std::string GetJsonConfig() const;

protected:
    void OnFrame() override;

private:
    SceneObject& Parent() const;

    AllCollectionConfigs _allConfigs;
    std::vector<Ref<Collection>> _collections;
    Ref<SingleCollection> _singleCollectionTemplate;
    Ref<NestedCollection> _nestedCollectionTemplate;
    bool _debugUseObjectData = false, _showJson = false;
};

}
