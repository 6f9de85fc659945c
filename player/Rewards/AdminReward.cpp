#include "player/Rewards/AdminReward.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(AdminReward) {
    Field("Type", &Self::Type);
    Field("custom_type", &Self::CustomType);
    Field("Amount", &Self::Amount);
}

DESCRIBE(AdminRewardEntry) {
    Field("Header", &Self::Header);
    Field("Message", &Self::Message);
    Field("Rewards", &Self::Rewards);
}

}
