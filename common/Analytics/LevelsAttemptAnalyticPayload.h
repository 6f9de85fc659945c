#pragma once
#include "common/Namespaces.h"

#include <cstdint>
#include <string>

namespace Common {

// What analytics hears of one attempt at a level: how it began, what the player used, and how it ended. Plain
// values; each platform decides how it sends them.

struct LevelsAttemptAnalyticBoosterInfo {
    int16_t BoosterTNTUsed = 0, BoosterRocketUsed = 0, BoosterRainbowUsed = 0, BoosterSuperRainbowUsed = 0;
    int16_t InfiniteBoosterTNTActive = 0, InfiniteBoosterRocketActive = 0, InfiniteBoosterRainbowActive = 0,
            InfiniteBoosterSuperRainbowActive = 0;
    int32_t BoosterTNTInventory = 0, BoosterRocketInventory = 0, BoosterRainbowInventory = 0;
};

struct LevelsAttemptAnalyticPowerupInfo {
    int16_t PowerupHammerUsed = 0, PowerupColumnSweepUsed = 0, PowerupRowSweepUsed = 0,
            PowerupShuffleUsed = 0;
    int32_t PowerupHammerInventory = 0, PowerupColumnSweepInventory = 0, PowerupRowSweepInventory = 0,
            PowerupShuffleInventory = 0;
};

struct LevelsAttemptAnalyticWinstreakInfo {
    int16_t WinstreakTNTActive = 0, WinstreakRocketActive = 0, WinstreakPropellerActive = 0,
            WinstreakRainbowActive = 0, WinstreakSuperRainbowActive = 0;
    int32_t Winstreak = 0;
    int16_t FullBoost = 0;
};

struct LevelsAttemptAnalyticPayload {
    LevelsAttemptAnalyticPayload(); // draws the id

    std::string AttemptId;
    int64_t StartTimestamp = 0, EndTimestamp = 0; // Unix seconds
    std::string Content, Difficulty, Outcome;
    int32_t CoinsUsed = 0;
    int16_t ContinueUsed = 0, StartingMoves = 0, MovesLeft = 0, StartingLives = 0;
    int32_t StartCoinBalance = 0;
    LevelsAttemptAnalyticBoosterInfo BoosterInfo;
    LevelsAttemptAnalyticPowerupInfo PowerupInfo;
    LevelsAttemptAnalyticWinstreakInfo WinstreakInfo;
};

}
