/*
 * Checks how lives are spent, come back one per half hour up to the maximum of 5, are given,
 * refilled or made endless for a time. The tests write the count and the start of the running
 * period straight to the device store, move the clock, and read the result through the store or
 * the lives timer. Where the timer has to act by itself, the world is stepped after the clock has
 * moved.
 */
#include "common/Cloud/FollowsPlayer.h"
#include "tests/common/Events/TestEvents.h"
#include "tests/common/Progression/ProgressionFixture.h"

namespace {

class Lives : public ProgressionFixture {
protected:
    void Have(int lives, double regenSinceMinutes) {
        DeviceStore::SetInt("NUM_LIVES", lives);
        Kept<DateTime>("LIVES_REGEN_START_TIME")
            .Set(Clock::UtcNow() - TimeSpan::FromMinutes(regenSinceMinutes));
    }
    double MinutesToNext() { return std::round(store->GetLivesRegenerationTimeRemaining().TotalMinutes()); }
    NewLivesTimerManager& Timer() { return *NewLivesTimerManager::Instance(); }
};

}

TEST_F(Lives, ALevelCostsOneThatComesBackInHalfAnHour) {
    int heard = 0;
    Timer().OnLivesRegen().Add([&] { heard++; });
    store->PrepareToEnterLevel("Match3", "level");
    EXPECT_EQ(store->GetLastGameMode(), "Match3");
    EXPECT_TRUE(store->HasPlayedLevelThisSession());
    EXPECT_EQ(Timer().LivesState(), (LivesTimerState{.NumLives = 4, .MaxLives = 5}));
    EXPECT_EQ(MinutesToNext(), 30);
    SetMinutes(29);
    World::Step();
    EXPECT_EQ(heard, 0);
    SetMinutes(30.1);
    World::Steps(2);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(Timer().LivesState().NumLives, 5);
    EXPECT_EQ(DeviceStore::GetText("LIVES_REGEN_START_TIME"), ToText(DateTime::MinValue()));
    EXPECT_EQ(analytics.Take(), "+hearts 1 =5 gameplay/regen_allowance life;");
}

TEST_F(Lives, AWonLevelGivesOneBackWhereSomeAreMissing) {
    // Entering takes one, and the win gives one back only below the maximum of 5: 7 goes to 6 and
    // stays there, and 3 goes to 2, is bought up to 7 and gets nothing more.
    const struct {
        int lives, boughtMeanwhile, after;
    } cases[] = {{1, 0, 1}, {5, 0, 5}, {7, 0, 6}, {5, 1, 5}, {3, 5, 7}};
    for (const auto& [lives, boughtMeanwhile, after] : cases) {
        Have(lives, 0);
        store->PrepareToEnterLevel("Match3", "level");
        if (boughtMeanwhile > 0) store->UpdateLives(boughtMeanwhile, "lives_refill", "IAP");
        Stats().Set("NUM_LIVES", 1);
        store->UpdateMetaProgression();
        store->UpdateEndOfContentMetaProgression(); // the last level is paid as both
        EXPECT_EQ(store->GetNumLives(), after) << lives;
    }
}

TEST_F(Lives, TimeAwayIsCounted) {
    struct Case {
        int lives;
        double minutes;
        int after;
        double next;
    };
    // 70 minutes hold two whole periods of 30 and 10 minutes of a third, so 2 lives become 4 with
    // 20 minutes to go. With 3 lives the same time fills the set, and -1 skips the check of a next
    // one.
    for (const Case& c : {Case{2, 70, 4, 20}, Case{3, 70, 5, -1}, Case{2, 29, 2, 1}, Case{5, 300, 5, -1}}) {
        Have(c.lives, c.minutes);
        EXPECT_EQ(store->RegenerateLives(), c.after > c.lives);
        EXPECT_EQ(store->GetNumLives(), c.after);
        if (c.next >= 0) EXPECT_EQ(MinutesToNext(), c.next);
    }
}

TEST_F(Lives, GiftsLeaveTheRunningPeriodAlone) {
    Have(2, 10);
    store->UpdateLives(1, "gift");
    EXPECT_EQ(MinutesToNext(), 20);
    store->UpdateLives(-1, "level");
    EXPECT_EQ(MinutesToNext(), 20);
    // The period began at 11:50 and three lives are missing, so the set is full 90 minutes later,
    // at 13:20.
    EXPECT_EQ(store->GetLivesRegenerationEndTime(), Noon + TimeSpan::FromMinutes(80));
    // Gifts may pass the maximum, which ends the period; AddLivesWithMaximum adds nothing to a
    // count already above it.
    store->UpdateLives(10, "gift");
    EXPECT_EQ(store->GetNumLives(), 12);
    EXPECT_EQ(store->GetLivesRegenerationStartTime(), DateTime::MinValue());
    store->AddLivesWithMaximum(3, "gift");
    EXPECT_EQ(store->GetNumLives(), 12);
}

// A frame may take seconds, and bring both.
TEST_F(Lives, OneThatComesBackAsAnotherGoesOrComesIsNotLost) {
    // One life was due a minute ago: 3 and that one less the level's make 3, and the minute
    // already counts for the next period, which leaves 29.
    Have(3, 31);
    store->PrepareToEnterLevel("Match3", "level");
    EXPECT_EQ(store->GetNumLives(), 3);
    EXPECT_EQ(MinutesToNext(), 29);
    Have(2, 31);
    store->UpdateLives(1, "gift");
    EXPECT_TRUE(store->RegenerateLives());
    EXPECT_EQ(store->GetNumLives(), 4);
    EXPECT_EQ(MinutesToNext(), 29);
}

