/*
 * Takes the seasons through their calendar: the change from one to the next, the pass with its
 * free and premium tracks, and the claw machines that are paid with season tokens. Time moves by
 * ComeBackOn, which restarts the game on a given date, with a schedule of the test's own if need
 * be, and reads the seasons again. A season that is over stays in place until EndSeason pays its
 * tokens out and changes to the next one. Pay stands for the shop's report of a bought pass, which
 * can come before, between or after these steps.
 */
#include "player/Claw/NextPullServices.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PKXIAPManager.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;
using enum SeasonPassRewardType;

namespace {

// Dates are day.month.year. The text ends with a comma so that entries can be joined with +, which
// leaves one before the closing bracket of the list as well.
std::string Entry(const char* id, const char* theme, const char* start, const char* end) {
    return Format(
        R"({{ "id": "{0}", "seasonType": "{1}", "startTime": "{2} 00:00:00", "endTime": "{3} 00:00:00" }},)",
        id, theme, start, end);
}

class SeasonsTest : public PlayerFixture {
protected:
    // The fixture's Start makes the services but does not read the seasons. A test that calls
    // Restart directly has to call Initialize itself.
    SeasonsTest() { Seasons().Initialize(); }

    static SeasonProgressService& Seasons() { return Service<SeasonProgressService>(); }
    static SeasonPassService& Pass() { return Service<SeasonPassService>(); }
    static SeasonClawMachineService& Claw() { return Service<SeasonClawMachineService>(); }
    static void AddTokens(int tokens) {
        Inventory().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, tokens);
    }

    // One whole pull. The order matters, because a step that does not fit the machine's state does
    // nothing, as TheStepsOfAClaw shows.
    static void PullOnce(PrizeClawMachine& claw) {
        claw.Pull();
        claw.PickPrize();
        claw.ClawRaised();
        claw.ClaimPrize();
    }
    // With the game's own schedule where none is given.
    void ComeBackOn(DateTime date, const std::string& runs = {}) {
        Restart([&] {
            // Set inside the restart, so that the services are made on the new date already.
            Clock::SetUtcNow(date);
            if (!runs.empty())
                Assets::AddFile("remote/Snorb-Seasons.json", "{ \"seasons\": [" + runs + "] }");
        });
        Seasons().Initialize();
    }
    // Puts the records of another computer into the save that is running, as if they had just come
    // from the cloud.
    static void Load(const Records& records) {
        for (const auto& [key, text] : records) Player().UpdateLocalSaveData(key, text, false);
    }
    // The first pair of parentheses gets the event and the second one raises it.
    static void Pay() { PKXIAPManager::OnSeasonPassVipIAPPurchased()(); }
    static void EndSeason() {
        // Must come before the change, while the tokens of the old season are still there to be
        // turned into cash.
        Seasons().ClaimTokenToCashConversionReward();
        Seasons().ChangeSeason();
    }
};

}

