/*
 * Checks coins, the other currencies, level counts and the payment of a level's reward. The
 * fixture goes by two names to group the tests by subject, and the two tests that need other
 * tables add them before anything reads them. A reward goes from the stats of the level through
 * the update calls to the stored counts, and the calls are repeated to show that nothing is paid
 * twice.
 */
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "tests/common/Progression/ProgressionFixture.h"

using Coins = ProgressionFixture;
using Levels = ProgressionFixture;

TEST_F(Coins, ANewPlayerHasTheStartValues) {
    EXPECT_EQ(store->GetNumCoins(), 1000);
    EXPECT_EQ(store->GetNumStars(), 0);
    EXPECT_EQ(store->GetNumLives(), 5);
    EXPECT_EQ(store->GetCurrency2() + store->GetCurrency3(), 0);
    EXPECT_TRUE(store->GetHintsEnabled());
    EXPECT_EQ(store->GetReferAFriendTime(), DateTime::MinValue());
    EXPECT_EQ(analytics.Take(), "");
}

TEST_F(Coins, ComeAndGoWithAReport) {
    // This overload reports its two names as they come, while the one with the amount in second
    // place reports them turned round: spending with shop and iap reads iap/shop.
    store->AddCoins(50, "gameplay", "level", 2, "more", "t1");
    EXPECT_EQ(analytics.Take(), "+coins 50 =1050 gameplay/level hardCurrency;");
    EXPECT_EQ(analytics.last.details, "TESTING,more");
    EXPECT_EQ(analytics.last.itemCount, 2);
    store->AddCoins("shop", 0, "iap");
    // One coin too many: the whole spending is refused, without a report, just as the gain of 0
    // leaves none.
    store->SpendCoins("shop", 1051, "iap");
    EXPECT_EQ(store->GetNumCoins(), 1050);
    EXPECT_EQ(analytics.Take(), "");
    store->SpendCoins("shop", 1050, "iap");
    EXPECT_EQ(store->GetNumCoins(), 0);
    EXPECT_EQ(analytics.Take(), "-coins 1050 =0 iap/shop hardCurrency;");
    EXPECT_EQ(analytics.last.details, "");
    EXPECT_EQ(Stats().Get<int>("NUM_COINS_SPENT"), 1050);
}

TEST_F(Coins, EveryCurrencyFollowsItsRule) {
    struct Case {
        CurrencyType currency;
        int add, spend, left;
        std::string reports;
    };
    // Coins refuse a spending of 2000 from 1030, while CURRENCY_2 goes from 30 down to 0 and still
    // reports the 50 asked for. CURRENCY_3 keeps its 30, since its spending just logs, and NONE
    // holds nothing.
    const Case cases[] = {
        {CurrencyType::CURRENCY_1, 30, 2000, 1030, "+coins 30 =1030 a/b hardCurrency;"},
        {CurrencyType::CURRENCY_2, 30, 50, 0,
         "+cash 30 =30 a/b <CURRENCY_2_ITEM_TYPE>;-cash 50 =0 a/b <CURRENCY_2_ITEM_TYPE>;"},
        {CurrencyType::CURRENCY_3, 30, 10, 30, ""},
        {CurrencyType::NONE, 30, 10, 0, ""},
    };
    LogCapture log;
    for (const Case& c : cases) {
        store->AddCurrency(c.currency, c.add, "a", "b", "", 0, "", "");
        store->SpendCurrency(c.currency, c.spend, "a", "b", "", 0, "", "");
        EXPECT_EQ(store->GetCurrencyCount(c.currency), c.left);
        EXPECT_EQ(analytics.Take(), c.reports);
    }
    EXPECT_TRUE(log.Has("[Progression] SpendCurrency3 requires a game specific implementation"));
}

