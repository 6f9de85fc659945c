#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Tasks/Task.h"
#include "engine/Time/DateTime.h"

namespace Common {

// The clock of everything that must not follow the player when he sets his device's clock while the game
// runs: events, seasons, the day of the popups. It is the device's time at the start, moved on by the seconds
// that really pass, and corrected by a time server if the game asks one. It stands in the first scene and
// lives to the end of the run.
class TimeSync : public Component {
    DESCRIBED(TimeSync, Component)
public:
    static TimeSync* Instance() { return _instance.Get(); }

    DateTime DeviceTime() const; // UTC, as are all but LocalTime
    DateTime ServerSyncedTime() const { return DeviceTime() + _serverTimeOffset; }
    DateTime LocalTime() const;
    bool DidSyncTime() const { return _didSyncTime; }

    // Asks the time server in the background. Without an answer the clock stays as it is.
    Task<void> GetServerTime();

    // The form in which times are written for testers. No text is a valid time, too.
    static bool IsValidTime(std::string_view dateTimeString);
    static std::string FormatTime(DateTime dateTimeToFormat);

protected:
    void OnCreated() override;

private:
    static DateTime ReadAnswer(const std::string& answer);

    static inline InstanceSlot<TimeSync> _instance;

    std::string _timeServer = "time.nist.gov";
    int _timeServerPort = 13;     // Daytime
    float _timeServerSeconds = 5; // how long it may take to answer

    DateTime _deviceTimeAtStartup;
    TimeSpan _serverTimeOffset;
    bool _didSyncTime = false;
};

}
