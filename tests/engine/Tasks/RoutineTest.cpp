/*
 * Checks how routines start, wait, nest, stop, fail and are freed, with a clock that the tests
 * move themselves. A step advances the time by a sixtieth of a second and then runs finished
 * tasks, the frame's routines and those waiting for its end. Routines leave notes, and Notes()
 * gives those made since it was last asked, so the expected strings show the order and the step of
 * each stretch. Witness objects count in _alive the frames that still exist, which tells whether a
 * stopped routine was freed at once or later.
 */
#include "tests/engine/Tasks/TasksFixture.h"

using namespace Engine;

class RoutineTest : public TasksFixture {
protected:
    Routine WaitAndNote(Wait wait) {
        co_await std::move(wait);
        Note("went on");
    }
    // Each level counts when it ends, so a depth of 2 adds 3.
    Routine Nested(int depth) {
        if (depth > 0) co_await Nested(depth - 1);
        _ended++;
    }
    // The innermost level alone waits for a frame; when it goes on, the whole chain above it has
    // to end in that same step.
    Routine NestedThatWaits(int depth) {
        if (depth > 0)
            co_await NestedThatWaits(depth - 1);
        else
            co_await NextFrame();
        _ended++;
    }
    // Thrown either before the first wait, while the caller is still starting it, or after one,
    // when a step resumes it.
    Routine Throwing(bool isLate) {
        if (isLate) co_await NextFrame();
        throw std::runtime_error("broken");
    }

    int _ended = 0;
    int _alive = 0;
};

TEST_F(RoutineTest, WaitsTakeTheirNumberOfSteps) {
    // With steps of a sixtieth, a tenth of a second takes 6 although 0.1f is slightly more than a
    // tenth, while 2.1 steps round up to 3. No time still costs one step, but a condition that
    // already holds costs none.
    const struct {
        const char* name;
        Wait wait;
        int steps;
    } cases[] = {
        {"next frame", NextFrame(), 1},
        {"no time", Seconds(0), 1},
        {"less than a step", Seconds(0.001f), 1},
        {"a tenth, which no float can tell", Seconds(0.1f), 6},
        {"a second", Seconds(1), 60},
        {"a bit more than two steps", Seconds(2.1f / 60), 3},
        {"real time", RealSeconds(0.5f), 30},
        {"no real time", RealSeconds(0), 1},
        {"a condition that holds", Until([] { return true; }), 0},
        {"end of frame", EndOfFrame(), 1},
    };
    for (const auto& test : cases) {
        // Also after many steps, when the sums of sixtieths are no longer exact.
        for (const int before : {0, 1, 7001}) {
            Step(before);
            const RoutineHandle handle = Routines::Start(0, WaitAndNote(test.wait));
            int steps = 0;
            // The limit turns a wait that never ends into a failed check instead of a test that
            // hangs.
            while (handle.IsRunning() && steps < 100) {
                Step();
                steps++;
            }
            EXPECT_EQ(steps, test.steps) << test.name << " after " << before;
        }
    }
}

TEST_F(RoutineTest, WaitsBegunWithinAStepEndInTheNextOne) {
    for (const bool isByInput : {false, true}) { // which is handled before the tasks
        for (const Wait& wait : {Wait(NextFrame()), Seconds(0), RealSeconds(0)}) {
            // The step is taken apart by hand here, to begin the wait after the clock has moved
            // but before the frame's routines run. Even a wait of no time must not end in that
            // same step.
            Clock::Advance(1.0 / 60);
            if (!isByInput) Tasks::RunFinished();
            Routines::Start(0, WaitAndNote(wait));
            if (isByInput) Tasks::RunFinished();
            Routines::RunFrame();
            Routines::RunEndOfFrame();
            EXPECT_EQ(Notes(), "");
            BeginStep();
            EXPECT_EQ(Notes(), "");
            Routines::RunFrame();
            EXPECT_EQ(Notes(), "went on");
        }
    }
}

TEST_F(RoutineTest, EndOfFrameComesOnceAStepAndInTheSameOne) {
    Routines::Start(0, [this]() -> Routine {
        while (true) {
            co_await EndOfFrame();
            Note("end");
        }
    });
    BeginStep();
    Routines::RunFrame();
    EXPECT_EQ(Notes(), "");
    // A wait for the end begun before the step is met in this one, after the routines of the frame
    // have run.
    Routines::RunEndOfFrame();
    EXPECT_EQ(Notes(), "end");
    Step(2);
    EXPECT_EQ(Notes(), "end end");
}

