#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DateTime PopupOrderingData::GetNextDayRolloverTimeFormatted(DateTime now) const {
    const DateTime today = now.Date() + DateTime::Parse(DayRolloverTime, TIME_FORMAT)->TimeOfDay();
    return today < now ? today.AddDays(1) : today;
}

static const RemoteCheck<PopupOrderingData> order{[](const PopupOrderingData& order) -> std::string {
    return DateTime::Parse(order.DayRolloverTime, order.TIME_FORMAT)
               ? ""
               : "DayRolloverTime: expected a time such as 7:00 AM";
}};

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
