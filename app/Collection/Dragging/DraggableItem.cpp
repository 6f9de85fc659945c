/*
 * Moves, turns, scales and places one item that a finger or the mouse drags over a picture.
 * OnFrame steers it by its state: a placed item waits in TryPickUp to be held, a free one follows
 * the first touch until that ends and the collection is told to stop, and a leaving one is left to
 * Shrink. The items share the list _all, in which FindOverlap looks for neighbours of the same
 * collection. RegisterParent must come first, since without a collection OnFrame does nothing.
 */
#include "app/Collection/Dragging/DraggableItem.h"

#include "common/Objects/SceneObjects.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"

#include <numbers>

namespace Snorb {

static constexpr float DegreesANotch = 10, ScaleANotch = 1.12f;

// Items do not take themselves off the list; the references to those that are gone are swept out
// here, when the next one is made. Until then FindOverlap has to skip them.
void DraggableItem::OnCreated() {
    std::erase(*_all, nullptr);
    _all->push_back(this);
}

IDraggableCollection* DraggableItem::Parent() const {
    return dynamic_cast<IDraggableCollection*>(_parent.Get());
}

// The interface is no Component, so the reference is held as one and Parent() casts it back. A
// collection that is not a Component would leave it null.
void DraggableItem::RegisterParent(IDraggableCollection& parent, SnorbCollectionCard& card) {
    _parent = dynamic_cast<Component*>(&parent);
    _card = &card;
}

void DraggableItem::SetContent(const SnorbCollectionCard& card, float scale, CardType type,
                               bool overrideScale) {
    _image->SetSprite(card.CharacterSprite());
    if (overrideScale) Owner().SetLocalScale({scale, scale, scale});
    _cardType = type;
    _characterId = card.CharacterId();
}

const Sprite* DraggableItem::GetSprite() const {
    return _image->GetSprite();
}

void DraggableItem::SetSortOrder(int sortingOrder) {
    Canvas* canvas = GetComponent<Canvas>();
    if (canvas == nullptr) canvas = AddComponent<Canvas>();
    canvas->SetOverridesSorting(true);
    canvas->SetSortingOrder(sortingOrder);
}

void DraggableItem::ToggleRaycast(bool isEnabled) {
    _image->SetTouchTarget(isEnabled);
}

bool DraggableItem::Overlaps(const SceneObject& other) const {
    return WorldSpaceOverlaps(*Owner().GetRect(), *other.GetRect());
}

void DraggableItem::Place(bool isPlaced) {
    _image->SetColor({});
    // If it still counted as held, the next step could pick it up again at once.
    _isOverlapping = _isHeldDown = false;
    _isPlaced = isPlaced;
    _smoothCenterValue = 0;
    _offsetPosition = {};
    if (Parent() == nullptr) return Log::Error("Snorb collection is null!");
    SoundManager::TryPlayIfSet(_onPlaceSfxID);
    Parent()->SnorbPlaced("", _characterId);
}

// A second call does nothing, and its onGone is dropped.
void DraggableItem::FlyBack(std::function<void()> onGone) {
    if (std::exchange(_isLeaving, true)) return;
    ToggleRaycast(false);
    StartRoutine(Shrink(std::move(onGone)));
}

Routine DraggableItem::Shrink(std::function<void()> onGone) {
    const Vector3 start = Owner().Position(), scale = Owner().LocalScale();
    co_await Tween(1 / 3.f, Easing::Linear, [&](float t) {
        // The card may vanish during the flight; the item then shrinks where it is.
        if (_card != nullptr) Owner().SetPosition(Lerp(start, _card->Owner().Position(), t));
        Owner().SetLocalScale(Lerp(scale, scale * 0.5f, t));
    });
    Owner().Destroy();
    if (onGone) onGone();
}

// ---- the finger

Vector2 DraggableItem::PlaceOf(const Touch& touch) const {
    return PointerEvents::ToWorld(Owner(), touch.position);
}

void DraggableItem::OnFrame() {
    if (Parent() == nullptr || _isLeaving) return;
    if (_isPlaced) return TryPickUp();
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.empty() || touches[0].IsOver()) return Parent()->StopDragging();
    // The first step after a pick-up notes how far the finger is from the item's centre, so that
    // the item does not jump under it.
    if (std::exchange(_beganTouch, false))
        _offsetPosition = PlaceOf(touches[0]) - Vector2(Owner().Position());
    MoveTo(PlaceOf(touches[0]) - _offsetPosition);
    // An item fresh from its card does not show the remove layout; one picked up from the picture
    // does.
    if (!_isFirstTouch) {
        const bool isSticker = _cardType == CardType::Sticker;
        Parent()->SetRemoveLayoutVisible(true, Parent()->IsOutOfBounds(Owner().Position(), true, isSticker));
    }
    if (touches.size() >= 2) {
        // The finger that turns it may rest on any button.
        PointerEvents::ForgetPress(GetComponentInParent<Canvas>()->RootCanvas().Owner());
        Pinch(touches[0], touches[1]);
    }
    Turn(DegreesANotch * float(int(Input::WentDown(Key::Left)) - int(Input::WentDown(Key::Right))));
    // Comes last, so that it judges the place and scale that this step ends with.
    FindOverlap();
}

