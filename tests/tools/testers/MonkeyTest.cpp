/*
 * Lets a monkey play at random while ledgers watch, and expects no faults except where a test
 * provokes one. The last test plays two computers of one account in two forked processes, which
 * share a folder with the server's data and a piece of memory with their notes. The first is
 * stopped in the middle of its play, the second plays to its end, and then the first goes on with
 * the time and the books the second has left.
 */
#include "tools/testers/Monkey.h"

#include "common/Events/EventManager.h"
#include "common/Menu/MainMenuMetaController.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/app/GameFixture.h"
#include "tools/testers/SharedBooks.h"

#include <csignal>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Snorb;

using MonkeyTest = GameFixture;

// Some minutes of everything at once. tools/monkey plays for hours.
TEST_F(MonkeyTest, CannotBreakTheGame) {
    Ledger::Books books;
    Monkey::Moments moments{};
    Play("player 52\npopups");
    // Each seed gets a monkey of its own, but the books and the moments go on from one seed to the
    // next.
    for (const uint64_t seed : {1, 2, 3}) {
        Monkey monkey(game, books, moments, seed);
        while (World::StepNumber() < 3 * 3600) monkey.Step();
        for (const std::string& fault : monkey.TakeFaults())
            ADD_FAILURE() << "seed " << seed << ": " << fault;
        game.Kill();
    }
}

TEST_F(MonkeyTest, OnlyAPurchaseThatFailedMayMissItsEvent) {
    Ledger::Books books;
    Monkey::Moments moments{};
    Play("player 52\nmenu");
    Monkey monkey(game, books, moments, 1);
    // The failed purchase must leave no fault and the paid one exactly one, though neither is
    // followed by its event.
    for (const bool isPaid : {false, true}) {
        EventManager::Instance()->SaveIAPResults("Gone", isPaid, "");
        for (int i = 0; i < 10; i++) monkey.Step();
        EXPECT_EQ(monkey.TakeFaults().size(), isPaid ? 1u : 0u);
    }
    game.Kill();
}

namespace {

// What both computers of an account write down, each in a process of its own.
struct Notes {
    // Handed from one process to the other: each starts or goes on at the time that was written
    // here last.
    DateTime now{2026, 1, 10, 12};
    SharedBooks::Pages pages;
    std::array<Ledger::Books, 2> books;
    Monkey::Moments moments{};
    // A plain array, since the text of a string would lie in memory that belongs to one process
    // alone.
    std::array<char, 4000> faults{};

    void Add(const std::vector<std::string>& lines) {
        for (const std::string& line : lines) {
            // Writes behind what is there already. What does not fit is cut off, and the closing
            // zero always has room: with 3999 characters used, one byte is left for it.
            const size_t used = std::strlen(faults.data());
            std::snprintf(faults.data() + used, faults.size() - used, "%s\n", line.c_str());
        }
    }
};

// The whole life of one computer: it enters the account, plays a minute, stands still if it is
// told to and plays another, then waits until all is saved and writes down its faults.
void PlayOn(Notes& notes, const std::string& folder, int computer, const std::function<void()>& standStill) {
    // Each computer has its own profile below the folder, while the server's file is the same for
    // both. That is how they meet in one account.
    Session session(
        {.profile = Format("{0}/{1}", folder, computer), .headless = true, .seed = 1, .now = notes.now},
        "Boot");
    Driver game(session);
    game.AddSettings(Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})", folder));
    game.Allow("");
    EnterMenu(game, computer == 0 ? 60 : 3);
    ChooseAccount(game);
    // For computer 1 the choice of the account begins the game anew, so the old menu has to be
    // gone before the books are opened and the new menu is awaited. Computer 0 does not wait here.
    game.Until("the game begins anew",
               [&] { return computer == 0 || MainMenuMetaController::Instance() == nullptr; });
    const Ref<SharedBooks> books = &SharedBooks::Open(notes.pages, computer);
    WaitForMenu(game);
    notes.books[size_t(computer)].isShared = true;
    Monkey monkey(game, notes.books[size_t(computer)], notes.moments, uint64_t(computer) + 1);
    const auto play = [&](int minutes) {
        // The end is reckoned once, from the current step, at 3600 steps a minute.
        for (const uint64_t end = World::StepNumber() + uint64_t(minutes) * 3600; World::StepNumber() < end;)
            monkey.Step();
    };
    play(1);
    if (standStill) {
        notes.now = Clock::UtcNow();
        // The process stops inside this call. When it wakes, the other computer has written its
        // own time into the notes, and that is what is returned here.
        monkey.StandStill([&] {
            standStill();
            return notes.now;
        });
        play(1);
    }
    // Whatever state the server and the network are in by now, they have to answer from here on,
    // or the wait for the saving might not end.
    game.AddSettings(
        R"({"local": {"server": {"delayMs": 25, "offline": false, "hangs": false, "loseAnswers": 0},
                                   "device": {"offline": false}}})");
    game.Until("all is saved",
               [] { return QuorNakama::NakamaHandler::Instance()->DataManager().IsAllSaved(); });
    game.Steps(120);
    // Has to be written before the process ends, as the computer that stood still reads it when it
    // goes on.
    notes.now = Clock::UtcNow();
    notes.Add(monkey.TakeFaults());
    notes.Add(books->TakeFaults());
}

}

TEST(TwoOpenGames, OneThatStoodStillGoesOnWithWhatTheOtherHasEarned) {
    const ScratchProfile folder;
    // Mapped as shared and before the forks, so that both children and the test itself see the
    // same notes.
    void* memory = mmap(nullptr, sizeof(Notes), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Notes& notes = *new (memory) Notes;
    const auto begin = [&](int computer, const std::function<void()>& standStill) {
        // The parent gets the number of the child and goes on. The child plays and must never come
        // back into the test.
        const pid_t process = fork();
        if (process != 0) return process;
        try {
            PlayOn(notes, folder.Folder(), computer, standStill);
        } catch (const std::exception& error) {
            // The child still ends with 0 after this, so the test learns of the error from the
            // notes and not from the status.
            notes.Add({error.what()});
        }
        // Leaves without running destructors or exit handlers, which would otherwise remove or
        // finish in the child what belongs to the parent.
        _exit(0);
    };
    int status = 0;
    const pid_t open = begin(0, [] { raise(SIGSTOP); });
    // With WUNTRACED the wait also returns when the child is stopped, and not only when it has
    // ended.
    waitpid(open, &status, WUNTRACED);
    ASSERT_TRUE(WIFSTOPPED(status)) << notes.faults.data();
    // The second computer plays to its end while the first stands still, so the two never write
    // into the notes at once.
    waitpid(begin(1, {}), &status, 0);
    EXPECT_EQ(status, 0);
    kill(open, SIGCONT);
    waitpid(open, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_STREQ(notes.faults.data(), "");
}
