/*
 * Drives DeviceStore on a real profile folder and checks what a later start finds there. The
 * fixture opens the store in a fresh folder, Restart drops the state in memory and opens it again,
 * and PlayAndEnd leaves a known progress that ExpectAllKept looks for afterwards. In between,
 * tests cut, flip, swap or remove the store's file and its copy, change it through SQLite, put a
 * BadDisk under it or kill a writing child process. Files are altered between two runs, apart from
 * the one test that cuts the file during a run.
 */
#include "engine/Store/DeviceStore.h"

#include "engine/Core/Log.h"
#include "engine/Store/Drawers.h"
#include "engine/Store/UserFiles.h"
#include "tests/engine/Store/BadDisk.h"
#include "tests/engine/Store/ProfileFixture.h"
#include <csignal>
#include <fstream>
#include <random>
#include <sqlite3.h>
#include <sstream>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

namespace {

class DeviceStoreTest : public ProfileFixture {
protected:
    // The base class has set up the folder by now. A constructor can't hold an ASSERT, which
    // returns from its function.
    DeviceStoreTest() { EXPECT_TRUE(DeviceStore::Open()); }

    // A failed ASSERT leaves just this method, so the calling test still goes on to its own
    // checks.
    void Restart() {
        StartRun();
        ASSERT_TRUE(DeviceStore::Open());
    }
    std::string Path() const { return Folder() + "/store.db"; }
    // The 9000 characters span more than two of the 4096-byte blocks by which later tests cut and
    // damage the file.
    void PlayAndEnd() {
        DeviceStore::SetInt("levels", 12);
        DeviceStore::SetText("album", std::string(9000, 'x'));
        DeviceStore::Close();
    }
    static void ExpectAllKept() {
        EXPECT_EQ(DeviceStore::GetInt("levels"), 12);
        EXPECT_TRUE(DeviceStore::GetText("album") == std::string(9000, 'x'));
    }
};

using Mishap = DeviceStore::Mishap;

// A file that can't be opened gives an empty string.
std::string BytesOf(const std::string& path) {
    return (std::ostringstream() << std::ifstream(path, std::ios::binary).rdbuf()).str();
}

// The mask drops the bits for the file's type; -1 can't be mistaken for any rights.
int RightsOf(const std::string& path) {
    struct stat info{};
    return stat(path.c_str(), &info) == 0 ? info.st_mode & 0777 : -1;
}

}

TEST_F(DeviceStoreTest, KeepsWhatWasCommitted) {
    DeviceStore::SetInt("int", -5);
    DeviceStore::SetFloat("float", 0.1f);
    // The length is given because a zero byte sits in the middle: one byte for the digit, one zero
    // and two for the umlaut.
    DeviceStore::SetText("text", std::string_view("1\0ä", 4));
    DeviceStore::SetInt("gone", 1);
    EXPECT_EQ(DeviceStore::GetInt("int"), -5);
    EXPECT_TRUE(DeviceStore::Commit());
    DeviceStore::Delete("gone");
    DeviceStore::SetInt("int", 6);
    EXPECT_TRUE(DeviceStore::Commit());
    DeviceStore::SetInt("int", 7);
    DeviceStore::Secure(); // the frame may have more to write

    Restart();
    // The 7 came after the last Commit and is gone, so Secure must not commit a frame that is
    // still being written.
    EXPECT_EQ(DeviceStore::GetInt("int"), 6);
    EXPECT_EQ(DeviceStore::GetFloat("float"), 0.1f);
    EXPECT_EQ(DeviceStore::GetText("text"), std::string_view("1\0ä", 4));
    EXPECT_FALSE(DeviceStore::Has("gone"));

    DeviceStore::SetInt("int", 8);
    // Unlike Secure, Close writes what no Commit has written yet.
    DeviceStore::Close();
    Restart();
    EXPECT_EQ(DeviceStore::GetInt("int"), 8);
}