TEST_F(SeasonsTest, TheSeasonChange) {
    using enum SeasonProgressServiceState;
    const std::string january = Entry("$MeadowGlow-260101", "MeadowGlow", "01.01.2026", "01.02.2026");
    const std::string march = Entry("m", "GleeGang", "01.03.2026", "01.04.2026");
    const struct {
        const char* what;
        DateTime date;
        std::string runs;
        SeasonProgressServiceState state;
        SeasonType season; // after a change; None where nothing may change
    } cases[] = {
        {"not over yet", {2026, 1, 31, 23, 59, 59}, "", SeasonFound, SeasonType::None},
        {"the next month", {2026, 2, 1, 0, 0, 1}, "", SeasonFound, SeasonType::InkwellSky},
        {"five months away", {2026, 6, 15}, "", SeasonFound, SeasonType::SnorbelsHauntfest},
        {"between two runs", {2026, 2, 15}, january + march, NoOngoingSeason, SeasonType::None},
        {"the old run is gone", {2026, 3, 15}, march, SeasonFound, SeasonType::GleeGang},
        {"it was taken away while it ran",
         {2026, 1, 15},
         Entry("x", "CrumbCrew", "10.01.2026", "01.04.2026"),
         SeasonFound,
         SeasonType::CrumbCrew},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        LogCapture log;
        DeviceStore::DeleteAll();
        // Each row starts in January on the game's own schedule, with something of everything that
        // a change should clear.
        ComeBackOn({2026, 1, 10});
        AddTokens(21);
        PullOnce(Claw()); // for 10
        Inventory().AddSeasonPassCurrency(1);
        Pass().PurchaseSeasonPassVip();
        // Step 1 lies at 1 point, which the line with AddSeasonPassCurrency has just given.
        Pass().ClaimReward(0, Free, 1);
        Seasons().MarkIntroShown();

        for (int start = 0; start < 2; start++) { // the second start must find nothing more to do
            ComeBackOn(c.date, c.runs);
            EndSeason();
        }
        const bool hasChanged = c.season != SeasonType::None;
        EXPECT_EQ(Seasons().State(), c.state);
        // 21 tokens less 10 for the pull leave 11, and 11 become 6 in cash. Without a change the
        // 11 stay and no cash is paid.
        EXPECT_EQ(Player().GetNumGreenCash(), hasChanged ? 6 : 0);
        EXPECT_EQ(Inventory().GetSeasonCurrency(), hasChanged ? 0 : 11);
        EXPECT_EQ(Inventory().IsSeasonPassVipActive(), !hasChanged);
        // Compared as numbers: the one point is still there, or 0 after a change.
        EXPECT_EQ(Inventory().SeasonPassCurrency(), !hasChanged);
        EXPECT_EQ(SeasonPassProgressService::IsRewardClaimed(0, Free, 1), !hasChanged);
        EXPECT_EQ(Claw().SpentPulls(), !hasChanged);
        if (hasChanged) EXPECT_EQ(Seasons().CurrentSeasonType(), c.season);
        // There may be no current season, as between two runs, so the pointer is checked first.
        if (Seasons().Current() != nullptr) EXPECT_EQ(Seasons().Current()->Progress._introShown, !hasChanged);
    }
}

TEST_F(SeasonsTest, ASeasonThatIsListedNoMoreIsPaidAlsoOnAComputerThatMissedIt) {
    ComeBackOn({2026, 2, 10});
    EndSeason();
    // Saved before the store is emptied. These records stand for a computer that has already moved
    // on to February.
    const Records february = SavedRecords();
    DeviceStore::DeleteAll();
    ComeBackOn({2026, 1, 11});
    // The schedule now names March alone, so February can be known only from the records loaded
    // next.
    ComeBackOn({2026, 3, 10}, Entry("$GleeGang-260301", "GleeGang", "01.03.2026", "01.04.2026"));
    Load(february);
    EXPECT_EQ(Seasons().CurrentSeasonType(), SeasonType::InkwellSky);
    EndSeason();
    EXPECT_EQ(Seasons().CurrentSeasonType(), SeasonType::GleeGang);
}

TEST_F(SeasonsTest, ANewPlayerBetweenTwoSeasonsGetsTheNextOneWhenItBegins) {
    DeviceStore::DeleteAll();
    ComeBackOn({2026, 2, 15}, Entry("m", "GleeGang", "01.03.2026", "01.04.2026"));
    EXPECT_EQ(Seasons().State(), SeasonProgressServiceState::NoOngoingSeason);
    // No restart here: reading the seasons again is enough to find the one that has begun
    // meanwhile.
    Clock::SetUtcNow({2026, 3, 1, 12});
    Seasons().Initialize();
    EXPECT_EQ(Seasons().CurrentSeasonType(), SeasonType::GleeGang);
}

TEST_F(SeasonsTest, ARunWithoutItsRecordStartsFresh) {
    EXPECT_TRUE(Seasons().ClaimPrize());
    EXPECT_FALSE(Seasons().ClaimPrize());
    // The run's progress lies under its id. Without that record the claimed prize is forgotten and
    // the target is back at 10, while the season itself is still found.
    DeviceStore::Delete("SeasonProgress_$MeadowGlow-260101");
    ComeBackOn({2026, 1, 11});
    EXPECT_FALSE(Seasons().Current()->Progress._prizeClaimed);
    EXPECT_EQ(Seasons().Current()->Target(), 10);
    EXPECT_EQ(Seasons().Next()->SeasonType, SeasonType::InkwellSky);
}

