#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Common {

DateTime PopupOrderingData::GetNextDayRolloverTimeFormatted(DateTime now) const {
    std::optional<DateTime> time = DateTime::Parse(DayRolloverTime, TIME_FORMAT);
    if (!time) {
        Log::Warning("The popups' day can't end at \"" + DayRolloverTime + "\"");
        time = DateTime::Parse(PopupOrderingData().DayRolloverTime, TIME_FORMAT);
    }
    const DateTime today = now.Date() + time->TimeOfDay();
    return today < now ? today.AddDays(1) : today;
}

DESCRIBE(PopupOrderingData) {
    Field<&Self::DataType>();
    Field<&Self::UseRemote>();
    Field<&Self::PopupKeysInOrder>();
    Field<&Self::PopupCutoffs>();
    Field<&Self::MinPopupsForCutoff>();
    Field<&Self::DayRolloverTime>();
}
DESCRIBE(PopupOrderingDataRemoteConfig) {}

}
