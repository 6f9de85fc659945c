/*
 * Turns presses, swipes and taps around a strip into calls on its IDraggableCollection. A card's
 * starter asks the collection for a drag, the scroll rect gives way while an item is dragged, and
 * a slot reports what was put in or taken out. The scroll rect and the slots find the collection
 * by searching the scene when they need it, whereas a starter must be given it through
 * RegisterParent().
 */
#include "app/Collection/Dragging/DragParts.h"

#include "app/Collection/Dragging/DraggableItem.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Snorb {

// The interface is not itself a component type, so each component is cast in turn; the first that
// fits is used.
static IDraggableCollection* CollectionBelow(const SceneObject& object) {
    for (Component* component : object.GetComponentsInChildren<Component>(true)) {
        if (auto* collection = dynamic_cast<IDraggableCollection*>(component)) return collection;
    }
    return nullptr;
}

// ---- a card

void DraggableItemStart::OnPointerDown(PointerEvent& event) {
    if (event.mayClick) StartRoutine(Hold()); // else it stops the strip
}

Routine DraggableItemStart::Hold() {
    // A finger lifted sooner stops this routine, so a short tap starts no drag.
    co_await Seconds(HoldDownTime);
    Start(false);
}

// Also when the strip has taken the finger for its own drag.
void DraggableItemStart::OnPointerUp(PointerEvent& event) {
    StopAllRoutines();
    const Vector2 way = event.position - event.press;
    // Only a mostly upward way counts: (10, 30) starts a drag, (30, 10) does not, and neither does
    // a tap with no movement.
    if (way.y > std::abs(way.x)) Start(true);
}

void DraggableItemStart::Start(bool isForced) {
    auto* parent = dynamic_cast<IDraggableCollection*>(_parent.Get());
    SnorbCollectionCard& card = *GetComponent<SnorbCollectionCard>();
    // Both the hold and the swipe end up here. The Active() check keeps the release of a finger
    // that already drags an item from starting a second drag.
    if (parent == nullptr || parent->Active() || card.State() == CardState::Placed || !card.Owned()) return;
    if (isForced) Log::Info("Upwards swipe detected: force start dragging");
    parent->StartDragging(Owner(), card, isForced);
}

// ---- the strip

IDraggableCollection* CollectionScrollRect::Collection() const {
    return CollectionBelow(Owner());
}

void CollectionScrollRect::OnStarted() {
    if (Collection() == nullptr) return Log::Error("SwipeInputSnorbCollection not found in children");
    // Lets the collection ask whether the strip moves and stop it when a drag is forced.
    Collection()->RegisterParent(*this);
}

bool CollectionScrollRect::Moving() const {
    constexpr float Still = 5; // units a second: gliding never quite ends
    // A finger on the strip counts as movement even while the speed is zero.
    return _finger || std::abs(GetComponent<ScrollView>()->Velocity().x) > Still;
}

void CollectionScrollRect::OnBeginDrag(PointerEvent& event) {
    // An item's drag has priority: the event loses its target and the scroll view drops the drag
    // it may have begun. Otherwise the finger is remembered, but only if the strip itself is the
    // target.
    if (const IDraggableCollection* collection = Collection();
        collection != nullptr && collection->Active()) {
        event.dragTarget = nullptr;
        GetComponent<ScrollView>()->EndDrag();
    } else if (event.dragTarget == &Owner()) {
        _finger = event.pointer;
    }
}

void CollectionScrollRect::ForceEndDrag() {
    // The finger is forgotten before EndDrag() is called with it, and stopping the glide
    // afterwards keeps the strip from rolling on.
    if (const std::optional<int> finger = std::exchange(_finger, {})) PointerEvents::EndDrag(*finger);
    GetComponent<ScrollView>()->StopMovement();
}

void CollectionScrollRect::ResetScrollRectPosition() {
    GetComponent<ScrollView>()->SetNormalizedPosition({0, 0});
}

// ---- a slot

IDraggableCollection* DraggableItemTarget::Collection() const {
    // The slot lies outside the strip, so the search starts at the root canvas.
    return CollectionBelow(GetComponentInParent<Canvas>()->RootCanvas().Owner());
}

DraggableItem* DraggableItemTarget::Item() const {
    return GetComponentInChildren<DraggableItem>(true);
}

bool DraggableItemTarget::Overlaps(const DraggableItem& draggableItem) const {
    return draggableItem.Overlaps(Owner());
}

void DraggableItemTarget::SetSprite(const Sprite* sprite) {
    if (_characterImage == nullptr) return;
    _characterImage->SetSprite(sprite);
    // Without a sprite the image is switched off rather than drawn empty.
    _characterImage->SetEnabled(sprite != nullptr);
}

void DraggableItemTarget::NotifyItemPlaced(const std::string& newCharacterId) {
    if (Collection() == nullptr) return Log::Error("Snorb collection is null!");
    // The slot takes the new id while the collection hears both: a slot with "a" that gets "b"
    // reports ("a", "b"). The first is empty if the slot was.
    Collection()->SnorbPlaced(std::exchange(_characterId, newCharacterId), newCharacterId);
}

void DraggableItemTarget::OnClick() {
    Log::Info(Format("Tap input to slot filled={0} character='{1}'", !_characterId.empty(), _characterId));
    IDraggableCollection* collection = Collection();
    // With a selected card a tap fills the slot, replacing what it showed; without one it empties
    // the slot.
    if (const SnorbCollectionCard* card = collection != nullptr ? collection->GetLastActiveCard() : nullptr) {
        SetSprite(card->CharacterSprite());
        return NotifyItemPlaced(card->CharacterId());
    }
    // Must come before ClearSlot(), which wipes the id reported here.
    if (collection != nullptr) collection->SlotCleared(_characterId);
    ClearSlot();
}

void DraggableItemTarget::ClearSlot() {
    // Tells the collection nothing; that is left to the caller.
    _characterId.clear();
    SetSprite(nullptr);
}

void RemoveOverlay::SetRemoveOverlayVisible(bool visible, bool active) {
    _removeOverlay->SetActive(visible);
    _removeIconActive->SetActive(active);
    _removeIconInactive->SetActive(!active);
}

DESCRIBE(DraggableItemStart) {}
DESCRIBE(CollectionScrollRect) {}
DESCRIBE(DraggableItemTarget) {
    Field<&Self::_characterImage>();
    Operation<&Self::OnClick>();
}
DESCRIBE(RemoveOverlay) {
    Field<&Self::_removeOverlay>();
    Field<&Self::_removeIconInactive>();
    Field<&Self::_removeIconActive>();
}

}
