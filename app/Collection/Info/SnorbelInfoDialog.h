/*
 * Declares a popup about one Snorbel whose look and choices hang on a single settings record.
 * OpenDialog takes that record, and the small private queries read it back: Character gives the
 * Snorbel, Is tests from where the dialog was opened. The Show methods each stand for one part of
 * the content. All of them share the record, so it has to hold a character before any of them asks
 * for one.
 */
#pragma once
#include "app/Collection/Info/SnorbelViewButton.h"
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Button;
class Image;
class SignalBus;
class Text;
}

namespace Snorb {

class ITutorials;
class CharacterSourceDescriptionService;
class CharacterSourceFeatureLockedComponent;
class CraftButton;
class CraftingService;
class FavoriteSnorbButton;
class InfoPanel;
class InventoryService;
class LimitedTimeStoreService;
class MagnetizeSnorbButton;
class OwnedAmountComponent;
class ResourceService;
class SeenService;
class SourcePanel;
class WishlistSnorbButton;

// All about one Snorbel: who it is, where it is found, how many the player has, and the ways to get more that are open
// from where the dialog was opened. It is as high as what it has to say.
class SnorbelInfoDialog : public BasePopupDialogController {
    DESCRIBED(SnorbelInfoDialog, BasePopupDialogController)
public:
    // An overload beside the inherited OpenDialog, not a replacement: this one brings a settings
    // record with it, while the override takes none and so depends on the record already held.
    void OpenDialog(const SnorbelsInfoSettings& settings, bool openFromFeed);
    // Again, for the same Snorbel.
    void OpenDialog() override;
    void OpenCrafting();
    void OpenVipPassPromo();
    void Purchase();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    // Dereferences without a check. A default-made SnorbelsInfoSettings has a null Character, so
    // nothing may call this before settings with a character are stored.
    const CharacterResource& Character() const { return *_settings.Character; }
    CharacterSource Source() const;
    bool Is(InfoDialogState state) const { return _settings.InfoDialogState == state; }
    int Owned() const;
    bool CanBuy() const;
    bool IsLevelLocked() const;
    bool MustBuy() const;
    bool IsFeedTutorialPlaying() const;

    void Refresh();
    void ShowCharacter();
    void ShowSource();
    void ShowClawOffers();
    void ShowPurchase();
    void ShowOwned();
    void ShowCrafting();

    Ref<Image> _characterImage, _topGradient, _topPattern;
    Color _characterLockedColor{0.5f, 0.5f, 0.5f, 1};
    Ref<SingleSnorbelView> _characterView;
    Ref<CharacterSizeIndicator> _sizeIndicator;
    Ref<InfoPanel> _infoPanel;
    Ref<SourcePanel> _sourcePanel;
    Ref<CharacterSourceFeatureLockedComponent> _sourceLock;
    Ref<MagnetizeSnorbButton> _magnetButton;
    Ref<CraftButton> _craftButton, _craftButtonSmall;
    Ref<WishlistSnorbButton> _wishlistButton;
    Ref<FavoriteSnorbButton> _favoriteButton;
    Ref<Button> _purchaseButton;
    std::vector<Ref<Text>> _sourceLockTexts;
    Ref<Text> _priceText, _levelLockText, _ownedText, _craftText, _craftingNotAvailable, _vipPriceText;
    Ref<SceneObject> _newIndicator, _limitedTimeNotAvailable, _seasonNotAvailable, _availableNowText,
        _vipPassButton, _noPullText;
    Ref<SceneObject> _sizeInventory, _ownedAmountContainer, _preRegBanner, _preRegSource;
    std::vector<Ref<OwnedAmountComponent>> _ownedAmounts; // by size
    Ref<SceneObject> _dialogContainer, _rows, _buttons;
    Ref<BasePopupDialogController> _vipPromoTemplate, _vipPromo;
    float _heightWithoutRows = 0;

    // The service pointers here and _tutorials below start as null and are raw, so this class does
    // not own what they point to.
    InventoryService* _inventory = nullptr;
    ResourceService* _resources = nullptr;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
    LimitedTimeStoreService* _limitedTimeStore = nullptr;
    SeenService* _seen = nullptr;
    CraftingService* _crafting = nullptr;
    SignalBus* _signals = nullptr;

    // Held by value, with its own PostId and PurchaseDoneAction. Character inside it is still a
    // plain pointer, so the resource must outlive the dialog's use of it.
    SnorbelsInfoSettings _settings;
    bool _openFromFeed = false, _isSeasonOver = false;
    ITutorials* _tutorials = nullptr;
};

}
