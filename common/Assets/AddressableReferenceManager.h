#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// Counts who shows pictures that are in memory only while they are needed. When the last one lets go of a
// picture, its atlas page is freed; who still shows something else of that page has it read again. It shows
// nothing itself.
class AddressableReferenceManager : public Component {
    DESCRIBED(AddressableReferenceManager, Component)
public:
    static AddressableReferenceManager* Instance() { return _instance.Get(); }

    bool IsAssetValid(const Sprite* asset) const { return _loadedAssets.contains(asset); }
    bool AssetHasReferences(const Sprite* asset) const { return CountOf(asset) > 0; }
    int CountOf(const Sprite* asset) const;
    void IncrementReference(const Sprite& asset) { _loadedAssets[&asset]++; }
    // Does nothing for one that nobody has counted.
    void DecrementReference(const Sprite& asset);

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<AddressableReferenceManager> _instance;
    std::map<const Sprite*, int> _loadedAssets;
};

}