TEST_F(RoutineTest, ConditionsAreAskedEveryStep) {
    int asked = 0;
    // Asked once inside Start and once in each of two steps, it holds at the third time. The last
    // step must not ask again.
    Routines::Start(0, WaitAndNote(Until([&] { return ++asked == 3; })));
    EXPECT_EQ(asked, 1);
    Step();
    EXPECT_EQ(Notes(), "");
    Step();
    EXPECT_EQ(Notes(), "went on");
    Step();
    EXPECT_EQ(asked, 3);
}

TEST_F(RoutineTest, TheFirstStretchRunsInsideStartAndOrderIsThatOfStarting) {
    // The name is a parameter and lives in the routine's own frame, but the captured this lives in
    // the lambda, which therefore has to outlast the routines it makes.
    const auto counting = [this](std::string name) -> Routine {
        Note(name + "0");
        co_await NextFrame();
        Note(name + "1");
        co_await Seconds(0);
        Note(name + "2");
    };
    Routines::Start(1, counting("a"));
    Note("|");
    Routines::Start(2, counting("b"));
    Step();
    Routines::Start(1, counting("c"));
    Step();
    // The order is that of starting and not of owners: c shares its owner with a, yet comes after
    // b.
    EXPECT_EQ(Notes(), "a0 | b0 a1 b1 c0 a2 b2 c1");
}

TEST_F(RoutineTest, NestedOnesContinueTheirCallerInTheSameFrame) {
    const auto inner = [this](int frames) -> Routine {
        for (int i = 0; i < frames; i++) co_await NextFrame();
        Note("inner");
    };
    Routines::Start(0, [&, this]() -> Routine {
        co_await inner(0);
        Note("outer");
        // An empty routine is passed without costing a step, as is one that ends without waiting.
        co_await Routine();
        co_await inner(1);
        Note("outer");
    });
    EXPECT_EQ(Notes(), "inner outer");
    Step();
    EXPECT_EQ(Notes(), "inner outer");
}

TEST_F(RoutineTest, DepthDoesNotExhaustTheStack) {
    // If each level called the next on the native stack, or returned through it, this many would
    // overflow it.
    constexpr int Depth = 100'000;
    Routines::Start(0, Nested(Depth));
    EXPECT_EQ(_ended, Depth + 1);

    _ended = 0;
    Routines::Start(0, NestedThatWaits(Depth));
    Step();
    EXPECT_EQ(_ended, Depth + 1);

    _ended = 0;
    const RoutineHandle stopped = Routines::Start(0, NestedThatWaits(Depth));
    // Freeing the chain goes through as many frames as running it, so this too must not use the
    // stack for each level.
    stopped.Stop();
    Step();
    EXPECT_EQ(_ended, 0);
}

TEST_F(RoutineTest, StoppingFreesAtOnceAndOnlyTheOwnersRoutines) {
    // As a parameter, the witness lives in the routine's frame, so _alive falls as soon as that
    // frame is freed.
    const auto waiting = [this](Witness witness) -> Routine {
        co_await Seconds(1);
        Note("went on");
    };
    const RoutineHandle first = Routines::Start(7, waiting(Witness(_alive)));
    const RoutineHandle second = Routines::Start(7, waiting(Witness(_alive)));
    const RoutineHandle other = Routines::Start(8, waiting(Witness(_alive)));
    const RoutineHandle nobodys = Routines::Start(0, waiting(Witness(_alive)));
    first.Stop();
    first.Stop();
    EXPECT_EQ(_alive, 3);
    EXPECT_TRUE(second.IsRunning());
    Routines::StopAll(7);
    // Zero stands for no owner, so this stops nothing and the fourth routine runs to its end.
    Routines::StopAll(0);
    EXPECT_FALSE(second.IsRunning());
    EXPECT_TRUE(other.IsRunning());
    EXPECT_TRUE(nobodys.IsRunning());
    EXPECT_EQ(_alive, 2);
    Step(60);
    EXPECT_EQ(Notes(), "went on went on");
    EXPECT_EQ(_alive, 0);
}

