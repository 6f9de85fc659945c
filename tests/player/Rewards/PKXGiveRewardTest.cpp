/*
 * Gives rewards of each kind and compares everything the player holds before and after, so a gift
 * that lands in the wrong place shows as well as one that is missing. The holdings are read into a
 * map under the names of the reward kinds, which lets one routine check both the game's own kinds
 * and those of the live events. Further tests cover how cash is reported, gifts with a negative
 * quantity, and the reward road, where claims from another device mix with those made here.
 */
#include "player/Rewards/PKXGiveReward.h"
#include "common/Events/Rewards/GiveReward.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;

namespace {

class PKXGiveRewardTest : public PlayerFixture {
protected:
    // What the player has, by the name of the reward that brings it. Times are in minutes.
    static std::map<std::string, int> Holdings() {
        PKXProgressionHandler& player = Player();
        // Time that has run out counts as 0, not as a negative number. Rounding takes up the
        // moments that pass between giving and reading, so 2 minutes given are read as 2.
        const auto minutes = [&player](const char* key) {
            return int(std::lround(
                std::max(0.0, (player.GetInfiniteEndTime(key) - Clock::UtcNow()).TotalMinutes())));
        };
        return {{"Coins", player.GetNumCoins()},
                {"Lives", player.GetNumLives()},
                {"GreenCash", player.GetNumGreenCash()},
                {"Currency_3", player.GetCurrency3()},
                {"Rockets", player.GetBoostCount(1)},
                {"Bombs", player.GetBoostCount(2)},
                {"DiscoBalls", player.GetBoostCount(3)},
                {"Hammers", player.GetPowerupCount(1)},
                {"HorizontalSweepers", player.GetPowerupCount(2)},
                {"VerticalSweepers", player.GetPowerupCount(3)},
                {"Shufflers", player.GetPowerupCount(4)},
                {"InfiniteLives", minutes("INFINITE_LIVES_END_TIME")},
                {"InfiniteRockets", minutes("INFINITE_BOOST_END_TIME1")},
                {"InfiniteBombs", minutes("INFINITE_BOOST_END_TIME2")},
                {"InfiniteDiscoBalls", minutes("INFINITE_BOOST_END_TIME3")},
                {"x2Multiplier", minutes("X2_MULTIPLIER_END_TIME")}};
    }

    // Each kind adds to its own holding and to no other; one that has none is refused with an error, or is harmless.
    template <class Kind>
    static void GiveEachKind(const std::function<void(Kind)>& give,
                             const std::set<std::string_view>& refused) {
        for (const Kind kind : ValuesOf<Kind>()) {
            const std::string name(NameOf(kind));
            if (name == "Custom") continue;
            // Starts low, so that two more lives fit below the maximum and a refill can be seen.
            // It has to come before the holdings are read.
            DeviceStore::SetInt("NUM_LIVES", 1);
            auto expected = Holdings();
            // A kind without a holding leaves the expected map as it was, so giving it may change
            // nothing.
            if (expected.contains(name)) expected[name] += 2;
            // Endless lives also fill up the ordinary ones.
            if (name == "InfiniteLives") expected["Lives"] = Player().GetMaxLives();
            LogCapture log;
            give(kind);
            EXPECT_EQ(Holdings(), expected) << name;
            // contains gives true or false, which compares as 1 or 0: one error for a refused kind
            // and none for the others.
            EXPECT_EQ(std::ranges::count(log.Lines(), LogLevel::Error, &LogCapture::Line::level),
                      refused.contains(name))
                << name;
        }
    }
};

}

TEST_F(PKXGiveRewardTest, EveryKindOfTheGame) {
    GiveEachKind<RewardType>([](RewardType kind) { PKXGiveReward::Give(kind, 2, "test", ""); },
                             {"SeasonPassCurrency", "IdleSkin", "ExtraMaxLives", "Keys", "BonusScore"});
}

