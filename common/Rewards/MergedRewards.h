#pragma once
#include "common/Rewards/EventRewardParameter.h"

#include <vector>

namespace Common {

// One entry for each kind of reward, with its total, in the order of first sight. Skins stay apart.
std::vector<EventRewardParameter> MergedRewards(const std::vector<EventRewardParameter>& rewards);

}
