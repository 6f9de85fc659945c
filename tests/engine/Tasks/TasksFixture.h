#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Tasks/Routines.h"
#include "engine/Tasks/Task.h"
#include "engine/Tasks/Tasks.h"
#include "engine/Time/Clock.h"

#include <gtest/gtest.h>

namespace Engine {

// A run of the app that consists of its steps alone. What happens is noted as one line of text.
class TasksFixture : public testing::Test {
protected:
    TasksFixture() {
        AppStaticBase::ResetAll();
        Clock::DriveBySteps(DateTime());
    }
    ~TasksFixture() override { AppStaticBase::ResetAll(); }

    void BeginStep() {
        Clock::Advance(1.0 / 60);
        Tasks::RunFinished();
    }
    void Step(int count = 1) {
        for (int i = 0; i < count; i++) {
            BeginStep();
            Routines::RunFrame();
            Routines::RunEndOfFrame();
        }
    }
    void Note(std::string_view what) { _notes += (_notes.empty() ? "" : " ") + std::string(what); }
    std::string Notes() { return std::exchange(_notes, {}); }

    LogCapture _log;

private:
    std::string _notes;
};

// Counts the living, to see what was freed and when.
struct Witness {
    explicit Witness(int& alive) : alive(&alive) { alive++; }
    Witness(const Witness& other) : alive(other.alive) { ++*alive; }
    Witness& operator=(const Witness&) = delete;
    ~Witness() { --*alive; }
    int* alive;
};

}
