/*
 * Fills a card for a Snorbel or a sticker and keeps its marks in step with the player's state.
 * Initialize sets picture, size and colours, then either greys a Snorbel that is not owned or
 * hands over to SetupSticker. A sticker has a target item and so takes part in ItemCard's offers
 * and purchases; for a Snorbel the target stays unset and those methods return early. While
 * enabled, the card also follows the season pass and the seen Snorbels through the signal bus.
 */
#include "app/Collection/Cards/SnorbCollectionCard.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Navigation/ShopDialogs.h"
#include "common/Posts/CollectionCardId.h"
#include "engine/Container/SignalBus.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/ItemServices.h"
#include "player/Collection/SeenService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

// Each template has only the parts that its screen needs.
static void Show(SceneObject* part, bool shown) {
    if (part != nullptr) part->SetActive(shown);
}

void SnorbCollectionCard::Initialize(std::string id, const Sprite* sprite, bool canPlaceMultiple,
                                     Action purchaseCallback, CharacterSource characterSource,
                                     const CharacterSourceDescription* sourceDescription,
                                     PlacementType placementType, int ownedAmount) {
    characterId = std::move(id);
    _canPlaceMultiple = canPlaceMultiple;
    _purchaseCallback = std::move(purchaseCallback);
    // With neither picture nor id there is nothing to show. An id alone goes on with a warning, so
    // size, colours and ownership are still set.
    if (sprite == nullptr && characterId.empty()) return;
    if (sprite != nullptr) {
        characterImage->SetSprite(sprite);
    } else {
        Log::Warning("Character sprite for id '" + characterId + "' is null!");
    }
    if (_sizeIndicator != nullptr) {
        const bool isGiven = PlacementTypeExtensions::IsCharacter(placementType);
        // A size given by the caller wins; otherwise it is read from the id.
        _placementType = isGiven ? placementType : CollectionCardId::GetSize(characterId);
        _sizeIndicator->Setup(_placementType);
        // CharacterSmall gives step 0. A type below it would turn into a huge unsigned number, so
        // the one comparison below keeps out both ends, and a size without a scale leaves the
        // picture as it is.
        const size_t step = size_t(int(_placementType) - int(PlacementType::CharacterSmall));
        if (step < _scales.size()) characterImage->Owner().SetLocalScale({_scales[step], _scales[step], 1});
    }
    if (isTag && characterSource != CharacterSource::All && sourceDescription != nullptr)
        ShowSource(*sourceDescription);
    // A first answer from the amount; for a sticker with known data SetupSticker replaces it by
    // the real ownership.
    _owned = ownedAmount > 0;
    // Stickers leave here and so are never tinted or greyed; their lock and price tell the same.
    if (cardType == CardType::Sticker) return SetupSticker(characterId);
    characterImage->SetColor(_owned ? Color{1, 1, 1, 1} : characterLockedColor);
    characterImage->SetGrey(_owned ? 0 : 1);
}

void SnorbCollectionCard::ShowSource(const CharacterSourceDescription& source) {
    // A tag must have the gradient; the other parts are optional and checked one by one.
    topUIGradient->SetGradient(GradientKind::Vertical, source.gradientTintTop, source.gradientTintBottom);
    if (topForeground != nullptr) topForeground->SetColor(source.gradientTintPattern);
    if (bottomBackground != nullptr) bottomBackground->SetColor(source.darkTint);
    if (separatorImage != nullptr) separatorImage->SetColor(source.characterSeparatorColor);
    if (pattern != nullptr && source.overridePattern && source.patternSprite != nullptr)
        pattern->SetSprite(source.patternSprite.Get());
}

const Sprite* SnorbCollectionCard::CharacterSprite() const {
    return characterImage->GetSprite();
}

// Takes the part between the prefix and the next dash: in "snorb-fox-small" the prefix is 6 long
// and the dash is at 9, so 3 letters give "fox". Without a second dash the count is far too large
// and substr cuts it to the rest of the id. An id without the prefix gives an empty name.
std::string SnorbCollectionCard::GetCharacterName() const {
    constexpr std::string_view Prefix = "snorb-";
    if (!characterId.starts_with(Prefix)) return {};
    return characterId.substr(Prefix.size(), characterId.find('-', Prefix.size()) - Prefix.size());
}

