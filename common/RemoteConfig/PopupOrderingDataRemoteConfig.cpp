#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"

#include "common/RemoteConfig/RemoteRecord.h"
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

static const RemoteRecord<PopupOrderingData> record{"POPUP_ORDERING_DATA"};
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
