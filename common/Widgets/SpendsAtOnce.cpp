#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

void SpendsAtOnce::OnFrame() {
    constexpr uint64_t ToRead = 45; // steps
    const Canvas* screen = GetComponentInParent<Canvas>();
    if (screen == nullptr || World::StepNumber() >= UnderFinger::UnseenUntil(screen->Owner()) + ToRead)
        return;
    for (const Graphic* part : GetComponentsInChildren<Graphic>()) UnderFinger::LeaveOut(part->Owner());
}

DESCRIBE(SpendsAtOnce) {}

}
