/*
 * Turns a click on either button into a request to the LoadingManager, naming scenes by the text
 * of their enum values. Where no LoadingManager exists, the click loads nothing.
 */
#include "app/Boot/LoadSceneButton.h"

#include "common/Loading/LoadingManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"

namespace Snorb {

// UnloadThisScene picks the load mode. With the defaults the main menu replaces this scene in
// Single mode, without a loading screen.
void LoadSceneButton::LoadNextScene() {
    const std::string scene(NameOf(NextScene));
    if (LoadingManager* loading = LoadingManager::Instance())
        loading->LoadScene(scene, UnloadThisScene ? LoadMode::Single : LoadMode::Additive, scene,
                           ShowLoadingScreen);
}

void LoadGameSceneButton::LoadNextScene() {
    // Comes before the check for a LoadingManager, so the animator goes off even when no swap
    // follows.
    if (Animator* animator = GetComponent<Animator>()) animator->SetEnabled(false);
    const std::string scene(NameOf(NextScene));
    if (LoadingManager* loading = LoadingManager::Instance())
        loading->SwapScenes(scene, std::string(NameOf(SceneToUnload)), scene, false);
}

DESCRIBE(LoadSceneButton) {
    Field<&Self::NextScene>();
    Field<&Self::UnloadThisScene>();
    Field<&Self::ShowLoadingScreen>();
    Operation<&Self::LoadNextScene>();
}
DESCRIBE(LoadGameSceneButton) {
    Field<&Self::NextScene>();
    Field<&Self::SceneToUnload>();
    Operation<&Self::LoadNextScene>();
}

}
