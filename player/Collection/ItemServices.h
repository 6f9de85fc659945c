#pragma once
#include "player/Collection/ItemData.h"

namespace Snorb {

class InventoryService;

// The rows of the sticker or the background table by id. An id that is not there is warned of and answered with none.
template <class Row>
class ItemDataService {
public:
    const std::vector<Row>& GetFullSpriteList() const { return _rows; }
    std::vector<const Row*> GetSeasonItems(int seasonId) const;

protected:
    explicit ItemDataService(const std::vector<Row>& rows) : _rows(rows) {}
    const Row* Find(std::string_view id) const;

private:
    const std::vector<Row>& _rows;
};

class StickerDataService : public ItemDataService<StickerData> {
public:
    explicit StickerDataService(const StickerDataContainer& table) : ItemDataService(table.stickerDataList) {}

    const StickerData* GetStickerData(std::string_view id) const { return Find(id); }
    std::vector<const StickerData*> GetSeasonStickers(int seasonId) const { return GetSeasonItems(seasonId); }
};

class BackgroundDataService : public ItemDataService<BackgroundData> {
public:
    explicit BackgroundDataService(const BackgroundDataContainer& table)
        : ItemDataService(table.backgroundDataList) {}

    const BackgroundData* GetBackgroundData(std::string_view id) const { return Find(id); }
    std::vector<const BackgroundData*> GetSeasonBackgrounds(int seasonId) const {
        return GetSeasonItems(seasonId);
    }
};

struct SpriteAsset {
    RECORD(SpriteAsset)
    std::string id;
    Ref<Sprite> sprite;
    bool disabled = false;
};

// The pictures that a post may name: those of all items of a table, and some that nobody can own.
class SpriteRegistry : public DataAsset {
    DESCRIBED(SpriteRegistry, DataAsset)
public:
    std::vector<SpriteAsset> spriteAssets;

    // In any letter case, as ids of cards have it. What is not there is warned of.
    Ref<Sprite> GetSprite(std::string_view id) const;
    // Passes over those that are disabled.
    const SpriteAsset* GetSpriteAssetWithId(std::string_view id, bool includeCustomAssets) const;

private:
    const SpriteAsset* Find(std::string_view id, bool includeCustomAssets, bool includeDisabled) const;

    std::vector<SpriteAsset> _customSpriteAssets;
};

class BackgroundSpriteRegistry : public SpriteRegistry {
    DESCRIBED(BackgroundSpriteRegistry, SpriteRegistry)
protected:
    void OnLoaded() override;

private:
    Ref<BackgroundDataContainer> _items;
};

class StickerSpriteRegistry : public SpriteRegistry {
    DESCRIBED(StickerSpriteRegistry, SpriteRegistry)
protected:
    void OnLoaded() override;

private:
    Ref<StickerDataContainer> _items;
};

class SpriteRegistryService {
public:
    SpriteRegistryService(const SpriteRegistry& registry, InventoryService& inventory)
        : _registry(registry), _inventory(inventory) {}

    Ref<Sprite> GetSprite(std::string_view id) const { return _registry.GetSprite(id); }
    // One entry for each id; none for an unknown one.
    template <class Ids>
    std::vector<const SpriteAsset*> GetSpritesWithIds(const Ids& ids) const {
        std::vector<const SpriteAsset*> assets;
        for (const auto& id : ids) assets.push_back(_registry.GetSpriteAssetWithId(id, true));
        return assets;
    }

protected:
    const SpriteRegistry& _registry;
    InventoryService& _inventory;
};

class BackgroundRegistryService : public SpriteRegistryService {
public:
    using SpriteRegistryService::SpriteRegistryService;
    std::vector<const SpriteAsset*> GetOwnedBackgrounds() const;
};

class StickerRegistryService : public SpriteRegistryService {
public:
    using SpriteRegistryService::SpriteRegistryService;
    std::vector<const SpriteAsset*> GetOwnedStickers() const;
};

}
