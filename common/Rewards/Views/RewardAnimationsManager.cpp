/*
 * Finds the animation for a reward in a list, where the first match wins.
 */
#include "common/Rewards/Views/RewardAnimationsManager.h"

#include "engine/Core/Describe.h"

namespace Common {

RewardAnimation* AllRewardAnimations::GetAnimation(const Reward& reward) const {
    for (RewardAnimation* animation : _animations) {
        // Types are compared by address, so a subclass of the animation's reward type doesn't
        // match.
        if (animation != nullptr && &animation->GetRewardType() == &reward.GetType()) return animation;
    }
    return nullptr;
}

DESCRIBE(RewardAnimation) {}
DESCRIBE(AllRewardAnimations) {
    Field<&Self::_animations>();
}
DESCRIBE(RewardAnimationsManager) {
    Field<&Self::_allRewardAnimations>();
}

}
