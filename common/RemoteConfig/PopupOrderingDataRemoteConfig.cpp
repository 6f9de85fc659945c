/*
 * Works out when the popups' day ends, and checks that an order names known popups and a readable
 * rollover time. The calculation relies on that check, as it dereferences the parsed time without
 * asking.
 */
#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"

#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

DateTime PopupOrderingData::GetNextDayRolloverTimeFormatted(DateTime now) const {
    // With 7:00 AM, a now of 6:00 gives 7:00 the same day and 9:00 gives 7:00 the next day. At
    // exactly 7:00 the result is now itself.
    const DateTime today = now.Date() + DateTime::Parse(DayRolloverTime, TIME_FORMAT)->TimeOfDay();
    return today < now ? today.AddDays(1) : today;
}

static const RemoteCheck<PopupOrderingData> order{[](const PopupOrderingData& order) -> std::string {
    // Both lists go through one loop, paired with their names so that the text can say which of
    // them holds the unknown key.
    for (const auto& [member, keys] : {std::pair{"PopupKeysInOrder", &order.PopupKeysInOrder},
                                       std::pair{"PopupCutoffs", &order.PopupCutoffs}}) {
        for (const std::string& key : *keys) {
            if (!PopupManager::Instance()->HasKey(key))
                return Format("{0}: there is no popup \"{1}\"", member, key);
        }
    }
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
