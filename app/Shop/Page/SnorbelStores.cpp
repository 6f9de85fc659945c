/*
 * Shows characters for sale on cards and sells them for green cash. The permanent store lists its
 * characters by level and name, the limited-time store takes its offers in the order they come,
 * and both hand each character to a card through Setup, with a callback. The card works out
 * whether the character is locked, owned and affordable, and on a click runs the purchase command
 * and then the callback. A change of green cash reaches both cards and stores, so Setup may be
 * called again for a character that the card already shows.
 */
#include "app/Shop/Page/SnorbelStores.h"

#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/NavigationCommands.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

// ---- a card

void SnorbPurchaseCard::OnCreated() {
    _purchaseButton->click.Add(this, &Self::Purchase);
    _cardButton->click.Add(this, &Self::OpenInfo);
    PKXProgressionHandler::OnGreenCashAmountChanged().Add(*this, [this](const auto&) { UpdateButton(); });
    InventoryService::OnPurchasedSnorbChanged().Add(*this, [this](const auto&) { ShowOwned(); }); // by a wish
}

void SnorbPurchaseCard::Setup(const CharacterResource& character, bool claimed, Bought onPurchaseCallback) {
    // Only a change of character gets inside. A refresh with the same one leaves a press that has
    // begun alone, so it can still end in a click.
    if (std::exchange(_character, &character) != &character) {
        PointerEvents::ForgetPress(Owner());
        _purchaseButton->Owner().SetActive(false); // whoever comes is seen before he is bought
    }
    _isClaimed = claimed;
    _onPurchase = std::move(onPurchaseCallback);

    const bool isLocked = IsLocked();
    _characterImage->SetSprite(character.Sprite);
    _nameText->SetText(character.Name);
    _claimedText->SetActive(claimed);
    _purchaseButton->Owner().SetActive(!claimed);
    _lockedContainer->SetActive(isLocked);
    _unlockedContainer->SetActive(!isLocked);
    _levelUnlockText->SetArguments({character.LevelUnlock});
    _priceText->SetText(ToText(character.SnorbBuckPrice, "N0"));
    ShowOwned();
    UpdateButton();
}

void SnorbPurchaseCard::ShowOwned() {
    // The events are subscribed to in OnCreated and can arrive before the first Setup, when there
    // is no character yet.
    if (_character == nullptr) return;
    const int owned = _inventoryService->GetOwnedCharacterAmount(*_character);
    _ownedText->SetArguments({owned});
    _ownedContainer->SetActive(owned > 0);
    // The tag marks a character that the player could have by level but does not own; a locked one
    // never carries it.
    _newTag->SetActive(owned < 1 && !IsLocked());
}

bool SnorbPurchaseCard::IsLocked() const {
    // Reaching the number is enough: with LevelUnlock at 20, a player who has completed 19 levels
    // finds it locked and one who has completed 20 does not. Needs a character, so callers check
    // for null first.
    return PKXProgressionHandler::Instance()->Match3LevelsCompleted() < _character->LevelUnlock;
}

bool SnorbPurchaseCard::CanBuy() const {
    // The null check has to stay in front, because the other conditions read the character.
    return _character != nullptr && _character->IsBuyable() && !_isClaimed && !IsLocked() &&
           PKXProgressionHandler::Instance()->GetNumGreenCash() >= _character->SnorbBuckPrice;
}

void SnorbPurchaseCard::UpdateButton() {
    _purchaseButton->SetInteractable(CanBuy());
}

void SnorbPurchaseCard::Purchase() {
    if (!CanBuy()) return;
    // Both are taken from the members before the command runs. If the purchase changes the green
    // cash, the store may call Setup on this card at once and replace its character and callback,
    // yet the sale must end with those it began with.
    const CharacterResource& character = *_character;
    const Bought bought = _onPurchase;
    Log::Info(Format("Purchase Snorbels: {0} with cost of {1}", character.Name, character.SnorbBuckPrice));
    _purchaseCharacterCommand->Execute(character, WayBack());
    if (bought) bought(character);
}

void SnorbPurchaseCard::ReturnToStore() const {
    // The source decides which store to open again; for a character from any other source the
    // player stays where he is.
    const CharacterSource source = _resourceService->GetCharacterSource(_character->Name);
    if (source == CharacterSource::LtsPool) GoToStoreCommand().Execute();
    if (source == CharacterSource::PermanentStore) GoToPermanentStoreCommand().Execute();
}

std::function<void()> SnorbPurchaseCard::WayBack() {
    // The action may be called after the card is gone, so it holds a Ref and tests it instead of
    // relying on a bare this.
    return [self = Ref(this)] {
        if (self != nullptr) self->ReturnToStore();
    };
}

void SnorbPurchaseCard::OpenInfo() {
    auto* dialogs = CollectionDialogs::Instance();
    if (dialogs == nullptr || _character == nullptr) return;
    // The dialog gets the same way back as a purchase on the card, so buying there can also return
    // the player to the right store.
    dialogs->InstantiateSnorbInfoDialog(
        {.Character = _character,
         .PlacementType = PlacementType::CharacterSmall,
         .CharacterSource = _resourceService->GetCharacterSource(_character->Name),
         .PurchaseDoneAction = WayBack()},
        false);
}

// ---- the permanent store

