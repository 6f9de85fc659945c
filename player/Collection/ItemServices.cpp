/*
 * Looks up items and their pictures by id, ignoring letter case. The data services search the
 * table rows directly, while the registries copy id, picture and disabled state out of the tables
 * when they load and search those copies together with custom pictures. The owned lists take their
 * ids from the inventory and resolve them through a registry.
 */
#include "player/Collection/ItemServices.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

static void WarnOfMissing(std::string_view id) {
    Log::Warning(id.empty() ? "Can't fetch a sprite with a null value."
                            : Format("Sprite with ID {0} not found.", id));
}

// Returns a pointer into the table's own vector, so it holds only as long as that vector is not
// changed.
template <class Row>
const Row* ItemDataService<Row>::Find(std::string_view id) const {
    for (const Row& row : _rows) {
        if (EqualsIgnoreCase(row.SpritePath, id)) return &row;
    }
    WarnOfMissing(id);
    return nullptr;
}

template <class Row>
std::vector<const Row*> ItemDataService<Row>::GetSeasonItems(int seasonId) const {
    std::vector<const Row*> items;
    for (const Row& row : _rows) {
        // A negative id finds nothing, whatever number a row without a season is given. Disabled
        // rows are included.
        if (seasonId >= 0 && SeasonTypeExtensions::ToLegacyType(row.GetSeasonType()) == seasonId)
            items.push_back(&row);
    }
    return items;
}

// The member templates are defined in this file, so a further row type must be instantiated here
// to link.
template class ItemDataService<StickerData>;
template class ItemDataService<BackgroundData>;

const SpriteAsset* SpriteRegistry::Find(std::string_view id, bool includeCustomAssets,
                                        bool includeDisabled) const {
    for (const auto* assets : {&spriteAssets, &_customSpriteAssets}) {
        for (const SpriteAsset& asset : *assets) {
            // A disabled entry does not end the search: a custom picture with the same id can
            // still be found.
            if ((includeDisabled || !asset.disabled) && EqualsIgnoreCase(asset.id, id)) return &asset;
        }
        if (!includeCustomAssets) break;
    }
    WarnOfMissing(id);
    return nullptr;
}

// Includes disabled entries, so a picture can still be shown after its item was switched off.
Ref<Sprite> SpriteRegistry::GetSprite(std::string_view id) const {
    const SpriteAsset* asset = Find(id, true, true);
    return asset != nullptr ? asset->sprite : Ref<Sprite>();
}

const SpriteAsset* SpriteRegistry::GetSpriteAssetWithId(std::string_view id, bool includeCustomAssets) const {
    return Find(id, includeCustomAssets, false);
}

// The table must have run its own OnLoaded before, since that is where missing sprites are filled
// in.
void BackgroundSpriteRegistry::OnLoaded() {
    if (!_items) return;
    for (const BackgroundData& row : _items->backgroundDataList)
        spriteAssets.push_back({row.SpritePath, row.backgroundSprite, !row.Enabled});
}

void StickerSpriteRegistry::OnLoaded() {
    if (!_items) return;
    for (const StickerData& row : _items->stickerDataList)
        spriteAssets.push_back({row.SpritePath, row.stickerSprite, !row.Enabled});
}

// An owned id that is unknown or disabled leaves a null in the list, so callers must check the
// entries.
std::vector<const SpriteAsset*> BackgroundRegistryService::GetOwnedBackgrounds() const {
    return GetSpritesWithIds(_inventory.OwnedBackgrounds());
}

std::vector<const SpriteAsset*> StickerRegistryService::GetOwnedStickers() const {
    return GetSpritesWithIds(_inventory.OwnedStickers());
}

DESCRIBE(SpriteAsset) {
    Field<&Self::id>();
    Field<&Self::sprite>();
    Field<&Self::disabled>();
}

DESCRIBE(SpriteRegistry) {
    Field<&Self::spriteAssets>();
    Field<&Self::_customSpriteAssets>();
}

DESCRIBE(BackgroundSpriteRegistry) {
    Field<&Self::_items>();
}

DESCRIBE(StickerSpriteRegistry) {
    Field<&Self::_items>();
}

}
