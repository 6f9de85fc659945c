/*
 * Switches the waiting animation on when its component is created, and turns the picture
 * component's own object about z each frame by the clock's step, so that the frame rate does not
 * matter.
 */
#include "app/Widgets/Spinner.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Snorb {

void Spinner::OnCreated() {
    _spinnerAnimator->SetEnabled(true);
}

void SpinSpinnerImage::OnFrame() {
    // With the defaults a frame of 0.02 s gives -1 * 500 * 0.02 = -10 degrees.
    const float turn = float(SpinDirection()) * _speed * float(Clock::StepSeconds());
    Owner().SetLocalEulerAngles({0, 0, Owner().LocalEulerAngles().z + turn});
}

DESCRIBE(Spinner) {
    Field<&Self::_spinnerAnimator>();
}
DESCRIBE(SpinSpinnerImage) {
    Field<&Self::_clockwise>();
    Field<&Self::_speed>();
}

}
