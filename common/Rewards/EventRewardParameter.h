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
    std::string CustomReward; // the id of a Custom reward
    std::string IdleBusinessName, IdleDecorationName, IdleSkinName;
    int RewardQuantity = 1; // minutes, for the kinds that last a time
    bool ShowFromPromo = false;
    bool IsInChest = false;
    bool IsChasePrize = false;

    static EventRewardParameter Of(EventRewardType kind, int quantity = 1);
    static EventRewardParameter OfCustom(std::string id, int quantity = 1);

    EventRewardParameter Clone() const { return *this; }
    // Whether the quantity is a time.
    bool RewardTypeIsInfinite() const;
    bool RewardIsAlwaysSingular() const { return EventReward == EventRewardType::x2Multiplier; }
    std::string GetIdleSkinNameFormatted() const;

    bool operator==(const EventRewardParameter&) const = default;
};

}
