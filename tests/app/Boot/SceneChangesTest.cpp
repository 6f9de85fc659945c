/*
 * Changes the scene first by a swap and then by a button's component, and checks that each unloads
 * the scene that was active. The second half starts from the scene the first half brought in.
 */
#include "app/Boot/LoadSceneButton.h"
#include "app/Boot/SceneHelper.h"
#include "common/Loading/LoadingManager.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using SceneChanges = GameFixture;

TEST_F(SceneChanges, ASwapAndAButtonEachLeaveTheSceneThatWasActive) {
    EnterMenu(game);
    const LoadingManager& loading = *LoadingManager::Instance();
    SceneHelper::Swap("ArtTest");
    game.Until("the swap is over", [&] { return game.CanTap("GemSet/Next"); });
    EXPECT_EQ(loading.CurrentActiveScene(), "ArtTest");
    EXPECT_FALSE(loading.IsSceneLoaded("MainMenuScene"));

    // With nothing set on it, the button leads to the menu.
    SceneObject::Create()->AddComponent<LoadSceneButton>()->LoadNextScene();
    Play("wait Play");
    EXPECT_FALSE(loading.IsSceneLoaded("ArtTest"));
}