TEST_F(SeasonsTest, TheScheduleIsKeptForHalfAnHour) {
    const auto first = SeasonConfigs::GetRemoteConfigs();
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan(0, 29, 0));
    EXPECT_EQ(SeasonConfigs::GetRemoteConfigs(), first);
    // 29 and 2 minutes make 31, just over the half hour, so the schedule is read anew and is
    // another object.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan(0, 2, 0));
    EXPECT_NE(SeasonConfigs::GetRemoteConfigs(), first);
}

TEST_F(SeasonsTest, EveryMonthHasASeasonAndEachThemeItsMonth) {
    const std::vector<SeasonRemoteConfig> runs = SeasonConfigs::GetRemoteConfigs()->seasons;
    EXPECT_EQ(runs.front().StartTime(), DateTime(2026, 1, 1));
    EXPECT_GE(runs.back().EndTime(), DateTime(2037, 12, 31, 23, 59, 59));
    std::map<SeasonType, size_t> months;
    for (size_t i = 1; i < runs.size(); i++) {
        // No gap and no overlap, so that there is a season at any time between the first start and
        // the last end.
        EXPECT_EQ(runs[i].StartTime(), runs[i - 1].EndTime()) << runs[i].id;
        const SeasonType theme = runs[i].GetSeasonType();
        // emplace leaves an entry that exists as it is and returns it, so a theme that comes back
        // in another month shows up here. The index counts months because the first run starts in
        // January.
        if (i >= 12) // the first year has an order of its own
            EXPECT_EQ(months.emplace(theme, i % 12).first->second, i % 12) << runs[i].id;
        EXPECT_EQ(
            SeasonTypeExtensions::FromCharacterDataFormat(SeasonTypeExtensions::ToCharacterDataFormat(theme)),
            theme);
    }
    // A theme that appears in the first year alone is missing from the map and makes it too small.
    EXPECT_EQ(months.size(), SeasonConfigs::Data().size()) << "one never comes";
}

// Halves go to the even number: 3 tokens are 1.5 and give 2, 5 are 2.5 and give 2 as well, 7 are
// 3.5 and give 4. For 6000 the result is 2500 and not 3000, as there is an upper limit.
TEST_F(SeasonsTest, TokensBecomeHalfAsMuchCash) {
    for (const auto& [tokens, cash] :
         {std::pair{0, 0}, {1, 0}, {3, 2}, {5, 2}, {7, 4}, {11, 6}, {6000, 2500}})
        EXPECT_EQ(SeasonProgressService::GetTokenToCashConversionAmount(tokens), cash) << tokens;
}

// ---- the pass, whose steps lie at 0, 1, 2, 4, 6 ... 70 points

TEST_F(SeasonsTest, TheStatesOfTheSteps) {
    // With 3 points the steps at 0, 1 and 2 are claimable and the one at 4 is worked toward.
    // Without the premium pass its track still shows the first step as claimable, but the count
    // leaves that track out: 3 and not 4. Past the last step at 70, each 20 points make a bonus
    // chest: 109 is 39 past it and has one, 110 is 40 past it and has two.
    const struct {
        int points;
        bool isVip;
        const char *free, *vip; // the first five: + claimable, > worked toward, - locked
        int claimable;
    } cases[] = {{0, false, "+>---", "+>---", 1},
                 {3, false, "+++>-", "+>---", 3},
                 {3, true, "+++>-", "+++>-", 6},
                 {109, true, "+++++", "+++++", 51},
                 {110, true, "+++++", "+++++", 52}};
    for (const auto& c : cases) {
        // Also takes the points back to 0. Otherwise the third row would stand at 3 + 3 = 6 and
        // reach the fifth step.
        Pass().ExpireSeasonPassVip();
        Inventory().AddSeasonPassCurrency(c.points);
        if (c.isVip) Pass().PurchaseSeasonPassVip();
        for (const auto& [track, expected] : {std::pair{Free, c.free}, {Vip, c.vip}}) {
            std::string states;
            // The status as a number picks the character. Nothing is claimed in this test, so no
            // row expects an x.
            for (int step = 0; step < 5; step++) states += "->+x"[int(Pass().GetStatus(0, track, step))];
            EXPECT_EQ(states, expected) << c.points;
        }
        EXPECT_EQ(Service<SeasonPassProgressService>().GetClaimableRewardCount(0), c.claimable) << c.points;
    }
}

