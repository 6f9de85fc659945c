/*
 * Keeps a clock that runs on the real seconds passed, not on later readings of the device's clock.
 * OnCreated works out a starting time, DeviceTime adds the seconds to it, and GetServerTime
 * measures the offset that ServerSyncedTime adds on top. LocalTime turns that sum into the local
 * zone. OnCreated has to run before the times mean anything.
 */
#include "common/Time/TimeSync.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Net/TextQuery.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/Time/TimeZone.h"

namespace Common {

namespace {

constexpr std::string_view Tag = "<color=blue>[TimeSync]</color> ";
constexpr std::string_view ServerFormat = "yy-MM-dd HH:mm:ss";
constexpr std::string_view TesterFormat = "dd/MM/yyyy h:mm tt";
// In the sample answer below, the line break, five digits and a space fill places 0 to 6. The 17
// characters from place 7 on are "25-01-01 12:00:00".
constexpr size_t ServerTimeStart = 7, ServerTimeLength = 17;

}

void TimeSync::OnCreated() {
    if (!_instance.Take(*this)) return;
    Owner().KeepAcrossScenes();
    // Takes off the seconds already counted, since DeviceTime adds the full count: at 12:00:10
    // with 10 counted the start is 12:00:00, and at a count of 40 the clock says 12:00:30.
    _deviceTimeAtStartup = Clock::UtcNow() - TimeSpan::FromSeconds(Clock::RealSeconds());
    _didSyncTime = true;
}

DateTime TimeSync::DeviceTime() const {
    return _deviceTimeAtStartup.AddSeconds(Clock::RealSeconds());
}
DateTime TimeSync::LocalTime() const {
    return TimeZone::ToLocal(ServerSyncedTime());
}

Task<void> TimeSync::GetServerTime() {
    // The component may be destroyed while the answer is awaited, so its members are touched only
    // after this reference was checked.
    const Ref<TimeSync> self = this;
    DateTime serverTime;
    std::string failure;
    try {
        const std::string answer = co_await QueryText(_timeServer, _timeServerPort, _timeServerSeconds);
        if (!self) co_return;
        serverTime = ReadAnswer(answer);
        // Server 12:00:05 against device 12:00:00 gives 5 seconds.
        _serverTimeOffset = serverTime - DeviceTime();
        _didSyncTime = true;
    } catch (const std::exception& error) {
        failure = error.what();
    }
    // A failed query arrives here without the check inside the try block.
    if (!self) co_return;
    if (!failure.empty()) Log::Error(Format("{0}Failed to get server time, reason: {1}", Tag, failure));
    Log::Info(Format("{0}Server Time: {1} Current Device Time: {2}, Offset: {3}", Tag, serverTime,
                     DeviceTime(), _serverTimeOffset));
}

// "\n60676 25-01-01 12:00:00 00 0 0 100.0 UTC *"
DateTime TimeSync::ReadAnswer(const std::string& answer) {
    if (answer.size() < ServerTimeStart + ServerTimeLength)
        throw std::runtime_error("The answer is too short");
    const auto time = DateTime::Parse(answer.substr(ServerTimeStart, ServerTimeLength), ServerFormat);
    if (!time) throw std::runtime_error("The answer holds no time");
    return *time;
}

bool TimeSync::IsValidTime(std::string_view dateTimeString) {
    return dateTimeString.empty() || DateTime::Parse(dateTimeString, TesterFormat);
}

std::string TimeSync::FormatTime(DateTime dateTimeToFormat) {
    return ToText(dateTimeToFormat, TesterFormat);
}

DESCRIBE(TimeSync) {
    Field<&Self::_timeServer>();
    Field<&Self::_timeServerPort>();
    Field<&Self::_timeServerSeconds>();
}

}
