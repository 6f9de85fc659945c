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
    constexpr uint64_t ToRead = 45, ToAim = 18, ToNotice = 90; // steps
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
    if (_hasPrice && now < _readAt && IsTapped()) _tappedAt = now;
    _readAt = std::max(opened, std::min(_tappedAt, opened + ToNotice)) + ToRead;
    if (now >= std::max(_readAt, _movedAt + ToAim)) return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

bool SpendsAtOnce::IsTapped() const {
    const Rect button = PointerEvents::ScreenRect(Owner());
    return std::ranges::any_of(Input::Touches(), [&button](const Touch& touch) {
        return touch.phase == TouchPhase::Began && button.Contains(touch.position);
    });
}

DESCRIBE(SpendsAtOnce) {
    Field<&Self::_hasPrice>();
}

}
