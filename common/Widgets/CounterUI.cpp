/*
 * Keeps the number that counts apart from the one on the label. SetNumber stores the target at
 * once, and OnFrame moves the label towards it while the clock runs.
 */
#include "common/Widgets/CounterUI.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Effect.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"

namespace Common {

void CounterUI::SetNumber(int number, bool animate) {
    if (!animate) {
        // Otherwise a count under way would overwrite the number in the next frame.
        _count.Stop();
        _number = number;
        return Show(number);
    }
    // A count that is under way goes on from what is seen.
    _from = _shown;
    // The target changes before the label does, so Add in the middle of a count builds on the full
    // sum and loses nothing.
    _number = number;
    _count.Start(_countSeconds);
}

void CounterUI::Pulse() {
    if (_animator != nullptr) _animator->SetTrigger("PULSE");
    if (_arrivalEffect != nullptr && _effectParent != nullptr)
        Instantiate(*_arrivalEffect, _effectParent.Get());
}

void CounterUI::OnFrame() {
    // Worked out in double, where the difference of two ints cannot overflow. From 50 to 200, a
    // share of 0.5 shows 125.
    if (_count.IsRunning()) Show(int(_from + (double(_number) - _from) * _count.Step()));
}

void CounterUI::Show(int number) {
    _shown = number;
    if (_label != nullptr) _label->SetText(Format("{0:N0}", number));
}

DESCRIBE(CounterUI) {
    Field<&Self::_label>();
    Field<&Self::_animator>();
    Field<&Self::_arrivalEffect>();
    Field<&Self::_effectParent>();
    Field<&Self::_countSeconds>();
    Operation<&Self::Pulse>();
}

}
