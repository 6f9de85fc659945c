#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>

namespace Common {

// Where an event takes its progress from. Meta takes it from every level.
enum class EventGameModeTypes { Meta, IAP, Match3, BlockBlast, BubblePop, Solitaire, Bingo };

enum class DefaultEventGoalTypes { Unknown, None, CompleteLevels, WatchAds };
enum class DefaultEventGoalSubTypes { Unknown, None, SeasonPass1, Event1 };

// What live events may have the player collect in a level. The names are keys of the level's statistics.
// Unknown and None never count.
enum class Match3EventGoalTypes {
    Unknown,
    None,
    RedGems,
    BlueGems,
    GreenGems,
    YellowGems,
    PurpleGems,
    HelicoptersMade,
    RocketsMade,
    BombsMade,
    DiscoBallsMade,
    CombosMade,
    Crates,
    Grass,
    Cupboards,
    Mailboxes,
    Balloons,
    Potions,
    Vases,
    OwlStatues,
    Bushes,
    Honey,
    Safes,
    Ducks,
    BigDucks,
    PiggyBanks,
    Oysters,
    ColoredCrates,
    IceMachines,
    Curtains,
    Bubbles,
};

// What an event counts, by the names of a goal type and a sub-type.
struct EventGoalSubTypePair {
    RECORD(EventGoalSubTypePair)
    std::string EventGoal, SubType;

    bool operator==(const EventGoalSubTypePair&) const = default;
};

}