TEST_F(Coins, AreWrittenWithoutAnalyticsAndWithoutEnd) {
    analytics.Leave();
    const int owned = store->GetNumCoins();
    // The sum of 2,000,001,000 still fits an int of 32 bits, whose end is 2,147,483,647.
    store->AddCoins("gift", 2'000'000'000, "event");
    EXPECT_EQ(store->GetNumCoins(), owned + 2'000'000'000);
    store->AddCurrency2(7, "event", "gift");
    EXPECT_EQ(store->GetCurrency2(), 7);
    store->SetInfiniteEndTime(StatDescriptions::X2_MULTIPLIER_END_TIME, 10, "event", "gift");
    EXPECT_FALSE(store->HasInfiniteTimeExpired(StatDescriptions::X2_MULTIPLIER_END_TIME));
}

TEST_F(Coins, OnTheirWayToTheCounterAreRemembered) {
    store->AddToCoinCache(10);
    store->AddToCoinCache(5);
    store->RemoveFromCoinCache(12);
    EXPECT_EQ(store->GetCoinsCacheValue(), 3);
    // Stops at 0 where 3 less 12 would be -9.
    store->RemoveFromCoinCache(12);
    EXPECT_EQ(store->GetCoinsCacheValue(), 0);
}

TEST_F(Levels, AreCountedForEachMode) {
    store->SetLevelsCompleted("Match3", 4);
    // The key of the count has the mode in capitals, the key of the flag has it as given.
    EXPECT_EQ(DeviceStore::GetInt("MATCH3_LEVELS_COMPLETED"), 4);
    store->SetStartedRandomMode("Match3", true);
    EXPECT_EQ(DeviceStore::GetInt("Match3_STARTED_RANDOM_MODE"), 1);
    // The flag alone is not enough: below the _maxLevel of 5 both questions are answered with
    // false, though 1 is stored.
    EXPECT_FALSE(store->IsInRandomMode("Match3"));
    EXPECT_FALSE(store->GetStartedRandomMode("Match3"));
    store->SetLevelsCompleted("Match3", 5);
    EXPECT_TRUE(store->IsInRandomMode("Match3"));
}

TEST_F(Levels, RandomOnesLeaveOutTheExcluded) {
    std::set<int> drawn;
    // If the three levels left are equally likely, 100 draws miss one of them with a chance of
    // about 7e-18, so the whole set can be compared.
    for (int i = 0; i < 100; i++) {
        store->SetRandomLevel("Match3");
        drawn.insert(store->GetRandomLevel());
    }
    EXPECT_EQ(drawn, (std::set{1, 4, 5}));
}

// With nothing left to draw from, the exclusions give way rather than the draw.
TEST(RandomLevel, IsDrawnEvenWhenAllAreExcluded) {
    Assets::AddFile("tables/GameLevelsConfigDataAsset.json",
                    R"({ "_maxLevel": 2, "_excludedLevelIndices": [1, 2] })");
    const int level = GameLevelsConfigDataAsset::Instance().DrawRandomLevel();
    EXPECT_TRUE(level == 1 || level == 2);
}

TEST(LevelReward, IsWorthWhatTheCoinsColourSays) {
    Assets::AddFile(
        "tables/ProgressionSettings.json",
        R"({ "LevelRewardCurrencies": [{ "coinVariant": 2, "amountRatio": 1.5, "currencyType": "CURRENCY_2" }] })");
    SceneObject* managers = SceneObject::Create("Managers");
    managers->AddComponent<InGameStats>();
    ProgressionHandler* store = managers->AddComponent<PlainProgression>();
    struct Case {
        int coins, variant;
        std::pair<CurrencyType, int> reward;
    };
    const Case cases[] = {{3, 2, {CurrencyType::CURRENCY_2, 4}}, // 4.5 to the even neighbour
                          {5, 2, {CurrencyType::CURRENCY_2, 8}}, // 7.5 likewise
                          {5, 1, {CurrencyType::CURRENCY_1, 5}}};
    for (const Case& c : cases) {
        InGameStats::Instance()->StatsCache().Set("NUM_COINS", c.coins);
        InGameStats::Instance()->StatsCache().Set("COIN_CURRENCY_VARIANT", c.variant);
        EXPECT_EQ(store->GetLevelReward(), c.reward);
    }
    // The last case is still in the stats: 5 coins of variant 1, paid one for one onto the 1000.
    store->UpdateCoinMeta();
    EXPECT_EQ(store->GetNumCoins(), 1005);

    // Paid in two parts, by whoever comes first, it is as much as was shown.
    InGameStats::Instance()->StatsCache().Clear();
    InGameStats::Instance()->StatsCache().Set("COIN_CURRENCY_VARIANT", 2);
    // The 3 coins pay 4. At 5 the whole is worth 8, so 4 more are due; converting only the 2 new
    // coins would give 3 and end at 7.
    for (const int coins : {3, 5}) {
        InGameStats::Instance()->StatsCache().Set("NUM_COINS", coins);
        coins == 3 ? store->UpdateMetaProgression() : store->UpdateCoinMeta();
    }
    store->UpdateEndOfContentMetaProgression();
    EXPECT_EQ(store->GetCurrency2(), 8);
    EXPECT_EQ(store->GetNumCoins(), 1005);
}

TEST_F(Levels, ArePaidFromTheirStats) {
    store->PrepareToEnterLevel("Match3", "level");
    Stats().Set("NUM_LIVES", 1);
    Stats().Set("NUM_COINS", 20);
    Stats().Set("NUM_STARS", 1);
    store->UpdateMetaProgression();
    EXPECT_EQ(store->GetNumLives(), 5);
    EXPECT_EQ(store->GetNumCoins(), 1020);
    EXPECT_EQ(store->GetNumStars(), 1);
    Stats().Set("NUM_COINS", 25);
    store->UpdateCoinMeta(); // whoever comes later pays what is new
    store->UpdateEndOfContentMetaProgression();
    EXPECT_EQ(store->GetNumCoins(), 1025);
    EXPECT_EQ(store->GetNumStars(), 1);
}

TEST_F(Levels, OneTimePurchasesAreASet) {
    // An empty list has to give an empty set, not one with an empty name in it.
    EXPECT_TRUE(store->GetOneTimePurchasesHashSet().empty());
    for (const char* product : {"a", "b", "a"}) store->AddOneTimePurchase(product);
    EXPECT_EQ(store->GetOneTimePurchases(), "a,b,a");
    EXPECT_EQ(store->GetOneTimePurchasesHashSet(), (std::set<std::string>{"a", "b"}));
}
