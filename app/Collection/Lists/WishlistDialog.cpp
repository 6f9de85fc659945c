/*
 * Shows the wishlist as a row of slots and lets the player strike off or buy an entry. The dialog
 * copies the wished names into _shown and gives each slot its character; a slot's click comes back
 * as an event with that character. The dialog then remembers it in _selected and opens a
 * confirmation panel, whose answer runs one of the two CurrentlySelected methods. Both take
 * _selected and clear it, so an answer counts once. A change of the list leads back to Show, which
 * redraws all slots.
 */
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Widgets/CashHUDView.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"

// The wishlist's screen. All others reach it through CollectionDialogs.
namespace Snorb {

// One place of the list: locked, free, or holding a Snorbel with its price in keys.
class WishlistSlot : public Component {
    DESCRIBED(WishlistSlot, Component)
public:
    Event<const CharacterResource&> removeWanted, purchaseWanted;

    // Exactly one of the three objects ends up active. Locked wins over a character: a character
    // passed with locked set is dropped, so the slot shows its lock and forgets whom it was given.
    void Setup(const CharacterResource* character, bool locked, bool playAddedAnimation) {
        _character = locked ? nullptr : character;
        _lockedIcon->SetActive(locked);
        _freeIcon->SetActive(!locked && _character == nullptr);
        _used->SetActive(_character != nullptr);
        if (_character == nullptr) return;
        _characterImage->SetSprite(_character->Sprite.Get());
        _costText->SetText(ToText(_character->KeyCost));
        // Having exactly the price is enough: 5 keys buy a Snorbel that costs 5. The answer dates
        // from this call, so the dialog checks the keys again before it asks and before it sells.
        _purchaseButton->SetInteractable(_inventory->KeyCurrency() >= _character->KeyCost);
        if (playAddedAnimation) _animator->SetTrigger("Added");
    }

private:
    // This and OnPurchase dereference the character, so they may run only while the slot is
    // filled.
    void OnDelete() { removeWanted(*_character); }
    void OnPurchase() { purchaseWanted(*_character); }

    Ref<Animator> _animator;
    Ref<SceneObject> _lockedIcon, _freeIcon, _used;
    Ref<Image> _characterImage;
    Ref<Button> _purchaseButton;
    Ref<Text> _costText;
    InventoryService* _inventory = nullptr;
    const CharacterResource* _character = nullptr;
};

// The Snorbels that the player wants. Each can be struck off, or had at once for keys; both are asked about first.
class WishlistDialog : public BasePopupDialogController {
    DESCRIBED(WishlistDialog, BasePopupDialogController)
public:
    void OpenDialog() override {
        BasePopupDialogController::OpenDialog();
        // Filled before Show, which compares the old list with the new one. With both equal,
        // nothing counts as just added and no slot plays its animation on opening.
        _shown = WishlistService::WishlistedCharacters().Items();
        Show();
    }

    void RemoveCurrentlySelectedCharacter() {
        _removePanel->HideDialog();
        // Taking the selection and clearing it in one step makes a second call find null and do
        // nothing.
        if (const CharacterResource* character = std::exchange(_selected, nullptr))
            _wishlist->RemoveCharacterFromWishlist(*character);
    }

    void PurchaseCurrentlySelectedCharacter() {
        _purchasePanel->HideDialog();
        const CharacterResource* character = std::exchange(_selected, nullptr);
        // The keys are counted again, since they may have changed while the panel was open. Up to
        // here nothing but the selection has been touched, so a refusal costs the player nothing.
        if (character == nullptr || !CanPay(*character)) return;
        // Refers to the name in the character resource, not to the entry in the wishlist, so it
        // stays valid after the removal below.
        const std::string& name = character->Name;
        const CharacterSource source = _resources->GetCharacterSource(name);
        _wishlist->RemoveCharacterFromWishlist(name);
        _inventory->SpendKeys(character->KeyCost);
        _inventory->AddPurchasedSnorb(name, source, PlacementType::CharacterSmall, "", "", true, true);
        // The owned amount is asked for after AddPurchasedSnorb has run, so the new dialog is
        // given the count as it stands after the purchase.
        CollectionDialogs::Instance()->InstantiateNewSnorbDialog(
            {.character = *character,
             .source = source,
             .sourceDescription = _sourceDescriptions->DescriptionOf(name, *_resources),
             .owned = _inventory->GetOwnedCharacterAmount(name, PlacementType::CharacterSmall),
             .isPurchased = true},
            StepAside());
    }

protected:
    void OnCreated() override {
        BasePopupDialogController::OnCreated();
        // Subscribed once, at creation. Later redraws come from the list's own event, which is why
        // the methods that remove an entry do not call Show themselves.
        WishlistService::WishlistedCharacters().changed.Add(this, &Self::Show);
        for (WishlistSlot* slot : _slots) {
            slot->removeWanted.Add(this, &Self::AskToRemove);
            slot->purchaseWanted.Add(this, &Self::AskToPurchase);
        }
    }

private:
    void Show() {
        // Swaps in the current list and keeps the previous one for comparison. With A before and
        // A, B now, only B is missing from the old list, so only its slot plays the added
        // animation.
        const std::vector<std::string> before =
            std::exchange(_shown, WishlistService::WishlistedCharacters().Items());
        _keysHUDView->SetKeysText();
        const size_t open = size_t(PKXProgressionHandler::Instance()->GetNumWishlistSlots());
        // Counts as full from the point where the names fill the open slots: 3 names with 3 open
        // slots show the full text, 2 names the usual one.
        _words->SetText(
            LocalisedText("Collection", _shown.size() >= open ? "wishlist_full" : "wishlist_words"));
        for (size_t i = 0; i < _slots.size(); i++) {
            // The index is checked before the list is read, as there may be more slots than names.
            // Those beyond the list get null.
            const CharacterResource* character =
                i < _shown.size() ? _resources->GetCharacter(_shown[i]) : nullptr;
            // With 3 open slots out of 5, indexes 3 and 4 are locked. The null test comes first so
            // that _shown is not read past its end.
            _slots[i]->Setup(character, i >= open,
                             character != nullptr && std::ranges::count(before, _shown[i]) == 0);
        }
    }

