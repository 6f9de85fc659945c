#pragma once
#include "common/Namespaces.h"

namespace Snorb {

// What a daily mission counts. Names and numbers are stored. How to add one: player/README.md.
enum class DailyMissionTaskType {
    None,
    ShareTask1,
    ShareTask2,
    ShareTask3,
    Magnet,
    BeatLevels,
    FindSpecificSnorbels,
    BuyAnySnorbels,
    FindAndBuySpecificSnorbels,
    BeatLevels10,
    FindSpecificSizeSnorbels,
    CraftSnorbels,
    CraftSpecificSize,
    CraftNewSize,
    ShareSpecificSizeSnorbels,
    ShareSpecificSnorbels,
    ShareSameSnorbels,
    FindRandomSnorbels,
    ShareRandomSnorbels,
    LikePostsInFeed,
    BuyAnySnorbelsFromStore,
    BuyAnySnorbelsFromFeed,
    SpendCoins,
    SpendVerozAvoze,
    SpendVerozAvozeInFeed,
    EarnSquadPoints,
    Match3UseAnyBoosts,
    Match3UseSpecificBoosts,
    Match3UseAnyPowerups,
    Match3UseSpecificPowerups,
    BeatLevelsInRow,
    CompleteArea,
    CollectAnySnorbels,
    SharePostsInFeed,
    PiecesMatched,
    PowerUpsCreated,
};

// 1 to 3 are the numbers of the boosts that a level starts with; the rest are the powerups used in it.
enum class DailyMissionPowerupType { None, Rocket, Bomb, Disco, Hammer, RowSweep, ColumnSweep, Shuffle };

// The goals of the daily coins.
enum class DailyTaskType { None, ShareTask1, ShareTask2, ShareTask3, Magnet };

}
