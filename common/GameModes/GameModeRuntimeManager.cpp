/*
 * Leads game modes through loading, running and unloading. The modes form a stack, and only the
 * top one gets the frame. Each carries its next step as a function, which OnFrame calls, and one
 * routine, LoadProcess, that serves loading and unloading in turn. ExitToMenu replaces both, even
 * in the middle of a step, so StepLoading looks again after each call into the mode.
 */
#include "common/GameModes/GameModeRuntimeManager.h"

#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"

namespace Common {

GameModeRuntimeManager& GameModeRuntimeManager::Instance() {
    if (_instance.Get() == nullptr)
        SceneObject::Create("GameModeRuntimeManager")->AddComponent<GameModeRuntimeManager>();
    // Relies on OnCreated having filled the slot while the component was being added.
    return *_instance.Get();
}

void GameModeRuntimeManager::OnCreated() {
    if (_instance.Take(*this)) Owner().KeepAcrossScenes();
}

void GameModeRuntimeManager::OnStarted() {
    if (_instance.Get() != this) Destroy();
}

// ---- the stack

void GameModeRuntimeManager::PushMode(GameModeInterface& mode) {
    Instance()._activeGameModeList.push_back(&mode);
    EnterLoading(mode);
}

void GameModeRuntimeManager::PopMode(GameModeInterface& mode) {
    // Asks the slot rather than Instance(), which would create a new manager just to remove a mode
    // from its empty list.
    if (_instance.Get() != nullptr) std::erase(_instance.Get()->_activeGameModeList, &mode);
}

GameModeInterface* GameModeRuntimeManager::PeekMode() {
    const auto& modes = Instance()._activeGameModeList;
    // Modes below the top stand still until those above them are popped.
    return modes.empty() ? nullptr : modes.back().Get();
}

// ---- what the top mode is doing

void GameModeRuntimeManager::OnFrame() {
    GameModeInterface* mode = PeekMode();
    if (mode == nullptr) return;
    const auto step = mode->GetManagedState().CurrentExecutionState; // it may set the next one
    step(*mode);
}

void GameModeRuntimeManager::EnterLoading(GameModeInterface& mode) {
    Log::Info("Game " + mode.GetGameName() + " is LOADING");
    mode.GetManagedState().LoadProcess = mode.LoadAndInitialize();
    mode.GetManagedState().CurrentExecutionState = StepLoading;
}

void GameModeRuntimeManager::StepLoading(GameModeInterface& mode) {
    const Ref<GameModeInterface> alive = &mode;
    try {
        // The step may destroy the mode, so whether it is alive is asked before anything else of
        // it is touched.
        if (mode.GetManagedState().LoadProcess.Step() || !alive) return;
    } catch (const std::exception& error) {
        Log::Exception("Game " + mode.GetGameName() + " could not be loaded: " + error.what());
        ExitToMenu(mode);
        return;
    }
    // A new process means that the player has left meanwhile.
    const Routine& process = mode.GetManagedState().LoadProcess;
    if (process) return;
    mode.StartMode();
    // StartMode may destroy the mode or ask for the menu. Going on would overwrite the unloading
    // step with the running one. The test for life comes first because process refers into the
    // mode.
    if (!alive || process) return;
    Log::Info("Game " + mode.GetGameName() + " is RUNNING");
    mode.GetManagedState().CurrentExecutionState = [](GameModeInterface& running) {
        running.UpdateMode(float(Clock::StepSeconds()));
    };
}

void GameModeRuntimeManager::ExitToMenu(GameModeInterface& mode) {
    Log::Info("Game " + mode.GetGameName() + " is UNLOADING");
    // A filled routine is also the sign by which StepLoading sees that the mode is on its way out.
    mode.GetManagedState().LoadProcess = mode.ShutdownAndUnload();
    mode.GetManagedState().CurrentExecutionState = StepUnloading;
}

void GameModeRuntimeManager::StepUnloading(GameModeInterface& mode) {
    try {
        if (mode.GetManagedState().LoadProcess.Step()) return;
    } catch (const std::exception& error) {
        // A failed unloading counts as a finished one: it is logged, and the way to the menu below
        // is still taken.
        Log::Exception("Game " + mode.GetGameName() + " could not be unloaded: " + error.what());
    }
    // Asked for every frame until the mode is gone: the loader may still be busy.
    if (LoadingManager* loading = LoadingManager::Instance()) loading->GoToMainMenu();
}

DESCRIBE(GameModeRuntimeManager) {}

}