TEST_F(SeasonsTest, AStepPaysOnceAndAChestWhatIsInIt) {
    // Step 8 lies at 14 points: 0, 1, 2, 4, 6, 8, 10, 12, 14. Step 9 is out of reach, and step 7
    // of the premium track is refused for want of the pass.
    Inventory().AddSeasonPassCurrency(14);
    EXPECT_TRUE(Pass().ClaimReward(0, Free, 8)); // the wooden chest
    EXPECT_FALSE(Pass().ClaimReward(0, Free, 8));
    EXPECT_FALSE(Pass().ClaimReward(0, Free, 9));
    EXPECT_FALSE(Pass().ClaimReward(0, Vip, 7));
    EXPECT_EQ(Player().GetNumCoins(), 1150);
    EXPECT_EQ(Player().GetBoostCount(2), 1);

    ComeBackOn({2026, 2, 2});
    // What was left unclaimed is still paid after the season's end, as long as it has not been
    // changed. The second round must find nothing.
    for (int i = 0; i < 2; i++) Seasons().ClaimAllUnclaimedSeasonPassRewards();
    EXPECT_EQ(Player().GetNumCoins(),
              1150 + 150 + 200); // with the first premium step, which is for everybody
    EXPECT_EQ(Service<SeasonPassProgressService>().GetClaimableRewardCount(0), 0);
}

TEST_F(SeasonsTest, ThePremiumPassBringsLivesAndBonusChests) {
    Inventory().AddSeasonPassCurrency(39);
    Player().UpdateLives(-1, "");
    // Without the premium pass the chest stays shut and the points are not touched.
    Pass().ClaimBonusChest(0, nullptr);
    EXPECT_EQ(Pass().Currency(), 39);
    // A chest takes 20 points: the first round goes from 39 to 19, and the second has too few
    // left. Buying the pass again brings nothing more either.
    for (int i = 0; i < 2; i++) {
        Pass().PurchaseSeasonPassVip();
        Pass().ClaimBonusChest(0, nullptr);
    }
    EXPECT_EQ(Pass().Currency(), 19);
    EXPECT_EQ(Player().GetNumCoins(), 1300);
    EXPECT_EQ(Inventory().SeasonPassBonusIndex(), 1);
    // One life was missing before. The pass raises the limit to 8 and fills the lives up to it.
    EXPECT_EQ(Player().GetNumLives(), 8);
    EXPECT_EQ(Player().GetMaxLives(), 8);
    EXPECT_EQ(Pass().GetSeasonChaseCharacterName(0), "Mothilda");
}

namespace {

// A pass is paid in February.
struct LatePass {
    const char* name;
    int points;      // reached in January
    bool hasTurned;  // the player is in February's season by then
    bool isJanuarys; // else February's
};

class LatePasses : public SeasonsTest, public testing::WithParamInterface<LatePass> {};

}

// A payment that comes in February while January is still in place opens January if that has
// something to give, as with 13 points. With 1 point it is kept, and February opens at the change.
// If the player has already changed, it goes to February.
TEST_P(LatePasses, OpenThePresentSeasonWhereThatBringsSomethingOrElseTheNext) {
    const LatePass& late = GetParam();
    Inventory().AddSeasonPassCurrency(late.points);
    ComeBackOn({2026, 2, 2});
    if (late.hasTurned) EndSeason();
    Pay();
    if (!late.hasTurned) {
        EXPECT_EQ(Inventory().IsSeasonPassVipActive(), late.isJanuarys);
        EndSeason();
    }
    // The pass is good for one season: if January took it, February starts without.
    EXPECT_EQ(Inventory().IsSeasonPassVipActive(), !late.isJanuarys);
}

INSTANTIATE_TEST_SUITE_P(Seasons, LatePasses,
                         testing::Values(LatePass{"BeforeTheTurn", 13, false, true},
                                         LatePass{"OnlyTokensBeforeTheTurn", 1, false, false},
                                         LatePass{"AfterTheTurn", 13, true, false}),
                         [](const auto& row) { return row.param.name; });

