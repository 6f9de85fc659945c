/*
 * Splits a refresh in two: marking sets a flag, and UpdateTest later clears it and reads the
 * record.
 */
#include "common/RemoteConfig/RemoteConfigRecord.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

void RemoteConfigComponent::MarkAllForRefresh() {
    for (RemoteConfigComponent* record : World::FindAll<RemoteConfigComponent>())
        record->_refreshConfigData = true;
}

void RemoteConfigComponent::UpdateTest() {
    if (!std::exchange(_refreshConfigData, false)) return;
    const std::string& hash = RemoteConfigStrings::AssignmentHash();
    // The hash is remembered only under this rule. The first time there is none to compare with,
    // so the record is read; after that, a mark under the same hash ends here.
    if (_rules.oncePerAssignment && std::exchange(_lastConfigHash, hash) == hash) return;
    TakeRecord();
    // This must follow TakeRecord, as TestInfo points into the record just taken.
    if (_rules.reportsTest) SendAB_Analytic(TestInfo());
}

DESCRIBE(RemoteConfigComponent) {
    Field<&Self::_refreshConfigData>();
}

}
