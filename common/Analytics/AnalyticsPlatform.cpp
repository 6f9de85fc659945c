/*
 * Registers a platform with the manager when it starts; the manager must exist by then.
 */
#include "common/Analytics/AnalyticsPlatform.h"

#include "common/Analytics/AnalyticsManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void AnalyticsPlatform::OnStarted() {
    AnalyticsManager::Instance()->RegisterPlatform(*this);
}

DESCRIBE(AnalyticsPlatform) {}

}
