#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

// A tab may bring it to where it has stood before.
void SpendsAtOnce::OnEnabled() {
    _uncoveredAt = World::StepNumber();
}

void SpendsAtOnce::OnFrame() {
    // Steps, and UnderFinger adds a glance: who taps again within half a second has not looked yet.
    constexpr uint64_t ToRead = 33, ToAim = 18, InOneGo = 18, ToClose = 15;
    constexpr float Still = 20;
    const uint64_t now = World::StepNumber();
    const Vector2 place = PointerEvents::ToScreen(Owner(), Owner().Position());
    if (Distance(place, _place) > Still) {
        _place = place;
        _movedAt = now;
    }
    const Canvas* screen = GetComponentInParent<Canvas>();
    if (screen == nullptr) return;
    const Tap tap = TapAbove();
    if (tap == Tap::OnCover) _uncoveredAt = now + ToClose;
    if (tap == Tap::InVain && _hasPrice) _tappedAt = now;
    const uint64_t opened = std::max(UnderFinger::UnseenUntil(screen->Owner()), _uncoveredAt);
    if (now >= std::max({opened + ToRead, _tappedAt + InOneGo, _movedAt + ToAim})) return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

void SpendsAtOnce::OnPointerUp(PointerEvent& event) {
    constexpr float Swipe = 80; // a thumb that taps rolls less far
    if (Distance(event.press, event.position) > Swipe) PointerEvents::ForgetPress(Owner());
}

SpendsAtOnce::Tap SpendsAtOnce::TapAbove() const {
    const Rect button = PointerEvents::ScreenRect(Owner());
    for (const Touch& touch : Input::Touches()) {
        if (!button.Contains(touch.position)) continue;
        const SceneObject* top = UnderFinger::At(touch.position);
        if (top == nullptr || !top->IsChildOf(Owner())) return Tap::OnCover;
        if (touch.phase == TouchPhase::Began && !UnderFinger::Counts(touch.id)) return Tap::InVain;
    }
    return Tap::None;
}

DESCRIBE(SpendsAtOnce) {
    Field<&Self::_hasPrice>();
}

}
