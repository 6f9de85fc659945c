#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(PopupOrderingData) {
    Field("DataType", &Self::DataType);
    Field("UseRemote", &Self::UseRemote);
    Field("PopupKeysInOrder", &Self::PopupKeysInOrder);
    Field("PopupCutoffs", &Self::PopupCutoffs);
    Field("MinPopupsForCutoff", &Self::MinPopupsForCutoff);
    Field("DayRolloverTime", &Self::DayRolloverTime);
}
DESCRIBE(PopupOrderingDataRemoteConfig) {}

}