TEST_F(DeviceStoreTest, DeletingAllTellsTheOwnersAndLeavesNothing) {
    DeviceStore::NameDrawer("another");
    DeviceStore::SetInt("another's", 3);
    DeviceStore::OpenDrawer("own");
    DeviceStore::SetInt("old", 1);
    DeviceStore::Commit();
    DeviceStore::SetInt("uncommitted", 1);
    DeviceStore::AddClearAction([] {
        EXPECT_FALSE(DeviceStore::Has("old"));
        DeviceStore::SetInt("fresh", 2); // as whoever begins anew
    });
    DeviceStore::DeleteAll();
    DeviceStore::Commit();
    Restart();
    EXPECT_FALSE(DeviceStore::Has("old"));
    EXPECT_FALSE(DeviceStore::Has("uncommitted"));
    // Set by the clear action while DeleteAll ran, it is dropped too, although a Commit followed.
    EXPECT_FALSE(DeviceStore::Has("fresh"));
    EXPECT_TRUE(DeviceStore::IsNew());
    DeviceStore::OpenDrawer("another");
    EXPECT_EQ(DeviceStore::GetInt("another's"), 3);
}

TEST_F(DeviceStoreTest, ADrawerAnswersToEachAccountThatItsPlayerHasHad) {
    DeviceStore::NameDrawer("ann");
    DeviceStore::SetText("album", "ann's");
    // A second name for the open drawer keeps its values and the first name. ClosedOneOf below
    // answers with this later one for all three accounts.
    DeviceStore::NameDrawer("ann-elsewhere");
    EXPECT_TRUE(Drawers::IsOpenOneOf("ann"));
    DeviceStore::OpenDrawer("bob");
    EXPECT_FALSE(Drawers::IsOpenOneOf("ann"));
    // Opening a drawer doesn't make it exist as long as nothing has been set in it.
    EXPECT_FALSE(DeviceStore::HasDrawer("bob"));
    Drawers::AddAccount("ann-elsewhere", "new-ann");
    for (const char* account : {"ann", "ann-elsewhere", "new-ann"})
        EXPECT_EQ(Drawers::ClosedOneOf(account), "ann-elsewhere");
    DeviceStore::OpenDrawer("ann-elsewhere");
    EXPECT_EQ(DeviceStore::GetText("album"), "ann's");
}

TEST_F(DeviceStoreTest, DamagedTextIsMovedAside) {
    DeviceStore::SetText("save", "{ torn");
    DeviceStore::SetAside("save");
    DeviceStore::SetAside("nothing there");
    EXPECT_FALSE(DeviceStore::Has("save"));
    EXPECT_EQ(DeviceStore::GetText("save.damaged"), "{ torn");
    EXPECT_FALSE(DeviceStore::Has("nothing there.damaged"));
}

TEST_F(DeviceStoreTest, OnlyTheUserCanRead) {
    DeviceStore::SetInt("a", 1);
    DeviceStore::Commit();
    EXPECT_EQ(RightsOf(Folder()), 0700);
    for (const auto& file : std::filesystem::directory_iterator(Folder())) {
        EXPECT_EQ(RightsOf(file.path()), 0600) << file.path();
    }
}

TEST_F(DeviceStoreTest, AValueOfTheWrongKindOrANegativeCountIsLoggedOnceAndKeptAside) {
    DeviceStore::SetText("levels", "many");
    DeviceStore::SetInt("coins", -5);
    LogCapture log;
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(DeviceStore::GetInt("levels", 3), 3);
        EXPECT_EQ(DeviceStore::GetCount("coins", 100), 100);
    }
    // One line for each key, not for each call: the first round moves the value aside, so the
    // second finds none and quietly returns the default.
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_EQ(DeviceStore::GetText("levels.damaged"), "many");
    EXPECT_EQ(DeviceStore::GetInt("coins.damaged"), -5);
}

TEST_F(DeviceStoreTest, WhatIsCutShortOrGoneComesBackFromTheCopyAndIsToldOnce) {
    PlayAndEnd();
    LogCapture log;
    // The cuts fall within the second block, right after the first, within SQLite's 100-byte
    // header and at nothing at all; -1 removes the file.
    for (const int size : {5000, 4096, 50, 0, -1}) {
        SCOPED_TRACE(size);
        size < 0 ? void(std::filesystem::remove(Path())) : std::filesystem::resize_file(Path(), size);
        // The first start restores the file and says so. The second must find it whole and have
        // nothing to tell.
        for (const Mishap told : {Mishap::Restored, Mishap::None}) {
            Restart();
            ExpectAllKept();
            EXPECT_EQ(DeviceStore::TakeMishap(), told);
            DeviceStore::Close();
        }
    }
    // The first file put aside keeps its name through the later rounds, so it still has the size
    // of the first cut.
    EXPECT_EQ(std::filesystem::file_size(Path() + ".damaged-1"), 5000u);
}