// Whatever it meets next, a routine that stopped itself goes no further than that.
TEST_F(RoutineTest, StoppedWhileItRunsItGoesOnToItsNextWait) {
    enum class Next { Frame, HeldCondition, FinishedTask, Nested, EmptyNested, End, Throw };
    for (const Next next : {Next::Frame, Next::HeldCondition, Next::FinishedTask, Next::Nested,
                            Next::EmptyNested, Next::End, Next::Throw}) {
        TaskSource<int> finished;
        finished.SetResult(1);
        const RoutineHandle handle = Routines::Start(5, [&, this]() -> Routine {
            const Witness witness(_alive);
            co_await NextFrame();
            // The routine is still running, so its frame can't be freed yet and the witness stays.
            // It must be freed at the next co_await, even one on a finished task or a held
            // condition that would otherwise go straight through.
            Routines::StopAll(5);
            Note("runs on");
            EXPECT_EQ(_alive, 1);
            switch (next) {
            case Next::Frame:
                co_await NextFrame();
                break;
            case Next::HeldCondition:
                co_await Until([] { return true; });
                break;
            case Next::FinishedTask:
                co_await finished.GetTask();
                break;
            case Next::Nested:
                co_await Nested(1);
                break;
            case Next::EmptyNested:
                co_await Routine();
                break;
            case Next::End:
                co_return;
            case Next::Throw:
                throw std::runtime_error("late");
            }
            Note("too far");
        });
        Step();
        EXPECT_EQ(Notes(), "runs on") << int(next);
        EXPECT_EQ(_alive, 0) << int(next);
        EXPECT_FALSE(handle.IsRunning());
        Step(2);
    }
    // The nested routine is awaited after the stop and so must not even begin.
    EXPECT_EQ(_ended, 0);
    // An exception after the stop still reaches the log, once for the one case that throws.
    EXPECT_EQ(_log.Count("A routine ended with an exception: late"), 1);
}

TEST_F(RoutineTest, StoppedByItsOwnConditionOrByOneItStarted) {
    Routines::Start(5, [this]() -> Routine {
        const Witness witness(_alive);
        int asked = 0;
        // The first question, inside Start, gives false. The second stops the owner and gives
        // true, and the stop must win over the condition that now holds.
        co_await Until([&] {
            if (asked++ > 0) Routines::StopAll(5);
            return asked > 1;
        });
        Note("too far");
    });
    Routines::Start(6, [this]() -> Routine {
        const Witness witness(_alive);
        Routines::Start(6, [this]() -> Routine {
            const Witness inner(_alive);
            // This stops both routines of owner 6. The inner one is freed at its wait while the
            // outer one, still inside its call to Start, runs on to its own.
            Routines::StopAll(6);
            co_await NextFrame();
            Note("too far");
        });
        Note("runs on");
        co_await NextFrame();
        Note("too far");
    });
    // What is left is the witness of owner 5, whose condition hasn't been asked a second time yet.
    EXPECT_EQ(_alive, 1);
    Step();
    EXPECT_EQ(_alive, 0);
    EXPECT_EQ(Notes(), "runs on");
}

// As a component does it: its routine destroys it, and its destructor stops the routine.
TEST_F(RoutineTest, AnOwnerMayBeDestroyedByItsRoutine) {
    struct Owner {
        ~Owner() { Routines::StopAll(9); }
        // The reference reaches the test's own pointer, so reset destroys the object whose method
        // is running. After that the routine must not touch its members.
        Routine Run(std::unique_ptr<Owner>& self) {
            co_await NextFrame();
            self.reset();
            co_await NextFrame();
            ADD_FAILURE();
        }
    };
    std::unique_ptr<Owner> owner = std::make_unique<Owner>();
    const RoutineHandle handle = Routines::Start(9, owner->Run(owner));
    Step();
    EXPECT_EQ(owner, nullptr);
    EXPECT_FALSE(handle.IsRunning());
    Step();
}

