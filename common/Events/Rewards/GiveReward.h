#pragma once
#include "common/Rewards/EventRewardParameter.h"

#include <string_view>

namespace Common {

// Decides what each kind of reward pays, and pays it into the player's progress, at once and in full. It shows nothing.
// Skins and custom rewards go to the game's CustomRewardsHandler.
class GiveReward {
public:
    static constexpr int ROCKET_INDEX = 1, BOMB_INDEX = 2, DISCOBALL_INDEX = 3; // boosts
    static constexpr int HAMMER_INDEX = 1, HSWEEPER_INDEX = 2, VSWEEPER_INDEX = 3,
                         SHUFFLER_INDEX = 4; // powerups

    static void Give(const EventRewardParameter& reward, std::string_view source, std::string_view subsource,
                     std::string_view details);
};

}
