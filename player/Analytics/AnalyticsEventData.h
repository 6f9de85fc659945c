#pragma once
#include <cstdint>
#include <string>

// What the AnalyticsEventService remembers between the calls that make up one report. None of it is saved.

namespace Snorb {

struct LevelAttemptEventData {
    bool LevelAttemptStarted = false, LevelAttemptEnded = false;
    int LevelIndex = 0;
    std::string LevelDifficulty; // "tutorial", "normal", "hard", "superHard" or "bonus"
    std::string LevelOutcome;
    bool IsBonusLevel = false;
    bool IsPluskMode = false; // the endless mode after the last level
    bool IsPendingSendEvent = false;
    int64_t StartTimestamp = 0, EndTimestamp = 0; // Unix seconds
    int WinStreak = 0;
    bool FullBoost = false;
    int CoinsUsed = 0, ContinueUsed = 0;
    int StartMoves = 0, EndMoves = 0, StartLives = 0, StartCoins = 0, EndCoins = 0;

    // 1 where the player has fewer at the end than at the start.
    int BoosterRocketUsed = 0, BoosterTNTUsed = 0, BoosterRainbowUsed = 0;
    int PowerupHammerUsed = 0, PowerupRowSweepUsed = 0, PowerupColumnSweepUsed = 0, PowerupShuffleUsed = 0;

    // At the start.
    int BoosterRocketInventory = 0, BoosterTNTInventory = 0, BoosterRainbowInventory = 0;
    int PowerupHammerInventory = 0, PowerupRowSweepInventory = 0, PowerupColumnSweepInventory = 0,
        PowerupShuffleInventory = 0;
    int InfiniteBoosterRocketActive = 0, InfiniteBoosterTNTActive = 0, InfiniteBoosterRainbowActive = 0;
    int WinstreakRocketActive = 0, WinstreakTNTActive = 0, WinstreakPropellerActive = 0,
        WinstreakRainbowActive = 0;

    bool IsOpen() const { return LevelAttemptStarted && !LevelAttemptEnded; }
};

struct CollectionEventData {
    std::string EventId;
    int StartEventMilestone = 0, EndEventMilestone = 0;
    bool IsEventActiveAndValid = false;
    bool IsEventCompleted = false; // already when the level began
    bool IsPendingSendEvent = false;
};

struct FeedPostEventData {
    std::string LastViewedPostId, LastViewedCharacterId, LastSharedPostId;
};

struct VideoAdEventData {
    std::string Source, Subsource, Details;
};

struct PurchaseEventData {
    std::string Source, Subsource, Details;
};

}
