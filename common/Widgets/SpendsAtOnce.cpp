#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

void SpendsAtOnce::OnFrame() {
    // Steps, and UnderFinger adds a glance: who taps again within half a second has not looked yet.
    constexpr uint64_t ToRead = 33, ToAim = 18, InOneGo = 18, ToNotice = 135;
    constexpr float Still = 20;
    const uint64_t now = World::StepNumber();
    const Vector2 place = PointerEvents::ToScreen(Owner(), Owner().Position());
    if (Distance(place, _place) > Still) {
        _place = place;
        _movedAt = now;
    }
    const Canvas* screen = GetComponentInParent<Canvas>();
    if (screen == nullptr) return;
    const uint64_t opened = UnderFinger::UnseenUntil(screen->Owner());
    if (_hasPrice && IsTappedInVain()) _tappedAt = now;
    const uint64_t readAt = std::max(opened + ToRead, std::min(_tappedAt + InOneGo, opened + ToNotice));
    if (now >= std::max(readAt, _movedAt + ToAim)) return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

void SpendsAtOnce::OnPointerUp(PointerEvent& event) {
    constexpr float Swipe = 80; // a thumb that taps rolls less far
    if (Distance(event.press, event.position) > Swipe) PointerEvents::ForgetPress(Owner());
}

bool SpendsAtOnce::IsTappedInVain() const {
    const Rect button = PointerEvents::ScreenRect(Owner());
    return std::ranges::any_of(Input::Touches(), [&button](const Touch& touch) {
        return touch.phase == TouchPhase::Began && button.Contains(touch.position) &&
               !UnderFinger::Counts(touch.id);
    });
}

DESCRIBE(SpendsAtOnce) {
    Field<&Self::_hasPrice>();
}

}