TEST_F(DeviceStoreTest, NoChangedByteChangesTheProgress) {
    PlayAndEnd();
    const std::string whole = BytesOf(Path());
    LogCapture log;
    // Beside the bytes at and right behind a key, this hits the schema's own text: flipping the
    // bit turns the e in "FROM seal" into an a, which names another table.
    std::vector<size_t> places{whole.find("levels") + 6, whole.find("levels"), whole.find("entries"),
                               whole.find("FROM seal") + 6};
    // SQLite's file header takes 100 bytes, and the first page's own header begins right after it.
    for (size_t at = 0; at < 108; at += 3) places.push_back(at);
    const size_t end = whole.find_last_not_of('\0'); // what follows is room for later
    // From each later block take its first byte, its fifth and one six bytes before its end.
    for (size_t at = 4096; at < end; at += 4096) places.insert(places.end(), {at, at + 4, at + 4090});
    for (const size_t at : places) {
        SCOPED_TRACE(at);
        std::string damaged = whole;
        damaged.at(at) ^= 4;
        std::ofstream(Path(), std::ios::binary) << damaged;
        Restart();
        ExpectAllKept();
        // The recovered store must also take new values, not just give back the old ones.
        DeviceStore::SetInt("coins", 1);
        EXPECT_TRUE(DeviceStore::Commit());
        DeviceStore::Close();
    }
}

TEST_F(DeviceStoreTest, WhatAnSqlToolChangesIsBelieved) {
    PlayAndEnd();
    // A change made through SQLite, unlike a flipped byte, counts as progress: the 30 stays and
    // the copy's 12 doesn't replace it.
    sqlite3* tool = nullptr;
    sqlite3_open(Path().c_str(), &tool);
    EXPECT_EQ(
        sqlite3_exec(tool, "UPDATE entries SET value = 30 WHERE key = 'levels'", nullptr, nullptr, nullptr),
        SQLITE_OK);
    sqlite3_close(tool);
    Restart();
    EXPECT_EQ(DeviceStore::GetInt("levels"), 30);
    EXPECT_EQ(DeviceStore::TakeMishap(), Mishap::None);
}

TEST_F(DeviceStoreTest, ALostLogOfChangesAndALostCopyAreTold) {
    PlayAndEnd();
    const std::string earlier = BytesOf(Path()), earliestCopy = BytesOf(Path() + ".copy");
    Restart();
    DeviceStore::SetInt("levels", 13);
    DeviceStore::Close();
    // The store's file goes back to 12 while the copy of the later run has 13, so the copy has to
    // win.
    std::ofstream(Path(), std::ios::binary) << earlier;
    LogCapture log;
    Restart();
    EXPECT_EQ(DeviceStore::TakeMishap(), Mishap::Restored);
    EXPECT_EQ(DeviceStore::GetInt("levels"), 13);
    EXPECT_TRUE(BytesOf(Path() + ".damaged-1") == earlier); // somebody may have put it back

    DeviceStore::Close();
    const std::string later = BytesOf(Path());
    Restart();
    DeviceStore::SetInt("levels", 14);
    DeviceStore::Close();
    std::ofstream(Path(), std::ios::binary) << later;
    // Now both are behind the 14 of the last run, the store's file with 13 and the copy with 12.
    // The newer of the two is to be kept.
    std::ofstream(Path() + ".copy", std::ios::binary) << earliestCopy;
    Restart();
    EXPECT_EQ(DeviceStore::GetInt("levels"), 13); // the copy has lost more

    DeviceStore::Close();
    // With both cut there is nothing to restore from, so the store begins empty and must tell of
    // the loss.
    for (const std::string& path : {Path(), Path() + ".copy"}) std::filesystem::resize_file(path, 5000);
    Restart();
    EXPECT_EQ(DeviceStore::TakeMishap(), Mishap::Lost);
    EXPECT_FALSE(DeviceStore::Has("levels"));
}

TEST_F(DeviceStoreTest, DamageDuringTheRunDoesNotReachTheCopy) {
    PlayAndEnd();
    Restart();
    LogCapture log;
    DeviceStore::SetInt("coins", 1);
    DeviceStore::Commit();
    // Cut while the store is open, so closing it must not put the damaged file over the good copy.
    // The coins were committed in this same run, so going back to the run before would fail as
    // well.
    std::filesystem::resize_file(Path(), 5000);
    DeviceStore::Close();
    Restart();
    ExpectAllKept();
    EXPECT_EQ(DeviceStore::GetInt("coins"), 1);
}

