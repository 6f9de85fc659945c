/*
 * Lists the Snorbels placed in a feed post, with the ways to get each one. Opening with a post
 * stores it and then runs the plain opening, which takes the characters from the stored post,
 * drops unknown ones and fills a row for each that remains. A row sets up its picture, source and
 * buttons once, and refreshes its owned amount whenever Snorbels are added to the inventory.
 */
#include "app/Feed/Dialogs/FeedInspectDialogController.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Info/CharacterButtons.h"
#include "app/Feed/Post/PostPicture.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/NavigationCommands.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/LimitedTimeStoreService.h"

namespace Snorb {

void FeedSearchListItem::OnCreated() {
    InventoryService::OnSnorbelsAdded().Add(*this, [this](const auto&) { ShowOwned(); }); // by a wish
}

void FeedSearchListItem::Setup(const CharacterResource& character, PlacementType placementType,
                               bool disableMagnetButton, BasePopupDialogController* dialog) {
    _character = &character;
    _characterImage->SetSprite(character.Sprite);
    _characterNameText->SetText(character.Name);
    ShowOwned();
    _characterSizeIndicator->Setup(placementType);

    const CharacterSource source = _resourceService->GetCharacterSource(character.Name);
    // Only the season claw has a season to describe; other sources ask with -1.
    const int seasonId =
        source == CharacterSource::SeasonClaw ? _resourceService->GetCharacterSeasonId(character.Name) : -1;
    // Without a description the source's text, icon and color stay as they were.
    if (const auto* description =
            _characterSourceDescriptionService->GetSourceDescription(source, seasonId)) {
        _characterPooltext->SetText(description->sourceName);
        _sourceIcon->SetSprite(description->sourceIcon);
        _sourceIcon->SetEnabled(description->sourceIcon != nullptr);
        _sourceBackground->SetColor(description->gradientTintTop);
    }
    // The magnet works on the area claw alone, so the button is hidden for other sources.
    _magnetizeCharacterButton->Owner().SetActive(source == CharacterSource::AreaClaw && !disableMagnetButton);
    // The dialog is captured as a Ref and tested on the press, since it may be gone by then.
    _magnetizeCharacterButton->Setup(character, source, [source, dialog = Ref(dialog)] {
        if (dialog != nullptr) ShowMagnetActivatedCommand().Execute(source, dialog);
    });
    // Must follow the two calls above, as it reads the state they set: an area claw character
    // without a pull shows the text, a season claw one does not, because its button is hidden.
    _noPullText->SetActive(_magnetizeCharacterButton->Owner().ActiveSelf() &&
                           !_magnetizeCharacterButton->HasPull());
    // A key cost of 0 means that the character cannot be wished for.
    _wishlistCharacterButton->Owner().SetActive(character.KeyCost > 0);
    _wishlistCharacterButton->Setup(character);

    _characterPurchaseButton->Owner().SetActive(IsForSale());
    _prizeText->SetText(ToText(character.SnorbBuckPrice, "N0"));
}

void FeedSearchListItem::ShowOwned() {
    // The inventory's event can arrive before Setup has given the row a character.
    if (_character != nullptr)
        _characterOwnedAmountText->SetArguments({_inventoryService->GetOwnedCharacterAmount(*_character)});
}

bool FeedSearchListItem::IsForSale() const {
    // Being on offer is not enough: at a price of 500, a player with 499 does not see the button.
    return _limitedTimeStoreService->IsForSale(*_character) &&
           PKXProgressionHandler::Instance()->GetNumGreenCash() >= _character->SnorbBuckPrice;
}

void FeedSearchListItem::Purchase() {
    // Asked again on the press, as the offer or the cash may have changed since the row was set
    // up.
    if (IsForSale()) _purchaseCharacterCommand->Execute(*_character, StepAside(), true);
}

void FeedInspectDialogController::OpenDialog(const FeedPost& feedPost) {
    // The post must be stored before the plain opening reads it. The list goes back to its start
    // only here, so a reopening without a post keeps its scroll position.
    _currentPost = feedPost;
    _listItemParent->GetRect()->SetAnchoredPosition({});
    OpenDialog();
}

// The rows are filled anew each time: a purchase changes what is owned, and what can be paid.
void FeedInspectDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    // A post without placement data gives an empty list, and so no rows.
    std::vector<PlacedCharacter> characters =
        _currentPost.GetPlacementData().value_or(PlacementData()).Characters;
    // The minimum keeps a short list from being padded with empty characters. The cut comes before
    // the unknown ones are removed: with 5 slots and 7 characters, an unknown second one leaves 4
    // rows, and the sixth does not move up.
    characters.resize(std::min(characters.size(), PlayerFeedCharacterContainer::Slots));
    // Removing unknown IDs here lets the fill below dereference its lookup without a check.
    std::erase_if(characters, [this](const PlacedCharacter& placed) {
        if (_resourceService->GetCharacter(placed.Id) != nullptr) return false;
        Log::Error("Character resource not found for ID: " + placed.Id);
        return true;
    });

    _rows.Fill(*_listItemTemplate, *_listItemParent, characters,
               [&](FeedSearchListItem& row, const PlacedCharacter& placed) {
                   // The extra large flag overrides the placed type, which alone would show a
                   // smaller size.
                   const PlacementType size =
                       placed.ExtraLarge ? PlacementType::CharacterExtraLarge : placed.Type;
                   row.Setup(*_resourceService->GetCharacter(placed.Id), size, false, this);
               });
}

DESCRIBE(FeedSearchListItem) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_limitedTimeStoreService,
           &Self::_characterSourceDescriptionService, &Self::_purchaseCharacterCommand);
    Field<&Self::_characterImage>();
    Field<&Self::_sourceIcon>();
    Field<&Self::_sourceBackground>();
    Field<&Self::_characterNameText>();
    Field<&Self::_characterOwnedAmountText>();
    Field<&Self::_characterPooltext>();
    Field<&Self::_prizeText>();
    Field<&Self::_characterPurchaseButton>();
    Field<&Self::_magnetizeCharacterButton>();
    Field<&Self::_wishlistCharacterButton>();
    Field<&Self::_characterSizeIndicator>();
    Field<&Self::_noPullText>();
    Operation<&Self::Purchase>();
}

DESCRIBE(FeedInspectDialogController) {
    Inject(&Self::_resourceService);
    Field<&Self::_listItemTemplate>();
    Field<&Self::_listItemParent>();
}

}
