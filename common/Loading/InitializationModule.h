#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Tasks/Task.h"

namespace Common {

// One piece of the game's start-up work. Each is a table of content/tables/Modules that names its class and
// what must be loaded before it; the InitializationSequencer runs them. A module keeps nothing of a run but
// what it says in LogMessage.
class InitializationModule : public DataAsset {
    DESCRIBED(InitializationModule, DataAsset)
public:
    enum class Result {
        Uninitialized,
        InProgress,
        Blocking,    // the boot stops and waits for the player; the module has shown him why
        Initialized, // done
        Error,
    };

    // That of its file, by which all others know it.
    std::string Name() const { return Path().substr(Path().rfind('/') + 1); }
    bool Initialized() const { return _status == Result::Initialized; }
    // Whether it runs again when the boot is repeated.
    bool Rerunable() const { return _rerunable; }
    // The loading screen's step that is shown while it works; -1 for none of its own.
    int LoadingStep() const { return _loadingStep; }
    // Details for the messages about this module; may be empty.
    const std::string& LogMessage() const { return _logMessage; }

    // Does the work and answers name and result. It never fails: an error of the work is the result Error.
    Task<std::pair<std::string, Result>> Initialize();
    virtual bool ReadyForInitialization(const std::vector<std::string>& loadedModules) const;

protected:
    // The work itself. It may throw.
    virtual Task<Result> InitializeInternal() = 0;
    void SetLogMessage(std::string message) { _logMessage = std::move(message); }

private:
    std::vector<std::string> _dependencies;
    bool _rerunable = false;
    int _loadingStep = -1;
    Result _status = Result::Uninitialized;
    std::string _logMessage;
};

}
