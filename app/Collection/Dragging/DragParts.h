#pragma once
#include "app/Collection/Dragging/IDraggableCollection.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

// What stands around the dragged items: the cards' starters, the strip, the slots and the bin.

namespace Engine {
class Image;
struct Sprite;
}

namespace Snorb {

class DraggableItem;

// On each card of a strip: holding it, or swiping it upwards, begins its drag.
class DraggableItemStart : public Component, public PressHandler {
    DESCRIBED(DraggableItemStart, Component)
public:
    static constexpr float HoldDownTime = 0.05f;

    void RegisterParent(IDraggableCollection& parent) { _parent = dynamic_cast<Component*>(&parent); }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

private:
    Routine Hold();
    void Start(bool isForced);

    Ref<Component> _parent;
};

// Beside the strip's scroll view: keeps scrolling and dragging apart.
class CollectionScrollRect : public Component, public DragHandler {
    DESCRIBED(CollectionScrollRect, Component)
public:
    bool Moving() const;
    void ForceEndDrag();
    void ResetScrollRectPosition();

    void OnBeginDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override { _finger.reset(); }

protected:
    void OnStarted() override;

private:
    IDraggableCollection* Collection() const;

    std::optional<int> _finger; // that drags the strip
};

// A slot of the picture. Dragging lays an item into it; a tap shows the selected card in it.
class DraggableItemTarget : public Component {
    DESCRIBED(DraggableItemTarget, Component)
public:
    DraggableItem* Item() const;
    bool SlotFilled() const { return Item() != nullptr; }
    bool Overlaps(const DraggableItem& draggableItem) const;
    void SetSprite(const Sprite* sprite);
    void NotifyItemPlaced(const std::string& newCharacterId);
    void OnClick();
    void ClearSlot();

private:
    IDraggableCollection* Collection() const;

    Ref<Image> _characterImage; // only where taps fill it
    std::string _characterId;
};

// Where a placed item is dragged to be rid of it. It is lit while it would be.
class RemoveOverlay : public Component {
    DESCRIBED(RemoveOverlay, Component)
public:
    void SetRemoveOverlayVisible(bool visible, bool active);

private:
    Ref<SceneObject> _removeOverlay, _removeIconInactive, _removeIconActive;
};

}
