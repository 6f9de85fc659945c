#pragma once
#include "app/Collection/Dragging/IDraggableCollection.h"
#include "engine/Scene/Component.h"

#include <deque>

namespace Snorb {

class DraggableItem;
struct InventoryCharacter;
class RemoveOverlay;

// What the post editor and the crafting machine share: the cards of a strip with their marks, the one item that
// is dragged, and the limits of the picture. It stands on the strip's content; a subclass says what a drop does.
class DraggableCollection : public Component, public IDraggableCollection {
    DESCRIBED(DraggableCollection, Component)
public:
    bool Active() const override;
    void StartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) override;
    void UpdateCardSelections(SnorbCollectionCard& card) override;
    Vector2 GetClampedPosition(Vector2 position, bool clampToBottom, bool isSticker) const override;
    bool IsOutOfBounds(Vector2 position, bool checkOnlyBottom, bool isSticker) const override;
    void SetRemoveLayoutVisible(bool visible, bool active) override;
    void RegisterParent(CollectionScrollRect& parent) override;
    void SnorbPlaced(const std::string& oldCharacterId, const std::string& newCharacterId) override;
    SnorbCollectionCard* GetLastActiveCard() const override;
    void SlotCleared(const std::string& characterId) override { TrySetCardPlaced(characterId, false); }

    std::vector<SnorbCollectionCard*> Cards() const; // in the strip's order, hidden ones too
    std::vector<SnorbCollectionCard*> PlacedCharacterCards() const;

    // For a strip that nobody sees any more.
    void DropCardsToCome() { _cardsToCome.clear(); }

protected:
    void OnFrame() override;

    // An old player's strip has a thousand cards, too many for one step. The first are made at once, the others in
    // the steps that follow; who needs them all sooner calls FinishCards.
    void MakeCardsInTurns(std::deque<std::function<void()>> makers);
    void FinishCards();
    void DestroyCards();
    // The Snorbels' cards, in the order in which the copies that they stand for first come there.
    std::vector<SnorbCollectionCard*> CardsInOrderOf(const std::vector<InventoryCharacter>& copies) const;
    // A new card at the strip's end, which can be dragged.
    SnorbCollectionCard& AddCard(const SnorbCollectionCard& source);
    // Makes the card's item, which is the active one from now on. None while the strip moves, unless it is forced.
    DraggableItem* BeginDrag(const DraggableItem& source, SnorbCollectionCard& card, float scale,
                             bool forceStartDrag);
    // The active item goes back into its card, which is free again.
    void Refuse(std::function<void()> onGone = {});
    // Ends the drag, and all flights back.
    void DropEverything();
    virtual void TrySetCardPlaced(const std::string& id, bool isPlaced);
    void ResetScrollRectPosition();

    Ref<DraggableItem> _activeDraggedSnorb;
    Ref<SnorbCollectionCard> _lastActiveCard;

private:
    void MakeCards(size_t most);
    void Select(SnorbCollectionCard& card);
    void ClearSelectedCards(const SnorbCollectionCard& except);

    Ref<SceneObject> _dragLayer; // over everything, and in no list that is rebuilt
    Ref<SceneObject> topPlacementLimit, bottomPlacementLimit, leftPlacementLimit, rightPlacementLimit;
    Ref<RemoveOverlay> removeOverlay;
    Ref<CollectionScrollRect> _parent;
    std::deque<std::function<void()>> _cardsToCome;
};

}