TEST_F(DeviceStoreTest, DeletingAllDeletesTheCopy) {
    PlayAndEnd();
    Restart();
    DeviceStore::DeleteAll();
    DeviceStore::Commit();
    StartRun();
    // With the store's file gone, a copy that outlived DeleteAll would bring the levels back at
    // the next start.
    std::filesystem::remove(Path());
    Restart();
    EXPECT_FALSE(DeviceStore::Has("levels"));
}

TEST_F(DeviceStoreTest, AReadErrorIsNotDamage) {
    PlayAndEnd();
    const std::string whole = BytesOf(Path());
    LogCapture log;
    // Each round lets one more read pass before the first failure, which moves the error through
    // the steps of opening.
    for (int good = 0; good < 7; good++) {
        SCOPED_TRACE(good);
        {
            // So many failures outlast every new attempt. Opening must then fail with the system's
            // reason and leave the file as it was, not put it aside as damaged.
            const BadDisk disk({.goodReads = good, .badReads = 1000});
            StartRun();
            ASSERT_FALSE(DeviceStore::Open());
            EXPECT_NE(DeviceStore::CurrentFailure()->reason.find(std::strerror(EIO)), std::string::npos);
        }
        EXPECT_TRUE(BytesOf(Path()) == whole);
        // A single failure has to be overcome within the same Open. The inner disk is gone by now,
        // as two at once would share their counters.
        const BadDisk disk({.goodReads = good, .badReads = 1});
        Restart();
        ExpectAllKept();
        EXPECT_EQ(DeviceStore::TakeMishap(), Mishap::None);
        DeviceStore::Close();
    }
    EXPECT_FALSE(std::filesystem::exists(Path() + ".damaged-1"));
}

TEST_F(DeviceStoreTest, WhatCannotBeWrittenSaysWhyAndIsWrittenLater) {
    PlayAndEnd();
    LogCapture log;
    for (const int error : {ENOSPC, EIO, EROFS}) {
        {
            const BadDisk disk({.writeError = error});
            Restart();
            // The error's own number serves as the value, so each round has something new to
            // write.
            DeviceStore::SetInt("coins", error);
            // A failed Commit must keep its changes: the one after the disk has recovered writes
            // them without their being set again.
            for (int frame = 0; frame < 3; frame++) ASSERT_FALSE(DeviceStore::Commit());
            EXPECT_EQ(DeviceStore::CurrentFailure()->isDiskFull, error == ENOSPC);
            if (error != ENOSPC) EXPECT_EQ(DeviceStore::CurrentFailure()->reason, std::strerror(error));
        }
        EXPECT_TRUE(DeviceStore::Commit());
        EXPECT_FALSE(DeviceStore::CurrentFailure());
        Restart();
        ExpectAllKept();
        EXPECT_EQ(DeviceStore::GetInt("coins"), error);
        EXPECT_EQ(DeviceStore::TakeMishap(), Mishap::None);
        DeviceStore::Close();
    }
}

TEST_F(DeviceStoreTest, AFullDiskStillTakesWhatIsNew) {
    PlayAndEnd();
    Restart();
    {
        // Made after Restart, so room that the store has already taken up in its files counts as
        // present. The hundred gifts add 50,000 characters, which must fit without the folder
        // growing.
        const BadDisk disk({.fullFolder = Folder()});
        for (int coins = 1; coins <= 100; coins++) {
            DeviceStore::SetInt("coins", coins);
            DeviceStore::SetText("gift " + std::to_string(coins), std::string(500, 'x'));
            ASSERT_TRUE(DeviceStore::Commit()) << coins;
        }
    }
    Restart();
    ExpectAllKept();
    EXPECT_EQ(DeviceStore::GetInt("coins"), 100);
}

TEST_F(DeviceStoreTest, WhatCouldNotBeWrittenGoesOnWhereTheAppBeginsAnew) {
    PlayAndEnd();
    LogCapture log;
    {
        const BadDisk disk({.writeError = ENOSPC});
        Restart();
        DeviceStore::SetInt("levels", 13);
        // SQLite's writes fail here, yet the 13 has to outlast both Close and the reset that comes
        // with the next start.
        DeviceStore::Close();
        Restart();
        EXPECT_EQ(DeviceStore::GetInt("levels"), 13);
    }
    // The first start on the working disk may still take the value from elsewhere; the second
    // shows that it stays.
    for (int start = 0; start < 2; start++) {
        DeviceStore::Close();
        Restart();
        EXPECT_EQ(DeviceStore::GetInt("levels"), 13);
    }
}

