#pragma once
#include "common/Events/EventRecords.h"

#include <optional>

namespace Common {

// What a watched advert adds to the event progress of the level that was just won. It holds until the main menu has
// shown that level, also when the game ends before.
class EventProgressAdReward {
public:
    enum class BonusType { NONE = 0, ADD = 1, MULTIPLY = 2 };

    struct Bonus {
        std::string rewardString; // "+5", "X2"
        BonusType bonusType = BonusType::NONE;
        int bonusAmount = 0;
        // Of the level, once saveGameProgress has looked.
        std::optional<int> baseReward;
        std::optional<bool> is2XMultiplierActive;
    };

    static Bonus& State();
    static void setReward(std::string rewardString);
    static int calculateReward(int baseReward);
    static void reset();

    static BonusType parseRewardType(std::string_view rewardString);
    static int parseRewardAmount(std::string_view rewardString);
    static std::optional<EventLastGameProgressData> getLastGameProgress();
    static void saveGameProgress();
};

}
