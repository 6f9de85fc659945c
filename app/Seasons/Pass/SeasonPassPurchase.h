#pragma once
#include "app/Seasons/Widgets/SeasonView.h"

namespace Engine {
class Button;
class Image;
class Text;
}

namespace Snorb {

class ResourceService;
class SeasonPassService;

// Buying the premium pass, wherever its button stands.
class SeasonPassPurchase {
public:
    // The button rests until the store has answered, or refused.
    static void Start(Button& button, std::string_view subsource);
    static std::string PriceText();
};

// A price and a button.
class SeasonPassPurchaseView : public SeasonView {
    DESCRIBED(SeasonPassPurchaseView, SeasonView)
public:
    void SetPurchaseCostText();
    void PurchaseSeasonPassVip();

protected:
    void OnStarted() override;
    void ShowSeason(const Season&) override { SetPurchaseCostText(); }

    Ref<Button> _purchaseButton;
    SeasonPassService* _seasonPassService = nullptr;

private:
    Ref<Text> _priceText;
    bool _autoSetupPurchaseButton = true; // else the screen around it listens to the button
};

enum class SeasonPassPromoState { Locked, Unlocked };

// What the premium pass brings, with the Snorbel at the end of its track; after the purchase, a thank-you.
class SeasonPassPromoView : public SeasonPassPurchaseView {
    DESCRIBED(SeasonPassPromoView, SeasonPassPurchaseView)
public:
    static constexpr const char* LockedString = "Seasons/promo_locked";

    void SetSeasonPassPromoState(SeasonPassPromoState state);

protected:
    void OnStarted() override;
    void OnFrame() override;
    void ShowSeason(const Season& season) override;

private:
    void OnVipPurchased();

    Ref<Text> _descriptionText, _chaseCharacterNameText;
    Ref<Image> _chaseCharacterImage;
    Ref<SceneObject> _promoObject, _purchasedObject;
    ResourceService* _resourceService = nullptr;
};

}
