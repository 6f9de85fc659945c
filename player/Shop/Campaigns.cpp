#include "player/Shop/Campaigns.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Snorb {

bool CampaignWindow::IsOpen() const {
    return StartTime() < Clock::UtcNow() && Clock::UtcNow() < EndTime();
}

DESCRIBE(CampaignWindow) {
    Field<&Self::StartTimeUTC>("_startTimeUTC");
    Field<&Self::EndTimeUTC>("_endTimeUTC");
}

}
