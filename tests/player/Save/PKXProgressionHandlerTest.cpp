/*
 * Plays levels against the player's save without a screen and checks what they leave in it: stars,
 * coins, cash, lives, streaks and the record sent to the cloud. A level is a filled stats cache
 * that HandleProgression pays out, by way of the fixture's PlayLevel. Where a value must last, the
 * test calls Restart before it looks, so that a new handler has to read it back from the committed
 * device store. Tables replaced through Assets::AddFile give small limits that a test can reach.
 */
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "player/Claw/PluskModeService.h"
#include "tests/common/Cloud/FakeCloud.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;

using PKXProgressionHandlerTest = PlayerFixture;

// With 13 levels, winning the last one pays a blue star in place of a star, and so does a random
// level after it. The win's NUM_LIVES of 1 makes the difference between 3 and 2 lives.
TEST_F(PKXProgressionHandlerTest, WhatALevelPays) {
    const struct {
        int before; // of 13
        bool isWon;
        int levels, randomLevels, stars, blueStars, coins, lives;
    } cases[] = {
        {0, true, 1, 0, 1, 0, 10, 3},   {0, false, 0, 0, 0, 0, 0, 2},
        {12, true, 13, 0, 0, 1, 10, 3}, // the last one counts as the first random one too
        {13, true, 13, 1, 0, 1, 10, 3}, {13, false, 13, 0, 0, 0, 0, 2},
    };
    for (const auto& c : cases) {
        // The pointer difference is the row's index, which works because c is a reference into the
        // array and not a copy.
        SCOPED_TRACE(&c - cases);
        // Coins are counted from the 1000 of a new save, so the pay of the row before must be
        // gone.
        DeviceStore::DeleteAll();
        Player().SetMatch3LevelsCompleted(c.before);
        Player().UpdateLives(-2, "");
        PlayLevel(c.isWon);
        Player().UpdateCoinMeta(); // with the result: nothing is left for it
        Restart();
        EXPECT_EQ(Player().GetLevelsCompleted("MATCH3"), c.levels);
        EXPECT_EQ(Player().RandomModeLevelsCompleted(), c.randomLevels);
        EXPECT_EQ(Player().GetNumStars(), c.stars);
        EXPECT_EQ(PluskModeService::GetNumBlueStars(), c.blueStars);
        EXPECT_EQ(Player().GetNumCoins() - 1000, c.coins);
        EXPECT_EQ(Player().GetNumGreenCash(), c.coins);
        EXPECT_EQ(Player().GetNumLives(), c.lives);
    }
}

TEST_F(PKXProgressionHandlerTest, TheCapTakesOnlyWhatIsAboveIt) {
    Player().UpdatePowerup(1, 7, "");
    Player().UpdatePowerup(4, 150, "");
    const int few = Player().GetPowerupCount(1);
    Player().CapPowerups();
    EXPECT_EQ(Player().GetPowerupCount(1), few);
    EXPECT_EQ(Player().GetPowerupCount(4), 99);
}

// Thirteen wins make 12 stars, as the thirteenth pays a blue one. With 20 levels the missing star
// is added at the first start, 12 + 1 = 13, and the second start must not add another. The
// fourteenth level then has a number again and pays a star.
TEST_F(PKXProgressionHandlerTest, WhoHasWonTheLastLevelHasAStarForEachWhenAnUpdateAddsMore) {
    WinLevels(13);
    std::set<int> drawn;
    for (const bool first : {true, false}) {
        FixedChance::Use(first);
        PlayLevel();
        drawn.insert(Player().GetRandomLevel());
    }
    EXPECT_EQ(drawn.size(), 2u) << "the same one comes again";
    ASSERT_EQ(Player().GetNumStars(), 12);
    for (int start = 0; start < 2; start++) {
        Restart([] { Assets::AddFile("tables/GameLevelsConfigDataAsset.json", R"({ "_maxLevel": 20 })"); });
        EXPECT_EQ(Player().GetNumStars(), 13);
    }
    PlayLevel();
    EXPECT_EQ(Player().GetNumStars(), 14);
}

// An ordinary win pays the same amount into coins and cash. Here the coins go from 1000 to 1010
// and the cash stays at 0.
TEST_F(PKXProgressionHandlerTest, ABonusLevelBringsCoinsAlone) {
    GameModeRuntimeManager::Instance().GameModeVariant = "Bonus";
    PlayLevel();
    Restart();
    EXPECT_EQ(Player().GetNumCoins(), 1010);
    EXPECT_EQ(Player().GetNumGreenCash(), 0);
}

