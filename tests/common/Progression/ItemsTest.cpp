/*
 * Checks the counts of boosts and powerups in the store, the analytics sent for them and the cloud
 * saves they ask for, on the shared ProgressionFixture.
 */
#include "engine/Store/DeviceStore.h"
#include "tests/common/Cloud/FakeCloud.h"
#include "tests/common/Progression/ProgressionFixture.h"

using Items = ProgressionFixture;

TEST_F(Items, NeverFallBelowNone) {
    store->UpdateBoost(2, 1, "gift");
    // A change of nothing is not reported: analytics holds the gift of 1 and the loss of 3 and no
    // entry between.
    store->UpdateBoost(2, 0, "gift");
    store->UpdateBoost(2, -3, "a", "b", "t", "d");
    EXPECT_EQ(store->GetBoostCount(2), 0);
    EXPECT_EQ(analytics.Take(), "+bomb 1 =1 /gift booster;-bomb 3 =0 a/b booster;");
    EXPECT_EQ(analytics.last.transactionId, "t");
}

TEST_F(Items, AreUsedUnlessTheyAreFree) {
    store->UpdateBoost(1, 2, "gift");
    store->UseBoost(1, 1);
    EXPECT_EQ(store->GetBoostCount(1), 1);
    store->SetInfiniteEndTime("INFINITE_BOOST_END_TIME1", 10, "shop", "pack");
    EXPECT_EQ(analytics.last.itemType, "booster");
    EXPECT_EQ(analytics.last.itemSubtype, "infinite");
    // Free while the infinite time runs: the count stays at 1, and NUM_BOOST1 keeps only the one
    // use that was paid for.
    store->UseBoost(1, 1);
    EXPECT_EQ(store->GetBoostCount(1), 1);
    EXPECT_EQ(Stats().Get<int>("NUM_BOOST1"), 1);

    store->UpdatePowerup(1, 5, "gift");
    store->UsePowerup(1, 2);
    EXPECT_EQ(store->GetPowerupCount(1), 3);
    EXPECT_EQ(Stats().Get<int>("NUM_POWERUP1"), 2);
}

TEST_F(Items, AreUnlockedOnceAndSavedToTheCloud) {
    FakeCloud& cloud = FakeCloud::Make();
    cloud.savesFail = true;
    LogCapture log; // of the failed save, which is nobody's business here
    // The second round finds both unlocked already, so it adds, reports and saves nothing, even
    // though the first saves failed.
    for (int i = 0; i < 2; i++) {
        store->UnlockBoost(3, 2);
        store->UnlockPowerup(3, 1);
    }
    EXPECT_EQ(store->GetBoostCount(3), 2);
    EXPECT_EQ(store->GetPowerupCount(3), 1);
    EXPECT_EQ(analytics.Take(), "+NUM_BOOST3 2 =2 tutorial/match3 booster;"
                                "+NUM_POWERUP3 1 =1 tutorial/unlockPowerupTutorial powerUp;");
    EXPECT_EQ(cloud.asked, "save STATS;save STATS;");
}
