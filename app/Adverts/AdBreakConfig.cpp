#include "app/Adverts/AdBreakConfig.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(AdBreak) {
    Field("_adBreakType", &Self::Type);
    Field("_triggerAmount", &Self::TriggerAmount);
    Field("_reward", &Self::Reward);
    Field("_enabled", &Self::Enabled);
}

DESCRIBE(AdBreakConfig) {
    Field("_minLevel", &Self::MinLevel);
    Field("_autoplayDelay", &Self::AutoplayDelay);
    Field("_adBreaks", &Self::AdBreaks);
}

}
