/*
 * Keeps a strip's cards and the one item being dragged from it. Cards are built from queued
 * makers, a batch per frame, and each gets a starter that reports back here. Starting a drag
 * selects the card and puts an item on the drag layer; _activeDraggedSnorb marks the drag as
 * running until it is cleared. Slots report through SnorbPlaced(), which moves the placed mark
 * between cards. Cards are looked up in the scene each time, so no separate list has to be kept up
 * to date.
 */
#include "app/Collection/Dragging/DraggableCollection.h"

#include "app/Collection/Dragging/DragParts.h"
#include "app/Collection/Dragging/DraggableItem.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "player/Inventory/InventoryCharacter.h"

namespace Snorb {

static constexpr size_t CardsInAStep = 100;

// ---- cards

void DraggableCollection::MakeCardsInTurns(std::deque<std::function<void()>> makers) {
    // Replaces makers still waiting from an earlier call, which then never run. The first batch is
    // made at once: of 250 makers, 100 run now, 100 on the next frame and 50 on the one after.
    _cardsToCome = std::move(makers);
    MakeCards(CardsInAStep);
}

void DraggableCollection::OnFrame() {
    MakeCards(CardsInAStep);
}

void DraggableCollection::FinishCards() {
    // Makes all that is still queued in one go, for code that needs the full set of cards now.
    MakeCards(_cardsToCome.size());
}

void DraggableCollection::MakeCards(size_t most) {
    for (; most > 0 && !_cardsToCome.empty(); most--) {
        // Taken off the queue before it is called, so a maker may change the queue without
        // destroying itself while it runs.
        const std::function<void()> make = std::move(_cardsToCome.front());
        _cardsToCome.pop_front();
        make();
    }
}

// From the last, which is the cheapest to take off the lists that it stands in.
void DraggableCollection::DestroyCards() {
    // Only cards already made are destroyed; makers still in the queue stay there.
    const std::vector<SceneObject*> cards = Owner().Children();
    std::for_each(cards.rbegin(), cards.rend(), [](SceneObject* card) { card->Destroy(); });
}

std::vector<SnorbCollectionCard*> DraggableCollection::Cards() const {
    return GetComponentsInChildren<SnorbCollectionCard>(true);
}

std::vector<SnorbCollectionCard*> DraggableCollection::PlacedCharacterCards() const {
    std::vector<SnorbCollectionCard*> cards = Cards();
    std::erase_if(cards, [](const SnorbCollectionCard* card) { return card->State() != CardState::Placed; });
    return cards;
}

std::vector<SnorbCollectionCard*>
DraggableCollection::CardsInOrderOf(const std::vector<InventoryCharacter>& copies) const {
    // Keyed by lower-case name and size, so several cards may share a key. Stickers are left out.
    std::multimap<std::pair<std::string, PlacementType>, SnorbCollectionCard*> cards;
    for (SnorbCollectionCard* card : Cards()) {
        if (card->GetCardType() == CardType::Character)
            cards.insert({{ToLower(card->GetCharacterName()), card->GetPlacementType()}, card});
    }
    std::vector<SnorbCollectionCard*> ordered;
    for (const InventoryCharacter& copy : copies) {
        const auto [first, last] = cards.equal_range({ToLower(copy.CharacterName), copy.Size});
        for (auto card = first; card != last; ++card) ordered.push_back(card->second);
        // The first copy takes all cards of its key, so a second copy with the same name and size
        // adds none. Cards that match no copy are missing from the result.
        cards.erase(first, last);
    }
    return ordered;
}

SnorbCollectionCard& DraggableCollection::AddCard(const SnorbCollectionCard& source) {
    SnorbCollectionCard& card = *Instantiate(source, &Owner());
    // The starter must know this collection, or it ignores every press.
    card.AddComponent<DraggableItemStart>()->RegisterParent(*this);
    return card;
}

SnorbCollectionCard* DraggableCollection::GetLastActiveCard() const {
    // The remembered card counts only while it is still selected, so nobody has to reset the
    // pointer when a card is placed or deselected.
    return _lastActiveCard != nullptr && _lastActiveCard->State() == CardState::Selected
               ? _lastActiveCard.Get()
               : nullptr;
}

void DraggableCollection::Select(SnorbCollectionCard& card) {
    // Selecting comes first, as UpdateCardSelections() ignores a card that is not in the Selected
    // state.
    card.SetForcedSelected(true);
    UpdateCardSelections(card);
}

void DraggableCollection::UpdateCardSelections(SnorbCollectionCard& card) {
    if (card.State() != CardState::Selected) return;
    _lastActiveCard = &card;
    // Keeps at most one card selected, the one remembered above.
    ClearSelectedCards(card);
}

void DraggableCollection::ClearSelectedCards(const SnorbCollectionCard& except) {
    for (SnorbCollectionCard* card : Cards()) {
        if (card != &except && card->State() == CardState::Selected) card->SetSelected(false);
    }
}

void DraggableCollection::SnorbPlaced(const std::string& oldCharacterId, const std::string& newCharacterId) {
    // The old card is released before the new one is marked, so putting the same id in again
    // leaves it placed.
    if (!oldCharacterId.empty()) TrySetCardPlaced(oldCharacterId, false);
    TrySetCardPlaced(newCharacterId, true);
}

void DraggableCollection::TrySetCardPlaced(const std::string& id, bool isPlaced) {
    if (id.empty()) return Log::Warning("CharacterId is null or empty");
    const std::vector<SnorbCollectionCard*> cards = Cards();
    // Only the first card with this id is changed. An unknown id is logged and leaves the cards as
    // they are.
    const auto found = std::ranges::find(cards, id, &SnorbCollectionCard::CharacterId);
    if (found == cards.end()) return Log::Warning("CharacterId " + id + " not found in cards collection");
    (*found)->SetPlaced(isPlaced);
    // A placement uses up the selection, so that the next tap on a slot does not lay another
    // selected card.
    if (isPlaced) ClearSelectedCards(**found);
}

void DraggableCollection::RegisterParent(CollectionScrollRect& parent) {
    _parent = &parent;
}

void DraggableCollection::ResetScrollRectPosition() {
    if (_parent != nullptr) _parent->ResetScrollRectPosition();
}

// ---- the drag

bool DraggableCollection::Active() const {
    return _activeDraggedSnorb != nullptr;
}

DraggableItem* DraggableCollection::BeginDrag(const DraggableItem& source, SnorbCollectionCard& card,
                                              float scale, bool forceStartDrag) {
    // While the strip scrolls or glides, a held card gives no drag and the caller gets null. A
    // forced start stops the strip instead.
    if (_parent != nullptr && _parent->Moving() && !forceStartDrag) return nullptr;
    if (_parent != nullptr && forceStartDrag) _parent->ForceEndDrag();
    // Only one item may be dragged, so one left from before is destroyed first.
    if (_activeDraggedSnorb != nullptr) _activeDraggedSnorb->Owner().Destroy();
    Select(card);
    // The item starts where its card is, but on the drag layer instead of in the strip.
    _activeDraggedSnorb = Instantiate(source, {.parent = _dragLayer, .position = card.Owner().Position()});
    _activeDraggedSnorb->RegisterParent(*this, card);
    _activeDraggedSnorb->SetContent(card, scale, card.GetCardType(), true);
    return _activeDraggedSnorb;
}

void DraggableCollection::StartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) {
    Select(card);
    // Keeping the world position stops the item from jumping when its parent changes. Unlike
    // BeginDrag(), this reuses the item and does not ask whether the strip moves.
    draggedSnorb.SetParent(_dragLayer, Placement::KeepWorld);
    _activeDraggedSnorb = draggedSnorb.GetComponent<DraggableItem>();
}

