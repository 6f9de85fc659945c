/*
 * Sends a player's test name and group to analytics, either as plain membership or as a test
 * really seen, and drops records that are null or have no test name.
 */
#include "common/RemoteConfig/ABTesting_Base.h"

#include "common/Analytics/AnalyticsManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void ABTesting_Base::SendAB_Analytic(const ABTestCommonInfo* info) {
    if (info == nullptr || info->test_name.empty()) return;
    AnalyticsManager::Instance()->SendAbTestInfo(info->test_name, info->test_group);
}

void ABTesting_Base::SendAB_AnalyticExecution(const ABTestCommonInfo* info) {
    if (info == nullptr || info->test_name.empty()) return;
    AnalyticsManager::Instance()->SendAbTestExecutionInfo(info->test_name, info->test_group);
}

void ABTesting_Base::SendABAnalyticsIfChanged(const ABTestCommonInfo* previousABInfo,
                                              const ABTestCommonInfo* currentInfo) {
    // A move from group A to B is sent, the same name and group again is not. Without a previous
    // record the current one counts as changed.
    if (previousABInfo != nullptr && currentInfo != nullptr && currentInfo->SameAs(*previousABInfo)) return;
    SendAB_Analytic(currentInfo);
}

DESCRIBE(ABTestCommonInfo) {
    Field<&Self::test_name>();
    Field<&Self::test_group>();
}
DESCRIBE(ABTesting_Base) {}

}
