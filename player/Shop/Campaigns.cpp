/*
 * Tells whether a campaign runs now, and ties its two times to their remote keys and a check.
 */
#include "player/Shop/Campaigns.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Snorb {

bool CampaignWindow::IsOpen() const {
    // Both bounds are strict, so a window that starts and ends at the same moment never opens.
    return StartTime() < Clock::UtcNow() && Clock::UtcNow() < EndTime();
}

static const RemoteCheck<CampaignWindow> window{[](const CampaignWindow& window) {
    return Mistakes::InTimes({"_startTimeUTC", window.StartTimeUTC}, {"_endTimeUTC", window.EndTimeUTC},
                             window.DateTimeFormat);
}};

DESCRIBE(CampaignWindow) {
    Field<&Self::StartTimeUTC>("_startTimeUTC");
    Field<&Self::EndTimeUTC>("_endTimeUTC");
}

}
