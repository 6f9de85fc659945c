/*
 * Runs the packer program on a small content folder made for each test and checks what it prints,
 * its exit code and the files it leaves in `out`. The fixture writes a palette and one shared
 * shape; a test adds its own files with Write, calls Run, and opens the result with Out to read
 * pictures, pages or sounds. Several tests call Run repeatedly on the same folder, because what
 * the packer makes again, keeps or deletes depends on the runs before. The engine's own Pack,
 * Pictures and Sprites read the result, so both sides of the format are tested together.
 */
#include "engine/Content/Pack.h"
#include "engine/Content/Pictures.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/Window.h"
#include "tests/tools/ShellWord.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

// Runs the packer program, which stands beside the tests, on a small content folder.
class PackerTest : public testing::Test {
protected:
    // Each test starts with the colour `sky` and the shape `dot`, a circle of radius 2 around 0,
    // 0. The process id keeps test processes that run at once out of each other's folder.
    PackerTest() : folder(fs::path(testing::TempDir()) / ("packer-" + std::to_string(getpid()))) {
        Write("palette.json", R"({ "sky": "#3366ff" })");
        Write("shapes.svg", R"(<svg><defs><circle id="dot" r="2" fill="@sky"/></defs></svg>)");
    }
    // Runs after a failed ASSERT as well, so the folder does not stay behind for the next test,
    // which has the same name for it.
    ~PackerTest() override { fs::remove_all(folder); }

    // Creates missing folders first, since a stream does not, and replaces a file that exists.
    // Tests use this to change a source between two runs.
    void Write(const std::string& name, const std::string& text) const {
        const fs::path path = folder / "content" / name;
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    // Copies the real instruments, by a path relative to the working directory of the tests. The
    // tests that write music call it before Run.
    void AddInstruments() const {
        fs::copy("content/instruments", folder / "content/instruments", fs::copy_options::recursive);
    }

    // What it prints; the exit code stands in `code`.
    std::string Run() {
        const fs::path packer = fs::read_symlink("/proc/self/exe").parent_path() / "packer";
        // The shell changes into the test's folder, so `content`, `out` and the cache all lie
        // inside it. Messages therefore start with `content/`, and a cache of the user is neither
        // used nor changed.
        const std::string command =
            "cd " + ShellWord(folder) + " && XDG_CACHE_HOME=cache " + ShellWord(packer) + " content out 2>&1";
        FILE* pipe = popen(command.c_str(), "r");
        std::string printed;
        char buffer[500];
        while (std::fgets(buffer, sizeof buffer, pipe) != nullptr) printed += buffer;
        // pclose waits for the program and gives a wait status, from which the exit code is taken.
        // The output has to be read to its end before this.
        code = WEXITSTATUS(pclose(pipe));
        return printed;
    }
    // Opens the pack anew at each call, so it shows the state after the latest Run.
    Pack Out() const { return Pack((folder / "out").string()); }

    fs::path folder;
    int code = -1;
};

std::string Svg(const std::string& attributes, const std::string& body) {
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" " + attributes + ">\n" + body + "\n</svg>\n";
}

}

TEST_F(PackerTest, NamesEveryMistakeByFileAndLine) {
    // `expected` starts with the colon and line number that follow the file's name in the message.
    struct Case {
        const char* name;
        std::string text;
        const char* expected;
    };
    const Case cases[] = {
        {"pictures/A/Color.svg", Svg(R"(width="9" height="9")", R"(<rect fill="@skye"/>)"),
         ":2: @skye is no colour of the palette, expected a name in palette.json"},
        {"pictures/A/Size.svg", Svg("", ""), ":1: <svg> has no size, expected width and height in pixels"},
        {"pictures/A/Units.svg", Svg(R"(width="9cm" height="9")", ""),
         ":1: width=\"9cm\", expected whole pixels from 1 to 2048, without a unit"},
        {"pictures/A/Border.svg", Svg(R"(width="9" height="9" data-border="5 5 5 5")", ""),
         ":1: data-border is larger than the picture, expected room between its sides"},
        {"pictures/A/Link.svg", Svg(R"(width="9" height="9")", "\n<use href=\"#dott\"/>"),
         ":3: #dott does not exist, expected an id of this picture or of shapes.svg"},
        {"pictures/A/Form.svg", Svg(R"(width="9" height="9")", "<g>\n<rect></g>"),
         ":3: </g>, expected </rect> for line 3"},
        {"levels/Level1.qoconfig", "{\n  \"a\": 1\n  \"b\": 2\n}",
         ":3: Missing a comma or '}' after an object member, at column 3"},
        {"tables/Twice.json", "{ \"a\": 1,\n  \"a\": 2 }", ":2: \"a\" stands here twice, expected it once"},
        {"sounds/hum.json", "{ \"layers\": [\n { \"wave\": \"sinus\" }] }",
         ":2: \"sinus\" is no wave, expected sine, triangle, square, saw or noise"},
        {"music/song.json",
         "{ \"parts\": { \"a\": 1 }, \"form\": \"a\",\n"
         "  \"tracks\": [{ \"instrument\": \"Harp\",\n \"notes\": { \"a\": [\"C4 H4\"] } }] }",
         ":3: \"H4\" is no note, expected one like \"C5\" or \"F#4\""},
    };
    // The mistakes are written together and found in a single run, so one broken file must not
    // hide the others.
    for (const Case& c : cases) Write(c.name, c.text);
    AddInstruments();
    const std::string printed = Run();
    EXPECT_EQ(code, 1);
    for (const Case& c : cases) {
        // Cuts out the one printed line that names this file, so that a message about another file
        // cannot satisfy the check. ASSERT_NE is needed because substr throws when it gets npos as
        // its start.
        const size_t line = printed.find(std::string("content/") + c.name + ":");
        ASSERT_NE(line, printed.npos) << c.name << "\n" << printed;
        EXPECT_NE(printed.substr(line, printed.find('\n', line) - line).find(c.expected), printed.npos)
            << printed;
    }
    // One mistake is enough to leave no pack behind.
    EXPECT_FALSE(fs::exists(folder / "out/content.pack"));
}

TEST_F(PackerTest, APaletteThatCannotBeReadIsTheOnlyMistake) {
    Write("palette.json", "{ \"sky\": \"#3366ff\"\n  \"sea\": \"#0000ff\" }");
    // This picture uses `@sky`, which cannot be looked up without the palette, yet it must not add
    // a message: the output has two lines and the first is about the palette.
    Write("pictures/A/Sky.svg", Svg(R"(width="9" height="9")", R"(<rect fill="@sky"/>)"));
    const std::string printed = Run();
    EXPECT_EQ(code, 1);
    EXPECT_TRUE(printed.starts_with("content/palette.json:2: Missing a comma")) << printed;
    EXPECT_EQ(std::ranges::count(printed, '\n'), 2) << printed;
}

TEST_F(PackerTest, PicturesKeepTheirPlaceSizeAndColor) {
    // The circle covers x 18 to 22 and y 8 to 12. One empty pixel is kept on each side, which
    // gives the offset 17, 7 and the size 6 by 6 that are expected below, while the full size
    // stays 40 by 30.
    Write("pictures/A/Dot.svg",
          Svg(R"(width="40" height="30" data-pixels-per-unit="50")", R"(<use href="#dot" x="20" y="10"/>)"));
    Write("pictures/A/Panel.svg", Svg(R"(width="20" height="16" data-border="1 2 3 4")",
                                      R"(<rect width="20" height="16" fill="@sky"/>)"));
    Run();
    ASSERT_EQ(code, 0);
    const Pack pack = Out();
    const Pictures pictures(pack);

    const Picture* dot = pictures.Find("A/Dot");
    ASSERT_NE(dot, nullptr);
    EXPECT_EQ(std::tuple(dot->fullWidth, dot->fullHeight, dot->pixelsPerUnit), std::tuple(40, 30, 50.0f));
    EXPECT_EQ(std::tuple(dot->offsetX, dot->offsetY, dot->width, dot->height), std::tuple(17, 7, 6, 6))
        << "an empty pixel stays";

    const Picture* panel = pictures.Find("A/Panel");
    ASSERT_NE(panel, nullptr);
    EXPECT_EQ(panel->border, (Border{1, 2, 3, 4}));
    const std::optional<PagePixels> page =
        Pictures::ReadPage(pack, pictures.Pages()[size_t(panel->places[0].page)]);
    ASSERT_TRUE(page);
    // Goes two pixels beyond the panel on each side: 24 by 20 pixels for a picture of 20 by 16.
    // They must have the panel's colour too.
    for (int y = panel->places[0].y - 2; y < panel->places[0].y + panel->height + 2; y++) {
        for (int x = panel->places[0].x - 2; x < panel->places[0].x + panel->width + 2; x++) {
            ASSERT_EQ(page->pixels[size_t(y * page->width + x)], 0xFF3366FF)
                << x << " " << y << ": the edge is repeated";
        }
    }
    // The offset is 17, 7, so 3 pixels further in both directions is the circle's middle at 20,
    // 10. The index uses the panel's page, so the dot has to be on the same one.
    const size_t center = size_t((dot->places[0].y + 3) * page->width + dot->places[0].x + 3);
    EXPECT_EQ(page->pixels[center], 0xFF3366FF);
    // The top row of the dot is its empty edge: the alpha is 0, but red, green and blue are those
    // of the circle.
    EXPECT_EQ(page->pixels[size_t(dot->places[0].y * page->width + dot->places[0].x + 3)], 0x3366FFu)
        << "empty beside colour has that colour";
}

TEST_F(PackerTest, ManyPicturesNeverOverlap) {
    // The remainders spread the sizes over widths from 30 to 429 and heights from 20 to 519.
    // Picture 11, for example, is 37 wide, as 407 % 400 is 7, and 103 high, as 583 % 500 is 83.
    for (int i = 0; i < 60; i++) {
        const std::string size = "width=\"" + std::to_string(30 + i * 37 % 400) + "\" height=\"" +
                                 std::to_string(20 + i * 53 % 500) + "\"";
        Write("pictures/A/P" + std::to_string(i) + ".svg", Svg(size + " data-border=\"1\"", ""));
    }
    // 2048 is the largest side that the packer accepts.
    Write("pictures/A/Wide.svg", Svg(R"(width="2048" height="20" data-border="1")", ""));
    Run();
    ASSERT_EQ(code, 0);
    const Pictures pictures(Out());
    ASSERT_EQ(pictures.All().size(), 61u);
    for (const Picture& a : pictures.All()) {
        for (const Picture& b : pictures.All()) {
            const PagePlace p = a.places[0], q = b.places[0];
            if (&a == &b || p.page != q.page) continue;
            // One free direction is enough. The gap of 4 leaves room for the two repeated edge
            // pixels of both neighbours.
            const bool apart = p.x + a.width + 4 <= q.x || q.x + b.width + 4 <= p.x ||
                               p.y + a.height + 4 <= q.y || q.y + b.height + 4 <= p.y;
            ASSERT_TRUE(apart) << a.name << " " << b.name;
        }
    }
}

TEST_F(PackerTest, MakesOnlyWhatChanged) {
    Write("pictures/A/One.svg",
          Svg(R"(width="9" height="9")", R"(<rect width="9" height="9" fill="@sky"/>)"));
    Write("pictures/B/Two.svg", Svg(R"(width="9" height="9")", R"(<rect width="9" height="9" fill="red"/>)"));
    Write("sounds/hum.json", R"({ "layers": [{ "decay": 0.1 }] })");
    // The bracket after the last name makes the list exact: nothing else may follow it. Small
    // pictures are made by folder, so a change to one makes its folder again.
    EXPECT_NE(Run().find("made sounds/hum pictures/A pictures/B ("), std::string::npos);
    EXPECT_EQ(Run().find("made"), std::string::npos);

    Write("pictures/A/One.svg", Svg(R"(width="8" height="8")", ""));
    EXPECT_NE(Run().find("made pictures/A ("), std::string::npos);
    EXPECT_NE(Pictures(Out()).Find("B/Two"), nullptr) << "what was kept is still listed";

    fs::remove(folder / "out/sounds/hum.wav");
    EXPECT_NE(Run().find("made sounds/hum ("), std::string::npos) << "a result that was lost comes back";

    fs::remove(folder / "content/sounds/hum.json");
    // Two runs, because a file that is no longer needed may outlive the first one for a game that
    // still has the older pack open.
    Run(), Run();
    EXPECT_FALSE(fs::exists(folder / "out/sounds/hum.wav"));
    EXPECT_FALSE(Out().Exists("sounds/hum.wav"));

    // A picture of this size is listed by its own name, apart from the folder B.
    Write("pictures/B/Large.svg", Svg(R"(width="400" height="400")", R"(<use href="#dot"/>)"));
    EXPECT_NE(Run().find("made pictures/B/Large.svg ("), std::string::npos);
    // Large.svg uses the colour through `dot` in shapes.svg. One.svg was emptied above and Two.svg
    // is plain red, so neither may be made again.
    Write("palette.json", R"({ "sky": "#3366fe" })");
    EXPECT_NE(Run().find("made pictures/B/Large.svg ("), std::string::npos) << "only who uses the colour";

    const std::string page = Pictures(Out()).Pages().back();
    const std::optional<std::string> bytes = Out().Read(page);
    ASSERT_TRUE(bytes);
    // Sets the cached files to 12 bytes. With `out` removed as well, the packer has to draw the
    // page anew, and it must come out with the same name and bytes.
    for (const auto& kept : fs::directory_iterator(folder / "cache/snorbels-packer"))
        fs::resize_file(kept, 12);
    fs::remove_all(folder / "out");
    Run();
    EXPECT_EQ(Out().Read(page), bytes) << "a damaged cache is not believed";
}

TEST_F(PackerTest, AnOpenGameKeepsItsPicturesWhileNewerOnesArePacked) {
    Write("pictures/A/One.svg",
          Svg(R"(width="9" height="9")", R"(<rect width="9" height="9" fill="@sky"/>)"));
    Write("pictures/B/Gone.svg", Svg(R"(width="9" height="9")", ""));
    Run();
    // Stands for the running game: it is opened before the sources change and kept through both
    // later runs.
    const Pack open((folder / "out").string());
    // Both pages become outdated: A gets another colour and B loses its one picture.
    Write("palette.json", R"({ "sky": "#ff0000" })");
    fs::remove(folder / "content/pictures/B/Gone.svg");
    Run();
    const std::vector<std::string> pages = open.Names("pages/");
    EXPECT_EQ(pages.size(), 2u);
    for (const std::string& page : pages) EXPECT_TRUE(open.Read(page)) << page;
    // The next run may delete them. As the old names must be gone by then, the red page cannot
    // have taken over the name of the blue one.
    Run();
    for (const std::string& page : pages) EXPECT_FALSE(fs::exists(folder / "out" / page)) << page;
}

TEST_F(PackerTest, ALargePictureIsDrawnFromTheSizeThatFitsAndGoesWhenIdle) {
    Write("pictures/A/Large.svg", Svg(R"(width="512" height="512")",
                                      R"(<rect x="256" y="128" width="256" height="128" fill="@sky"/>)"));
    Run();
    const Pack pack = Out();
    Sprites sprites;
    sprites.Add(Pictures(pack), pack);
    const Sprite& large = *sprites.Find("A/Large");
    const auto window = Window::Open({.width = 512, .height = 512, .surface = Window::Surface::Software});
    Painter painter(window->Renderer());
    const View view{{0, 0, 512, 512}, {0, 0, 512, 512}};

    // Follows the chain of halves alongside the side that is drawn: 512, 256, 128, 64. Draw is
    // given `large` each time and has to pick the fitting size itself, which shows in whose page
    // gets loaded.
    const Sprite* size = &large;
    for (int side = 512; side >= 64; side /= 2, size = size->half) {
        painter.Begin(view);
        window->Renderer().Clear({0, 0, 0, 1});
        ASSERT_FALSE(size->page->IsLoaded()) << side;
        // The view's y runs upward while the rows of the bitmap count from the top. Side 64 is
        // drawn at y 448 to 512 and is therefore read in rows 0 to 63.
        painter.Draw(large, {0, float(512 - side), float(side), float(side)}, {});
        painter.Flush();
        EXPECT_TRUE(size->page->IsLoaded()) << side;
        const Bitmap seen = window->Renderer().Read();
        // Two points just inside opposite corners of the rectangle and two just outside its left
        // and lower edge. At side 512 it covers x 256 to 511 and y 128 to 255, so 257, 129 and
        // 510, 254 are blue, and 254, 129 and 510, 257 are black.
        for (const auto& [x, y, color] : {std::tuple(side / 2 + 1, side / 4 + 1, 0xFF3366FF),
                                          {side - 2, side / 2 - 2, 0xFF3366FF},
                                          {side / 2 - 2, side / 4 + 1, 0xFF000000},
                                          {side - 2, side / 2 + 1, 0xFF000000}})
            EXPECT_EQ(seen.At(x, y), color) << side << ": " << x << " " << y;
    }
    // Begin counts as a frame even when nothing is drawn. The loop makes one more than IdleFrames,
    // after which no page may hold memory.
    for (int i = 0; i <= SpritePage::IdleFrames; i++) painter.Begin(view);
    EXPECT_EQ(SpritePage::BytesInUse(), 0u);
}

// The tone has the pitch and height that were asked for, starts and ends softly, and what repeats joins
// without a step.
TEST_F(PackerTest, SoundsAreWhatTheirRecipeSays) {
    // The layer's own volume of 30 does not raise the peak: the sound as a whole is brought to
    // 0.5, half of 32767, which is 16383.
    Write("sounds/tone.json",
          R"({ "volume": 0.5, "layers": [{ "pitch": "A4", "hold": 0.5, "decay": 0.2, "volume": 30 }] })");
    // Hold and decay last longer than the loop of 0.5 seconds, so the sound is still going when it
    // has to join its start.
    Write("sounds/blades.json",
          R"({ "loop": 0.5, "layers": [{ "pitch": "A4", "delay": 0.0006, "hold": 0.4, "decay": 0.9 }] })");
    AddInstruments();
    Write(
        "music/loop.json",
        R"({ "tempo": 120, "volume": 0.5, "parts": { "a": 1, "b": 1 }, "form": "a b", "words": { "two": "C4+E4" },
        "tracks": [{ "instrument": "Clarinet", "notes": { "a": ["two - G4! -"], "b": ["C5? -"] } }] })");
    Run();
    ASSERT_EQ(code, 0);
    // Skips the header of 44 bytes and reads the left one of two 16-bit channels, 4 bytes a step.
    // A sound that is missing gives an empty list.
    const auto samples = [&](const char* name) {
        const std::string wav = Out().Read(name).value_or(std::string(44, ' '));
        std::vector<int16_t> left;
        for (size_t at = 44; at + 4 <= wav.size(); at += 4) std::memcpy(&left.emplace_back(), &wav[at], 2);
        return left;
    };
    const std::vector<int16_t> tone = samples("sounds/tone.wav");
    ASSERT_GT(tone.size(), 44100u / 2);
    EXPECT_NEAR(*std::max_element(tone.begin(), tone.end()), 16383, 20);
    EXPECT_LT(std::abs(tone.front()) + std::abs(tone.back()), 20);
    int rises = 0;
    // Counts the passages from below zero upward, one for each wave. It starts 0.1 seconds in and
    // covers 17640 samples, 0.4 seconds, so 440 * 0.4 = 176; it ends at sample 22050, within the
    // length asserted above.
    for (size_t i = 4410; i < 4410 + 17640; i++) rises += tone[i - 1] < 0 && tone[i] >= 0;
    EXPECT_NEAR(rises, 176, 1) << "440 Hz for 0.4 seconds";

    // 8 beats at 120 a minute, and half a second.
    for (const auto& [name, size] :
         {std::pair("music/loop.wav", 44100u * 4), {"sounds/blades.wav", 22050u}}) {
        const std::vector<int16_t> loop = samples(name);
        EXPECT_EQ(loop.size(), size) << name;
        int step = 0;
        for (size_t i = 1; i < loop.size(); i++) step = std::max(step, std::abs(loop[i] - loop[i - 1]));
        // The jump from the last sample back to the first may be no larger than the largest one
        // between neighbours inside the sound.
        EXPECT_LE(std::abs(loop.front() - loop.back()), step) << name;
    }
}
