/*
 * Writes a remaining time in a form that gets finer as it runs out.
 */
#include "common/Time/Countdown.h"

namespace Common {

std::string Countdown::Text(int seconds) {
    const TimeSpan left = TimeSpan::FromSeconds(seconds);
    if (left.TotalDays() >= 1) return ToText(left, "d\\d\\ h\\h");
    // 3725 seconds give "1:02:05", and 65 give "1:05".
    return ToText(left, left.TotalHours() >= 1 ? "h\\:mm\\:ss" : "m\\:ss");
}

}
