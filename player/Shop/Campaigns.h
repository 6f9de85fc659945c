#pragma once
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Time/DateTime.h"

namespace Snorb {

// What promotions and other campaigns share: they come from the remote configuration, and may run between two times.
struct CampaignWindow {
    RECORD(CampaignWindow)
    static constexpr const char* DateTimeFormat = "dd.MM.yyyy HH:mm:ss";

    std::string StartTimeUTC, EndTimeUTC;

    // One whose times can't be read never opens.
    DateTime StartTime() const {
        return DateTime::Parse(StartTimeUTC, DateTimeFormat).value_or(DateTime::MaxValue());
    }
    DateTime EndTime() const {
        return DateTime::Parse(EndTimeUTC, DateTimeFormat).value_or(DateTime::MinValue());
    }
    bool IsOpen() const;
};

}