TEST_F(PKXProgressionHandlerTest, ALevelIsPaidBeforeTheServerIsAskedAndSavedAfter) {
    FakeCloud& cloud = FakeCloud::Make();
    cloud.SetOnlineStatus(CloudServiceHandler::OnlineState::OFFLINE);
    PlayLevel();
    EXPECT_EQ(cloud.asked, "check;");
    World::Step();
    // Asserted, since back() on the next line needs a list that is not empty.
    ASSERT_TRUE(cloud.asked.ends_with(" PROGRESSION/SaveGame;")) << cloud.asked;
    EXPECT_NE(cloud.saved.back().Data.find(R"("NumOfStars":1,"Match3LevelsCompleted":1)"), std::string::npos);
}

TEST_F(PKXProgressionHandlerTest, CashIsSpentOnlyWhereThereIsEnough) {
    // Shared with the listener, which is not removed here and may outlive the test's own
    // variables.
    const auto changes = std::make_shared<std::vector<int>>();
    PKXProgressionHandler::OnGreenCashChanged().Add([changes](int change) { changes->push_back(change); });
    // Adding 0 is not announced, and spending 6 out of 5 is refused without a change.
    for (const int amount : {0, 5}) Player().AddGreenCash(amount, "", "", false);
    for (const int amount : {6, 5}) Player().SpendGreenCash(amount, "", "", "", true);
    EXPECT_EQ(*changes, (std::vector{5, -5}));
}

TEST_F(PKXProgressionHandlerTest, TheProfileKeepsItsBestStreakAlsoOfEndlessLevels) {
    for (const auto& [before, after] : {std::pair{0, 2}, {13, 13}}) { // of 13 levels with a number
        DeviceStore::DeleteAll();
        Player().SetMatch3LevelsCompleted(before);
        // A streak of 2 after one of 4 must not lower the best one. Past level 13 the streak still
        // counts, while LevelsWon stays at 13.
        for (const int streak : {4, 2}) {
            DeviceStore::SetInt("TOTAL_WIN_STREAK", streak);
            PlayLevel();
        }
        Restart();
        EXPECT_EQ(Player().GetProfileStatData(),
                  (ProfileStatData{.AvatarName = "-1", .LevelsWon = after, .BestWinStreak = 4}));
    }
}

TEST_F(PKXProgressionHandlerTest, WinsInARowCountUntilALevelIsLeft) {
    Player().SetLevelsCompleted("Match3", 31); // from here on they count
    const auto enter = [] { Player().PrepareToEnterNextLevel(); };
    for (int wins = 1; wins <= 3; wins++) {
        enter();
        EXPECT_EQ(Player().GetTempCachedBonusWinStreak(), wins - 1); // what the level begins with
        Player().SetWinStreaks(true);
        EXPECT_EQ(Player().GetBonusWinStreak(), wins);
    }
    // This level has no result when the restart comes, and that costs both streaks.
    enter();
    Restart();
    EXPECT_EQ(Player().GetBonusWinStreak() + Player().GetTotalWinStreak(), 0);
}

TEST_F(PKXProgressionHandlerTest, StreaksCountFromTheLevelThatTheSettingsName) {
    Assets::AddFile("tables/Match3GameSettings.json", R"({ "MinWinStreakLevel": 3 })");
    for (int levels = 0; levels < 5; levels++) {
        Player().SetLevelsCompleted("Match3", levels);
        // With true the limit lies one level lower: after 2 levels the streak is locked for false
        // but open for true.
        EXPECT_EQ(Player().IsBonusWinStreakLocked(false), levels < 3) << levels;
        EXPECT_EQ(Player().IsBonusWinStreakLocked(true), levels < 2) << levels;
    }
}

TEST_F(PKXProgressionHandlerTest, ASecondSetOfManagersGoesByItself) {
    ProgressionHandler* first = &Player();
    Instantiate(*Assets::Template("Boot/Progress"));
    World::Step();
    EXPECT_EQ(&Player(), first);
    EXPECT_EQ(World::FindAll<InGameStats>().size(), 1u);
    EXPECT_EQ(NewLivesTimerManager::Instance()->GetComponent<ProgressionHandler>(), first);
    EXPECT_EQ(SuperDiscoBallRemoteConfig::Instance()->GetComponent<ProgressionHandler>(), first);
}
