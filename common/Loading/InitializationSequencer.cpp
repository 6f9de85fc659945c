/*
 * Boots the game's modules in two steps: OnCreated builds the name table and completes the phases,
 * then OnStarted launches InitializeAll, which takes the phases in order. RunPhase works in
 * rounds: StartReady splits the names into those that can start now and those that must wait, Run
 * awaits a module and hands its result to OnModuleDone. The rounds are tied together by
 * _loadedModules, which OnModuleDone extends and StartReady uses to judge readiness. _blocked is
 * the common stop signal: once it is set, no further round or phase begins until a new run clears
 * it.
 */
#include "common/Loading/InitializationSequencer.h"

#include "common/Dialogs/MessageDialogController.h"
#include "common/Loading/LoadingScreenUI.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Common {

namespace {

std::string Joined(const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& name : names) text += (text.empty() ? "" : ", ") + name;
    return text;
}

// Empty when the module has no message, so it can be put straight behind the result in a sentence
// without a test.
std::string DetailOf(const InitializationModule& module) {
    return module.LogMessage().empty() ? "" : ": " + module.LogMessage() + ".";
}

}

// ---- what there is to load

void InitializationSequencer::OnCreated() {
    // Only the instance for which Take succeeds is kept across scenes; the tables are filled
    // either way.
    if (_instance.Take(*this)) Owner().KeepAcrossScenes();
    FillModules();
    FillPhases();
}

// Null entries are left out, and of two modules with the same name the first wins, since
// FindModule already sees what was added before. The table keeps the order of the list, which
// FillPhases passes on.
void InitializationSequencer::FillModules() {
    _moduleDictionary.clear();
    for (const Ref<InitializationModule>& module : _moduleList) {
        if (module && FindModule(module->Name()) == nullptr)
            _moduleDictionary.emplace_back(module->Name(), module);
    }
}

// Needs the table from FillModules. With modules A, B and C and the phases {B} and
// {AllOtherModules}, the second phase becomes {A, C}.
void InitializationSequencer::FillPhases() {
    // Without a phase nothing would be loaded, so an empty list gets one that takes all modules.
    if (_loadingPhases.empty()) _loadingPhases.push_back({{}, true});
    std::set<std::string> named;
    for (const LoadingPhase& phase : _loadingPhases) named.insert(phase.Modules.begin(), phase.Modules.end());
    bool isFirst = true;
    for (LoadingPhase& phase : _loadingPhases) {
        if (!phase.AllOtherModules) continue;
        // The exchange yields true just for the first such phase. A later one is reported and
        // keeps only the names it lists itself; otherwise the same modules would stand in two
        // phases.
        if (!std::exchange(isFirst, false)) {
            Log::Error("[Initialization] There should be only a single LoadingPhase with AllOtherModules");
            continue;
        }
        for (const auto& [name, module] : _moduleDictionary) {
            if (!named.contains(name)) phase.Modules.push_back(name);
        }
    }
}

InitializationModule* InitializationSequencer::FindModule(std::string_view name) const {
    for (const auto& [key, module] : _moduleDictionary) {
        if (key == name) return module;
    }
    return nullptr;
}

bool InitializationSequencer::IsLoaded(const std::string& name) const {
    return std::find(_loadedModules.begin(), _loadedModules.end(), name) != _loadedModules.end();
}

// ---- loading it

void InitializationSequencer::OnStarted() {
    StartRoutine(InitializeAll());
}

void InitializationSequencer::ReInitializeAll() {
    // Removing the name lets StartReady consider the module again; what stays in the list is
    // skipped there. The names come from modules of the table, which is why the lookup is not
    // tested for null.
    std::erase_if(_loadedModules, [this](const std::string& name) { return FindModule(name)->Rerunable(); });
    StartRoutine(InitializeAll());
}

// The flag _blocked may be cleared only after a stopped run has ended: the old run reads the same
// flag and would otherwise carry on beside the new one.
Routine InitializationSequencer::InitializeAll() {
    while (_initializing && _blocked) co_await NextFrame(); // a run that was stopped still winds down
    if (_loadErrorDialog) _loadErrorDialog->HideDialog();
    _initializing = true;
    _blocked = false;
    for (size_t i = 0; i < _loadingPhases.size() && !_blocked; i++)
        co_await RunPhase(_loadingPhases[i].Modules);
    // This also releases a rerun that is waiting at the top.
    _initializing = false;
    // After a block the dialog stays, as it may be showing the error and offers the retry.
    if (!_blocked && _loadErrorDialog) _loadErrorDialog->DestroyDialog(true);
}

