#pragma once
#include "common/GameModes/GameModeInterface.h"
#include "engine/Core/Describe.h"

namespace Common {

// A game mode that notes what is asked of it. It takes so many steps to load and to unload.
class TestGameMode : public GameModeInterface {
    DESCRIBED(TestGameMode, GameModeInterface)
public:
    static inline std::string told;
    int steps = 0;
    std::string fault;               // thrown while it loads
    std::function<void()> onStarted; // with the first frame to come

    std::string GetGameName() override { return "Match3"; }
    void AwakenMode() override { told += "awake "; }
    Routine LoadAndInitialize() override {
        for (int i = 0; i < steps; i++) {
            told += "load ";
            co_await Seconds(100); // what it waits for does not count
        }
        if (!fault.empty()) throw std::runtime_error(fault);
        told += "loaded ";
    }
    void StartMode() override {
        told += "start ";
        if (onStarted) onStarted();
    }
    void UpdateMode(float deltaTime) override { told += deltaTime > 0 ? "update " : "still "; }
    Routine ShutdownAndUnload() override {
        for (int i = 0; i < steps; i++) {
            told += "unload ";
            co_await NextFrame();
        }
        told += "unloaded ";
    }
    void FixedUpdateMode(float) override {}
    GameModeCompletionData GetGameData() override { return {}; }
    void EndGame(bool) override {}
    void AddMovesRemaining(int) override {}
    void ReloadGame() override {}
};

}
