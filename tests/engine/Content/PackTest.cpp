/*
 * Checks that a pack gives back exactly what was put into it and refuses damaged content. The
 * fixture writes a fresh pack into a temporary folder before each test, and the tests overwrite
 * its files with cut or altered bytes before they open it. The damage is meant to cost as little
 * as possible: one bad entry must leave the others readable.
 */
#include "engine/Content/Pack.h"
#include "engine/Core/Log.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// A pack of two texts and one file of its own, in a folder that goes with the test.
class PackTest : public testing::Test {
protected:
    PackTest() {
        // The process id keeps test runs that go on at the same time out of each other's folders.
        folder = testing::TempDir() + "pack-" + std::to_string(getpid());
        std::filesystem::create_directories(folder + "/pages");
        const std::string page(100, 'p');
        // The entries are out of order on purpose, as Names is expected to sort them. The page's
        // text is left empty; the pack holds just its size and checksum, and the bytes lie in a
        // file beside it.
        whole = Pack::Join({{"levels/Level 2.qoconfig", "second"},
                            {"pages/A.0", "", true, page.size(), Pack::Checksum(page)},
                            {"levels/Level 1.qoconfig", "first level"}});
        Write("content.pack", whole);
        Write("pages/A.0", page);
    }
    ~PackTest() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& name, const std::string& bytes) const {
        std::ofstream(folder + "/" + name, std::ios::binary) << bytes;
    }

    std::string folder, whole;
    LogCapture log;
};

}

TEST_F(PackTest, ListsAndReads) {
    const Pack pack(folder);
    EXPECT_EQ(pack.Names("levels/"),
              (std::vector<std::string>{"levels/Level 1.qoconfig", "levels/Level 2.qoconfig"}));
    EXPECT_EQ(pack.Names().size(), 3u);
    EXPECT_EQ(pack.Read("levels/Level 1.qoconfig"), "first level");
    EXPECT_EQ(pack.Read("levels/Level 2.qoconfig"), "second");
    EXPECT_EQ(pack.Read("pages/A.0"), std::string(100, 'p'));
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(pack.Read("levels/Level 3.qoconfig"));
    EXPECT_TRUE(log.Has("There is no packed content named levels/Level 3.qoconfig"));
}

TEST_F(PackTest, OnlyTheDamagedEntryIsLost) {
    std::string damaged = whole;
    // Flips one bit inside the first text, leaving the index and the second text as they were.
    damaged[damaged.find("first level")] ^= 1;
    Write("content.pack", damaged);
    const Pack pack(folder);
    EXPECT_FALSE(pack.Read("levels/Level 1.qoconfig"));
    EXPECT_TRUE(log.Has("Packed content is damaged: levels/Level 1.qoconfig in " + folder));
    EXPECT_EQ(pack.Read("levels/Level 2.qoconfig"), "second");

    // One byte short, one byte long, and the right length with a wrong first byte, so that both
    // size and checksum are needed.
    for (const std::string& page :
         {std::string(99, 'p'), std::string(101, 'p'), "q" + std::string(99, 'p')}) {
        Write("pages/A.0", page);
        EXPECT_FALSE(pack.Read("pages/A.0"));
    }
    std::filesystem::remove(folder + "/pages/A.0");
    EXPECT_FALSE(pack.Read("pages/A.0"));
    // Three altered pages and one that is gone make four reports; a missing page counts as
    // damaged.
    EXPECT_EQ(log.Count("Packed content is damaged: pages/A.0 in " + folder), 4);
}

// Cut anywhere, or with any byte of its index changed, the file is refused or its entries are: nothing false
// is read.
TEST_F(PackTest, NeverReadsWhatWasNotWritten) {
    const auto check = [&] {
        const Pack pack(folder);
        // A refused pack lists no names, so the loop then has nothing to check. A name changed by
        // the damage would have to read as "second" or not at all.
        for (const std::string& name : pack.Names("levels/")) {
            const std::optional<std::string> text = pack.Read(name);
            EXPECT_TRUE(!text || *text == (name == "levels/Level 1.qoconfig" ? "first level" : "second"))
                << name;
        }
    };
    for (size_t length = 0; length < whole.size(); length++) {
        Write("content.pack", whole.substr(0, length));
        check();
    }
    for (size_t place = 0; place < whole.size(); place++) {
        std::string damaged = whole;
        // The mask is not zero, so the byte really changes at each place.
        damaged[place] ^= 0x15;
        Write("content.pack", damaged);
        check();
    }
}

TEST_F(PackTest, AMissingFolderIsAnEmptyPack) {
    const Pack pack(folder + "/nowhere");
    EXPECT_TRUE(pack.Names().empty());
    EXPECT_TRUE(log.Has("There is no packed content at " + folder + "/nowhere/content.pack"));
}
