#pragma once
#include "common/Loading/InitializationModule.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

class MessageDialogController;

// Runs the game's start-up modules, phase by phase. Within a phase every module whose dependencies are loaded
// starts at once; when all of these have ended it looks again. A module that blocks stops the boot silently,
// one that fails stops it with a message to the player. It stands in the first scene and lives to the end of
// the run.
class InitializationSequencer : public Component {
    DESCRIBED(InitializationSequencer, Component)
public:
    struct LoadingPhase {
        RECORD(LoadingPhase)
        std::vector<std::string> Modules;
        bool AllOtherModules = false; // those that no phase names; for one phase only
    };

    static InitializationSequencer* Instance() { return _instance.Get(); }

    Routine InitializeAll();
    // Runs the modules again that allow it, and those that did not get their turn.
    void ReInitializeAll();

    bool IsInitializing() const { return _initializing; }
    bool IsBlocked() const { return _blocked; }
    const std::vector<std::string>& LoadedModules() const { return _loadedModules; }

protected:
    void OnCreated() override;
    void OnStarted() override;
    // Tells the developers, and the player where there is a text for him. He is told once.
    virtual void OnLoadingError(const std::string& debugMessage, const std::string& userMessage);
    // For subclasses: the boot does not call it.
    virtual void OnModuleSuccess(const InitializationModule& module);
    virtual void OnModuleError(const InitializationModule& module, InitializationModule::Result result);
    void OnAppQuit() override { _quitting = true; }

private:
    using Tasks = std::vector<Task<void>>;

    void FillModules();
    void FillPhases();
    InitializationModule* FindModule(std::string_view name) const;
    bool IsLoaded(const std::string& name) const;
    Routine RunPhase(std::vector<std::string> modules);
    Tasks StartReady(const std::vector<std::string>& modules, std::vector<std::string>& notReady);
    static Task<void> Run(Ref<InitializationSequencer> sequencer, Ref<InitializationModule> module);
    void OnModuleDone(const InitializationModule& module, InitializationModule::Result result);

    static inline InstanceSlot<InitializationSequencer> _instance;

    std::vector<LoadingPhase> _loadingPhases = {LoadingPhase{{}, true}};
    std::vector<Ref<InitializationModule>> _moduleList;
    Ref<MessageDialogController> _loadErrorDialogTemplate, _loadErrorDialog;

    std::vector<std::pair<std::string, Ref<InitializationModule>>> _moduleDictionary;
    std::vector<std::string> _loadedModules; // in the order of loading
    bool _initializing = false, _blocked = false, _quitting = false;
};

}
