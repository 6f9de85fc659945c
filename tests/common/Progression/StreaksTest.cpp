/*
 * Checks the streaks of won and lost levels and the SuperDiscoBall that wins activate. At the
 * start of a level the store remembers the streaks and writes zeros; the result, given to the
 * WinStreakManager, then writes the new ones, so the start has to come first. The ball depends on
 * a remote configuration, which its test builds and destroys in each round.
 */
#include "common/Progression/WinStreakManager.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "tests/common/Progression/ProgressionFixture.h"

namespace {

class LevelStreaks : public WinStreakManager {
    DESCRIBED(LevelStreaks, WinStreakManager)
public:
    bool UseAlternateSystem() override { return false; }
    void GiveStreakBonus() override {}
    void DoDelayedStreakBonus() override {}

protected:
    // Makes this object the one that WinStreakManager::Instance() gives to the tests.
    void OnCreated() override { SetInstance(); }
};
DESCRIBE(LevelStreaks) {}

class Streaks : public ProgressionFixture {
protected:
    Streaks() { SceneObject::Create("streaks")->AddComponent<LevelStreaks>(); }

    void Start(int bonus, int total) {
        DeviceStore::SetInt("WIN_STREAK", bonus);
        DeviceStore::SetInt("TOTAL_WIN_STREAK", total);
        store->SetAndCacheWinStreaks();
    }
    std::pair<int, int> Stored() { return {store->GetBonusWinStreak(), store->GetTotalWinStreak()}; }
};

}

TEST_F(Streaks, FollowTheResultOfTheLevel) {
    struct Case {
        bool isLocked, didWin;
        std::pair<int, int> after;
    };
    // From 2 and 7 a win makes 3 and 8, and a loss clears both. With the lock the bonus becomes 1
    // either way, while the total still follows the result.
    for (const Case& c : {Case{false, true, {3, 8}}, Case{false, false, {0, 0}}, Case{true, true, {1, 8}},
                          Case{true, false, {1, 0}}}) {
        store->isStreakLocked = c.isLocked;
        Start(2, 7);
        EXPECT_EQ(Stored(), std::pair(0, 0)); // as it stays when the game ends now
        WinStreakManager::Instance()->SetWinStreak(c.didWin);
        EXPECT_EQ(Stored(), c.after);
        EXPECT_EQ(WinStreakManager::Instance()->PreviousStreak(), 2);
    }
}

TEST_F(Streaks, GoOnWithWhatAnotherComputerHasWonMeanwhile) {
    Start(0, 1);
    // The remembered 0 and 1 would give 1 and 2; the larger stored 4 and 4 go before them.
    DeviceStore::SetInt("WIN_STREAK", 4);
    DeviceStore::SetInt("TOTAL_WIN_STREAK", 4);
    WinStreakManager::Instance()->SetWinStreak(true);
    EXPECT_EQ(Stored(), std::pair(5, 5));
}

TEST_F(Streaks, TheTotalBeginsWithAnOlderBonus) {
    DeviceStore::SetInt("WIN_STREAK", 4);
    EXPECT_EQ(store->GetTotalWinStreak(), 4);
    DeviceStore::SetInt("WIN_STREAK", 0);
    // The first read made the 4 a total of its own, so clearing the bonus no longer reaches it.
    EXPECT_EQ(store->GetTotalWinStreak(), 4);
}

TEST_F(Streaks, LossesCountFromTheLastRestart) {
    DeviceStore::SetInt("LOSS_STREAK", 9);
    // The 9 just written is not the base, so the first loss gives 1. After the reset the stored 1
    // is the base, and the next loss makes 2.
    store->SetLossStreaks(false);
    EXPECT_EQ(store->GetBonusLossStreak(), 1);
    store->ResetCachedLossStreaks();
    store->SetLossStreaks(false);
    EXPECT_EQ(store->GetBonusLossStreak(), 2);
    store->SetLossStreaks(true);
    EXPECT_EQ(store->GetBonusLossStreak(), 0);
    store->SetLossStreaks(false);
    EXPECT_EQ(store->GetBonusLossStreak(), 1);
}

TEST_F(Streaks, WinsActivateTheSuperDiscoBall) {
    for (const bool isConsecutive : {true, false}) {
        Assets::AddFile(
            "remote/SuperDiscoBallConfig.json",
            Format(
                R"({{"levelFeatureUnlocked": 10, "numWinsNeededToActivate": 3, "winsMustBeConsecutive": {0}}})",
                isConsecutive ? "true" : "false"));
        SceneObject* remote = SceneObject::Create("remote");
        remote->AddComponent<SuperDiscoBallRemoteConfig>();
        store->SetLevelsCompleted("Match3", 9);
        World::Step();
        // With 9 of the 10 levels this win counts nothing, and the feature is locked at the start
        // of the second round too, whose three wins again make 2.
        store->IncrementSuperDiscoBallWinStreak();
        store->CheckResetSuperDisco();
        store->SetLevelsCompleted("Match3", 10);

        for (int i = 0; i < 3; i++) store->IncrementSuperDiscoBallWinStreak(); // the first only unlocks
        EXPECT_EQ(store->GetSuperDiscoBallNumWinsTowardActive(), 2);
        store->HandleLossSuperDiscoBall();
        EXPECT_EQ(store->GetSuperDiscoBallNumWinsTowardActive(), isConsecutive ? 0 : 2);
        store->SetSuperDiscoBallNumWinsTowardActive(2);
        EXPECT_FALSE(store->IsSuperDiscoBallActive());
        store->IncrementSuperDiscoBallWinStreak();
        EXPECT_TRUE(store->IsSuperDiscoBallActive());
        // An active ball is lost with either setting; only the wins towards it depend on
        // winsMustBeConsecutive.
        store->HandleLossSuperDiscoBall();
        EXPECT_FALSE(store->IsSuperDiscoBallActive());
        EXPECT_EQ(store->GetSuperDiscoBallNumWinsTowardActive(), 0);
        remote->Destroy();
    }
    store->UpdateSuperDiscoBallActiveStatus(); // without a configuration nothing happens
    EXPECT_FALSE(store->IsSuperDiscoBallFeatureUnlocked());
}