bool SnorbCollectionCard::ContainsCharacter(std::string_view characterName) const {
    return EqualsIgnoreCase(GetCharacterName(), characterName);
}

// ---- its marks

void SnorbCollectionCard::SetState(CardState state) {
    // The new state is stored first and compared with the old one, so setting the same state again
    // touches no part.
    if (std::exchange(_state, state) == state) return;
    // The search mark takes the place of the amount; the placed and selected marks are left as
    // they are.
    if (state == CardState::Searchable) {
        Show(amountObject, false);
        return Show(searchObject, true);
    }
    Show(placedImage, state == CardState::Placed);
    Show(selectedImage, state == CardState::Selected);
}

// The choice made by the player's hand: a placed card refuses it, where SetForcedSelected refuses
// only a Snorbel that is not owned.
void SnorbCollectionCard::SetSelected(bool selected) {
    if (_state == CardState::Placed || !_owned) return Log::Warning("Cannot select a placed snorbel");
    SetForcedSelected(selected);
}

void SnorbCollectionCard::SetForcedSelected(bool selected) {
    if (!_owned) return Log::Warning("Cannot select a not owned snorbels");
    // Deselecting leads to Default, so calling this on a placed card takes its placed mark away as
    // well.
    SetState(selected ? CardState::Selected : CardState::Default);
}

void SnorbCollectionCard::SetVIP(bool isVip) {
    Show(vipImage, isVip);
}

void SnorbCollectionCard::SetLeaderboard(bool isLeaderboard) {
    Show(leaderboardImage, isLeaderboard);
}

// Changes only the marks for the amount; whether the card can be selected still rests on the
// amount given to Initialize.
void SnorbCollectionCard::SetAmount(int amount) {
    Show(ownedBackground, amount > 0);
    Show(notOwnedBackground, amount < 1);
    if (amountText != nullptr) amountText->SetText(ToText(amount));
    // Unlike a sticker, a Snorbel is not marked as seen by being shown; the label stays until
    // OnSeen or a later enabling finds it seen.
    Show(newLabel, amount > 0 && !_seenService->SeenCharacters().contains(characterId));
}

void SnorbCollectionCard::OnSeen(const SeenCharactersUpdated& signal) {
    if (EqualsIgnoreCase(signal.LastChangedCharacter, characterId)) Show(newLabel, false);
}

// ---- a sticker

bool SnorbCollectionCard::IsStickerOwned() const {
    // Needs a target, so callers check or set it first.
    return IsOwned(*_target, _inventoryService->OwnedStickers().contains(_target->SpritePath));
}

void SnorbCollectionCard::SetupSticker(const std::string& id) {
    const StickerData* sticker = _stickerDataService->GetStickerData(id);
    if (sticker == nullptr) return;
    // The first set-up marks the sticker as seen, so a repeat on a cash change would find it no
    // longer new and drop the label under the player's eyes. A label already lit for the same
    // sticker is therefore kept. This must be read before the target is replaced: for another
    // sticker the old label does not count.
    const bool wasNew = _target == sticker && newLabel != nullptr && newLabel->ActiveSelf();
    _target = sticker;
    _owned = IsStickerOwned();
    ShowOffer(*_target, _owned);
    const bool isNew = _owned && !_seenService->SeenStickers().contains(id);
    Show(newLabel, isNew || wasNew);
    // Comes after the label is decided, since from here on the sticker counts as seen.
    if (isNew) _seenService->AddSeenSticker(id);
}

void SnorbCollectionCard::OnCashChanged(int) {
    // The whole set-up is run again, not just the price, because a purchase changes ownership too.
    // The sprite path serves as the sticker's id.
    if (_target != nullptr) SetupSticker(_target->SpritePath);
}