// Also by a clock that was ahead at its season's end, or when it was bought.
TEST_F(SeasonsTest, ASeasonThatIsPaidForStaysOpenWhereverTheClockGoes) {
    Pay();
    ComeBackOn({2026, 2, 2});
    EndSeason();
    EXPECT_FALSE(Inventory().IsSeasonPassVipActive());
    Pay();
    // February's pass must stay open when the clock goes back into January, and also when February
    // comes round again.
    for (const int month : {1, 2}) {
        ComeBackOn({2026, month, 20});
        if (month == 2) EndSeason();
        EXPECT_TRUE(Inventory().IsSeasonPassVipActive()) << month;
    }
    // Here the season that was paid for is really over, and its pass ends with the change.
    ComeBackOn({2026, 3, 2});
    EndSeason();
    EXPECT_FALSE(Inventory().IsSeasonPassVipActive());
}

TEST_F(SeasonsTest, PassesThatWaitSinceAnEarlierGameOpenASeasonEach) {
    const std::string january = ToText(Inventory().SeasonStart());
    // One pass waits here for the next season. The list holds three payments, of which January
    // takes one, so 1 + 2 = 3 seasons are paid and the fourth is not.
    DeviceStore::SetInt("SeasonPassForNext", Inventory().SeasonStart());
    DeviceStore::SetText("SeasonPassPayments",
                         Format(R"(["{0} one", "{0} two", "{0}+ one"])", january)); // one is January's
    for (const bool isPaid : {true, true, true, false}) {
        // From 10 January this gives 10 February, 13 March, 13 April and 14 May, a new month each
        // time.
        ComeBackOn(Clock::UtcNow().AddDays(31));
        EndSeason();
        EXPECT_EQ(Inventory().IsSeasonPassVipActive(), isPaid) << ToText(Clock::UtcNow());
    }
}

TEST_F(SeasonsTest, APassThatIsPaidBeforeTheSeasonsAreReadIsNotForOneThatIsOver) {
    ComeBackOn({2026, 2, 2});
    EndSeason();
    // Restart and not ComeBackOn, since the seasons must not be read before the payment. The save
    // still names February, which is over by 5 March, so the payment has to go to March.
    Restart([] { Clock::SetUtcNow({2026, 3, 5}); });
    Pay();
    Seasons().Initialize();
    EndSeason();
    EXPECT_EQ(Seasons().CurrentSeasonType(), SeasonType::GleeGang);
    EXPECT_TRUE(Inventory().IsSeasonPassVipActive());
}

TEST_F(SeasonsTest, APassThatIsPaidBeforeTheSeasonsAreReadIsForTheOneThatAnotherComputerHasBegun) {
    ComeBackOn({2026, 2, 2});
    EndSeason();
    const Records february = SavedRecords();
    DeviceStore::DeleteAll();
    ComeBackOn({2026, 1, 11});
    Restart([] { Clock::SetUtcNow({2026, 2, 5}); });
    // The save was in January until now; these records move it to February. The payment that
    // follows must go by them although the seasons have not been read again.
    Load(february);
    Pay();
    Seasons().Initialize();
    EXPECT_EQ(Seasons().CurrentSeasonType(), SeasonType::InkwellSky);
    EXPECT_TRUE(Inventory().IsSeasonPassVipActive());
}

TEST_F(SeasonsTest, APassThatIsPaidWhileTheClockIsAheadIsForTheSeasonThatIsNotOver) {
    ComeBackOn({2026, 2, 2});
    // By this clock January is over and has nothing to give, so the payment is kept for later.
    // When the clock is back in January, that season turns out not to be over and gets the pass.
    Pay();
    EXPECT_FALSE(Inventory().IsSeasonPassVipActive());
    ComeBackOn({2026, 1, 12});
    EXPECT_TRUE(Inventory().IsSeasonPassVipActive());
}

