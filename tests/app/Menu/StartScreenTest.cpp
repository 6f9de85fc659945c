/*
 * Boots the game, records the winnings of a level by hand and enters the main menu, where the
 * lives are refilled for coins while the coins won are still on their way. The counters in the top
 * bar may lag behind the player's balance at first, but must agree with it once all has landed.
 */
#include "app/Save/PKXProgressionHandler.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/InGameStats.h"
#include "common/UI/CounterUI.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Button.h"

#include <gtest/gtest.h>

using namespace Snorb;

static int Counter(const char* path) {
    return World::FindObject(path)->GetComponent<CounterUI>()->Number();
}

TEST(StartScreen, LivesThatAreBoughtWhileCoinsFlyDoNotCountThemTwice) {
    DeviceStore::SetInt("MATCH3_LEVELS_COMPLETED", 2);
    Scenes::Load("Boot", LoadMode::Single);
    World::Steps(30);
    ASSERT_EQ(Scenes::Active().Name(), "MainMenuScene");
    ProgressionHandler& player = *ProgressionHandler::Instance();

    StatsCache& won = InGameStats::Instance()->StatsCache();
    won.Set("MATCH3_LEVELS_COMPLETED", 1);
    won.Set(StatDescriptions::NUM_COINS, 30);
    won.Set(StatDescriptions::NUM_STARS, 1);
    player.AddStars(1, "test");
    player.UpdateLives(-2, "test");
    LoadingManager::Instance()->LoadScene("MainMenuScene", LoadMode::Single, "MainMenuScene", false);
    World::Steps(10);
    // Ten steps in, the counter must be exactly the 30 won coins behind the balance. This shows
    // that the purchase below really falls into the flight.
    EXPECT_EQ(Counter("TopBar/Coins"), player.GetNumCoins() - 30);

    World::FindObject("TopBar/Lives/Press")->GetComponent<Button>()->Click();
    World::FindObject("OutOfLivesClone/Panel/Refill")->GetComponent<Button>()->Click();
    // Long enough for the flights of the win and of the refill to end, since the counters are
    // compared for equality next.
    World::Steps(600);
    EXPECT_EQ(player.GetNumCoins(), 100);
    EXPECT_EQ(Counter("TopBar/Coins"), player.GetNumCoins());
    EXPECT_EQ(Counter("TopBar/Stars"), player.GetNumStars());
    EXPECT_EQ(Counter("TopBar/Lives"), player.GetMaxLives());
}
