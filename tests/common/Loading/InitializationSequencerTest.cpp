/*
 * Runs the initialization sequencer on small scripted modules. AddModule writes a module's table
 * and appends it to the list, then Boot writes a template with that list, creates the sequencer
 * from it and runs some frames. So all modules must be added before Boot is called. The modules
 * note their names in one shared string as they start, and the tests compare it with the list of
 * loaded modules, the log and the error dialog.
 */
#include "common/Loading/InitializationSequencer.h"

#include "common/Dialogs/MessageDialogController.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"
#include "tests/engine/UI/Finger.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

std::string told; // which modules ran, in order

// A module whose table decides how long it takes and how it ends: with a result, with an
// exception, or healed once the world is no longer broken.
class TestModule : public InitializationModule {
    DESCRIBED(TestModule, InitializationModule)
public:
    // Static, because the modules are created from tables and a test holds no pointer to them. It
    // matters only to modules with heals set.
    static inline bool isWorldBroken = false;

protected:
    Task<Result> InitializeInternal() override {
        // Noted before the first wait, so the string shows the order of starting, not of
        // finishing.
        told += Name() + " ";
        for (int i = 0; i < _frames; i++) co_await NextFrame();
        // A healing module answers Initialized as soon as the world is whole, whatever its result
        // field says.
        if (_message.empty()) co_return _heals && !isWorldBroken ? Result::Initialized : _result;
        // The message goes in front of the exception's text in the log: "on the way Exception: no
        // paper."
        SetLogMessage("on the way");
        throw std::runtime_error(_message);
    }

private:
    Result _result = Result::Initialized;
    int _frames = 0;
    std::string _message;
    bool _heals = false;
};
DESCRIBE(TestModule) {
    // The short names are the keys that the module tables use, such as "throws" for _message.
    Field<&Self::_result>("result");
    Field<&Self::_frames>("frames");
    Field<&Self::_message>("throws");
    Field<&Self::_heals>("heals");
}

class InitializationSequencerTest : public testing::Test {
protected:
    InitializationSequencerTest() {
        told.clear();
        TestModule::isWorldBroken = false;
    }
    // The list grows with each call, as in "Modules/A", "Modules/B". The order of the calls is the
    // order in which modules that are equally ready start.
    void AddModule(const std::string& name, const std::string& fields = "") {
        Assets::AddFile("tables/Modules/" + name + ".json",
                        R"({ "asset": "TestModule")" + (fields.empty() ? "" : ", " + fields) + " }");
        _modules += (_modules.empty() ? "\"Modules/" : ", \"Modules/") + name + "\"";
    }
    // The fields are further JSON members for the sequencer itself, such as its phases. 40 steps
    // are enough for the slowest module here, which waits 10 frames.
    InitializationSequencer& Boot(const std::string& fields = "", int steps = 40) {
        Assets::AddFile("templates/Boot.json",
                        R"({ "name": "Boot", "components": { "InitializationSequencer": { "_moduleList": [)" +
                            _modules + "]" + (fields.empty() ? "" : ", " + fields) + " } } }");
        InitializationSequencer& boot =
            *Instantiate(*Assets::Template("Boot"))->GetComponent<InitializationSequencer>();
        World::Steps(steps);
        return boot;
    }
    // Each comparison adds 0 or 1.
    int Count(std::string_view begin) const {
        int count = 0;
        for (const auto& line : _log.Lines()) count += line.text.starts_with(begin);
        return count;
    }

    std::string _modules;
    LogCapture _log;
};

}

TEST_F(InitializationSequencerTest, RunsModulesByPhaseAndDependency) {
    // Listed first but run last, as it waits for two others. First is listed last but has the
    // first phase to itself.
    AddModule("Last", R"("_dependencies": ["Slow", "Quick"])");
    AddModule("Slow", R"("frames": 10)");
    AddModule("Quick");
    AddModule("First", R"("frames": 3)");
    InitializationSequencer& boot =
        Boot(R"("_loadingPhases": [{ "Modules": ["First"] }, { "AllOtherModules": true }])");
    EXPECT_EQ(told, "First Slow Quick Last ");
    // Modules stand here in the order they finished: Slow starts before Quick, but its 10 frames
    // let Quick overtake it.
    EXPECT_EQ(boot.LoadedModules(), (std::vector<std::string>{"First", "Quick", "Slow", "Last"}));
    EXPECT_FALSE(boot.IsInitializing() || boot.IsBlocked());
    EXPECT_TRUE(_log.Has("[Initialization] Loaded module Slow, set is now First, Quick, Slow"));
}

