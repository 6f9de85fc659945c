/*
 * Describes the advert break settings under explicit names, so a member can be renamed without
 * changing the name it is described by.
 */
#include "app/Adverts/AdBreakConfig.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(AdBreak) {
    Field<&Self::Type>("_adBreakType");
    Field<&Self::TriggerAmount>("_triggerAmount");
    Field<&Self::Reward>("_reward");
    Field<&Self::Enabled>("_enabled");
}

DESCRIBE(AdBreakConfig) {
    Field<&Self::MinLevel>("_minLevel");
    Field<&Self::AutoplayDelay>("_autoplayDelay");
    Field<&Self::AdBreaks>("_adBreaks");
}

}