// What a frame holds may stop other routines, or its own once more, when it is freed.
TEST_F(RoutineTest, FreeingMayStopOthers) {
    struct Stopper {
        RoutineHandle* other;
        ~Stopper() { other->Stop(); }
    };
    RoutineHandle first, second;
    const auto holding = [](RoutineHandle* other) -> Routine {
        const Stopper stopper{other};
        while (true) co_await NextFrame();
    };
    first = Routines::Start(1, holding(&second));
    second = Routines::Start(1, holding(&first));
    Step();
    // Freeing the first stops the second, whose Stopper in turn stops the first while it is still
    // being freed. Each handle must bear being stopped again at that moment.
    Routines::StopAll(1);
    EXPECT_FALSE(first.IsRunning() || second.IsRunning());
}

TEST_F(RoutineTest, AStartedOneCanBeAwaitedUntilItEndsOrIsStopped) {
    const RoutineHandle ending = Routines::Start(1, WaitAndNote(NextFrame()));
    const RoutineHandle stopped = Routines::Start(1, WaitAndNote(Seconds(100)));
    Routines::Start(2, [=, this]() -> Routine {
        co_await ending;
        Note("awaited");
        // It has already ended, so awaiting it once more goes straight on to the next wait.
        co_await ending;
        co_await stopped;
        Note("stopped");
    });
    Step();
    EXPECT_EQ(Notes(), "went on awaited");
    // Stop doesn't resume the waiting routine within its own call; that happens in the next step.
    stopped.Stop();
    EXPECT_EQ(Notes(), "");
    Step();
    EXPECT_EQ(Notes(), "stopped");
}

TEST_F(RoutineTest, ExceptionsReachTheCallerOrTheLog) {
    for (const bool isLate : {false, true}) {
        Routines::Start(0, [=, this]() -> Routine {
            try {
                co_await Throwing(isLate);
            } catch (const std::runtime_error& error) {
                Note(error.what());
            }
            co_await NextFrame();
            Note("goes on");
            co_await Until([]() -> bool { throw std::runtime_error("condition"); });
        });
        // Thrown late, the first exception arrives in step one and the condition's in step two.
        // Thrown at once, the first is caught inside Start already.
        Step(2);
        EXPECT_EQ(Notes(), "broken goes on");
        EXPECT_TRUE(_log.Has("A routine ended with an exception: condition"));
        _log.Clear();
        Routines::Start(0, Throwing(isLate));
        Step();
        EXPECT_TRUE(_log.Has("A routine ended with an exception: broken"));
    }
}

// Step returns true while the routine has more to do. Each call runs it to its next wait and
// ignores times, frames and conditions, but a task must really have a result, since the routine
// goes on with it.
TEST_F(RoutineTest, SteppedByHandItsWaitsAreIgnoredButForTasks) {
    TaskSource<int> source;
    Routine routine = [&, this]() -> Routine {
        Note("1");
        co_await Seconds(100);
        Note("2");
        co_await Until([] { return false; });
        co_await NestedThatWaits(1);
        Note(std::to_string(co_await source.GetTask()));
        throw std::runtime_error("end");
    };
    EXPECT_EQ(Notes(), "");
    EXPECT_TRUE(routine.Step());
    EXPECT_EQ(Notes(), "1");
    Step(3);
    EXPECT_TRUE(routine.Step());
    EXPECT_EQ(Notes(), "2");
    // Passes the condition that never holds and stops in the innermost nested routine, so none has
    // ended yet.
    EXPECT_TRUE(routine.Step());
    EXPECT_EQ(_ended, 0);
    EXPECT_TRUE(routine.Step());
    EXPECT_EQ(_ended, 2);
    // The task has no result yet, so the routine stays where it is.
    EXPECT_TRUE(routine.Step());
    source.SetResult(42);
    // Setting the result doesn't move a routine that is stepped by hand; the next Step does, and
    // throws its exception to the caller.
    EXPECT_EQ(Notes(), "");
    EXPECT_THROW(routine.Step(), std::runtime_error);
    EXPECT_EQ(Notes(), "42");
    EXPECT_FALSE(routine);
    EXPECT_FALSE(routine.Step());
}

TEST_F(RoutineTest, SteppedByHandItMayReplaceOrDropItself) {
    Routine routine;
    routine = Routine([&, this]() -> Routine {
        const Witness witness(_alive);
        // The variable now holds another routine while the old one still runs. The old one goes on
        // to its wait and is freed there, and Step answers false for it.
        routine = Nested(0);
        Note("runs on");
        co_await NextFrame();
        Note("too far");
    });
    EXPECT_FALSE(routine.Step());
    EXPECT_EQ(Notes(), "runs on");
    EXPECT_EQ(_alive, 0);
    // This runs the replacement, which ends in a single stretch.
    EXPECT_FALSE(routine.Step());
    EXPECT_EQ(_ended, 1);
}