TEST_F(InitializationSequencerTest, WhatStopsIt) {
    // The fields belong to module A, while B is free and C waits for A. The phases go to the
    // sequencer; told lists the modules that started, and line is the expected log entry, empty if
    // there is none to check.
    const struct {
        // An end in the first frame keeps B from starting, but after 2 frames B has already begun.
        // InProgress as a final answer counts as a failure. A module whose status is already
        // Initialized is not run, yet it is not among the loaded ones either, so C stays stuck. An
        // unknown name in a phase stops everything before A runs.
        const char *fields, *phases, *told, *line;
    } cases[] = {
        {R"("result": "Blocking")", "", "A ", ""}, // at once, so nothing else of its pass starts
        {R"("result": "Blocking", "frames": 2)", "", "A B ", ""},
        {R"("result": "Error")", "", "A ", "[Initialization] Loading module A failed with result Error."},
        {R"("result": "InProgress", "frames": 2)", "", "A B ",
         "[Initialization] Loading module A failed with result InProgress."},
        {R"("throws": "no paper")", "", "A ",
         "[Initialization] Loading module A failed with result Error: on the way Exception: no paper.."},
        {R"("_dependencies": ["None"])", "", "B ",
         "[Initialization] Initialization is stuck. Remaining modules: A, C\nloaded modules: B"},
        {R"("_status": "Initialized")", "", "B ",
         "[Initialization] Initialization is stuck. Remaining modules: C\nloaded modules: B"},
        {"", R"("_loadingPhases": [{ "Modules": ["None", "A"] }, { "AllOtherModules": true }])", "",
         "[Initialization] Module None not found."},
    };
    for (const auto& c : cases) {
        _log.Clear();
        told.clear();
        // AddModule appends, so the modules of the previous case have to go first.
        _modules.clear();
        AddModule("A", c.fields);
        AddModule("B");
        AddModule("C", R"("_dependencies": ["A"])");
        InitializationSequencer& boot = Boot(c.phases);
        EXPECT_TRUE(boot.IsBlocked());
        EXPECT_EQ(told, c.told) << c.fields;
        if (*c.line != 0) EXPECT_TRUE(_log.Has(c.line)) << c.line;
        // A failed module is logged just in the cases that expect it; one that blocks, or a run
        // that is stuck, must not be reported as a failure.
        EXPECT_EQ(Count("[Initialization] Loading module") > 0,
                  std::string_view(c.line).find("Loading module") != std::string::npos);
        // Ends this case's sequencer before the next one boots.
        World::Shutdown();
    }
}

TEST_F(InitializationSequencerTest, ASecondRunSkipsWhatNeedNotRunAgain) {
    AddModule("Once");
    AddModule("Again", R"("_rerunable": true)");
    InitializationSequencer& boot =
        Boot(R"("_loadingPhases": [{ "Modules": ["Once"] }, { "AllOtherModules": true }])");
    boot.ReInitializeAll();
    World::Steps(10);
    // Once runs a single time, and Again, marked as rerunable, runs in both rounds.
    EXPECT_EQ(told, "Once Again Again ");
    EXPECT_FALSE(boot.IsBlocked()); // the first phase had nothing left to do
    // The second run of Again must not enter it twice.
    EXPECT_EQ(boot.LoadedModules().size(), 2u);
}

// The module itself has shown the player why.
TEST_F(InitializationSequencerTest, ABlockingModuleLeavesTheScreenToItself) {
    AddModule("A", R"("result": "Blocking", "frames": 2)");
    // The dialog template is given, so a missing dialog is a decision and not a lack of means.
    EXPECT_TRUE(Boot(R"("_loadErrorDialogTemplate": "template:Dialogs/LoadErrorDialog")").IsBlocked());
    EXPECT_EQ(World::Find<MessageDialogController>(true), nullptr);
    EXPECT_TRUE(_log.Lines().empty());
}

TEST_F(InitializationSequencerTest, ThePlayerIsToldOnceAndCanTryAgain) {
    TestModule::isWorldBroken = true;
    // A fails after 1 frame and B after 2. Both fail, but only one dialog may appear, and it names
    // A, the first to fail.
    AddModule("A", R"("result": "Error", "heals": true, "frames": 1)");
    AddModule("B", R"("result": "Error", "heals": true, "frames": 2)");
    InitializationSequencer& boot = Boot(R"("_loadErrorDialogTemplate": "template:Dialogs/LoadErrorDialog")");
    const auto dialogs = World::FindAll<MessageDialogController>(true);
    ASSERT_EQ(dialogs.size(), 1u);
    // A Ref compares equal to null once its object is destroyed, which the end of this test relies
    // on.
    const Ref<MessageDialogController> dialog = dialogs.front();
    EXPECT_TRUE(dialog->IsDialogShowing());
    EXPECT_EQ(World::FindObject("Message")->GetComponent<Text>()->GetText(),
              "There was an error initializing the game. Module A failed with result Error. "
              "Please contact support to report this issue.");

    // Confirming hides the dialog and runs both modules again.
    TapOn("Confirm");
    EXPECT_FALSE(dialog->IsDialogShowing());
    World::Steps(10);
    EXPECT_TRUE(dialog->IsDialogShowing()); // it is still broken
    TestModule::isWorldBroken = false;
    TapOn("Confirm");
    World::Steps(10);
    EXPECT_EQ(dialog, nullptr);
    // Three rounds: the first, the retry in a broken world, and the one that heals.
    EXPECT_EQ(told, "A B A B A B ");
    EXPECT_FALSE(boot.IsBlocked());
}
