#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Time/TimeSpan.h"

namespace Engine {
class Text;
}

namespace Common {

// The time that an event has left: "3d 4h", and on its last day "05:07:09". One label may stand for both.
class TimerView : public Component {
    DESCRIBED(TimerView, Component)
public:
    static constexpr std::string_view TIMESPAN_DAY_FORMAT = R"(d\d\ h\h)";
    static constexpr std::string_view TIMESPAN_HOURS_FORMAT = R"(hh\:mm\:ss)";

    void UpdateTimerText(TimeSpan time);
    static bool GreaterThanOneDayLeft(TimeSpan remainingTime) { return remainingTime.Days() >= 1; }

private:
    Ref<Text> _hoursTimerText, _daysTimerText;
};

}
