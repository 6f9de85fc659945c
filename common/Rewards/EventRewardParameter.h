#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>

namespace Common {

// The numbers and names are stored and sent.
enum class EventRewardType {
    None = 0,
    Coins = 1,
    Lives = 2,
    InfiniteLives = 3,
    Rockets = 4,
    InfiniteRockets = 5,
    Bombs = 6,
    InfiniteBombs = 7,
    DiscoBalls = 8,
    InfiniteDiscoBalls = 9,
    Hammers = 10,
    HorizontalSweepers = 11,
    VerticalSweepers = 12,
    Shufflers = 13,
    x2Multiplier = 14,
    GreenCash = 15,
    IdleSkin = 16,
    Custom = 17,
    ExtraMaxLives = 18,
    Currency_3 = 19,
};

// One reward of an event, a mission, a pass or a shop offer, as tables and saved records hold it.
struct EventRewardParameter {
    RECORD(EventRewardParameter)

    EventRewardType EventReward = EventRewardType::Coins;
    std::string CustomReward;
    std::string IdleBusinessName, IdleDecorationName, IdleSkinName;
    int RewardQuantity = 1;
    bool ShowFromPromo = false;
    bool IsInChest = false;
    bool IsChasePrize = false;

    bool operator==(const EventRewardParameter&) const = default;
};

}
