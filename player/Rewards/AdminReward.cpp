#include "player/Rewards/AdminReward.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(AdminReward) {
    Field<&Self::Type>();
    Field<&Self::CustomType>("custom_type");
    Field<&Self::Amount>();
}

DESCRIBE(AdminRewardEntry) {
    Field<&Self::Header>();
    Field<&Self::Message>();
    Field<&Self::Rewards>();
}

}
