/*
 * Fills a grid with one card per copy of a Snorbel and tells listeners how many it shows. The
 * copies come from the inventory through Rebuild, which sorts them, or from a caller through
 * Initialize, which keeps their order. Both ways end in Build, which filters, fills the cards and
 * raises the shared OnCollectionChanged. SnorbAmountDisplay can listen to that event, or else
 * counts from the inventory by itself.
 */
#include "app/Collection/Index/SnorbCollection.h"

#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Collection/Lists/FavoriteFilterButton.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

void SnorbCollection::OnStarted() {
    using Source = FavoriteFilterButton::FavoriteFilterSource;
    const auto filter = [this](bool onlyFavorites, Source source) {
        // The event is shared by several sources, so a filter set elsewhere must not touch this
        // grid.
        if (source != Source::Collection) return;
        _displayOnlyFavorites = onlyFavorites;
        Invalidate();
    };
    FavoriteFilterButton::OnFavoriteFiltersChanged().Add(*this, filter);
    // Needed even when the filter is off, since each card shows its favourite mark.
    FavoriteService::FavoritedCharacters().changed.Add(*this, [this] { Invalidate(); });
}

void SnorbCollection::Rebuild() {
    _inventoryCharacters = _inventory->AllCharacters();
    SortSnorbCollectionAlphabetically();
    Build();
}

void SnorbCollection::Initialize(std::vector<InventoryCharacter> inventoryCharacters, bool onlyFavorites) {
    _inventoryCharacters = std::move(inventoryCharacters);
    _displayOnlyFavorites = onlyFavorites;
    Build();
}

void SnorbCollection::Initialize(const std::vector<std::string>& characterNames, bool onlyFavorites) {
    std::vector<InventoryCharacter> copies;
    for (const std::string& name : characterNames) copies.push_back({name});
    Initialize(std::move(copies), onlyFavorites);
}

// By name, then by size within a name. The sort is not stable, but copies that tie have the same
// name and size.
void SnorbCollection::SortSnorbCollectionAlphabetically() {
    std::ranges::sort(_inventoryCharacters, {},
                      [](const InventoryCharacter& copy) { return std::tie(copy.CharacterName, copy.Size); });
}

// The filter works on a copy, so _inventoryCharacters keeps the hidden ones too. The event comes
// last and carries the number after filtering: of five copies, two of them favourites, it reports
// 2 when the filter is on, and 5 when it is off.
void SnorbCollection::Build() {
    std::vector<InventoryCharacter> copies = _inventoryCharacters;
    std::erase_if(copies, [this](const InventoryCharacter& copy) { return !IsShown(copy.CharacterName); });
    _cards.Fill(*_cardTemplate, Owner(), copies,
                [this](SnorbCollectionCard& card, const InventoryCharacter& copy) { Show(card, copy); });
    _emptyNotice->Owner().SetActive(copies.empty());
    _emptyNotice->SetText(
        LocalisedText("Collection", _displayOnlyFavorites ? "no_favorites" : "no_snorbels"));
    OnCollectionChanged()(_displayOnlyFavorites, int(copies.size()));
}

// The resource is looked up before the filter is asked, so an unknown name is logged and left out
// in either mode. Show relies on this.
bool SnorbCollection::IsShown(const std::string& name) const {
    if (_resources->GetCharacter(name) != nullptr)
        return !_displayOnlyFavorites || _favorites->IsCharacterFavorited(name);
    Log::Warning("Character with name '" + name + "' not found in resource service.");
    return false;
}

// Dereferences the resource without a check, because Build passes on only names that IsShown has
// found. The card template needs children called "Name" and "Favorite".
void SnorbCollection::Show(SnorbCollectionCard& card, const InventoryCharacter& copy) const {
    const CharacterCollectionItem item =
        _resources->ConvertToCharacterCollectionItem(*_resources->GetCharacter(copy.CharacterName));
    const std::string& name = item.Resource->Name;
    card.Owner().SetName(name);
    card.Initialize(name, item.Resource->Sprite, false, {}, item.Source,
                    _sourceDescriptions->DescriptionOf(name, *_resources), copy.Size);
    card.GetComponent<SnorbelViewButton>()->Setup(item, copy.Size, InfoDialogState::MySquad);
    card.Owner().FindChild("Name")->GetComponent<Text>()->SetText(name);
    card.Owner().FindChild("Favorite")->SetActive(_favorites->IsCharacterFavorited(name));
}

// Counts the kinds that the player has out of all there are, or else his copies: all, or those that the grid shows.
class SnorbAmountDisplay : public CollectionView {
    DESCRIBED(SnorbAmountDisplay, CollectionView)
protected:
    // The base must be called too: it subscribes to the inventory's events, without which the
    // unsubscribed mode would not be refreshed.
    void OnCreated() override {
        CollectionView::OnCreated();
        if (_subscribeToCollectionChanged) SnorbCollection::OnCollectionChanged().Add(this, &Self::Show);
    }
    void Rebuild() override {
        // When it follows the grid, a rebuild changes nothing; the texts wait for the grid's next
        // event.
        if (!_subscribeToCollectionChanged) Show(false, int(_inventory->AllCharacters().size()));
    }

private:
    // With _displayMaxAmount the number of copies is ignored: a player with three copies of one
    // kind, out of 50 kinds, sees 1/50 and not 3. The title still follows the filter.
    void Show(bool onlyFavorites, int copies) {
        _titleText->SetText(LocalisedText("Collection", onlyFavorites ? "favorites" : "all"));
        _amountText->SetText(_displayMaxAmount
                                 ? Format("{0}/{1}", _inventory->GetUniqueOwnedCharacterAmount(),
                                          _resources->GetCharacters(CharacterSource::All).size())
                                 : ToText(copies));
    }

    Ref<Text> _titleText, _amountText;
    bool _displayMaxAmount = false, _subscribeToCollectionChanged = false;
};

DESCRIBE(SnorbCollection) {
    Inject(&Self::_favorites, &Self::_sourceDescriptions);
    Field<&Self::_cardTemplate>("cardTemplate");
    Field<&Self::_emptyNotice>("emptyNotice");
    Field<&Self::_snorbdexModal>("snorbdexModal");
    Operation<&Self::OpenSnorbdexModal>();
    Operation<&Self::CloseSnorbdexModal>();
}

DESCRIBE(SnorbAmountDisplay) {
    Field<&Self::_titleText>("titleText");
    Field<&Self::_amountText>("amountText");
    Field<&Self::_displayMaxAmount>("displayMaxAmount");
    Field<&Self::_subscribeToCollectionChanged>("subscribeToCollectionChanged");
}

}
