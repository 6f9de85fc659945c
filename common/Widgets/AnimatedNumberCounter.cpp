/*
 * Runs a label's number towards a new value as a routine that waits between steps. The step size
 * is worked out once from the distance, the duration and the rate, and the last step is cut to
 * land on the target.
 */
#include "common/Widgets/AnimatedNumberCounter.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"

namespace Common {

Routine AnimatedNumberCounter::CountText(Ref<Text> textObject, int previousValue, int newValue,
                                         std::string formattedResult) const {
    const Ref<AnimatedNumberCounter> self = this;
    // In 64 bits, as the distance between two ints may not fit in one.
    const int64_t way = int64_t(newValue) - previousValue;
    // Rounded up, so the count is never longer than planned: 0 to 100 in 0.5 s at 30 steps a
    // second is 100 / 15, so 7 a step, with 2 left for the fifteenth.
    const auto step =
        int64_t(std::ceil(double(std::abs(way)) / std::max(_duration * float(_countFPS), 1.0f)));
    // Label and counter may go away during a wait, so both are asked again before each step. Equal
    // numbers leave the label untouched.
    for (int64_t value = previousValue; value != newValue && self != nullptr && textObject != nullptr;) {
        SoundManager::TryPlayIfSet(_countSfx);
        value += std::clamp(newValue - value, -step, step);
        textObject->SetText(Format(formattedResult, ToText(value, _numberFormat)));
        co_await Seconds(1 / float(_countFPS));
    }
}

DESCRIBE(AnimatedNumberCounter) {
    Field<&Self::_countFPS>();
    Field<&Self::_duration>();
    Field<&Self::_numberFormat>();
    Field<&Self::_countSfx>();
}

}
