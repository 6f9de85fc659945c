#pragma once
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Seasons/SeasonType.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

enum class ItemSource { All, AreaReward, Season, Store, RewardRoad };
enum class CurrencyToUse { GreenCash, SeasonTokens };

// Something that decorates a post, and where it is to be had.
struct ItemData {
    RECORD(ItemData)

    static constexpr const char* PurchaseSourceTokens = "Tokens";
    static constexpr const char* PurchaseSourceVerozavoze = "Verozavoze";

    std::string Name; // for analytics; players read DisplayName
    std::string Source;
    // The track of the season pass, the currency that buys it, or a milestone of the reward road.
    std::string SubSource;
    int RewardPoints = 0; // collection score
    int LevelUnlock = 0;
    int SnorbbuckCost = 0, TokenCost = 0;
    bool Enabled = true;
    std::string OldSpritePath;
    std::string SpritePath;    // the item's id
    LocalisedText DisplayName; // Decorations/ID

    std::string AnalyticsName() const;

    bool InAreaRewards() const;
    bool InSeasonRewards() const;
    bool InStore() const;
    bool InRewardRoad() const;
    ItemSource GetItemSource() const;
    SeasonPassRewardType GetRewardType() const;
    SeasonType GetSeasonType() const;

    int SeasonTokenCost() const { return TokenCost < 1 ? 99 : TokenCost; }
    bool HasSubSource() const { return !SubSource.empty(); }
    bool PurchasableByTokens() const;
    bool PurchasableByVerozavoze() const;
    bool Purchasable() const { return PurchasableByTokens() || PurchasableByVerozavoze(); }
    Snorb::CurrencyToUse CurrencyToUse() const {
        return PurchasableByTokens() ? Snorb::CurrencyToUse::SeasonTokens : Snorb::CurrencyToUse::GreenCash;
    }
};

struct BackgroundData : ItemData {
    RECORD(BackgroundData, ItemData)
    Ref<Sprite> backgroundSprite; // Posts/Backgrounds/ID unless the row names another
};

struct StickerData : ItemData {
    RECORD(StickerData, ItemData)
    Ref<Sprite> stickerSprite; // Posts/Stickers/ID unless the row names another

    ItemSource StickerSource() const { return GetItemSource(); }
};

class BackgroundDataContainer : public BaseSheetDataContainer {
    DESCRIBED(BackgroundDataContainer, BaseSheetDataContainer)
public:
    std::vector<BackgroundData> backgroundDataList;

protected:
    void OnLoaded() override;
};

class StickerDataContainer : public BaseSheetDataContainer {
    DESCRIBED(StickerDataContainer, BaseSheetDataContainer)
public:
    std::vector<StickerData> stickerDataList;

protected:
    void OnLoaded() override;
};

}
