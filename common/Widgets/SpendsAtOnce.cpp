#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

void SpendsAtOnce::OnEnabled() {
    _appearedAt = World::StepNumber();
}

void SpendsAtOnce::OnFrame() {
    constexpr uint64_t ToRead = 33; // steps, and UnderFinger adds a glance
    const Canvas* screen = GetComponentInParent<Canvas>();
    if (screen == nullptr) return;
    const uint64_t appearedAt = std::max(UnderFinger::UnseenUntil(screen->Owner()), _appearedAt);
    if (World::StepNumber() >= appearedAt + ToRead) return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

void SpendsAtOnce::OnPointerUp(PointerEvent& event) {
    constexpr float Swipe = 80; // a thumb that taps rolls less far
    if (Distance(event.press, event.position) > Swipe) PointerEvents::ForgetPress(Owner());
}

DESCRIBE(SpendsAtOnce) {}

}