TEST_F(RoutineTest, BegunByHandItCanBeStarted) {
    TaskSource<void> source;
    Routine routine = [&, this]() -> Routine {
        co_await source.GetTask();
        Note("task");
        co_await NextFrame();
        Note("frame");
    };
    EXPECT_TRUE(routine.Step());
    // Begun by hand and now waiting for the task, it is handed over in the middle. From here on
    // the result resumes it directly, and its wait for a frame counts again.
    const RoutineHandle handle = Routines::Start(3, std::move(routine));
    Step();
    EXPECT_EQ(Notes(), "");
    source.SetResult();
    EXPECT_EQ(Notes(), "task");
    Step();
    EXPECT_EQ(Notes(), "frame");
    EXPECT_FALSE(handle.IsRunning());
}

// Expressions that older compilers turned into double frees.
TEST_F(RoutineTest, ValuesInOneStatementWithAWaitLiveExactlyOnce) {
    // The witness counts each copy, while long text and numbers own memory, so a value destroyed
    // twice or not at all would show.
    struct Pack {
        Witness witness;
        std::string text;
        std::vector<int> numbers;
    };
    const auto take = [this](Pack pack) -> Routine {
        co_await NextFrame();
        Note(pack.text);
    };
    const auto give = [](Pack pack) -> Task<Pack> {
        co_await NextFrame();
        co_return pack;
    };
    const std::string text = "a text that is too long to be stored in place";
    const std::shared_ptr<Witness> owned = std::make_shared<Witness>(_alive);
    for (const bool isFirst : {true, false}) {
        Routines::Start(0, [&, owned, isFirst]() -> Routine {
            co_await take({Witness(_alive), text, {1, 2, 3}});
            co_await take(isFirst ? Pack{Witness(_alive), "first"} : Pack{Witness(_alive), "second"});
            co_await (isFirst ? NextFrame() : Seconds(0));
            co_await (isFirst ? take({Witness(_alive), "third"}) : Routine());
            const Pack pack = isFirst ? co_await give({Witness(_alive), text}) : Pack{Witness(_alive), "own"};
            Note(pack.text);
            const std::vector<std::string> both = {(co_await give({Witness(_alive), "x"})).text,
                                                   (co_await give({Witness(_alive), "y"})).text};
            Note(both[0] + both[1]);
            // The lambda is a temporary, but its captured pointer has to live until the awaited
            // routine has ended.
            co_await [owned]() -> Routine { co_await NextFrame(); };
        });
        // The longer way through waits for a frame eight times, which ten steps cover.
        Step(10);
        EXPECT_EQ(Notes(), text + (isFirst ? " first third " + text : " second own") + " xy");
        // What remains is the witness that owned itself holds, and no captured copy of the pointer
        // is left.
        EXPECT_EQ(_alive, 1);
        EXPECT_EQ(owned.use_count(), 1);
    }
}

TEST_F(RoutineTest, ASecondRunSeesNothingOfTheFirst) {
    // Its destructor calls back into the routines and tasks while the reset is freeing them.
    struct Restless {
        ~Restless() {
            Routines::StopAll(4);
            source.SetResult();
        }
        TaskSource<void> source;
    };
    const auto waiting = [this](Wait wait) -> Routine {
        const Witness witness(_alive);
        const Restless restless;
        co_await std::move(wait);
        Note("too far");
    };
    const RoutineHandle handle = Routines::Start(4, waiting(NextFrame()));
    Routines::Start(4, waiting(EndOfFrame()));
    const Task<void> task = [this]() -> Task<void> {
        const Witness witness(_alive);
        co_await Delay(1);
        Note("too far");
    };
    EXPECT_EQ(_alive, 3);
    // The reset must free the two routines and the task at once, without resuming them, and leave
    // the old handle answering that nothing runs.
    AppStaticBase::ResetAll();
    EXPECT_EQ(_alive, 0);
    EXPECT_FALSE(handle.IsRunning());
    Step(2);
    EXPECT_EQ(Notes(), "");
}
