#pragma once
#include "common/GameModes/GameModeInterface.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Keeps the stack of the game modes that live and steps the top one: loading, running, unloading, and then
// back to the main menu. It is made when it is first needed and lives to the end of the run. The modes belong
// to their scenes.
class GameModeRuntimeManager : public Component {
    DESCRIBED(GameModeRuntimeManager, Component)
public:
    static GameModeRuntimeManager& Instance();

    static void PushMode(GameModeInterface& mode); // and begins to load it
    static void PopMode(GameModeInterface& mode);
    static GameModeInterface* PeekMode();
    // Unloads the mode, whatever it is doing, and goes to the main menu.
    static void ExitToMenu(GameModeInterface& mode);

    const std::vector<Ref<GameModeInterface>>& ActiveGameModeList() const { return _activeGameModeList; }

    // What the next level is to be; both last until somebody changes them.
    std::string GameModeVariant; // "Bonus" for the bonus level; also a part of the level file's path
    int CustomLevelIndex = -1;   // from 1: this level instead of the player's next one

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    static void EnterLoading(GameModeInterface& mode);
    static void StepLoading(GameModeInterface& mode); // these two are done once a frame
    static void StepUnloading(GameModeInterface& mode);

    static inline InstanceSlot<GameModeRuntimeManager> _instance;
    std::vector<Ref<GameModeInterface>> _activeGameModeList; // the last is the top
};

}