    bool CanPay(const CharacterResource& character) const {
        if (_inventory->KeyCurrency() >= character.KeyCost) return true;
        Log::Info("Not enough keys to purchase: " + character.Name);
        return false;
    }

    void AskToRemove(const CharacterResource& character) {
        _selected = &character;
        _removeImage->SetSprite(character.Sprite.Get());
        _removePanel->OpenDialog();
    }

    void AskToPurchase(const CharacterResource& character) {
        // Without enough keys the question is never put, and an earlier selection stays as it was.
        if (!CanPay(character)) return;
        // Both panels share this one pointer, so the question asked last decides whom an answer
        // concerns.
        _selected = &character;
        _purchaseImage->SetSprite(character.Sprite.Get());
        _purchaseNameText->SetText(character.Name);
        _purchaseOwnedText->SetArguments({_inventory->GetOwnedCharacterAmount(character)});
        _purchaseCostText->SetText(ToText(character.KeyCost));
        _purchasePanel->OpenDialog();
    }

    std::vector<Ref<WishlistSlot>> _slots;
    Ref<KeysHUDView> _keysHUDView;
    Ref<BasePopupDialogController> _removePanel, _purchasePanel;
    Ref<Image> _removeImage, _purchaseImage;
    Ref<Text> _words, _purchaseNameText, _purchaseOwnedText, _purchaseCostText;
    WishlistService* _wishlist = nullptr;
    ResourceService* _resources = nullptr;
    InventoryService* _inventory = nullptr;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;

    std::vector<std::string> _shown;
    const CharacterResource* _selected = nullptr; // that is being asked about
};

// Makes the button on its object open the wishlist.
class OpenWishlistButton : public Component {
    DESCRIBED(OpenWishlistButton, Component)
protected:
    void OnStarted() override {
        GetComponent<Button>()->click.Add([] {
            if (auto* dialogs = CollectionDialogs::Instance()) dialogs->InstantiateWishlistDialog();
        });
    }
};

void CollectionDialogs::InstantiateWishlistDialog() {
    Open("Collection/Wishlist");
}

DESCRIBE(WishlistSlot) {
    Inject(&Self::_inventory);
    Field<&Self::_animator>("animator");
    Field<&Self::_lockedIcon>("lockedIcon");
    Field<&Self::_freeIcon>("freeIcon");
    Field<&Self::_used>("used");
    Field<&Self::_characterImage>("characterImage");
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_costText>("costText");
    Operation<&Self::OnDelete>();
    Operation<&Self::OnPurchase>();
}

DESCRIBE(WishlistDialog) {
    Inject(&Self::_wishlist, &Self::_resources, &Self::_inventory, &Self::_sourceDescriptions);
    Field<&Self::_slots>("slots");
    Field<&Self::_keysHUDView>("keysHUDView");
    Field<&Self::_words>("words");
    Field<&Self::_removePanel>("removePanel");
    Field<&Self::_removeImage>("removeImage");
    Field<&Self::_purchasePanel>("purchasePanel");
    Field<&Self::_purchaseImage>("purchaseImage");
    Field<&Self::_purchaseNameText>("purchaseNameText");
    Field<&Self::_purchaseOwnedText>("purchaseOwnedText");
    Field<&Self::_purchaseCostText>("purchaseCostText");
    Operation<&Self::RemoveCurrentlySelectedCharacter>();
    Operation<&Self::PurchaseCurrentlySelectedCharacter>();
}

DESCRIBE(OpenWishlistButton) {}

}