// Killed at any moment, the store and the files come back whole, and no older than what was reported as
// written.
TEST_F(DeviceStoreTest, SurvivesBeingKilled) {
    // An open SQLite connection must not be carried across a fork, so the parent closes the store
    // before each round.
    DeviceStore::Close();
    constexpr int keys = 40;
    std::mt19937 chance(1);
    int last = 0;
    bool fileWritten = false;
    for (int round = 0; round < 60; round++) {
        // The child reports each frame through the pipe once it is written. What it sent stays
        // readable after its death.
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        const pid_t child = fork();
        if (child == 0) {
            // Leaving by _exit skips the destructors, among them the fixture's, which would delete
            // the folder that the parent still uses.
            if (!DeviceStore::Open()) _exit(1);
            for (int frame = last + 1;; frame++) {
                // Length and letter follow from the frame's number, so the parent can work out the
                // text: frame 30 gives 30 times the letter e.
                const std::string text(frame % 3000, 'a' + frame % 26);
                // Deleting and setting anew share one Commit, so the parent must never find the
                // store empty after such a frame.
                if (frame % 7 == 0) DeviceStore::DeleteAll();
                for (int key = 0; key < keys; key++) DeviceStore::SetInt("key" + std::to_string(key), frame);
                DeviceStore::SetText("text", text);
                if (!DeviceStore::Commit() || !UserFiles::WriteText("save", text + "!")) _exit(1);
                if (write(reports[1], &frame, sizeof frame) != sizeof frame) _exit(1);
            }
        }
        // While the parent holds this end open, the reading loop below would wait forever instead
        // of coming to the end.
        close(reports[1]);
        // Every third one dies while it opens the store or writes its first frames, the others later.
        if (round % 3 != 0) {
            ASSERT_EQ(read(reports[0], &last, sizeof last), ssize_t(sizeof last));
            fileWritten = true;
        }
        usleep(chance() % 12000);
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        // A child that left by itself had an error in opening, committing or writing, so being
        // killed is the good outcome.
        ASSERT_TRUE(WIFSIGNALED(status));
        for (int frame = 0; read(reports[0], &frame, sizeof frame) == sizeof frame;) {
            last = frame;
            fileWritten = true;
        }
        close(reports[0]);

        LogCapture log(true);
        Restart();
        ASSERT_TRUE(log.Lines().empty());
        const int frame = DeviceStore::GetInt("key0");
        // The frame may be ahead of the last report: killed between Commit and write, the child
        // leaves 12 in the store and 11 in the pipe.
        ASSERT_GE(frame, last);
        for (int key = 1; key < keys; key++)
            ASSERT_EQ(DeviceStore::GetInt("key" + std::to_string(key)), frame);
        // This also holds for a store without any frame, where the keys read 0 and the text is
        // empty.
        ASSERT_EQ(DeviceStore::GetText("text"), std::string(frame % 3000, 'a' + frame % 26));
        if (fileWritten) ASSERT_TRUE(UserFiles::ReadText("save").value_or("").ends_with('!'));
        last = frame;
        DeviceStore::Close();
    }
    // Of the 60 rounds, 40 wait for a report, and each of these goes at least one frame beyond the
    // last.
    EXPECT_GE(last, 40);
}

TEST_F(DeviceStoreTest, AForeignFileRunsNothingOfItsOwn) {
    PlayAndEnd();
    // The view would make reading the entries go on without end, and the trigger would empty the
    // table at the next insert. In both cases the progress must come from elsewhere.
    for (const char* sql :
         {"DROP TABLE entries; CREATE VIEW entries AS WITH RECURSIVE n(key) AS (SELECT 1 UNION ALL SELECT "
          "key + 1 FROM n) SELECT key, key AS value FROM n",
          "CREATE TRIGGER own AFTER INSERT ON entries BEGIN DELETE FROM entries; END"}) {
        sqlite3* tool = nullptr;
        sqlite3_open(Path().c_str(), &tool);
        EXPECT_EQ(sqlite3_exec(tool, sql, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(tool);
        LogCapture log;
        Restart();
        ExpectAllKept();
        // An insert is what would set off the trigger, had it been taken over; the next start
        // would then miss the progress.
        DeviceStore::SetInt("coins", 1);
        DeviceStore::Close();
    }
}
