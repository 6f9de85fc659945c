#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

void SpendsAtOnce::OnFrame() {
    constexpr uint64_t ToRead = 45, ToAim = 18; // steps
    constexpr float Still = 20;
    const uint64_t now = World::StepNumber();
    const Vector2 place = PointerEvents::ToScreen(Owner(), Owner().Position());
    if (Distance(place, _place) > Still) {
        _place = place;
        _movedAt = now;
    }
    const Canvas* screen = GetComponentInParent<Canvas>();
    if (screen == nullptr) return;
    if (now >= std::max(UnderFinger::UnseenUntil(screen->Owner()) + ToRead, _movedAt + ToAim)) return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

DESCRIBE(SpendsAtOnce) {}

}
