/*
 * Writes the remaining time in one of two formats and shows the label that belongs to it. Both
 * labels must be set.
 */
#include "common/Widgets/TimerView.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

void TimerView::UpdateTimerText(TimeSpan time) {
    const bool hasDays = GreaterThanOneDayLeft(time);
    Text* shown = hasDays ? _daysTimerText : _hoursTimerText;
    // Compared by label, so one that stands for both stays on.
    for (Text* label : {_hoursTimerText, _daysTimerText}) label->Owner().SetActive(label == shown);
    // Time that has run out shows as 00:00:00. Exactly 24 hours still reads "1d 0h".
    shown->SetText(
        ToText(std::max(time, TimeSpan::Zero()), hasDays ? TIMESPAN_DAY_FORMAT : TIMESPAN_HOURS_FORMAT));
}

DESCRIBE(TimerView) {
    Field<&Self::_hoursTimerText>();
    Field<&Self::_daysTimerText>();
}

}
