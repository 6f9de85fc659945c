#include "engine/Time/TimeZone.h"

#include "engine/Core/AppStatic.h"
#include <unicode/locid.h>
#include <unicode/timezone.h>

namespace Engine {

static AppStatic<std::shared_ptr<const icu::TimeZone>> chosen, ofDevice;

static const icu::TimeZone& Zone() {
    if (*chosen) return **chosen;
    if (!*ofDevice) *ofDevice = std::shared_ptr<const icu::TimeZone>(icu::TimeZone::detectHostTimeZone());
    return **ofDevice;
}

void TimeZone::LookAgain() {
    ofDevice->reset();
}

bool TimeZone::Set(const std::string& name) {
    chosen->reset();
    if (name.empty()) return true;
    std::shared_ptr<const icu::TimeZone> zone(
        icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(name)));
    if (*zone == icu::TimeZone::getUnknown()) return false;
    *chosen = std::move(zone);
    return true;
}

static TimeSpan OffsetAt(DateTime value, bool isLocal) {
    int32_t raw = 0, summer = 0;
    UErrorCode status = U_ZERO_ERROR;
    Zone().getOffset(static_cast<UDate>(value.UnixMilliseconds()), isLocal, raw, summer, status);
    if (U_FAILURE(status)) return TimeSpan::Zero();
    return TimeSpan::FromMilliseconds(raw + summer);
}

TimeSpan TimeZone::Offset(DateTime utc) {
    return OffsetAt(utc, false);
}

DateTime TimeZone::ToLocal(DateTime utc) {
    return utc + OffsetAt(utc, false);
}

DateTime TimeZone::ToUtc(DateTime local) {
    return local - OffsetAt(local, true);
}

std::string TimeZone::DisplayName() {
    icu::UnicodeString name;
    std::string text;
    return Zone().getDisplayName(icu::Locale::getEnglish(), name).toUTF8String(text);
}

}