TEST_F(PKXGiveRewardTest, EveryKindOfTheLiveEvents) {
    GiveEachKind<EventRewardType>(
        [](EventRewardType kind) { PKXGiveReward::Give(EventRewardParameter::Of(kind, 2), "test", ""); },
        {"ExtraMaxLives"});
}

TEST_F(PKXGiveRewardTest, CashIsBookedAndReportedOnceWhoeverPaysIt) {
    const EventRewardParameter cash = EventRewardParameter::Of(EventRewardType::GreenCash, 7);
    // Turns what is logged during one payment into letters, so a single comparison shows who
    // reported it and how often. Reporting twice would give "gg".
    const auto reports = [](const std::function<void()>& pay) {
        const LogCapture log;
        pay();
        std::string text; // g: the game's own, k: the kit's
        for (const LogCapture::Line& line : log.Lines()) {
            if (line.text.find("currencyName: cash") != line.text.npos) text += "g";
            if (line.text == "AnalyticsManager SendEarnVirtualCurrency") text += "k";
        }
        return text;
    };
    EXPECT_EQ(reports([&] { PKXGiveReward::Give(cash, "test", ""); }), "g");
    // With false as its last argument the cash is still paid, but nobody reports it.
    EXPECT_EQ(reports([&] { PKXGiveReward::Give(cash, "test", "", false); }), "");
    EXPECT_EQ(reports([&] { GiveReward::Give(cash, "test", "", ""); }), "k");
    // Three payments of 7 make 21, the silent one included, and all of them land in the same
    // balance. None may be booked under the other key.
    EXPECT_EQ(Player().GetNumGreenCash(), 21);
    EXPECT_EQ(DeviceStore::GetInt("NUM_CURRENCY_2"), 0);
}

TEST_F(PKXGiveRewardTest, AGiftNeverTakes) {
    const auto giveAll = [](int quantity) {
        for (const EventRewardType kind : ValuesOf<EventRewardType>())
            PKXGiveReward::Give(EventRewardParameter::Of(kind, quantity), "test", "");
    };
    // Fills the holdings first. With nothing there to take, a negative gift could pass unnoticed.
    giveAll(5);
    const auto before = Holdings();
    giveAll(-2);
    EXPECT_EQ(Holdings(), before);
}

TEST_F(PKXGiveRewardTest, TheRewardRoadPaysEachStepOnce) {
    RewardRoadService& road = Service<RewardRoadService>();
    const auto states = [&road] {
        std::string text; // + claimable, > worked toward, - locked, x claimed
        // The status number picks the letter: 0 is locked, 1 worked toward, 2 claimable and 3
        // claimed. A change in the order of the statuses has to be followed here.
        for (int step = 0; step < 5; step++) text += "->+x"[int(road.GetStatus(step))];
        return text;
    };
    EXPECT_EQ(states(), "+----");
    EXPECT_TRUE(road.ClaimReward(0));
    EXPECT_FALSE(road.ClaimReward(0));
    // Step 1 is still being worked toward, so it is refused just like a second claim of step 0.
    EXPECT_FALSE(road.ClaimReward(1));
    EXPECT_EQ(states(), "x>---");
    EXPECT_EQ(Player().GetNumCoins(), 1200);
    // Brings exactly the score that step 2 needs, which makes step 1 claimable too and moves the
    // work on to step 3.
    Inventory().AddCollectionScore(road.GetReward(2)->CurrencyRequired);
    Player().UpdateRewards(Player().REWARD_ROAD_REWARDS_CLAIMED_NAME, "2"); // on another device
    EXPECT_EQ(states(), "x+x>-");
    // The claim that came from the other device doesn't count as the latest; that is still step 0.
    EXPECT_EQ(Service<RewardRoadProgressService>().LatestRewardRoadReward().Id, 0);
    EXPECT_EQ(road.GetRewardRoadMilestoneSquadPointsRequired("Milestone 1", true), -1);
}
