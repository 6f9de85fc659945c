/*
 * Lists the fields of the remote event records under which their values are described. A new step
 * starts with the FREE product id and so counts as a free reward until another is set.
 */
#include "common/Spare/Parts/RemoteEventRecords.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(RemoteEventStepData) {
    Field<&Self::_stepGoal>();
    Field<&Self::ProductID>();
    Field<&Self::IsVideoAd>();
}
DESCRIBE(RemoteEventDataSerializable) {
    Field<&Self::_eventID>();
    Field<&Self::_analyticsID>();
    Field<&Self::_eventDataType>();
    Field<&Self::_isDormant>();
    Field<&Self::_requiredLevel>();
    Field<&Self::_startTimeUTC>();
    Field<&Self::_endTimeUTC>();
    Field<&Self::_repeatCooldown>();
    Field<&Self::_repeatAmount>();
    Field<&Self::_eventSteps>();
}
DESCRIBE(RemoteConfigOptions) {}

}
