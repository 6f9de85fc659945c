#pragma once
#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/Dragging/IDraggableCollection.h"
#include "engine/Core/AppStatic.h"
#include "engine/Input/Touch.h"
#include "engine/UI/PointerHandlers.h"

namespace Snorb {

// What is dragged out of a card, and stays on the picture once it is placed. It follows one finger; a second one
// turns it and scales a sticker. With a mouse the wheel does that: it scales a sticker and turns a Snorbel, and the
// sideways wheel or the arrow keys turn both. Its collection makes, places and destroys it.
class DraggableItem : public Component, public HoverHandler, public WheelHandler {
    DESCRIBED(DraggableItem, Component)
public:
    static constexpr float PinchMinScale = 0.5f, PinchMaxScale = 5, HoldDownTime = 0.01f,
                           SmoothCenterSpeed = 2;

    static void SetCenterBetweenTouches(bool centers) { *_centerBetweenTouches = centers; }

    void RegisterParent(IDraggableCollection& parent, SnorbCollectionCard& card);
    void SetContent(const SnorbCollectionCard& card, float scale, CardType type, bool overrideScale);
    void Place(bool isPlaced);
    // It is taken from the finger, and shrinks into its card within a third of a second; then it is gone.
    void FlyBack(std::function<void()> onGone = {});
    void SetSortOrder(int sortingOrder);
    void ToggleRaycast(bool isEnabled);

    const std::string& CharacterId() const { return _characterId; }
    CardType GetCardType() const { return _cardType; }
    SnorbCollectionCard* Card() const { return _card; }
    const Sprite* GetSprite() const;
    bool IsOverlapping() const { return _isOverlapping; } // another Snorbel of its collection
    bool Overlaps(const SceneObject& other) const;

    void OnPointerEnter(PointerEvent&) override { _isHeldDown = true; }
    void OnPointerExit(PointerEvent&) override { _isHeldDown = false; }
    void OnWheel(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    IDraggableCollection* Parent() const;
    Vector2 PlaceOf(const Touch& touch) const;
    void TryPickUp();
    void MoveTo(Vector2 place);
    void Pinch(const Touch& first, const Touch& second);
    void SetStickerScale(Vector2 scale);
    void Turn(float degrees);
    void FindOverlap();
    Routine Shrink(std::function<void()> onGone);

    static inline AppStatic<bool> _centerBetweenTouches;
    static inline AppStatic<std::vector<Ref<DraggableItem>>> _all;

    Ref<Image> _image;
    std::string _onPlaceSfxID;
    float _radius = 60; // in its own units: two Snorbels may not come nearer than the sum of theirs

    Ref<Component> _parent;
    Ref<SnorbCollectionCard> _card;
    std::string _characterId;
    CardType _cardType = CardType::Character;
    bool _isPlaced = false, _isLeaving = false, _isOverlapping = false;
    bool _isHeldDown = false, _isFirstTouch = true, _beganTouch = false;
    Vector2 _offsetPosition, _pinchStartScale{1, 1};
    float _pinchStartDistance = 0, _pinchStartAngle = 0, _pinchStartRotation = 0, _smoothCenterValue = 0;
};

}
