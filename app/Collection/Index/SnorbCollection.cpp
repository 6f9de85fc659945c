#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/CharacterLists.h"
#include "app/Collection/CharacterSourceDescriptions.h"
#include "app/Collection/Index/CollectionView.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Collection/Lists/FavoriteFilterButton.h"
#include "app/Inventory/InventoryService.h"
#include "app/Inventory/ResourceService.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/TemplateList.h"
#include "engine/UI/Text.h"

// The player's own Snorbels, and their counter. Only content names these.
namespace Snorb {

// One card for each copy that the player owns, by name and size; or only those of the favourites.
class SnorbCollection : public CollectionView {
    DESCRIBED(SnorbCollection, CollectionView)
public:
    // With whether they are only the favourites, and how many are shown.
    static Event<bool, int>& OnCollectionChanged() { return *_collectionChanged; }

protected:
    void OnStarted() override {
        using Source = FavoriteFilterButton::FavoriteFilterSource;
        FavoriteService::FavoritedCharacters().changed.Add(*this, [this] { Invalidate(); });
        FavoriteFilterButton::OnFavoriteFiltersChanged().Add(*this,
                                                             [this](bool onlyFavorites, Source source) {
                                                                 if (source != Source::Collection) return;
                                                                 _displayOnlyFavorites = onlyFavorites;
                                                                 Invalidate();
                                                             });
    }

    void Rebuild() override {
        InventoryService::Characters copies = _inventory->AllCharacters();
        std::erase_if(copies,
                      [this](const InventoryCharacter& copy) { return !IsShown(copy.CharacterName); });
        std::ranges::sort(copies, {}, [](const InventoryCharacter& copy) {
            return std::tie(copy.CharacterName, copy.Size);
        });
        _cards.Fill(*_cardTemplate, Owner(), copies,
                    [this](SnorbCollectionCard& card, const InventoryCharacter& copy) { Show(card, copy); });
        _emptyNotice->Owner().SetActive(copies.empty());
        _emptyNotice->SetText(
            LocalisedText("Collection", _displayOnlyFavorites ? "no_favorites" : "no_snorbels"));
        OnCollectionChanged()(_displayOnlyFavorites, int(copies.size()));
    }

private:
    bool IsShown(const std::string& name) const {
        if (_resources->GetCharacter(name) != nullptr)
            return !_displayOnlyFavorites || _favorites->IsCharacterFavorited(name);
        Log::Warning("Character with name '" + name + "' not found in resource service.");
        return false;
    }

    void Show(SnorbCollectionCard& card, const InventoryCharacter& copy) const {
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

    static inline AppStatic<Event<bool, int>> _collectionChanged;

    Ref<SnorbCollectionCard> _cardTemplate;
    Ref<Text> _emptyNotice;
    FavoriteService* _favorites = nullptr;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
    TemplateList<SnorbCollectionCard> _cards;
    bool _displayOnlyFavorites = false;
};

// Counts the kinds that the player has out of all there are, or else his copies: all, or those that the grid shows.
class SnorbAmountDisplay : public CollectionView {
    DESCRIBED(SnorbAmountDisplay, CollectionView)
protected:
    void OnCreated() override {
        CollectionView::OnCreated();
        if (_subscribeToCollectionChanged) SnorbCollection::OnCollectionChanged().Add(this, &Self::Show);
    }
    void Rebuild() override {
        if (!_subscribeToCollectionChanged) Show(false, int(_inventory->AllCharacters().size()));
    }

private:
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
    Field("cardTemplate", &Self::_cardTemplate);
    Field("emptyNotice", &Self::_emptyNotice);
}

DESCRIBE(SnorbAmountDisplay) {
    Field("titleText", &Self::_titleText);
    Field("amountText", &Self::_amountText);
    Field("displayMaxAmount", &Self::_displayMaxAmount);
    Field("subscribeToCollectionChanged", &Self::_subscribeToCollectionChanged);
}

}