bool SnorbCollectionCard::HasEnoughCurrencyToPurchase(const ItemData& data) const {
    // Tokens are weighed against the season currency, everything else against green cash.
    return data.PurchasableByTokens() ? _inventoryService->CurrentSeasonCurrency() >= data.TokenCost
                                      : CanPay(data);
}

void SnorbCollectionCard::UpdatePurchaseButtonState() {
    // One that is had for cash alone keeps the button that its set-up gave it.
    if (purchaseButton == nullptr || _target == nullptr || !_target->Purchasable()) return;
    purchaseButton->SetInteractable(HasEnoughCurrencyToPurchase(*_target));
    // Hiding the button is done here alone; ShowOffer only makes it pressable or not.
    purchaseButton->Owner().SetActive(!IsStickerOwned());
}

void SnorbCollectionCard::OnPurchaseClicked() {
    ShopDialogs* dialogs = ShopDialogs::Instance();
    // Only cash is weighed here, because the dialog below is opened for green cash.
    if (dialogs == nullptr || _target == nullptr || !CanPay(*_target)) return;
    // The caller goes first and may remove the card, so the card is checked only afterwards.
    // Calling OnCashChanged runs the sticker's set-up again and shows it as owned.
    const auto onPurchase = [self = Ref(this), purchased = _purchaseCallback] {
        if (purchased) purchased();
        if (self != nullptr) self->OnCashChanged(0);
    };
    dialogs->InstantiateStickerShopDialog(_target->SpritePath, onPurchase, CurrencyToUse::GreenCash,
                                          "playerFeed", "editScene");
}

// ---- its life

void SnorbCollectionCard::OnStarted() {
    // A card that was placed or selected in the step in which it was made stays so.
    if (initializeOnStart && _state == CardState::Searchable) SetState(CardState::Default);
}

void SnorbCollectionCard::OnEnabled() {
    // The base subscribes to cash and at once calls OnCashChanged, so a sticker is drawn afresh
    // before the signals are added.
    ItemCard::OnEnabled();
    if (_signalBus == nullptr) return;
    _signalBus->On<SeasonPassUpdatedSignal>().Add(this, &Self::OnSeasonPassUpdated);
    _signalBus->On<SeenCharactersUpdated>().Add(this, &Self::OnSeen);
    // Its Snorbel may have been looked at on another tab.
    if (_seenService->SeenCharacters().contains(characterId)) Show(newLabel, false);
}

void SnorbCollectionCard::OnDisabled() {
    // Mirrors OnEnabled: the base drops the cash event, and each signal added there is removed
    // here with the same method.
    ItemCard::OnDisabled();
    if (_signalBus == nullptr) return;
    _signalBus->On<SeasonPassUpdatedSignal>().Remove(this, &Self::OnSeasonPassUpdated);
    _signalBus->On<SeenCharactersUpdated>().Remove(this, &Self::OnSeen);
}

DESCRIBE(SnorbCollectionCard) {
    // The inventory and seen services used above are injected by ItemCard's own description, so
    // they are not listed again.
    Inject(&Self::_stickerDataService, &Self::_signalBus);
    Field<&Self::characterId>();
    Field<&Self::cardType>();
    Field<&Self::characterImage>();
    Field<&Self::characterLockedColor>();
    Field<&Self::selectedImage>();
    Field<&Self::vipImage>();
    Field<&Self::leaderboardImage>();
    Field<&Self::amountText>();
    Field<&Self::amountObject>();
    Field<&Self::searchObject>();
    Field<&Self::ownedBackground>();
    Field<&Self::notOwnedBackground>();
    Field<&Self::scaleMultiplier>();
    Field<&Self::_sizeIndicator>();
    Field<&Self::_scales>();
    Field<&Self::isTag>();
    Field<&Self::topUIGradient>();
    Field<&Self::topForeground>();
    Field<&Self::bottomBackground>();
    Field<&Self::pattern>();
    Field<&Self::separatorImage>();
    Field<&Self::initializeOnStart>();
    Operation<&Self::OnPurchaseClicked>();
}

}