// Each pass is one round. If B needs A, the names {A, B, C} start A and C first; B goes to
// notReady and is tried again a frame after both have ended. The list is taken by value because
// each round replaces it.
Routine InitializationSequencer::RunPhase(std::vector<std::string> modules) {
    while (!modules.empty() && !_blocked && !_quitting) {
        std::vector<std::string> notReady;
        const Tasks started = StartReady(modules, notReady);
        if (started.empty()) {
            // Nothing started and nothing waiting means the phase is done. Names that wait while
            // nothing runs can never become ready, as with two modules that need each other. An
            // unknown name met before any start also ends up in the report below.
            if (notReady.empty() && !_blocked) co_return; // all of them were loaded before
            OnLoadingError("[Initialization] Initialization is stuck. Remaining modules: " +
                               Joined(notReady) + "\nloaded modules: " + Joined(_loadedModules),
                           "");
            _blocked = true;
            co_return;
        }
        // Modules already started are awaited even if one of them blocks, so _initializing stays
        // true until they have ended.
        co_await WhenAll(started);
        if (!notReady.empty()) App::Hurry();
        co_await NextFrame();
        modules = std::move(notReady);
    }
}

// Names that are already loaded go into neither list, so they cannot hold up the phase.
InitializationSequencer::Tasks InitializationSequencer::StartReady(const std::vector<std::string>& modules,
                                                                   std::vector<std::string>& notReady) {
    Tasks started;
    for (const std::string& name : modules) {
        // After an unknown name no more modules are started, but those already collected are still
        // returned and awaited.
        if (_blocked) break;
        if (IsLoaded(name)) continue;
        InitializationModule* module = FindModule(name);
        if (module == nullptr) {
            Log::Error("[Initialization] Module " + name + " not found.");
            _blocked = true;
        } else if (module->Initialized()) {
            continue;
        } else if (module->ReadyForInitialization(_loadedModules)) {
            started.push_back(Run(this, module));
        } else {
            notReady.push_back(name);
        }
    }
    return started;
}

// Static and given references, because the sequencer may be gone when the module ends; hence the
// test after the wait. The step is announced as parallel: its text is queued now, its share of the
// bar is added in OnModuleDone.
Task<void> InitializationSequencer::Run(Ref<InitializationSequencer> sequencer,
                                        Ref<InitializationModule> module) {
    if (LoadingScreenUI* screen = LoadingScreenUI::Instance())
        screen->StartLoadingStep(module->LoadingStep(), true);
    const auto [name, result] = co_await module->Initialize();
    if (sequencer) sequencer->OnModuleDone(*module, result);
}

// Only success extends the loaded list and finishes the loading step. Any other result sets
// _blocked, which ends the phase after the current round; Blocking does so without a report.
void InitializationSequencer::OnModuleDone(const InitializationModule& module,
                                           InitializationModule::Result result) {
    if (result == InitializationModule::Result::Initialized) {
        if (!IsLoaded(module.Name())) _loadedModules.push_back(module.Name());
        if (LoadingScreenUI* screen = LoadingScreenUI::Instance())
            screen->FinishParallelLoadingStep(module.LoadingStep());
        Log::Info("[Initialization] Loaded module " + module.Name() + ", set is now " +
                  Joined(_loadedModules));
        return;
    }
    _blocked = true;
    if (result != InitializationModule::Result::Blocking) OnModuleError(module, result);
}

// ---- telling of it

void InitializationSequencer::OnModuleSuccess(const InitializationModule& module) {
    Log::Info("[Initialization] Loaded " + module.Name() + DetailOf(module) + ".");
}

void InitializationSequencer::OnModuleError(const InitializationModule& module,
                                            InitializationModule::Result result) {
    const std::string detail = DetailOf(module);
    OnLoadingError(Format("[Initialization] Loading module {0} failed with result {1}{2}.", module.Name(),
                          result, detail),
                   Format("There was an error initializing the game. Module {0} failed with result {1}{2}. "
                          "Please contact support to report this issue.",
                          module.Name(), result, detail));
}

void InitializationSequencer::OnLoadingError(const std::string& debugMessage,
                                             const std::string& userMessage) {
    Log::Exception(debugMessage);
    // The log gets every error, the player just the first while a dialog is open: if two modules
    // fail in one round, the second does not replace the text of the first.
    if (userMessage.empty() || (_loadErrorDialog && _loadErrorDialog->IsDialogShowing())) return;
    if (_loadErrorDialog) { // the player has tried again
        _loadErrorDialog->Initialize(userMessage);
    } else if (_loadErrorDialogTemplate) {
        _loadErrorDialog = Instantiate(*_loadErrorDialogTemplate);
        // The retry is passed when the copy is made; a dialog that still exists just gets the new
        // text. With neither dialog nor template, the log alone tells of the error.
        _loadErrorDialog->Initialize(userMessage, {}, {}, [this] { ReInitializeAll(); });
    } else {
        return;
    }
    _loadErrorDialog->OpenDialog();
}

DESCRIBE(InitializationSequencer::LoadingPhase) {
    Field<&Self::Modules>();
    Field<&Self::AllOtherModules>();
}

DESCRIBE(InitializationSequencer) {
    Field<&Self::_loadingPhases>();
    Field<&Self::_moduleList>();
    Field<&Self::_loadErrorDialogTemplate>();
}

}
