/*
 * Counts down to a timestamp in whole minutes. Init stores the label and the target and writes at
 * once; after that OnFrame works the minutes out each frame and touches the text only when they
 * differ from those shown.
 */
#include "app/Widgets/TimerText.h"

#include "common/Time/TimeUtility.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

void TimerText::Init(std::string label, int targetTimestamp) {
    _label = std::move(label);
    _targetTimestamp = targetTimestamp;
    SetText(true);
}

void TimerText::OnFrame() {
    if (_targetTimestamp) SetText(false);
}

void TimerText::SetText(bool force) {
    constexpr int MinutesPerDay = 24 * 60;
    // A target in the past is held at 0. With 7325 seconds left this gives 122 minutes, written as
    // "2h 2m".
    const int minutes =
        std::max(0, SaturatedDifference(_targetTimestamp.value_or(0), TimeUtility::TimestampNow())) / 60;
    // Init needs force: _minutes starts at 0, so a target less than a minute away would look
    // unchanged, and so would a new label.
    if (std::exchange(_minutes, minutes) == minutes && !force) return;

    if (_text == nullptr) _text = GetComponent<Text>(); // it may be called before its object was ever active
    // Whole days are taken out here: 1500 minutes give 1 day and 25 % 24 = 1 hour.
    const int hours = minutes / 60 % 24;
    _text->SetText(_label + (minutes >= MinutesPerDay ? Format("{0}d {1}h", minutes / MinutesPerDay, hours)
                                                      : Format("{0}h {1}m", hours, minutes % 60)));
}

DESCRIBE(TimerText) {
    Field<&Self::_text>();
}

}
