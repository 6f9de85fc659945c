#pragma once
#include "common/Namespaces.h"

namespace Match3 {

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

}
