/*
 * Replaces whichever scene is active at the moment of the call, and does nothing without a
 * LoadingManager.
 */
#include "app/Boot/SceneHelper.h"

#include "common/Loading/LoadingManager.h"

namespace Snorb {

void SceneHelper::Swap(const std::string& name) {
    LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr) return;
    const std::string active = loading->CurrentActiveScene();
    loading->SwapScenes(name, active, name, true);
}

}
