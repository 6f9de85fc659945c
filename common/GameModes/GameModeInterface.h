#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// How a level ended.
struct GameModeCompletionData {
    int Stars = 0;
    bool Complete = false;
};

// Base of the components that run one kind of level. It stands in the level's scene and joins the
// GameModeRuntimeManager when it is created; that steps it through loading, running and unloading, and the
// mode itself never does.
class GameModeInterface : public Component {
    DESCRIBED(GameModeInterface, Component)
public:
    // Where the manager is with this mode.
    struct ManagedStateData {
        std::function<void(GameModeInterface&)> CurrentExecutionState;
        Routine LoadProcess;
    };
    ManagedStateData& GetManagedState() { return _CurrentManagedState; }

    virtual std::string GetGameName() = 0; // in logs, analytics and the paths of level files
    virtual void AwakenMode() = 0;         // created, but not yet in the manager's list
    // These two go on by one step a frame, whatever they wait for: a mode that must wait counts frames or
    // time itself.
    virtual Routine LoadAndInitialize() = 0;
    virtual Routine ShutdownAndUnload() = 0;
    virtual void StartMode() = 0; // in the frame in which loading ends
    virtual void UpdateMode(float deltaTime) = 0;
    // For modes with a rhythm of their own: the manager never calls it.
    virtual void FixedUpdateMode(float deltaTime) = 0;
    virtual GameModeCompletionData GetGameData() = 0;
    virtual void EndGame(bool forceWin) = 0;
    virtual void AddMovesRemaining(int moves) = 0;
    virtual void ReloadGame() = 0;

    void RequestQuitToMenu();

    // The next level of the game mode, or, once the player is through all, the random one as a negative
    // number.
    static int GetCurrentLevel(const std::string& gameMode);

    void SendLevelStartAnalytics();
    void SendLevelCompleteAnalytics();
    void SendLevelLostAnalytics();
    void SendLevelContinueDialogShownAnalytics(); // once a level
    void SendLevelContinuedAnalytics(const std::string& offerId);
    void SendLevelRetryAnalytics();
    void SendLevelQuitAnalytics();

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    ManagedStateData _CurrentManagedState;
};

}
