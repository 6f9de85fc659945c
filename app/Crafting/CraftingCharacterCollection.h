#pragma once
#include "app/Collection/Cards/SortingButtons.h"
#include "app/Collection/Dragging/DraggableCollection.h"
#include "common/Posts/PlacementType.h"
#include "engine/Core/AppStatic.h"

namespace Engine {
class Button;
}

namespace Snorb {

class CharacterSizeIndicator;
class CraftingService;
struct CraftingStateChangeArgs;
class DraggableItemTarget;
class InventoryService;
class ResourceService;

class CraftingSortingTypeButton : public SortingTypeButton {
    DESCRIBED(CraftingSortingTypeButton, SortingTypeButton)
protected:
    std::vector<SortingType> SortingTypes() const override { return {SortingType::Name, SortingType::Size}; }
};

// The strip of the crafting screen, with a card for each spare copy, and the machine's two slots. It tells the
// service when both hold the same Snorbel in the same size; the craft itself is the machine's.
class CraftingCharacterCollection : public DraggableCollection {
    DESCRIBED(CraftingCharacterCollection, DraggableCollection)
public:
    static constexpr int MaxCharacterAmount = 2;
    static constexpr float SnorbDefaultScale = 1.26f;

    static Event<>& OnCraftingCollectionSlotsChanged() { return *_slotsChanged; }

    // Builds the strip anew and empties the machine.
    void Initialize();
    void Reset() { Initialize(); }
    void SetSnorbCardsActive(bool active);
    void SetAddLayoutVisible(bool visible) { addOverlay->SetActive(visible); }
    void FilterCardsByCharacter(std::string_view name);
    void ClearCharacterFilter() { SetSnorbCardsActive(true); }
    void OnNextSortingType();
    void ToggleSortingDirection(bool descending);

    bool HasCards();
    int NumberOfCharactersOnMachine() const;
    // From the first cards to the free slots, on the screen.
    std::vector<std::pair<Vector2, Vector2>> WaysToMachine() const;
    std::vector<std::string> PlacedCharacters() const; // the ids of their cards
    bool CanCraft() const;
    std::string GetCraftableCharacterName() const;
    PlacementType GetCraftableCharacterSize() const;
    void UpdateCraftButton(bool forceDisable);
    void Craft();

    void StartDragging(SceneObject& buttonTransform, SnorbCollectionCard& card, bool forceStartDrag) override;
    bool CanStartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) const override;
    void StartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) override;
    void StopDragging() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::vector<DraggableItemTarget*> Slots() const; // the left one, then the right one
    bool IsBusy() const;
    void InitializeSnorbCards();
    void ApplyFilter(SnorbCollectionCard& card) const;
    void UpdateView();
    void OnStateChanged(const CraftingStateChangeArgs& args);

    static inline AppStatic<Event<>> _slotsChanged;

    std::string _filter;                            // the one Snorbel whose cards are shown; empty for all
    std::vector<Ref<DraggableItem>> _itemTemplates; // from small to extra large
    Ref<SnorbCollectionCard> _cardTemplate;
    std::string _characterDroppedOnMachineSfx = "claw_machine_dive";
    Ref<CraftingSortingTypeButton> sortingTypeButton;
    Ref<SortingDirectionButton> sortingDirectionButton;
    std::vector<PlacementType> _craftableSizes{PlacementType::CharacterSmall, PlacementType::CharacterMedium,
                                               PlacementType::CharacterLarge};
    Ref<SceneObject> dragTargetParent, addOverlay, craftRewardBubble, craftRewardParent,
        craftUnavailableContainer;
    Ref<Button> craftButton;
    Ref<CharacterSizeIndicator> _leftCharacterSize, _rightCharacterSize, _resultCharacterSize;

    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    CraftingService* _craftingService = nullptr;
};

}
