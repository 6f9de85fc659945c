/*
 * Checks which snorbels may come out of the claw machines and shops, and how the next prize is
 * chosen ahead of the pull. ResourceService forms the pools from character tables, the services
 * for the next pull roll a name from them, and the Pick methods of the inventory hand it over.
 * Tests that need exact pools put their own tables into Assets during a restart, so that the
 * services start with them.
 */
#include "player/Claw/NextPullServices.h"
#include "tests/player/Save/PlayerFixture.h"

#include <set>

using namespace Snorb;

namespace {

using Names = ResourceService::Names;

class PrizePoolsTest : public PlayerFixture {
protected:
    // Takes just the rows and wraps them in the list that the table expects. The file is added
    // inside Restart, because the services must find it when they start.
    void UseTable(const std::string& name, const std::string& rows) {
        Restart([&] {
            Assets::AddFile("tables/GameData/" + name + "CharacterData.json",
                            "{ \"characterDataList\": [" + rows + "] }");
        });
    }
};

}

TEST_F(PrizePoolsTest, TheAreaPoolGrowsWithTheStarsAndCountsWeights) {
    UseTable("AreaClawMachine", R"(
        { "Snorbel": "Pim", "Source": "Area Claw Machine", "Level Unlock": 1, "Weight": 2 },
        { "Snorbel": "Sipsy", "Source": "area claw machine", "Level Unlock": 3 },
        { "Snorbel": "Bloop", "Source": "Area Claw Machine", "Level Unlock": 1, "Enabled": false },
        { "Snorbel": "Dandle", "Source": "Area Claw Machine", "Level Unlock": 0 })");
    // Pim is in twice for its weight of 2, and Sipsy, which has no weight, once and only from 3
    // on. Bloop is switched off, and an unlock level of 0 keeps Dandle out altogether. The source
    // is matched without regard to case.
    EXPECT_EQ(Resources().FormNormalAreaPrizePool(2), (Names{"Pim", "Pim"}));
    EXPECT_EQ(Resources().FormNormalAreaPrizePool(3), (Names{"Pim", "Pim", "Sipsy"}));

    // The first area promises new ones until five are owned; the second promises nothing.
    const struct {
        int level;
        Names owned;
        const char* prize;
    } cases[] = {{3, {}, "Pim"},
                 {3, {"Pim"}, "Sipsy"},
                 {3, {"Pim", "Sipsy"}, "Pim"},
                 {3, {"Pim", "a", "b", "c", "d"}, "Pim"},
                 {5, {"Pim"}, "Pim"}};
    FixedChance::Use(true);
    // The expected prize is the first name of the pool that counts. With Pim owned only Sipsy is
    // new; with both owned the whole pool is used again. The letters fill up the count: five owned
    // names end the promise, so Pim comes although Sipsy is still new.
    for (const auto& c : cases) {
        Service<NextAreaPullService>().Roll(c.level, c.owned);
        EXPECT_EQ(Service<NextAreaPullService>().Name(), c.prize) << c.level << " " << c.owned.size();
    }
}

TEST_F(PrizePoolsTest, SpecialPrizesJoinOnlyWhenAllowed) {
    const auto has = [](const Names& pool, const char* name) { return std::ranges::count(pool, name) > 0; };
    for (const bool vip : {false, true}) {
        for (const bool leaderboard : {false, true}) {
            const Names pool = Resources().GetSeasonPrizePool(1, vip, leaderboard);
            // A true flag counts as 1, so the pool grows from 4 to 5 or 6.
            EXPECT_EQ(pool.size(), 4u + vip + leaderboard);
            EXPECT_EQ(has(pool, "Quillow"), vip);
            EXPECT_EQ(has(pool, "Ladlebear"), leaderboard);
        }
        EXPECT_EQ(has(Resources().FormLastChancePrizePool(vip), "Earlybird"), vip);
    }
    // Total() is one past the last season, and such a number gives an empty pool rather than an
    // error.
    EXPECT_TRUE(Resources().GetSeasonPrizePool(SeasonTypeExtensions::Total(), true, true).empty());
}

TEST_F(PrizePoolsTest, ThePrizeIsRolledAheadAndSurvivesARestart) {
    Inventory().PickLastChancePrize(false);
    const std::string next = Service<NextLastChancePullService>().Name();
    // Another seed would lead to other rolls, so the same name can be relied on only if it was
    // saved before the restart.
    Restart([] { Random::Seed(99); });
    Inventory().PickLastChancePrize(false);
    EXPECT_EQ(Inventory().GetLastChancePrizes().back(), next);
    // One that was rolled for another season is not given.
    ASSERT_TRUE(Inventory().PickSeasonPrize(4, false, false));
    EXPECT_EQ(Resources().GetCharacterSeasonId(Inventory().GetSeasonPrizeNames(4).at(0)), 4);
    EXPECT_FALSE(Inventory().PickAreaPrize()); // nothing was paid
}

TEST_F(PrizePoolsTest, ANewAreaPrizeThatHasComeAnotherWayIsNotGivenASecondTime) {
    const auto next = [] { return Service<NextAreaPullService>().Name(); };
    WinLevels(2);
    Inventory().PullAreaPrize(1);
    ASSERT_TRUE(Inventory().PickAreaPrize());
    const std::string wished = next();
    Give(wished);
    // Owning the wished one makes the service roll again at once, without waiting for a pull.
    const std::string brought = next();
    EXPECT_NE(brought, wished);
    Give(wished);
    // A second copy of what is already owned is no reason to roll again.
    EXPECT_EQ(next(), brought);

    PullsProgression pulls; // of the player's other computer
    pulls.AreaPulls = {PullResult("Pim"), PullResult(wished), PullResult(brought)};
    // These prizes arrive as saved data and not through a pull or a gift, and the name rolled
    // ahead must give way all the same.
    Player().UpdateLocalSaveData("PullsProgression", pulls.ToJson(), false);
    EXPECT_NE(next(), brought);
    EXPECT_NE(next(), wished);
}

TEST_F(PrizePoolsTest, AnEmptyPoolGivesNothing) {
    Restart([] {
        // Prizes rolled ahead are kept in the store, so it is emptied as well; otherwise one from
        // the former tables could still be given.
        DeviceStore::DeleteAll();
        for (const char* table : {"LastChance", "SeasonClawMachine"})
            Assets::AddFile(Format("tables/GameData/{0}CharacterData.json", table), "{}");
    });
    EXPECT_FALSE(Inventory().PickLastChancePrize(true));
    EXPECT_FALSE(Inventory().PickSeasonPrize(0, true, true));
    EXPECT_TRUE(Inventory().AllCharacters().empty());
}

TEST_F(PrizePoolsTest, ASnorbelWithoutAReadablePriceIsNotForSale) {
    UseTable("LimitedTimeStore",
             R"({ "Snorbel": "Origor", "Source": "Limited Time Store", "Snorbbuck Cost": "12a" },
                                    { "Snorbel": "Bonsy", "Source": "Limited Time Store", "Snorbbuck Cost": "12" })");
    // "12a" must not be read as 12. The row is left out, while its neighbour stays and is found in
    // small letters too.
    EXPECT_EQ(Resources().GetCharacter("Origor"), nullptr);
    EXPECT_EQ(Resources().GetCharacter("bonsy")->SnorbBuckPrice, 12);
}
