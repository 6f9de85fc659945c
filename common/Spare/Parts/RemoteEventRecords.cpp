#include "common/Spare/Parts/RemoteEventRecords.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(RemoteEventStepData) {
    Field("_stepGoal", &Self::_stepGoal);
    Field("ProductID", &Self::ProductID);
    Field("IsVideoAd", &Self::IsVideoAd);
}
DESCRIBE(RemoteEventDataSerializable) {
    Field("_eventID", &Self::_eventID);
    Field("_analyticsID", &Self::_analyticsID);
    Field("_eventDataType", &Self::_eventDataType);
    Field("_isDormant", &Self::_isDormant);
    Field("_requiredLevel", &Self::_requiredLevel);
    Field("_startTimeUTC", &Self::_startTimeUTC);
    Field("_endTimeUTC", &Self::_endTimeUTC);
    Field("_repeatCooldown", &Self::_repeatCooldown);
    Field("_repeatAmount", &Self::_repeatAmount);
    Field("_eventSteps", &Self::_eventSteps);
}
DESCRIBE(RemoteConfigOptions) {}

}
