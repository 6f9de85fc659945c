#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "common/Singletons/OptionalService.h"
#include "engine/Core/Math.h"

namespace Engine {
class SceneObject;
}

namespace Snorb {

// Shows what was paid on its way to its counter. Only the main menu plays this role.
class RewardFlights : public OptionalService<RewardFlights> {
public:
    // From a point of the screen, or its middle; to the target, or to the place of such rewards.
    virtual void Fly(const EventRewardParameter& reward, std::optional<Vector3> from = {},
                     SceneObject* target = nullptr) = 0;
};

}
