/*
 * Runs the content-format program on one temporary file and checks its exit code and the text it
 * leaves. The tests write `path`, call Run and read the file again through Text. Where the input
 * is good, a second run with --check must find nothing left to change; where it is broken, the
 * file must stay as it was.
 */
#include "engine/Core/Json.h"
#include "tests/tools/ShellWord.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

// Runs the formatter, which stands beside the tests, on one file.
class ContentFormatTest : public testing::Test {
protected:
    ~ContentFormatTest() override { fs::remove(path); }

    // Returns the program's exit code: 0 for success, 1 for a broken file or, with --check, for
    // one that is not formatted yet.
    int Run(const std::string& option = "") const {
        const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "content-format";
        const std::string command =
            ShellWord(program) + " " + option + " " + ShellWord(path) + " 2>/dev/null";
        return WEXITSTATUS(std::system(command.c_str()));
    }
    std::string Text() const { return (std::ostringstream() << std::ifstream(path).rdbuf()).str(); }

    // The process id keeps test processes that run at the same time apart.
    fs::path path = fs::path(testing::TempDir()) / ("format-" + std::to_string(getpid()) + ".json");
};

}

TEST_F(ContentFormatTest, KeepsValuesAndCommentsInShortLinesAndThenRests) {
    // 40 times ` word` is 200 characters and the numbers take 164, so both must be broken to fit
    // into 120.
    std::string words, numbers = "1.50";
    for (int i = 0; i < 40; i++) {
        words += " word";
        numbers += ",1e3";
    }
    const std::string before = "//" + words + "\n{\"a\":\"// \\\" ]\", // beside\n\n// above\n\"b\":[[" +
                               numbers + "],{\"c\":{},}], //" + words + "\n\"d\":[\n1\n// last\n]} // end";
    std::ofstream(path) << before;
    EXPECT_EQ(Run("--check"), 1);
    EXPECT_EQ(Text(), before);

    ASSERT_EQ(Run(), 0);
    const std::string after = Text();
    EXPECT_EQ(Json::Parse(after), Json::Parse(before));
    // Comparing parsed values would not notice 1.50 becoming 1.5, so the spelling is looked for as
    // text.
    for (const char* kept : {", // beside\n\n  // above\n", "1.50, 1e3", "// last\n", "// end\n"})
        EXPECT_NE(after.find(kept), after.npos) << kept << " in\n" << after;
    // Nothing else in the file has a w: 40 words in each of the two long comments make 80, so none
    // was lost or doubled.
    EXPECT_EQ(std::ranges::count(after, 'w'), 80);
    std::istringstream lines(after);
    for (std::string line; std::getline(lines, line);) EXPECT_LE(line.size(), 120u) << line;
    EXPECT_EQ(Run("--check"), 0);
}

TEST_F(ContentFormatTest, BreaksAPictureOnlyWhereBlanksDoNotCount) {
    path.replace_extension(".svg");
    std::string outline = "M0 0", tags;
    for (int i = 0; i < 20; i++) {
        outline += " L10.5 -20.25";
        tags += R"(<g id="a > b" data-border="1 2 3 4"/>)";
    }
    const std::string before =
        "<svg><!-- it's one -->\n  <path d=\"" + outline + "\"/>" + tags + "\n</svg>\n";
    std::ofstream(path) << before;
    ASSERT_EQ(Run("--pictures"), 0);
    std::istringstream lines(Text());
    std::string joined;
    for (std::string line; std::getline(lines, line);) {
        EXPECT_LE(line.size(), 120u) << line;
        const bool goesOn = line.starts_with("      ");
        // Undoes the breaks. Before a tag the six blanks were added and are dropped; elsewhere the
        // break took the place of one blank, so one is kept.
        joined += goesOn ? line.substr(line[6] == '<' ? 6 : 5) : "\n" + line;
        // A break inside the quoted id or border would leave `a >` on a line without the whole
        // text.
        EXPECT_EQ(line.find("a >") != line.npos, line.find(R"("a > b" data-border="1 2 3 4")") != line.npos)
            << line;
    }
    EXPECT_EQ(joined + "\n", "\n" + before);
    EXPECT_EQ(Run("--check --pictures"), 0);
}

TEST_F(ContentFormatTest, LeavesABrokenFileAlone) {
    // An empty file, a text that ends within an escape and two values in one file count as broken
    // too.
    for (const char* broken : {"", "{ \"a\": 1", "[1 2]", "{ \"a\": \"b\\", "{} {}"}) {
        std::ofstream(path) << broken;
        EXPECT_EQ(Run(), 1) << broken;
        EXPECT_EQ(Text(), broken);
    }
}