// One may also be bought in the dialog about it.
void PermanentSnorbelsStoreView::OnStarted() {
    // Unlike the limited-time store, this one does not fill its cards here; that happens when the
    // green cash changes or when UpdateStoreItems is called directly.
    PKXProgressionHandler::OnGreenCashAmountChanged().Add(*this, [this](const auto&) { UpdateStoreItems(); });
}

void PermanentSnorbelsStoreView::UpdateStoreItems() {
    std::vector<const CharacterResource*> characters =
        _resourceService->GetCharacters(CharacterSource::PermanentStore);
    // Sorts by level first and by name within a level: B at 5, A at 5 and C at 3 come out as C, A,
    // B. The tie refers to the fields, so no name is copied for a comparison.
    std::ranges::sort(characters, {},
                      [](const auto* each) { return std::tie(each->LevelUnlock, each->Name); });
    const auto bought = [this](const CharacterResource& character) {
        _purchaseCharacterCommand->Execute(character, {}, false, CharacterSource::PermanentStore);
    };
    _cards.Fill(*_cardTemplate, *_cardParent, characters,
                [&](SnorbPurchaseCard& card, const CharacterResource* character) {
                    card.Owner().SetName(character->Name);
                    // Nothing in this store counts as claimed, so its cards keep their purchase
                    // button even for characters the player owns.
                    card.Setup(*character, false, bought);
                });
}

// ---- the limited-time store

void ShopSnorbItemView::OnStarted() {
    _signalBus->On<LimitedTimeStoreUpdatedSignal>().Add(*this, [this](const auto&) { UpdateStoreItems(); });
    PKXProgressionHandler::OnGreenCashAmountChanged().Add(*this, [this](const auto&) { UpdateStoreItems(); });
    UpdateStoreItems();
}

void ShopSnorbItemView::UpdateStoreItems() {
    const std::vector<SnorbOffer>& offers = _limitedTimeStoreService->SnorbOffers().Offers;
    // The number of cards is fixed by the scene. With three cards and two offers the third card is
    // hidden, and offers beyond the last card are not shown. A name that no character answers to
    // hides its card too and is logged.
    for (size_t i = 0; i < _purchaseCards.size(); i++) {
        const CharacterResource* character =
            i < offers.size() ? _resourceService->GetCharacter(offers[i].CharacterName) : nullptr;
        _purchaseCards[i]->Owner().SetActive(character != nullptr);
        if (character != nullptr)
            _purchaseCards[i]->Setup(*character, offers[i].Claimed,
                                     [this](const auto& sold) { Claimed(sold); });
        else if (i < offers.size())
            Log::Error("[Shop/LTS] Character not found: " + offers[i].CharacterName +
                       ". Disabling purchase card.");
    }
}

// The purchase has claimed the offer already.
void ShopSnorbItemView::Claimed(const CharacterResource& character) {
    _purchaseCharacterCommand->Execute(character, {}, false, CharacterSource::LtsPool);
}

std::string ShopSnorbItemView::FormatTime(TimeSpan remaining) {
    // A time that has already passed counts as zero, so the text never shows negative numbers.
    const int all = std::max(int(remaining.TotalSeconds()), 0);
    // The days are not limited, while the other parts are what remains below the next larger unit:
    // 93784 seconds give 1 day, 2 hours, 3 minutes and 4 seconds.
    const int days = all / 86400, hours = all / 3600 % 24, minutes = all / 60 % 60, seconds = all % 60;
    // The largest unit that is not zero chooses the format. From 7384 seconds, 2 hours and 3
    // minutes are shown and the 4 seconds are dropped; 184 seconds give 3 minutes and 4 seconds.
    return days > 0    ? Format(DaysFormat, days, hours, minutes, seconds)
           : hours > 0 ? Format(HoursFormat, hours, minutes)
                       : Format(MinutesFormat, minutes, seconds);
}

void ShopSnorbItemView::OnFrame() {
    const TimeSpan remaining = _limitedTimeStoreService->GetRefreshTimeRemaining();
    const int seconds = int(remaining.TotalSeconds());
    // The exchange stores the new second and compares it with the old one, so the text is built
    // and set only when the second changes, not on every frame.
    if (std::exchange(_secondsShown, seconds) != seconds) _refreshText->SetText(FormatTime(remaining));
}

void ShopSnorbItemView::DEBUG_ResetTimer() {
    Log::Info("Debug reset limited store timer.");
    _limitedTimeStoreService->DEBUG_ResetTimer();
}

DESCRIBE(SnorbPurchaseCard) {
    Field<&Self::_characterImage>();
    Field<&Self::_claimedText>();
    Field<&Self::_newTag>();
    Field<&Self::_lockedContainer>();
    Field<&Self::_unlockedContainer>();
    Field<&Self::_ownedContainer>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_cardButton>();
    Field<&Self::_nameText>();
    Field<&Self::_priceText>();
    Field<&Self::_ownedText>();
    Field<&Self::_levelUnlockText>();
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_purchaseCharacterCommand);
}

DESCRIBE(PermanentSnorbelsStoreView) {
    Field<&Self::_cardTemplate>();
    Field<&Self::_cardParent>();
    Inject(&Self::_resourceService, &Self::_purchaseCharacterCommand);
}

DESCRIBE(ShopSnorbItemView) {
    Field<&Self::_refreshText>();
    Field<&Self::_purchaseCards>();
    Inject(&Self::_resourceService, &Self::_limitedTimeStoreService, &Self::_signalBus,
           &Self::_purchaseCharacterCommand);
}

}