void DraggableCollection::Refuse(std::function<void()> onGone) {
    Log::Info("Cannot place snorb/sticker on top of another item!");
    // Needs a running drag, as the item is used unchecked. Clearing the field first makes Active()
    // false during the flight back, so another drag can begin without destroying this item.
    DraggableItem* item = std::exchange(_activeDraggedSnorb, nullptr);
    // The item may have no card; if it has one, the card becomes available in the strip again.
    if (SnorbCollectionCard* card = item->Card()) card->SetPlaced(false);
    item->FlyBack(std::move(onGone));
}

void DraggableCollection::DropEverything() {
    // Empties the whole layer, not just the item being dragged.
    _dragLayer->DestroyChildren();
    SetRemoveLayoutVisible(false, false);
}

void DraggableCollection::SetRemoveLayoutVisible(bool visible, bool active) {
    if (removeOverlay != nullptr) removeOverlay->SetRemoveOverlayVisible(visible, active);
}

// ---- the limits

Vector2 DraggableCollection::GetClampedPosition(Vector2 position, bool clampToBottom, bool) const {
    // The limits are scene objects read on each call, so they may move. With left at 0 and right
    // at 10, an x of 12 becomes 10.
    position.x = Clamp(position.x, leftPlacementLimit->Position().x, rightPlacementLimit->Position().x);
    position.y = std::min(position.y, topPlacementLimit->Position().y);
    // The lower limit is optional, so that an item can be allowed below it while the other three
    // sides still hold.
    if (clampToBottom) position.y = std::max(position.y, bottomPlacementLimit->Position().y);
    return position;
}

bool DraggableCollection::IsOutOfBounds(Vector2 position, bool checkOnlyBottom, bool isSticker) const {
    // Here the sides and the top do not matter, only whether the position is below the lower
    // limit.
    if (checkOnlyBottom) return position.y < bottomPlacementLimit->Position().y;
    // A position is outside if clamping would change it, so one exactly on a limit is still
    // inside.
    return GetClampedPosition(position, true, isSticker) != position;
}

DESCRIBE(DraggableCollection) {
    Field<&Self::_dragLayer>();
    Field<&Self::topPlacementLimit>();
    Field<&Self::bottomPlacementLimit>();
    Field<&Self::leftPlacementLimit>();
    Field<&Self::rightPlacementLimit>();
    Field<&Self::removeOverlay>();
}

}
