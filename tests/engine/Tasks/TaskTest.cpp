/*
 * Checks when coroutine tasks go on, how they end and who hears of an error, by stepping a
 * simulated app by hand. The coroutines write words with Note, and Notes returns the line and
 * empties it, so each comparison covers just what happened since the one before. Step moves the
 * clock by a sixtieth of a second, calls Tasks::RunFinished and then runs the routines; delays,
 * next frames and worker results arrive through it, while a TaskSource wakes its awaiters on the
 * spot.
 */
#include "engine/Tasks/Workers.h"
#include "tests/engine/Tasks/TasksFixture.h"

#include <thread>

using namespace Engine;

// The helper coroutines take their task by value, so the copy lives in the coroutine's frame and
// outlasts the caller's argument.
class TaskTest : public TasksFixture {
protected:
    Task<int> Double(Task<int> task) { co_return 2 * co_await task; }
    Task<void> NoteWhenEnded(Task<int> task) {
        try {
            Note(std::to_string(co_await task));
        } catch (const TaskCancelled&) {
            Note("cancelled");
        } catch (const std::exception& error) {
            Note(error.what());
        }
    }
    Task<int> FailLate() {
        co_await NextFrame();
        throw std::runtime_error("late");
    }

    int _alive = 0;
};

TEST_F(TaskTest, StartsAtOnceAndAFinishedOneCostsNoFrame) {
    // The closure gets a name because a coroutine reaches captures such as this through the
    // closure, which must therefore outlive it.
    const auto immediate = [this](int value) -> Task<int> {
        Note("began");
        co_return value;
    };
    const Task<int> task = immediate(3);
    EXPECT_EQ(Notes(), "began");
    EXPECT_TRUE(task.IsCompleted());
    EXPECT_EQ(task.Result(), 3);
    EXPECT_EQ(Double(Double(task)).Result(), 12);
    Routines::Start(0,
                    [&, this]() -> Routine { Note(std::to_string(co_await task + co_await immediate(4))); });
    EXPECT_EQ(Notes(), "began 7");
}

TEST_F(TaskTest, CompletedByHandEveryAwaiterGoesOnInTheSameStep) {
    const struct {
        const char* name;
        std::function<bool(TaskSource<int>&)> complete;
        TaskStatus status;
        const char* notes;
    } cases[] = {
        {"value", [](auto& source) { return source.SetResult(5); }, TaskStatus::Completed, "5 5 10"},
        {"error", [](auto& source) { return source.SetError(std::runtime_error("no")); }, TaskStatus::Failed,
         "no no no"},
        {"cancelled", [](auto& source) { return source.SetCancelled(); }, TaskStatus::Cancelled,
         "cancelled cancelled cancelled"},
    };
    for (const auto& test : cases) {
        TaskSource<int> source;
        const Task<int> task = source.GetTask();
        const Task<int> twice = Double(task);
        NoteWhenEnded(task);
        Routines::Start(0, [&, this]() -> Routine { co_await NoteWhenEnded(task); });
        NoteWhenEnded(twice);
        EXPECT_TRUE(twice.IsRunning());
        EXPECT_TRUE(test.complete(source));
        // In the first row both direct awaiters note 5 before the awaiter of twice notes 10, and
        // all of it happens inside the complete call.
        EXPECT_EQ(Notes(), test.notes);
        EXPECT_EQ(task.Status(), test.status) << test.name;
        EXPECT_EQ(twice.Status(), test.status) << test.name;

        EXPECT_FALSE(source.SetResult(6));
        EXPECT_FALSE(source.SetError(std::runtime_error("again")));
        EXPECT_EQ(task.Status(), test.status) << test.name;
    }
    EXPECT_TRUE(_log.Lines().empty());
}

