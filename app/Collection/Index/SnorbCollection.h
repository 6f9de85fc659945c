#pragma once
#include "app/Collection/Index/CollectionView.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/UI/TemplateList.h"
#include "player/Inventory/InventoryCharacter.h"

namespace Engine {
class Text;
}

namespace Snorb {

class CharacterSourceDescriptionService;
class FavoriteService;
class SnorbCollectionCard;

// One card for each copy that the player owns, by name and size; or only those of the favourites.
class SnorbCollection : public CollectionView {
    DESCRIBED(SnorbCollection, CollectionView)
public:
    // With whether they are only the favourites, and how many are shown.
    static Event<bool, int>& OnCollectionChanged() { return *_collectionChanged; }

    // These are shown, in their order, until the inventory changes. A name stands for a small copy.
    void Initialize(std::vector<InventoryCharacter> inventoryCharacters, bool onlyFavorites);
    void Initialize(const std::vector<std::string>& characterNames, bool onlyFavorites);
    // Seen at the next build.
    void SortSnorbCollectionAlphabetically();

    // The sheet that explains the sizes.
    void OpenSnorbdexModal() { _snorbdexModal->SetActive(true); }
    void CloseSnorbdexModal() { _snorbdexModal->SetActive(false); }

protected:
    void OnStarted() override;
    void Rebuild() override;

private:
    void Build();
    bool IsShown(const std::string& name) const;
    void Show(SnorbCollectionCard& card, const InventoryCharacter& copy) const;

    static inline AppStatic<Event<bool, int>> _collectionChanged;

    Ref<SnorbCollectionCard> _cardTemplate;
    Ref<SceneObject> _snorbdexModal;
    Ref<Text> _emptyNotice;
    FavoriteService* _favorites = nullptr;
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
    TemplateList<SnorbCollectionCard> _cards;
    std::vector<InventoryCharacter> _inventoryCharacters;
    bool _displayOnlyFavorites = false;
};

}
