/*
 * Runs a module's work, turning errors into a result, and tells from the loaded names whether its
 * turn has come.
 */
#include "common/Loading/InitializationModule.h"

#include "engine/Core/Describe.h"

namespace Common {

Task<std::pair<std::string, InitializationModule::Result>> InitializationModule::Initialize() {
    _logMessage.clear();
    const Task<Result> work = [this] { return InitializeInternal(); };
    co_await AnyTask(work);
    if (work.IsCompleted()) co_return {Name(), work.Result()};
    const std::string error = work.ErrorText();
    // Keeps what the work had noted before it failed: "Reading table" becomes "Reading table
    // Exception: " and the error.
    _logMessage = _logMessage.empty() ? error : _logMessage + " Exception: " + error;
    co_return {Name(), Result::Error};
}

bool InitializationModule::ReadyForInitialization(const std::vector<std::string>& loadedModules) const {
    if (Initialized() && !_rerunable) return false;
    // Without dependencies this is true at once.
    return std::all_of(_dependencies.begin(), _dependencies.end(), [&](const std::string& name) {
        return std::find(loadedModules.begin(), loadedModules.end(), name) != loadedModules.end();
    });
}

DESCRIBE(InitializationModule) {
    Field<&Self::_dependencies>();
    Field<&Self::_rerunable>();
    Field<&Self::_loadingStep>();
    Field<&Self::_status>();
}

}
