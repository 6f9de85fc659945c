/*
 * Checks the files, the device id and the secrets of a profile against a real folder made by
 * ProfileFixture. Tests write through the engine's functions, sometimes change the folder behind
 * their back, and then look at results, log lines and files put aside. StartRun stands between
 * writing and reading where a value must come from the disk and not from memory.
 */
#include "engine/Store/UserFiles.h"

#include "engine/Core/Log.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Text/Digest.h"
#include "tests/engine/Store/ProfileFixture.h"
#include <fstream>
#include <unistd.h>

using namespace Engine;

using UserFilesTest = ProfileFixture;
using CredentialsTest = ProfileFixture;

TEST_F(UserFilesTest, AHomeThatCantBeWrittenIsNamedAsTheReason) {
    std::filesystem::permissions(_folder, std::filesystem::perms(0555));
    const uid_t user = geteuid();
    if (user == 0) ASSERT_EQ(seteuid(65534), 0); // root may write everywhere
    LogCapture log;
    EXPECT_FALSE(PrivateFile::MakeFolder(_folder + "/.local/share/snorbels"));
    ASSERT_EQ(seteuid(user), 0);
    // Rights and user go back before the checks that may end the test, since the fixture still has
    // to delete the folder.
    std::filesystem::permissions(_folder, std::filesystem::perms(0700));
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].text.ends_with("Permission denied")) << log.Lines()[0].text;
}

TEST_F(UserFilesTest, WritesReadsAndDeletes) {
    EXPECT_FALSE(UserFiles::Exists("saves/a.json"));
    EXPECT_EQ(UserFiles::ReadText("saves/a.json"), std::nullopt);
    EXPECT_TRUE(UserFiles::WriteText("saves/a.json", "first, and long"));
    EXPECT_TRUE(UserFiles::WriteText("saves/a.json", "second"));
    EXPECT_EQ(UserFiles::ReadText("saves/a.json"), "second");
    EXPECT_TRUE(UserFiles::SetAside("saves/a.json"));
    EXPECT_EQ(UserFiles::ReadText("saves/a.json.damaged-1"), "second");
    EXPECT_TRUE(UserFiles::Delete("saves/a.json.damaged-1"));
    // Deleting what is already gone counts as success.
    EXPECT_TRUE(UserFiles::Delete("saves/a.json.damaged-1"));
    EXPECT_TRUE(UserFiles::WriteText("x/y/z", ""));
    // A folder doesn't count as a file, and the write below must not replace it.
    EXPECT_FALSE(UserFiles::Exists("x/y"));
    LogCapture log;
    EXPECT_FALSE(UserFiles::WriteText("x/y", "a folder stands there"));
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(UserFilesTest, NoPathLeadsOut) {
    UserFiles::WriteText("inside", "");
    // The link leads to the folder above the profile, so a path through it gets out without any
    // dots. The write before it makes the folder that holds the link.
    std::filesystem::create_symlink(_folder, Folder() + "/files/link");
    LogCapture log;
    const std::string_view bad[] = {"",          ".",           "..",     "../store.db",
                                    "a/../../b", "/etc/passwd", "link/b", std::string_view("a\0b", 3)};
    for (std::string_view path : bad) {
        EXPECT_FALSE(UserFiles::WriteText(path, "x")) << path;
        EXPECT_EQ(UserFiles::ReadText(path), std::nullopt) << path;
    }
    // Each of the eight paths is refused once for writing and once for reading, which makes 16
    // lines.
    EXPECT_EQ(log.Lines().size(), 2 * std::size(bad));
    // The dots here lead back to the start and no further, and those inside a name mean nothing.
    EXPECT_TRUE(UserFiles::WriteText("a/../b..c", "x"));
}

TEST_F(CredentialsTest, DeviceIdStays) {
    const std::string id = DeviceId::Get();
    EXPECT_TRUE(IsGuid(id));
    StartRun();
    EXPECT_EQ(DeviceId::Get(), id);

    std::ofstream(Folder() + "/device-id") << "damaged";
    StartRun();
    LogCapture log;
    // An unreadable id is put aside and replaced by a new one, with one line in the log.
    EXPECT_NE(DeviceId::Get(), id);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(std::filesystem::exists(Folder() + "/device-id.damaged-1"));
}

TEST_F(CredentialsTest, SecretsByAnyName) {
    EXPECT_EQ(Credentials::Get("../x"), std::nullopt);
    EXPECT_TRUE(Credentials::Set("../x", "secret"));
    StartRun();
    EXPECT_EQ(Credentials::Get("../x"), "secret");
    // The name must not be shortened to its last part, or both would share one secret.
    EXPECT_EQ(Credentials::Get("x"), std::nullopt);
    EXPECT_TRUE(Credentials::Delete("../x"));
    EXPECT_EQ(Credentials::Get("../x"), std::nullopt);
}
