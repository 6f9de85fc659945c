/*
 * Lays out the index of all characters and moves those who match the sort panel's boxes to the
 * front. The base class builds the cards; Rebuild then reads the filters, splits the characters
 * into two groups and puts the cards in that order. No card is hidden or removed by this.
 */
#include "app/Collection/Index/SnorbdexCollection.h"
#include "app/Feed/Editor/PostEditorFilterDialog.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "player/Collection/CharacterLists.h"
#include "player/Crafting/CraftingService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Shop/LimitedTimeStoreService.h"

namespace Snorb {

// The index of all Snorbels, to be looked through without leaving a post. Those whom the sort panel's boxes ask for
// stand before the others.
class PostEditorIndex : public SnorbdexCollection {
    DESCRIBED(PostEditorIndex, SnorbdexCollection)
protected:
    void OnEnabled() override { ShowSource(CharacterSource::All, -1); }

    void Rebuild() override {
        // The base must run first, because the cards that are looked up below are its children.
        SnorbdexCollection::Rebuild();
        // Read anew at each rebuild; this class does not listen to the panel's event itself.
        const PostEditorFilters filters = _filterDialog->Filters();
        std::map<std::string, SceneObject*> cards;
        for (SceneObject* card : Owner().Children()) cards[card->Name()] = card;
        auto characters = CharactersOf(*_resources, CharacterSource::All, -1);
        // Both groups keep their inner order: if only B and D are asked for, A, B, C, D becomes B,
        // D, A, C.
        std::ranges::stable_partition(characters, [&](const auto* one) { return IsAskedFor(*one, filters); });
        // Moving each card to the end in turn yields the order of the list. The lookup throws if a
        // character has no card of that name, so the source here must match the one in OnEnabled.
        for (const CharacterResource* character : characters) cards.at(character->Name)->SetAsLastSibling();
    }

private:
    bool IsAskedFor(const CharacterResource& character, const PostEditorFilters& filters) const {
        const auto copies = [&](PlacementType size) {
            return _inventory->GetOwnedCharacterAmount(character.Name, size);
        };
        // Large covers extra large as well. With no size ticked this is false, so the owned box
        // alone matches nobody.
        const bool isOwnedInSize =
            (filters.SizeSmall && copies(PlacementType::CharacterSmall) > 0) ||
            (filters.SizeMedium && copies(PlacementType::CharacterMedium) > 0) ||
            (filters.SizeLarge &&
             copies(PlacementType::CharacterLarge) + copies(PlacementType::CharacterExtraLarge) > 0);
        // One matching box is enough, and the sizes narrow only the owned box. With no box ticked
        // nobody matches, and the order stays as it was.
        return (filters.IncludeOwned && isOwnedInSize) ||
               (filters.IncludeCraftable && _crafting->CraftableCharacterSizeAmounts(character.Name) > 0) ||
               (filters.IncludeForSale && _store->IsForSale(character)) ||
               (filters.IncludeWishlisted && _wishlistService->IsCharacterWishlisted(character.Name));
    }

    Ref<PostEditorFilterDialog> _filterDialog;
    WishlistService* _wishlistService = nullptr;
    CraftingService* _crafting = nullptr;
    LimitedTimeStoreService* _store = nullptr;
};

DESCRIBE(PostEditorIndex) {
    Inject(&Self::_wishlistService, &Self::_crafting, &Self::_store);
    Field<&Self::_filterDialog>();
}

}
