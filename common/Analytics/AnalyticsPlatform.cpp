#include "common/Analytics/AnalyticsPlatform.h"

#include "common/Analytics/AnalyticsManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void AnalyticsPlatform::OnStarted() {
    if (AnalyticsManager* manager = AnalyticsManager::Instance()) manager->RegisterPlatform(*this);
}

DESCRIBE(AnalyticsPlatform) {}

}
