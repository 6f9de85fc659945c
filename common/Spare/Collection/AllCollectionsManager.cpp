/*
 * Builds a two-level tree of scene objects from the remote configuration and answers lookups in
 * it. Initialize reads a list of keys, each key leads to a nested configuration, and that one
 * names the keys of its single collections. The manager's own list holds the top level alone; the
 * singles are reached through their nested parent in the scene. Until Initialize has run, that
 * list is empty and the lookups find nothing.
 */
#include "common/Spare/Collection/AllCollectionsManager.h"

#include "common/Spare/Parts/RemoteConfigData.h"
#include "engine/Core/Describe.h"

namespace Common {

// Reads the value as the base configuration and then casts, so null means either that the key has
// no value or that it holds another kind, such as a single configuration under a nested key.
template <class T>
static std::shared_ptr<T> LoadConfig(const std::string& key) {
    RemoteConfigData<std::shared_ptr<CollectionConfig>> data(key);
    data.LoadFromRemoteConfig();
    return std::dynamic_pointer_cast<T>(data.Value().value_or(nullptr));
}

// With duplicate IDs the first in the list wins.
static Collection* WithId(const std::vector<Collection*>& collections, std::string_view id) {
    const auto found = std::ranges::find(collections, id, &Collection::GetCollectionID);
    return found != collections.end() ? *found : nullptr;
}

// ---- building

SceneObject& AllCollectionsManager::Parent() const {
    const CollectionsParent* parent = GetComponentInChildren<CollectionsParent>(true);
    return parent != nullptr ? parent->Owner() : Owner();
}

void AllCollectionsManager::Initialize() {
    _collections.clear();
    // Debug mode adopts the collections already in the scene, and each initialises itself from its
    // own fields. _allConfigs stays as it was, so GetJsonConfig does not describe them.
    if (_debugUseObjectData) {
        for (const SceneObject* child : Parent().Children()) {
            if (Collection* collection = child->GetComponent<Collection>())
                _collections.emplace_back(collection)->DebugInitialize();
        }
        // Leaving here matters: DestroyChildren below would remove the very objects just
        // collected.
        return;
    }
    RemoteConfigData<AllCollectionConfigs> remoteConfigs("AllCollectionKeys");
    remoteConfigs.LoadFromRemoteConfig();
    // Without a readable value an empty configuration replaces the former one, and the tree ends
    // up empty.
    _allConfigs = remoteConfigs.Value().value_or(AllCollectionConfigs());
    Parent().DestroyChildren();
    for (const std::string& key : _allConfigs.CollectionKeys) {
        if (NestedCollection* collection = CreateNestedCollection(key)) {
            _collections.push_back(collection);
        } else {
            Log::Error("Can't load collection: " + key);
        }
    }
}

NestedCollection* AllCollectionsManager::CreateNestedCollection(const std::string& key) {
    const auto config = LoadConfig<NestedCollectionConfig>(key);
    return config != nullptr ? CreateCollection(config) : nullptr;
}

NestedCollection* AllCollectionsManager::CreateCollection(std::shared_ptr<NestedCollectionConfig> config) {
    NestedCollection* nested = Instantiate(*_nestedCollectionTemplate, &Parent());
    nested->Owner().SetName("nested_" + config->CollectionID);
    nested->Initialize(config);
    // A single collection whose key can't be loaded is skipped without a log entry, unlike a
    // failed key at the top level.
    for (const std::string& key : config->CollectionKeys) CreateCollection(*nested, key);
    return nested;
}

SingleCollection* AllCollectionsManager::CreateCollection(NestedCollection& parent, const std::string& key) {
    const auto config = LoadConfig<SingleCollectionConfig>(key);
    return config != nullptr ? CreateCollection(parent, config) : nullptr;
}

SingleCollection* AllCollectionsManager::CreateCollection(NestedCollection& parent,
                                                          std::shared_ptr<SingleCollectionConfig> config) {
    SingleCollection* single = Instantiate(*_singleCollectionTemplate, &parent.Owner());
    // The ID is read before the next line moves the configuration away.
    single->Owner().SetName("single_" + config->CollectionID);
    single->Initialize(std::move(config));
    return single;
}

// ---- finding

std::vector<Collection*> AllCollectionsManager::GetCollections() const {
    return {_collections.begin(), _collections.end()};
}

Collection* AllCollectionsManager::GetCollection(std::string_view collectionID) const {
    return WithId(GetCollections(), collectionID);
}

Collection* AllCollectionsManager::GetCollection(const CollectionDescription& path) const {
    Collection* collection = nullptr;
    std::vector<Collection*> choice = GetCollections();
    // Each ID is sought one level below the last: {"a", "b"} finds a at the top and then b among
    // a's singles. A single collection offers nothing further, so a third ID gives null, as does
    // an empty path.
    for (const std::string& id : path.Collection) {
        collection = WithId(choice, id);
        const NestedCollection* nested = As<NestedCollection>(collection);
        choice = nested != nullptr ? nested->GetCollections() : std::vector<Collection*>();
    }
    return collection;
}

std::optional<CollectionItem> AllCollectionsManager::FindCollectionItem(const Reward& reward) const {
    for (const Collection* collection : _collections) {
        if (auto item = collection->FindCollectionItem(reward)) return item;
    }
    return std::nullopt;
}

std::optional<CollectionItem> AllCollectionsManager::GetCollectionItem(const Reward& reward) const {
    for (const CollectionItem& item : GetAllItems()) {
        if (item.Reward()->SameAs(reward)) return item;
    }
    return std::nullopt;
}

std::vector<CollectionItem> AllCollectionsManager::GetAllItems() const {
    std::vector<CollectionItem> items;
    for (const Collection* collection : _collections) {
        // The flag of the top-level collection decides for all the items below it; flags further
        // down are not asked.
        if (collection->GetConfig()->IsItemSourceOfTruth)
            std::ranges::move(collection->GetItems(), std::back_inserter(items));
    }
    return items;
}

std::string AllCollectionsManager::GetJsonConfig() const {
    return ProgressionHandler::ToJson(_allConfigs);
}

void AllCollectionsManager::OnFrame() {
    // The flag resets itself as it is read, so setting it once logs the configuration once.
    if (std::exchange(_showJson, false)) Log::Error(GetJsonConfig());
}

DESCRIBE(CollectionsParent) {}
DESCRIBE(AllCollectionsManager) {
    Field<&Self::_singleCollectionTemplate>();
    Field<&Self::_nestedCollectionTemplate>();
    Field<&Self::_debugUseObjectData>();
    Field<&Self::_showJson>();
}

}
