/*
 * Declares the season card and the view button that works beside it on one object. The card holds
 * a single target item and derives its tick and purchase button from the inventory. The button
 * keeps its own pointer to the sticker or background, because the dialogs need the exact type
 * where the card is content with ItemData.
 */
#pragma once
#include "app/Collection/Cards/SnorbCollectionCard.h"

namespace Snorb {

// A sticker or background of a season, ticked when the player has it, else with its price where it is for sale.
// Template: Collection/SeasonCard.
class SeasonCollectionCard : public Component {
    DESCRIBED(SeasonCollectionCard, Component)
public:
    void InitializeSeasonPassStickerCard(const StickerData& stickerData);
    void InitializeSeasonPassBackgroundCard(const BackgroundData& backgroundData);

    bool Owned() const;
    // Read back from the tick on screen instead of being stored, so SetPlaced changes it too; it
    // never reports any other state than these two.
    CardState State() const { return _placedImage->ActiveSelf() ? CardState::Placed : CardState::Default; }
    // Judges the item passed in, not the card's target.
    bool HasEnoughCurrencyToPurchase(const ItemData& data) const;
    void UpdatePurchaseButtonState();
    void SetPlaced(bool placed) { _placedImage->SetActive(placed); }
    void HidePurchaseButton();
    void SetVIP(bool isVip) { _vipImage->SetActive(isVip); }
    void SetLeaderboard(bool isLeaderboard) { _leaderboardImage->SetActive(isLeaderboard); }

protected:
    void OnCreated() override;
    // Redraws on every enabling, and does nothing until a target is set.
    void OnEnabled() override { UpdatePurchaseButtonState(); }

private:
    void Show(const ItemData& item, Image& image, const Sprite* sprite);
    void OnPurchaseClicked();

    Ref<Image> _backgroundImage, _stickerImage;
    Ref<SceneObject> _placedImage, _vipImage, _leaderboardImage, _currencyIconTokens, _currencyIconVerozavoze;
    Ref<Button> _purchaseButton;
    Ref<Text> _priceText;
    InventoryService* _inventory = nullptr;
    SignalBus* _signalBus = nullptr;
    // Not owned by the card, and null until the first Show.
    const ItemData* _target = nullptr;
    // Set together with the target; it picks the inventory list and the shop dialog, so the two
    // must never change apart.
    bool _isSticker = false;
};

// On such a card: its badges, and the tap that tells more.
class StickerAndBackgroundViewButton : public Component {
    DESCRIBED(StickerAndBackgroundViewButton, Component)
public:
    void Setup(const StickerData& sticker, bool owned);
    void Setup(const BackgroundData& background, bool owned);
    void OpenDialog();

private:
    void ShowMarks(const ItemData& item, bool owned);

    // At most one of these two is set.
    const StickerData* _sticker = nullptr;
    const BackgroundData* _background = nullptr;
};

}
