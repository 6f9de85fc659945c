#include "engine/Store/DeviceStore.h"

#include "engine/Core/Log.h"
#include "engine/Store/UserFiles.h"
#include "tests/engine/Store/ProfileFixture.h"
#include <csignal>
#include <fstream>
#include <random>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

namespace {

class DeviceStoreTest : public ProfileFixture {
protected:
    DeviceStoreTest() { EXPECT_TRUE(DeviceStore::Open()); }

    void Restart() {
        StartRun();
        ASSERT_TRUE(DeviceStore::Open());
    }
};

int RightsOf(const std::string& path) {
    struct stat info {};
    return stat(path.c_str(), &info) == 0 ? info.st_mode & 0777 : -1;
}

}

TEST_F(DeviceStoreTest, KeepsWhatWasCommitted) {
    DeviceStore::SetInt("int", -5);
    DeviceStore::SetFloat("float", 0.1f);
    DeviceStore::SetText("text", std::string_view("1\0ä", 4));
    DeviceStore::SetInt("gone", 1);
    EXPECT_EQ(DeviceStore::GetInt("int"), -5);
    EXPECT_TRUE(DeviceStore::Commit());
    DeviceStore::Delete("gone");
    DeviceStore::SetInt("int", 6);
    EXPECT_TRUE(DeviceStore::Commit());
    DeviceStore::SetInt("int", 7);

    Restart();
    EXPECT_EQ(DeviceStore::GetInt("int"), 6);
    EXPECT_EQ(DeviceStore::GetFloat("float"), 0.1f);
    EXPECT_EQ(DeviceStore::GetText("text"), std::string_view("1\0ä", 4));
    EXPECT_FALSE(DeviceStore::Has("gone"));
    EXPECT_EQ(DeviceStore::GetInt("text", 3), 3);
    EXPECT_EQ(DeviceStore::GetText("int", "none"), "none");

    DeviceStore::SetInt("int", 8);
    DeviceStore::Close();
    Restart();
    EXPECT_EQ(DeviceStore::GetInt("int"), 8);
}

TEST_F(DeviceStoreTest, DeleteAllThenTellsTheOwners) {
    DeviceStore::SetInt("old", 1);
    DeviceStore::Commit();
    DeviceStore::SetInt("uncommitted", 1);
    DeviceStore::AddClearAction([] {
        EXPECT_FALSE(DeviceStore::Has("old"));
        DeviceStore::SetInt("fresh", 2);
    });
    DeviceStore::DeleteAll();
    DeviceStore::Commit();
    Restart();
    EXPECT_FALSE(DeviceStore::Has("old"));
    EXPECT_FALSE(DeviceStore::Has("uncommitted"));
    EXPECT_EQ(DeviceStore::GetInt("fresh"), 2);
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

TEST_F(DeviceStoreTest, DamagedFileIsKeptAside) {
    DeviceStore::SetText("a", std::string(100'000, 'x'));
    DeviceStore::Close();
    const std::string path = Folder() + "/store.db";
    const auto size = std::filesystem::file_size(path);
    struct {
        const char* name;
        std::size_t at, length;
    } const damages[] = {{"no database at all", 0, 100}, {"torn in the middle", 4096, 8192}};
    int aside = 0;
    for (const auto& damage : damages) {
        {
            std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
            file.seekp(damage.at);
            file << std::string(damage.length, '#');
        }
        LogCapture log;
        Restart();
        EXPECT_FALSE(DeviceStore::Has("a")) << damage.name;
        ASSERT_FALSE(log.Lines().empty()) << damage.name;
        EXPECT_EQ(log.Lines()[0].level, LogLevel::Error);
        EXPECT_EQ(std::filesystem::file_size(path + ".damaged-" + std::to_string(++aside)), size);

        DeviceStore::SetText("a", std::string(100'000, 'x'));
        DeviceStore::Close();
        Restart();
        EXPECT_TRUE(DeviceStore::Has("a")) << damage.name;
        DeviceStore::Close();
    }
}

TEST_F(DeviceStoreTest, SecondRunLeavesTheFirstOnesStoreAlone) {
    DeviceStore::Close();
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t first = fork();
    if (first == 0) {
        DeviceStore::Open();
        DeviceStore::SetInt("a", 1);
        DeviceStore::Commit();
        (void)!write(ready[1], "!", 1);
        for (;;) pause();
    }
    char signal = 0;
    ASSERT_EQ(read(ready[0], &signal, 1), 1);
    {
        LogCapture log;
        EXPECT_FALSE(DeviceStore::Open());
        EXPECT_EQ(log.Lines().size(), 1u);
        DeviceStore::SetInt("a", 2);
        EXPECT_EQ(DeviceStore::GetInt("a"), 2);
        DeviceStore::Commit();
    }
    kill(first, SIGKILL);
    waitpid(first, nullptr, 0);
    close(ready[0]);
    close(ready[1]);
    Restart();
    EXPECT_EQ(DeviceStore::GetInt("a"), 1);
}

// Killed at any moment, the store and the files come back whole, and no older than what was reported as
// written.
TEST_F(DeviceStoreTest, SurvivesBeingKilled) {
    DeviceStore::Close();
    constexpr int keys = 40;
    std::mt19937 chance(1);
    int last = 0;
    bool fileWritten = false;
    for (int round = 0; round < 60; round++) {
        int reports[2];
        ASSERT_EQ(pipe(reports), 0);
        const pid_t child = fork();
        if (child == 0) {
            if (!DeviceStore::Open()) _exit(1);
            for (int frame = last + 1;; frame++) {
                const std::string text(frame % 3000, 'a' + frame % 26);
                if (frame % 7 == 0) DeviceStore::DeleteAll();
                for (int key = 0; key < keys; key++) DeviceStore::SetInt("key" + std::to_string(key), frame);
                DeviceStore::SetText("text", text);
                if (!DeviceStore::Commit() || !UserFiles::WriteText("save", text + "!")) _exit(1);
                if (write(reports[1], &frame, sizeof frame) != sizeof frame) _exit(1);
            }
        }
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
        ASSERT_GE(frame, last);
        for (int key = 1; key < keys; key++)
            ASSERT_EQ(DeviceStore::GetInt("key" + std::to_string(key)), frame);
        ASSERT_EQ(DeviceStore::GetText("text"), std::string(frame % 3000, 'a' + frame % 26));
        if (fileWritten) ASSERT_TRUE(UserFiles::ReadText("save").value_or("").ends_with('!'));
        last = frame;
        DeviceStore::Close();
    }
    EXPECT_GE(last, 40);
}
