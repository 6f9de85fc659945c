/*
 * Counts the references to loaded sprites and unloads a texture page once no counted sprite is on
 * it.
 */
#include "common/Assets/AddressableReferenceManager.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprites.h"

namespace Common {

void AddressableReferenceManager::OnCreated() {
    if (_instance.Take(*this)) Owner().KeepAcrossScenes();
}

int AddressableReferenceManager::CountOf(const Sprite* asset) const {
    const auto found = _loadedAssets.find(asset);
    return found != _loadedAssets.end() ? found->second : 0;
}

void AddressableReferenceManager::DecrementReference(const Sprite& asset) {
    const auto found = _loadedAssets.find(&asset);
    // Sprites that are not counted are ignored.
    if (found == _loadedAssets.end() || --found->second > 0) return;
    _loadedAssets.erase(found);
    // The entry is erased first, so the sprite does not keep its own page in use; others on that
    // page still do.
    const bool isPageUsed =
        std::any_of(_loadedAssets.begin(), _loadedAssets.end(),
                    [&asset](const auto& entry) { return entry.first->page == asset.page; });
    if (!isPageUsed && asset.page != nullptr) asset.page->Unload();
}

DESCRIBE(AddressableReferenceManager) {}

}