TEST_F(Lives, AClockSetBackBeginsThePeriodAnew) {
    Have(2, 10);
    // The stored start now lies 400 days ahead; without a new start the next life would be that
    // far away.
    SetMinutes(-60 * 24 * 400);
    Timer().UpdateState();
    World::Step();
    EXPECT_EQ(MinutesToNext(), 30);
    SetMinutes(-60 * 24 * 400 + 31);
    World::Step();
    EXPECT_EQ(store->GetNumLives(), 3);
}

TEST_F(Lives, InfiniteOnesOfAnotherComputerBringThoseThatAreMissing) {
    const LivesTimerState endless{.NumLives = 5, .MaxLives = 5, .InfiniteLivesRunning = true};
    Have(2, 10);
    FollowsPlayer::Restore(
        Json::Parse(R"({"INFINITE_LIVES_END_TIME": ")" + ToText(Noon.AddHours(1)) + "\"}"));
    EXPECT_EQ(Timer().LivesState(), endless);
}

TEST_F(Lives, InfiniteOnesMakeLevelsFree) {
    Have(3, 0);
    store->SetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME, 60, "shop", "pack");
    EXPECT_EQ(analytics.Take(), "+hearts 2 =5 gameplay/infinite_lives_regen life;"
                                "+<INFINITE_LIVES_END_TIME> 60 =60 shop/pack life;");
    SetMinutes(39.5); // whole minutes are counted
    store->SetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME, 60, "shop", "pack");
    // The second purchase is added to the old end, not to the present: 60 and 60 make 120. From
    // 39.5 that leaves 80.5 minutes, reported as 80.
    EXPECT_EQ(store->GetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME),
              Noon + TimeSpan::FromMinutes(120));
    EXPECT_EQ(analytics.last.balance, 80);
    // Thirty days back, the end is 30 days and two hours off and still holds. Two days further it
    // is more than 32 days off, beyond the 31 days to which the 400 bought below are cut, and
    // counts as expired.
    SetMinutes(-60 * 24 * 30); // as if they had many
    EXPECT_EQ(store->GetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME),
              Noon + TimeSpan::FromMinutes(120));
    SetMinutes(-60 * 24 * 32); // the clock was ahead
    EXPECT_TRUE(store->HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME));
    SetMinutes(40);

    store->PrepareToEnterLevel("Match3", "level");
    EXPECT_EQ(store->GetNumLives(), 5);
    EXPECT_TRUE(Timer().LivesState().InfiniteLivesRunning);
    SetMinutes(121);
    World::Step();
    EXPECT_FALSE(Timer().LivesState().InfiniteLivesRunning);
    // Won after they ended: the level cost nothing, so what is reported does not come back.
    Have(4, 0);
    Stats().Set("NUM_LIVES", 1);
    analytics.Take();
    store->UpdateMetaProgression();
    EXPECT_EQ(store->GetNumLives(), 4);
    EXPECT_TRUE(analytics.Take().starts_with("+hearts 1"));
    store->SetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME, 60 * 24 * 400, "shop", "pack");
    EXPECT_EQ(std::round(Timer().GetInfiniteLivesTimeRemaining().TotalHours()), 24 * 31);
}

TEST_F(Lives, ARefillIsPaidAndNeverTakesAny) {
    DeviceStore::SetInt("NUM_LIVES", 0);
    store->RefillLives();
    EXPECT_EQ(store->GetNumLives(), 5);
    // 900 of the 1000 coins are the price, so the next refill finds 100, too few, and changes
    // nothing.
    EXPECT_EQ(store->GetNumCoins(), 100);
    DeviceStore::SetInt("NUM_LIVES", 0);
    store->RefillLives();
    EXPECT_EQ(store->GetNumLives(), 0);
    store->AddCoins("gift", 5000, "event");
    DeviceStore::SetInt("NUM_LIVES", 9);
    store->RefillLives();
    // Above the maximum it neither cuts the 9 lives nor takes coins.
    EXPECT_EQ(store->GetNumLives(), 9);
    EXPECT_EQ(store->GetNumCoins(), 5100);

    DeviceStore::SetInt("NUM_LIVES", 1);
    store->RefillLives_Free("offer", true);
    EXPECT_EQ(store->GetNumLives(), 4);
    store->RefillLives_Free("offer", true);
    EXPECT_EQ(store->GetNumLives(), 4);
}

TEST_F(Lives, EventsRaiseTheMaximum) {
    TestEvents::Running({TestEvents::Pass(2)});
    EXPECT_EQ(store->GetMaxLives(), 7);
    EXPECT_EQ(store->GetNumLives(), 7);
}

// Has no fixture, since the old records must be there before the store is created and upgrades
// them. The award is what the 2 lives lack to 5.
TEST(LivesUpgrade, AnOlderRecordBecomesAFullSet) {
    DeviceStore::SetText("LIVES_REGEN_END_TIME", "anything");
    DeviceStore::SetInt("NUM_LIVES", 2);
    LogCapture log;
    SceneObject::Create("store")->AddComponent<PlainProgression>();
    EXPECT_TRUE(log.Has("[ProgressionHandler] Upgraded player to regen start time, awarded 3 lives"));
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumLives(), 5);
    EXPECT_FALSE(DeviceStore::Has("LIVES_REGEN_END_TIME"));
}
