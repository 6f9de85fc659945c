/*
 * Puts up the top bar and reads its labels before and after lives, coins and stars arrive.
 */
#include "common/Menu/TopBarUI.h"

#include "engine/UI/Text.h"
#include "tests/common/Progression/ProgressionFixture.h"

TEST_F(ProgressionFixture, TheTopBarShowsWhatThePlayerHasAndWhatArrives) {
    store->UpdateLives(-5, "lost");
    store->AddToCoinCache(300);
    const SceneObject* bar = Instantiate(*Assets::Template("Hud/TopBar"));
    const auto shown = [bar] {
        std::string all;
        for (const char* part : {"Lives/Label", "Lives/Time", "Coins/Label", "Stars/Label"}) {
            all += bar->FindChild(part)->GetComponent<Text>()->GetText() + " ";
        }
        return all;
    };
    World::Steps(2);
    EXPECT_EQ(shown(), "0 30:00 700 0 "); // 300 coins are still on their way
    // These two calls play the arrival of the coins and stars: 700 and the cached 300 make the
    // 1,000 shown below.
    IMainMenuMetaController::Instance()->AddToCoinText(300, false);
    IMainMenuMetaController::Instance()->AddToStarText(2, true);
    store->UpdateLives(5, "gift");
    NewLivesTimerManager::Instance()->UpdateState();
    // Time for the labels to reach their new values.
    World::Steps(40);
    EXPECT_EQ(shown(), "5 Full 1,000 2 ");
}