TEST_F(TaskTest, LongChainsOfAwaitersDoNotRecurse) {
    TaskSource<int> source;
    Task<int> last = source.GetTask();
    for (int i = 0; i < 100'000; i++) {
        // If each link resumed the next from within its own call, the resumes would nest 100,000
        // deep and exhaust the stack. Every link adds 1 to the initial 0.
        last = [](Task<int> before) -> Task<int> { co_return 1 + co_await before; }(std::move(last));
    }
    source.SetResult(0);
    EXPECT_EQ(last.Result(), 100'000);
}

TEST_F(TaskTest, OnlyAnErrorThatNobodySawIsLogged) {
    FailLate();
    const Task<int> polled = FailLate();
    // Fails unseen like the dropped one, but is not logged by the time of the check, as this
    // variable can still be asked.
    const Task<int> held = FailLate();
    NoteWhenEnded(FailLate());
    // A cancel is no error, so it leaves no line in the log even when nobody holds the task.
    []() -> Task<void> {
        co_await Delay(0);
        throw TaskCancelled();
    }();
    Step();
    EXPECT_TRUE(polled.IsFailed());
    EXPECT_EQ(polled.ErrorText(), "late");
    EXPECT_THROW(polled.Result(), std::runtime_error);
    EXPECT_EQ(Notes(), "late");
    EXPECT_EQ(_log.Lines(), (std::vector<LogCapture::Line>{
                                {LogLevel::Exception, "A task failed and nobody looked: late"}}));
}

TEST_F(TaskTest, DelaysEndByTimeAndNeverInTheirOwnStep) {
    const auto wait = [this](double milliseconds) -> Task<void> {
        co_await Delay(milliseconds);
        Note(std::to_string(int(milliseconds)));
        co_await NextFrame();
        Note("next");
    };
    Clock::Advance(1.0 / 60);
    wait(40);
    wait(20);
    wait(0);
    Tasks::RunFinished();
    EXPECT_EQ(Notes(), "");
    // Steps end at about 16.7, 33.3 and 50 ms, so the delay of 20 ends in the second and that of
    // 40 in the third. Each is followed by its "next" one step later.
    const char* const steps[] = {"0", "next 20", "next 40", "next", ""};
    for (const char* expected : steps) {
        Step();
        EXPECT_EQ(Notes(), expected);
    }
}

TEST_F(TaskTest, TimeoutsAndTokensEndTheWaitButNotTheWork) {
    const Task<void> slow = Delay(100);
    CancelSource cancel;
    const struct {
        const char* name;
        Task<void> task;
        TaskStatus status;
    } cases[] = {
        {"too slow", slow.WithTimeout(50), TaskStatus::Failed},
        {"in time", slow.WithTimeout(150), TaskStatus::Completed},
        {"cancelled", slow.WithCancel(cancel.Token()), TaskStatus::Cancelled},
        {"cancelled delay", Delay(100, cancel.Token()), TaskStatus::Cancelled},
        {"token that never cancels", slow.WithCancel({}), TaskStatus::Completed},
    };
    // Two steps are 33 ms, before any of the waits is over. The six below bring it to 133 ms: past
    // the timeout of 50 and the delay of 100, short of the timeout of 150.
    Step(2);
    cancel.Cancel();
    EXPECT_TRUE(cases[2].task.IsCancelled());
    EXPECT_TRUE(Delay(100, cancel.Token()).IsCancelled());
    EXPECT_THROW(cancel.Token().ThrowIfCancelled(), TaskCancelled);
    Step(6);
    for (const auto& test : cases) EXPECT_EQ(test.task.Status(), test.status) << test.name;
    EXPECT_THROW(cases[0].task.Result(), TaskTimedOut);
}

TEST_F(TaskTest, WhenAllWaitsForAllAndThenThrowsTheFirstError) {
    TaskSource<int> first;
    TaskSource<std::string> second;
    const Task<void> all = WhenAll({first.GetTask(), second.GetTask(), Delay(0)});
    // One task listed twice has to count for both entries, or this would stay running.
    const Task<void> same = WhenAll(std::vector{first.GetTask(), first.GetTask()});
    second.SetError(std::runtime_error("second"));
    Step();
    EXPECT_TRUE(all.IsRunning());
    first.SetResult(1);
    EXPECT_EQ(all.ErrorText(), "second");
    EXPECT_TRUE(same.IsCompleted());
    EXPECT_TRUE(WhenAll({}).IsCompleted());
}

TEST_F(TaskTest, ValuesAreMovedToTheOnlyAwaiterAndCopiedToSeveral) {
    const auto late = []() -> Task<std::unique_ptr<int>> {
        co_await NextFrame();
        co_return std::make_unique<int>(8);
    };
    const auto text = []() -> Task<std::string> {
        co_await NextFrame();
        co_return "a text that is too long to be stored in place";
    };
    const Task<void> reading = [&, shared = text()]() -> Task<void> {
        Note(std::to_string(*co_await late()));
        const std::string one = co_await shared;
        // The first await must have copied the text; had it moved it out, this one would find it
        // gone.
        const std::string two = co_await shared;
        EXPECT_EQ(one, two);
        EXPECT_EQ(one, co_await text());
        EXPECT_EQ(one, shared.Result());
    };
    Step(2);
    EXPECT_EQ(Notes(), "8");
    EXPECT_TRUE(reading.IsCompleted());
}

TEST_F(TaskTest, ARoutineStoppedWhileItWaitsIsForgotten) {
    TaskSource<int> source;
    const RoutineHandle handle = Routines::Start(0, [&, this]() -> Routine {
        const Witness witness(_alive);
        Note(std::to_string(co_await source.GetTask()));
    });
    // Stopping destroys the routine's frame and with it the witness; the later SetResult must not
    // resume that frame.
    handle.Stop();
    EXPECT_EQ(_alive, 0);
    source.SetResult(1);
    EXPECT_EQ(Notes(), "");
}

TEST_F(TaskTest, AnEmptyTaskIsAnErrorAndNotAHang) {
    const Task<int> none;
    EXPECT_EQ(none.Status(), TaskStatus::None);
    // Awaiting a task with nothing behind it fails the awaiter, which would otherwise wait for
    // good.
    EXPECT_TRUE(Double(none).IsFailed());
}

TEST_F(TaskTest, WorkersAnswerAtTheStartOfAStep) {
    const std::thread::id main = std::this_thread::get_id();
    const Task<bool> elsewhere = RunOnWorker([main] { return std::this_thread::get_id() != main; });
    const Task<void> failing = RunOnWorker([] { throw std::runtime_error("disk full"); });
    std::vector<Task<int>> many;
    for (int i = 0; i < 100; i++) many.push_back(RunOnWorker([i] { return i; }));
    const Task<void> all = WhenAll(many);
    std::atomic<bool> isDone = false;
    const Task<void> watched = RunOnWorker([&] { isDone = true; });
    while (!isDone) std::this_thread::yield();
    // The work is done on its thread, but the task stays running until a step hands the answer
    // over.
    EXPECT_TRUE(watched.IsRunning());
    while (all.IsRunning() || watched.IsRunning() || failing.IsRunning() || elsewhere.IsRunning()) Step();
    EXPECT_TRUE(elsewhere.Result());
    EXPECT_EQ(failing.ErrorText(), "disk full");
    for (int i = 0; i < 100; i++) EXPECT_EQ(many[i].Result(), i);
}

TEST_F(TaskTest, WorkHandedOverIsDoneWhenTheRunEnds) {
    std::atomic<int> written = 0;
    for (int i = 0; i < 50; i++) {
        [&, this]() -> Task<void> {
            co_await RunOnWorker([&] { written++; });
            Note("too far");
        }();
    }
    AppStaticBase::ResetAll();
    // The reset waits for work already handed over, which writes to a local of this test, yet the
    // awaiters are not resumed.
    EXPECT_EQ(written, 50);
    Step(2);
    EXPECT_EQ(Notes(), "");
}
