#include "common/Rewards/EventRewardParameter.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(EventRewardParameter) {
    Field("EventReward", &Self::EventReward);
    Field("CustomReward", &Self::CustomReward);
    Field("IdleBusinessName", &Self::IdleBusinessName);
    Field("IdleDecorationName", &Self::IdleDecorationName);
    Field("IdleSkinName", &Self::IdleSkinName);
    Field("RewardQuantity", &Self::RewardQuantity);
    Field("ShowFromPromo", &Self::ShowFromPromo);
    Field("IsInChest", &Self::IsInChest);
    Field("IsChasePrize", &Self::IsChasePrize);
}

}
