#include "engine/Time/TimeZone.h"

#include "engine/Core/AppStatic.h"
#include <unicode/locid.h>
#include <unicode/timezone.h>

namespace Engine {

static AppStatic<std::shared_ptr<const icu::TimeZone>> chosen;

bool TimeZone::Set(const std::string& name) {
    chosen->reset();
    if (name.empty()) return true;
    std::shared_ptr<const icu::TimeZone> zone(
        icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(name)));
    if (*zone == icu::TimeZone::getUnknown()) return false;
    *chosen = std::move(zone);
    return true;
}

// By the system's own rules, as all its clocks go. ICU's are often older, and countries change theirs.
static TimeSpan OffsetOfDevice(DateTime utc) {
    const std::time_t time = utc.UnixMilliseconds() / 1000;
    std::tm local{};
    tzset(); // the device may have travelled
    localtime_r(&time, &local);
    return TimeSpan::FromSeconds(double(local.tm_gmtoff));
}

// What local time is ahead of UTC at that moment.
static TimeSpan Offset(DateTime utc) {
    if (!*chosen) return OffsetOfDevice(utc);
    int32_t raw = 0, summer = 0;
    UErrorCode status = U_ZERO_ERROR;
    (*chosen)->getOffset(static_cast<UDate>(utc.UnixMilliseconds()), false, raw, summer, status);
    if (U_FAILURE(status)) return TimeSpan::Zero();
    return TimeSpan::FromMilliseconds(raw + summer);
}

DateTime TimeZone::ToLocal(DateTime utc) {
    return utc + Offset(utc);
}

std::string TimeZone::DisplayName() {
    const std::shared_ptr<const icu::TimeZone> zone =
        *chosen ? *chosen : std::shared_ptr<const icu::TimeZone>(icu::TimeZone::detectHostTimeZone());
    icu::UnicodeString name;
    std::string text;
    return zone->getDisplayName(icu::Locale::getEnglish(), name).toUTF8String(text);
}

}
