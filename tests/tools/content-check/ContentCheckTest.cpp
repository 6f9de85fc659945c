/*
 * Runs the content-check program as a separate process on a temporary folder of small broken files
 * and compares what it prints with a fixed list. A table of paths and texts is written out beside
 * copies of the real fonts and palette, standard output and error are read through one pipe, and
 * the exit code must be 1. The lines are matched by position, so a missing line, an additional one
 * or another order fails the test. The copies come from a relative `content/`, so the working
 * directory must have it.
 */
#include "tests/tools/ShellWord.h"

#include <SDL2/SDL.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

// One broken file of each kind: all are named at once, by file, line and place, and the build stops.
TEST(ContentCheck, NamesEveryMistake) {
    // The folder of the running test program, in memory that SDL allocates and the caller must
    // free. The path copies the text before SDL_free releases it.
    char* base = SDL_GetBasePath();
    const fs::path program = fs::path(base) / "content-check";
    SDL_free(base);
    // GTEST_SKIP returns from the test, so nothing below runs without the program.
    if (!fs::exists(program)) GTEST_SKIP() << "it was not built";

    // Good.json, UsesField.json, Service.json and Match3GameSettings.json have no line in
    // `expected`, so a complaint about one of them makes the count wrong; a template that merely
    // uses the broken Field.json is not reported again. The mistakes of animators/Odd.json come
    // out under templates/Animated.json, whose components decide what the animator may call.
    const std::pair<const char*, const char*> files[] = {
        {"templates/Good.json", R"({ "name": "A", "components": { "Text": { "text": "@Menu/play" } } })"},
        {"templates/Field.json", "{ \"name\": \"A\",\n\"components\": { \"Image\": { \"sprit\": \"X\" } } }"},
        {"templates/UsesField.json", R"({ "name": "A", "template": "Field" })"},
        {"templates/Picture.json", R"({ "name": "A", "components": { "Image": { "sprite": "No/Such" } } })"},
        {"templates/Reference.json", R"({ "name": "A", "components": { "Button": { "face": "B" } } })"},
        {"templates/Operation.json",
         R"({ "name": "A", "components": { "Button": {} }, "on": { "click": "Button.Fly" } })"},
        {"templates/Words.json", R"({ "name": "A", "components": { "Text": { "text": "@Menu/pray" } } })"},
        {"templates/Style.json",
         R"({ "name": "A", "components": { "Text": { "text": "Hi", "style": "Odd" } } })"},
        {"templates/Animated.json",
         R"({ "name": "A", "components": { "Toggle": {}, "Image": {}, "Animator": { "table": "Odd" } } })"},
        {"templates/Areas.json", "{ \"name\": \"A\", \"components\": {\n\"Image\": {}, \"AreaImageSwapper\": "
                                 "{ \"areaImages\": [] } } }"},
        {"templates/Hex.json", R"({ "name": "A", "components": { "Image": { "color": "#ffffff" } } })"},
        {"templates/List.json", R"({ "name": "A", "components": { "VerticalLayout": {} },
            "children": [{ "name": "B", "components": { "Image": {} } }] })"},
        {"templates/Boot/ProjectContext.json",
         R"({ "name": "A", "components": { "ProjectContextInstaller": { "_odd": 1 } } })"},
        {"templates/Service.json", R"({ "name": "A", "components": { "ChangeNameDialog": {} } })"},
        {"templates/Numb.json", R"({ "name": "A", "components": { "Button": {} } })"},
        {"scenes/Form.json", "{ \"objects\": [\n{ \"name\": \"A\" \"tag\": \"B\" }] }"},
        {"animators/Odd.json",
         R"({ "states": [{ "name": "S", "length": 1, "events": [{ "at": 0, "call": "SetOn", "argument": "x" }, { "at": 1, "call": "Fly" }],
            "tracks": { ".sprite": [[0, "No/Such"]], "Arm.scale": [[0, 1]] } }] })"},
        {"tables/SortingLayers.json", R"({ "layers": ["Default", 3] })"},
        {"tables/PromoRegistry.json", R"({ "_promos": [{ "_promoTitleText": "Shop/sale" }] })"},
        {"tables/StickerDataContainer.json", R"({ "stickerDataList": [{ "Sprite Path": "Acorn" }] })"},
        {"tables/TutorialDataAsset.json",
         R"({ "Tutorials": [{ "StageInfos": [{ "PopupInfos": [{ "Text": "@Tutorials/mach" }] }] }] })"},
        {"tables/AreaInfoDescriptions.json", R"({ "Descriptions": [{ "Theme": "Moon" }] })"},
        {"tables/Match3GameSettings.json", "{}"},
        {"tables/GameLevelsConfigDataAsset.json", R"({ "_maxLevel": 3 })"},
        {"tables/GameData/AreaData.json",
         R"({ "asset": "AreaDataContainer", "AreaDataList": [{ "Pulls": [3], "Total Levels": 3 }] })"},
        {"Match3/Levels/Level1.qoconfig", R"({ "AvailableGems": ["PINK"], "Goals": [{ "_goalType": 8 }] })"},
        {"Match3/Levels/Level2.qoconfig", "{ \"TotalMoves\": 0 }"},
        {"Match3_Bonus/Levels/Level1.qoconfig", "{ \"Width\": 5,\n\"TotlMoves\": 20 }"},
        {"texts/en-US/Menu.json", "{ \"play\": \"Play {0:n0}\",\n\"lives\": \"{lives, plral, one {x}\" }"},
    };
    const std::string expected[] = {
        "Match3/Levels/Level1.qoconfig: nobody knows \"PINK\"",
        "Match3/Levels/Level2.qoconfig: it gives 0 moves",
        "Match3_Bonus/Levels/Level1.qoconfig:2: unknown field \"TotlMoves\"",
        "scenes/Form.json:2: Missing a comma or '}' after an object member, at column 15",
        "tables/AreaInfoDescriptions.json: Themes/Moon/Backdrop: there is no such Sprite",
        "tables/GameData/AreaData.json: all pulls cost 3 stars, but 3 levels bring 2",
        "tables/GameLevelsConfigDataAsset.json: _maxLevel is 3, but there is no Match3/Levels/Level3",
        "tables/PromoRegistry.json: There is no text Shop/sale.",
        "tables/SortingLayers.json:1: layers: [1]: expected a text, found a whole number",
        "tables/StickerDataContainer.json: There is no text Decorations/Acorn.",
        "tables/TutorialDataAsset.json: There is no text Tutorials/mach.",
        "templates/Animated.json: A: in the state S its animator calls Fly, but no component there has that "
        "operation",
        "templates/Animated.json: A: in the state S its animator calls SetOn: expected true or false, found "
        "a text",
        "templates/Animated.json: A: in the state S its animator moves Arm.scale, which is not there",
        "templates/Animated.json: A: in the state S its animator shows No/Such: there is no such Sprite",
        "templates/Areas.json:2: areaImages: 0 pictures, but 2 are needed: one for each area",
        "templates/Boot/ProjectContext.json:1: A: components: ProjectContextInstaller.unknown field",
        "templates/Field.json:2: A: components: Image.unknown field \"sprit\" of Image, expected one of: "
        "color, ",
        "templates/Hex.json:1: #ffffff: name a colour of palette.json",
        "templates/List.json: A/B: a child of a layout needs a \"rect\"",
        "templates/Numb.json: A: nothing of it can be touched",
        "templates/Operation.json:1: A: on: Button has no operation Fly",
        "templates/Picture.json:1: A: components: Image.sprite: No/Such: there is no such Sprite",
        "templates/Reference.json:1: A: components: Button.face: there is no object \"B\"",
        "templates/Style.json: A: There is no font style \"Odd\".",
        "templates/Words.json: A: There is no text Menu/pray.",
        "texts/en-US/Menu.json:2: lives: ",
    };

    // mkdtemp writes over the six X's in place, hence a string that can be changed.
    std::string name = (fs::temp_directory_path() / "content-XXXXXX").string();
    const fs::path folder = mkdtemp(name.data());
    fs::copy("content/fonts", folder / "fonts", fs::copy_options::recursive);
    fs::copy("content/palette.json", folder);
    for (const auto& [file, text] : files) {
        fs::create_directories((folder / file).parent_path());
        // The temporary stream closes at the end of this statement, so the text is in the file
        // before the program starts.
        std::ofstream(folder / file) << text;
    }
    FILE* output = popen((ShellWord(program) + " " + ShellWord(folder) + " 2>&1").c_str(), "r");
    std::vector<std::string> lines;
    // fgets takes at most 4095 characters at a time, so a longer message would count as two lines.
    // Reading to the end before pclose lets the program finish writing.
    for (char line[4096]; std::fgets(line, sizeof line, output) != nullptr;) lines.emplace_back(line);
    EXPECT_EQ(WEXITSTATUS(pclose(output)), 1);
    // Removed before ASSERT_EQ, which leaves the function when it fails.
    fs::remove_all(folder);

    // Has to stop on a difference, or `expected[i]` below could run past its end.
    ASSERT_EQ(lines.size(), std::size(expected)) << testing::PrintToString(lines);
    // The program prints `content/` although the folder has another name here.
    for (size_t i = 0; i < lines.size(); i++)
        EXPECT_TRUE(lines[i].starts_with("content/" + expected[i])) << lines[i] << expected[i];
}