TEST_F(SeasonsTest, ThePassIsDoneWhenAllItsOpenTracksAreClaimed) {
    const SeasonPassProgressService& progress = Service<SeasonPassProgressService>();
    Inventory().AddSeasonPassCurrency(110);
    Pass().ClaimAllUnclaimedRewards(0);
    EXPECT_TRUE(progress.HasClaimedLastReward(0));
    // Opens the second track, whose steps are all still to be claimed, so the pass is no longer
    // done.
    Pass().PurchaseSeasonPassVip();
    EXPECT_FALSE(progress.HasClaimedLastReward(0));
    Pass().ClaimAllUnclaimedRewards(0);
    EXPECT_TRUE(progress.HasClaimedLastReward(0));
    EXPECT_EQ(progress.GetClaimedBackgroundAndStickerCount(0, false), 3);
    // 110 points are 40 past the last step at 70, which makes two chests of 20.
    EXPECT_EQ(Inventory().SeasonPassBonusIndex(), 2);
}

TEST_F(SeasonsTest, APriceTestIsReportedOnceWhileItRuns) {
    Restart([] {
        Assets::AddFile("remote/SeasonPassTest.json",
                        R"({ "IsActive": true, "TestName": "Price", "VariantGroup": "B",
            "StartTime": "10.01.2026 00:00:00", "EndTime": "20.01.2026 00:00:00" })");
    });
    // The test runs from the 10th. The 9th is too early, the 10th reports it, and the 11th finds
    // the same test as before.
    for (const auto& [day, skipped] : {std::pair{9, "date range"}, {10, ""}, {11, "has not changed"}}) {
        Clock::SetUtcNow({2026, 1, day});
        LogCapture log;
        Seasons().LoadFromRemote(false, false, true);
        std::string why;
        for (const LogCapture::Line& line : log.Lines()) {
            if (line.text.ends_with("skipping event")) why += line.text;
        }
        // Nothing skipped needs a check of its own, because find() with an empty text succeeds in
        // any string.
        EXPECT_TRUE(*skipped == 0 ? why.empty() : why.find(skipped) != why.npos) << day << why;
    }
}

// The first win comes too early in the game to bring a point. After 40 levels two wins bring one
// each, and the lost level none.
TEST_F(SeasonsTest, LevelsBringPointsOnceThePassIsOpen) {
    WinLevels(1);
    Player().SetMatch3LevelsCompleted(40);
    WinLevels(2);
    PlayLevel(false);
    EXPECT_EQ(Pass().Currency(), 2);
}

// ---- the claws; the season's costs 10, 10, 15, 15 ...

TEST_F(SeasonsTest, TheStepsOfAClaw) {
    using enum PrizeClawState;
    using Machine = PrizeClawMachine;
    AddTokens(24);
    // Two pulls cost 10 + 10 = 20, and the 4 tokens left over do not pay for a third at 15.
    EXPECT_EQ(Claw().GetAvailablePulls(), 2);
    // Calls that do not fit the state are mixed in and must change nothing. The tokens go at Pull
    // and the prize is owned from PickPrize on, so neither waits for ClaimPrize. After the second
    // prize 4 tokens are too few, and the machine is disabled.
    const struct {
        void (Machine::*step)();
        PrizeClawState state;
        int tokens, prizes;
    } steps[] = {
        {&Machine::Refresh, PendingPull, 24, 0},
        {&Machine::ClaimPrize, PendingPull, 24, 0},
        {&Machine::Pull, ClawMovingDown, 14, 0},
        {&Machine::Pull, ClawMovingDown, 14, 0},
        {&Machine::Refresh, ClawMovingDown, 14, 0},
        {&Machine::ClawRaised, ClawMovingDown, 14, 0},
        {&Machine::PickPrize, PrizePicked, 14, 1},
        {&Machine::PickPrize, PrizePicked, 14, 1},
        {&Machine::ClawRaised, PendingPrize, 14, 1},
        {&Machine::ClaimPrize, PendingPull, 14, 1},
        {&Machine::Pull, ClawMovingDown, 4, 1},
        {&Machine::PickPrize, PrizePicked, 4, 2},
        {&Machine::ClawRaised, PendingPrize, 4, 2},
        {&Machine::ClaimPrize, Disabled, 4, 2},
        {&Machine::Pull, Disabled, 4, 2},
    };
    for (const auto& expected : steps) {
        SCOPED_TRACE(&expected - steps);
        (Claw().*expected.step)();
        World::Step();
        EXPECT_EQ(Claw().State(), expected.state);
        EXPECT_EQ(Inventory().GetSeasonCurrency(), expected.tokens);
        EXPECT_EQ(int(Inventory().AllSeasonPrizeNames().size()), expected.prizes);
    }
    // The price does not go on rising with the number of pulls: even for 500 it is 30.
    EXPECT_EQ(Claw().GetPriceForPullAmount(500), 30);
}

