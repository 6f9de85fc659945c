#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"

#include <string>

namespace Engine {
class SceneObject;
}

namespace Snorb {

class CollectionScrollRect;
class SnorbCollectionCard;

// A screen where cards are dragged out of a strip onto a picture: the post editor and the crafting machine. The
// drag layer talks to it through this alone. Positions are places of the world that its canvas lies in.
class IDraggableCollection {
public:
    virtual ~IDraggableCollection() = default;

    virtual bool Active() const = 0; // an item is being dragged
    // Makes the item for that card. Unless it is forced it may refuse while the strip still moves.
    virtual void StartDragging(SceneObject& buttonTransform, SnorbCollectionCard& card,
                               bool forceStartDrag) = 0;
    virtual void StartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) = 0;
    virtual bool CanStartDraggingExisting(SceneObject& draggedSnorb, SnorbCollectionCard& card) const = 0;
    virtual void StopDragging() = 0; // the finger was lifted
    virtual void UpdateCardSelections(SnorbCollectionCard& card) = 0;
    virtual Vector2 GetClampedPosition(Vector2 position, bool clampToBottom, bool isSticker) const = 0;
    virtual bool IsOutOfBounds(Vector2 position, bool checkOnlyBottom, bool isSticker) const = 0;
    virtual void SetRemoveLayoutVisible(bool visible, bool active) = 0;
    virtual void RegisterParent(CollectionScrollRect& parent) = 0;
    virtual void SnorbPlaced(const std::string& oldCharacterId, const std::string& newCharacterId) = 0;
    virtual SnorbCollectionCard* GetLastActiveCard() const = 0; // none unless it is selected
    virtual void SlotCleared(const std::string& characterId) = 0;
};

}
