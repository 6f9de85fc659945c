/*
 * Guards a button against hasty taps by delaying its first touch and by dropping presses that turn
 * into swipes.
 */
#include "common/Widgets/SpendsAtOnce.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Common {

void SpendsAtOnce::OnEnabled() {
    _appearedAt = World::StepNumber();
}

uint64_t SpendsAtOnce::TakesFingersFrom() const {
    constexpr uint64_t ToRead = 45; // steps
    // The later moment counts: unseen until step 160 and enabled at step 100 gives 205.
    return std::max(UnderFinger::UnseenUntil(Owner()), _appearedAt) + ToRead;
}

void SpendsAtOnce::OnPointerUp(PointerEvent& event) {
    constexpr float Swipe = 80; // a thumb that taps rolls less far
    if (Distance(event.press, event.position) > Swipe) PointerEvents::ForgetPress(Owner());
}

DESCRIBE(SpendsAtOnce) {}

}