TEST_F(SeasonsTest, OnlyWhoHasThePrizeOfThePassOrTheRanksCanPullItAgain) {
    AddTokens(20);
    FixedChance::Use(false); // pulls the last of those that may come
    for (const char* name : {"Mothilda", "Posytail"}) {
        // The character is given before the pull, since it may be drawn only once it is owned. The
        // 20 tokens pay for the two pulls.
        Give(name);
        PullOnce(Claw());
        EXPECT_EQ(Service<NextSeasonPullService>().Name(), name);
    }
}

TEST_F(SeasonsTest, TheMagnetCatchesOnItsFourthPullAtTheLatest) {
    AddTokens(1000);
    Inventory().AddLastChanceCurrency(1);
    Player().MagnetizeSnorb("Mothilda", CharacterSource::SeasonClaw);
    // The worst luck, so that the catch on the fourth pull is owed to the count and not to the
    // draw.
    FixedChance::Use(false);
    PullOnce(Service<LastChanceClawMachineService>()); // not its magnet
    EXPECT_EQ(Service<LastChanceClawMachineService>().SpentMagnetPulls(), 0);
    std::string told;
    const ListenerId listener = SeasonClawMachineService::OnMagnetizedPullsChanged().Add(
        [&told](const MagnetizedPullsChangedArgs& args) {
            told += Format("{0}/{1} ", args.MagnetizedPullCount, args.MagnetizedPullSuccess);
        });
    for (int pull = 1; pull <= 4; pull++) {
        PullOnce(Claw());
        // Compared as a number: none for three pulls, then exactly one.
        EXPECT_EQ(Inventory().GetOwnedCharacterAmount("Mothilda", PlacementType::None), pull == 4);
    }
    // Now the draw itself succeeds. The count has begun again after the catch, so this is told as
    // pull 1.
    FixedChance::Use(true);
    PullOnce(Claw());
    EXPECT_EQ(told, "1/False 2/False 3/False 4/True 1/True ");
    // The listener holds a reference to a local variable and must be gone before the test ends.
    SeasonClawMachineService::OnMagnetizedPullsChanged().Remove(listener);
}

TEST_F(SeasonsTest, TheMagnetHasCaughtAlsoWhatTheFirstPullBringsByItself) {
    AddTokens(10);
    FixedChance::Use(false);
    auto& next = Service<NextSeasonPullService>();
    // A trial roll to learn what the first pull will bring. Its result is cleared again, and with
    // the chance fixed the real pull draws the same name.
    next.Roll(0, false, false);
    Player().MagnetizeSnorb(next.Name(), CharacterSource::SeasonClaw);
    next.ClearSave();
    Claw().Pull();
    // The magnet counts as successful although the name would have come without it.
    EXPECT_TRUE(Claw().MagnetSuccess);
}

TEST_F(SeasonsTest, PaidPullsAreHandedOutAfterAKillEvenInTheNextSeason) {
    AddTokens(10);
    Inventory().AddLastChanceCurrency(1);
    // Both machines are left after Pull, with the price paid and no prize picked yet.
    Claw().Pull();
    Service<LastChanceClawMachineService>().Pull();
    ComeBackOn({2026, 2, 2});
    // A second start, which must not hand the same prizes out again: each list still holds one.
    Restart();
    EXPECT_EQ(Inventory().GetSeasonPrizeNames(0).size(), 1u);
    EXPECT_EQ(Inventory().GetLastChancePrizes().size(), 1u);
    EXPECT_EQ(Inventory().GetSeasonCurrency() + Inventory().LastChanceCurrency(), 0);
}