// One step is longer than the time for which it must be held.
void DraggableItem::TryPickUp() {
    if (!_isHeldDown || Parent()->Active() || _card == nullptr ||
        !Parent()->CanStartDraggingExisting(Owner(), *_card))
        return;
    Log::Info("Start dragging existing item: " + std::string(NameOf(_cardType)));
    Parent()->StartDraggingExisting(Owner(), *_card);
    _isPlaced = _isFirstTouch = false;
    _beganTouch = true;
}

void DraggableItem::MoveTo(Vector2 place) {
    const Vector2 clamped = Parent()->GetClampedPosition(place, false, _cardType == CardType::Sticker);
    Owner().SetPosition({clamped.x, clamped.y, Owner().Position().z});
}

// Works from the values at the pinch's start, not from step to step: fingers that were 200 apart
// and are now 300 apart give 1.5 times the starting scale. A start distance of zero, which could
// not be divided by, starts the pinch anew.
void DraggableItem::Pinch(const Touch& first, const Touch& second) {
    const Vector2 span = second.position - first.position;
    const float angle = std::atan2(span.y, span.x) * 180 / std::numbers::pi_v<float>;
    if (second.phase == TouchPhase::Began || _pinchStartDistance <= 0) {
        _pinchStartDistance = span.Length();
        _pinchStartAngle = angle;
        _pinchStartRotation = Owner().LocalEulerAngles().z;
        _pinchStartScale = Owner().LocalScale();
        return;
    }
    if (second.IsOver()) return;
    SetStickerScale(_pinchStartScale * (span.Length() / _pinchStartDistance));
    Owner().SetLocalEulerAngles({0, 0, _pinchStartRotation + angle - _pinchStartAngle});
    if (!*_centerBetweenTouches) return;
    // Rises by 2 a second up to 0.5, the middle between the fingers, so the item glides there in a
    // quarter of a second. The offset of half the span makes OnFrame's own move aim at that same
    // middle.
    _smoothCenterValue = std::min(_smoothCenterValue + SmoothCenterSpeed * float(Clock::StepSeconds()), 0.5f);
    _offsetPosition = (PlaceOf(first) - PlaceOf(second)) * 0.5f;
    MoveTo(Lerp(PlaceOf(first), PlaceOf(second), _smoothCenterValue));
}

// The upper limit is for the vector's length, the lower one for each axis. A scale of (4, 4) is
// about 5.66 long and is cut to about (3.54, 3.54).
void DraggableItem::SetStickerScale(Vector2 scale) {
    if (_cardType != CardType::Sticker) return;
    if (scale.Length() > PinchMaxScale) scale = scale * (PinchMaxScale / scale.Length());
    Owner().SetLocalScale({std::max(scale.x, PinchMinScale), std::max(scale.y, PinchMinScale), 1});
}

void DraggableItem::Turn(float degrees) {
    if (degrees != 0) Owner().SetLocalEulerAngles({0, 0, Owner().LocalEulerAngles().z + degrees});
}

void DraggableItem::OnWheel(PointerEvent& event) {
    if (_isPlaced) return;
    const bool isSticker = _cardType == CardType::Sticker;
    // A power lets notches up and down cancel out: one up gives 1.12, one down 1 / 1.12.
    SetStickerScale(Vector2(Owner().LocalScale()) * std::pow(ScaleANotch, event.wheel.y));
    Turn(DegreesANotch * ((isSticker ? 0 : event.wheel.y) - event.wheel.x));
}

void DraggableItem::FindOverlap() {
    if (_cardType != CardType::Character) return;
    // Measured in the world, so that the item's scale counts. With reaches of 60 each, centres 119
    // apart overlap and 120 apart do not.
    const auto reach = [](const DraggableItem& item) {
        return (item.Owner().ToWorld(Vector3(item._radius, 0)) - item.Owner().ToWorld({})).Length();
    };
    _isOverlapping = std::ranges::any_of(*_all, [&](const DraggableItem* other) {
        return other != nullptr && other->_isPlaced && !other->_isLeaving && other->_parent == _parent &&
               other->_cardType == CardType::Character &&
               Vector2(other->Owner().Position() - Owner().Position()).Length() <
                   reach(*other) + reach(*this);
    });
    _image->SetColor(_isOverlapping ? Color{1, 0, 0, 128 / 255.f} : Color{});
}

DESCRIBE(DraggableItem) {
    Field<&Self::_image>();
    Field<&Self::_onPlaceSfxID>();
    Field<&Self::_radius>();
}

}
