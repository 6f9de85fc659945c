/*
 * Fills the collection tabs with cards for what a claw or the season can give, and marks those the
 * player has. The season's collections redraw on inventory events through ShowSeason, while the
 * last chance's is filled when it is enabled. Both character collections find their pool, compare
 * it with the names already won and let ClawPrizeCard draw the result. Stickers and backgrounds
 * use another card, which knows itself whether it is owned. SeasonCollectionCounter adds up both
 * kinds for the progress text.
 */
#include "app/Seasons/Claw/SeasonCollections.h"

#include "app/Collection/Cards/SeasonCollectionCard.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Text.h"
#include "player/Claw/PrizeService.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonPassProgressService.h"

namespace Snorb {

// Case is ignored, so a won name that differs from the resource's just in its capitals still
// counts. The search is linear and runs once per card.
static bool IsAmong(const CharacterResource& character, const std::vector<std::string>& names) {
    return std::ranges::any_of(
        names, [&](const std::string& name) { return EqualsIgnoreCase(name, character.Name); });
}

// A prize won several times counts once: 5 different characters and 3 stickers or backgrounds make
// 8. The sum is not capped at the season's target here; the enter button does that.
int SeasonCollectionCounter::CountOf(const Season& season) const {
    return int(_inventory.GetUniqueSeasonPrizeNames(season.Index()).size()) +
           _pass.GetOwnedBackgroundAndStickerCount(season.Index());
}

void ClawPrizeCard::Show(const CharacterResource& character, bool isWon, InfoDialogState state) {
    _card->Initialize(character.Name, character.Sprite);
    _card->SetPlaced(isWon);
    _card->SetVIP(character.IsVipPrize());
    _card->SetLeaderboard(character.IsLeaderboardPrize());
    _nameText->SetText(character.Name);
    // The button is used without a check, so the card's template must carry a SnorbelViewButton on
    // the same object. The dialog state tells it which collection it was opened from.
    GetComponent<SnorbelViewButton>()->Setup(_resourceService->ConvertToCharacterCollectionItem(character),
                                             PlacementType::CharacterSmall, state);
}

void SeasonSnorbCollection::OnStarted() {
    // Subscribed before the base starts, like the other season views, so that no change falls in
    // between.
    RefreshOn(InventoryService::OnSeasonPrizesChanged());
    SeasonView::OnStarted();
}

void SeasonSnorbCollection::ShowSeason(const Season& season) {
    // The first list holds what was won and the second what can be won. Cards are made from the
    // second, so prizes not yet won appear too.
    Initialize(_prizeService->CurrentSeasonPrizeNames(),
               _resourceService->GetSeasonPrizePool(season.Index(), true, true));
}

void SeasonSnorbCollection::Initialize(const std::vector<std::string>& characterNames,
                                       const std::vector<std::string>& seasonPoolCharacterNames) {
    // Names are resolved before any card is made. An unknown one is left out with a warning, so
    // the card code can rely on a character being there.
    std::vector<const CharacterResource*> pool;
    for (const std::string& name : seasonPoolCharacterNames) {
        if (const CharacterResource* character = _resourceService->GetCharacter(name)) {
            pool.push_back(character);
        } else {
            Log::Warning("Character with name '" + name + "' not found in resource service.");
        }
    }
    _cards.Fill(*_snorbCollectionCardTemplate, Owner(), pool,
                [&](ClawPrizeCard& card, const CharacterResource* character) {
                    card.Show(*character, IsAmong(*character, characterNames),
                              InfoDialogState::SeasonCollection);
                });
}

void SeasonStickerAndBackgroundCollection::OnStarted() {
    RefreshOn(InventoryService::OnStickerBackgroundCollectionChanged());
    SeasonView::OnStarted();
}

void SeasonStickerAndBackgroundCollection::ShowSeason(const Season& season) {
    // These cards are made by hand, so the old ones must go first, or each refresh would add
    // another set.
    Owner().DestroyChildren();
    for (const StickerData* sticker : _stickerDataService->GetSeasonStickers(season.Index())) {
        SeasonCollectionCard& card = *Instantiate(*_cardTemplate, &Owner());
        card.InitializeSeasonPassStickerCard(*sticker);
        // Ownership is asked of the card after it was given its sticker, so the two calls must
        // keep this order.
        card.GetComponent<StickerAndBackgroundViewButton>()->Setup(*sticker, card.Owned());
    }
    for (const BackgroundData* background : _backgroundDataService->GetSeasonBackgrounds(season.Index())) {
        SeasonCollectionCard& card = *Instantiate(*_cardTemplate, &Owner());
        card.InitializeSeasonPassBackgroundCard(*background);
        card.GetComponent<StickerAndBackgroundViewButton>()->Setup(*background, card.Owned());
    }
    // Counted after both loops, so one sticker or one background is enough to keep the heading. A
    // season with neither hides it.
    _heading->SetActive(Owner().ChildCount() > 0);
}

// The pool and the wins are read anew each time the component is enabled; it subscribes to no
// event.
void LastChanceCollection::OnEnabled() {
    std::vector<const CharacterResource*> pool = _resourceService->GetCharacters(CharacterSource::LastChance);
    // A pre-registration prize is shown to those who own it and left out for others, the same rule
    // as in the last chance's odds.
    if (!_lastChanceClawMachineService->IsPreRegCharacterOwned())
        std::erase_if(pool, [](const CharacterResource* character) { return character->IsPreRegPrize(); });
    // Fetched once before the cards are filled, not again for each card.
    const std::vector<std::string> won = _lastChanceClawMachineService->LastChancePrizeNames();
    _cards.Fill(*_cardTemplate, Owner(), pool, [&](ClawPrizeCard& card, const CharacterResource* character) {
        card.Show(*character, IsAmong(*character, won), InfoDialogState::GoldenClawCollection);
    });
}

DESCRIBE(ClawPrizeCard) {
    Inject(&Self::_resourceService);
    Field<&Self::_card>("card");
    Field<&Self::_nameText>("nameText");
}
DESCRIBE(SeasonSnorbCollection) {
    Inject(&Self::_prizeService, &Self::_resourceService);
    Field<&Self::_snorbCollectionCardTemplate>();
}
DESCRIBE(SeasonStickerAndBackgroundCollection) {
    Inject(&Self::_stickerDataService, &Self::_backgroundDataService);
    // ShowSeason destroys the owner's children and then still uses the template and the heading,
    // so neither may be one of them.
    Field<&Self::_cardTemplate>();
    Field<&Self::_heading>();
}
DESCRIBE(LastChanceCollection) {
    Inject(&Self::_lastChanceClawMachineService, &Self::_resourceService);
    Field<&Self::_cardTemplate>();
}

}
