/*
 * Starts a level with boosters, lives and powerups set up, then checks the analytics record that
 * the manager fills along the way. Stock and active effects must be in place before Start, since
 * the first checks read what the start recorded. Later events reach the record through the manager
 * or the game mode, and Record() fetches it anew at each check.
 */
#include "match3/GameMode/Match3AnalyticsManager.h"

#include "common/Analytics/LevelsAttemptAnalyticPayload.h"
#include "common/Progression/ProgressionHandler.h"
#include "tests/match3/Levels/LevelFixture.h"

using namespace Match3;
using Outcome = Match3AnalyticsManager::AttemptOutcomeType;

class AnalyticsTest : public LevelTest {
protected:
    static Match3AnalyticsManager& Manager() { return *Match3AnalyticsManager::Instance(); }
    static const LevelsAttemptAnalyticPayload& Record() { return *Manager().LevelAttemptPayload(); }
    static constexpr const char* Goal = R"({ "_goalType": 2, "_threshold": 50 })";

    ProgressionHandler* player = ProgressionHandler::Instance();
};

TEST_F(AnalyticsTest, AnAttemptTellsWithWhatItBeganAndHowItEnded) {
    Stats().Set("NUM_BOOST2", 1);
    Stats().Set("NUM_BOOST3", 1);
    player->SetSuperDiscoBallActive(true);
    player->SetInfiniteEndTime("INFINITE_BOOST_END_TIME3", 60, {}, {});
    player->UpdatePowerup(4, 6, "test");
    Start(Goal, R"(, "TotalMoves": 30, "LevelDifficulty": 3)");
    // The start has taken a life by now, so the record holds the count from before it.
    EXPECT_EQ(Record().StartingLives, player->GetNumLives() + 1);
    EXPECT_EQ(Record().BoosterInfo.BoosterTNTUsed, 1);
    EXPECT_EQ(Record().BoosterInfo.InfiniteBoosterTNTActive, 0);
    // Boost 3 is both in stock and endless, and the super disco ball is active: it is recorded as
    // the infinite super rainbow, and neither used counter rises.
    EXPECT_EQ(Record().BoosterInfo.InfiniteBoosterSuperRainbowActive, 1);
    EXPECT_EQ(Record().BoosterInfo.BoosterSuperRainbowUsed, 0);
    EXPECT_EQ(Record().BoosterInfo.BoosterRainbowUsed, 0);

    Manager().AddPowerupUsed(GameModeMatch3::PowerupCode::HORIZONTAL_SWEEP);
    Manager().AddInitialWinstreakInfo(
        {PieceType::ROCKET_HORIZONTAL, PieceType::ROCKET_VERTICAL, PieceType::BOMB}, true);
    Mode().OnMove();
    Mode().ResumeGame(false);
    // A copy, because the reload below brings a record with another id.
    const std::string id = Record().AttemptId;
    Manager().SendLevelAttempt(Outcome::ABORT);
    EXPECT_EQ(Record().Outcome, "abort");
    EXPECT_EQ(Record().Difficulty, "superHard");
    // Two fields in one number: 30 moves at the start and 29 left after one OnMove give 30 * 100 +
    // 29.
    EXPECT_EQ(Record().StartingMoves * 100 + Record().MovesLeft, 3029);
    EXPECT_EQ(Record().ContinueUsed, 1);
    EXPECT_EQ(Record().PowerupInfo.PowerupRowSweepUsed, 1);
    EXPECT_EQ(Record().PowerupInfo.PowerupShuffleInventory, player->GetPowerupCount(4));
    // The horizontal and the vertical rocket count together as 2 and the bomb as 1 TNT, hence 2 *
    // 10 + 1.
    EXPECT_EQ(Record().WinstreakInfo.WinstreakRocketActive * 10 + Record().WinstreakInfo.WinstreakTNTActive,
              21);
    EXPECT_GE(id.size(), 15u);
    Mode().ReloadGame();
    EXPECT_NE(Record().AttemptId, id);
    EXPECT_EQ(Record().ContinueUsed, 0);
}
