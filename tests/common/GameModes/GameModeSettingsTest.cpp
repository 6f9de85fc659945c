/*
 * Checks how settings are looked up by the name of a game mode. One test puts small library tables
 * in place and asks for Match3 with a variant; the other asks for a whole settings asset, first
 * missing, then present, then as the wrong class.
 */
#include "common/GameModes/GameModeSettings.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

class ChessSettings : public DataAsset {
    DESCRIBED(ChessSettings, DataAsset)
public:
    // The table below says 16, so a 16 can't be this default.
    int pieces = 32;
};
DESCRIBE(ChessSettings) {
    Field<&Self::pieces>();
}

// Asked for under the name Chess, to get a table of another class.
class GoSettings : public DataAsset {
    DESCRIBED(GoSettings, DataAsset)
};
DESCRIBE(GoSettings) {}

}

TEST(GameModeSettings, TheLibraryOfAVariantOrOfTheModeItself) {
    // The libraries are told apart by their first booster.
    const struct {
        // The variant is matched first, wherever it stands in the list; an empty variant takes the
        // entry without one. An unknown variant falls back to the mode's own entry, and of two
        // equal entries the later wins. A null found means that no library fits.
        const char *libraries, *variant, *found;
    } cases[] = {
        {R"({ "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "a" }] }, { "GameMode": "Match3", "Variant": "Bonus", "BoosterLibrary": [{ "ItemID": "b" }] })",
         "Bonus", "b"},
        {R"({ "GameMode": "Match3", "Variant": "Bonus", "BoosterLibrary": [{ "ItemID": "b" }] }, { "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "a" }] })",
         "", "a"},
        {R"({ "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "a" }] })", "Bonus", "a"},
        {R"({ "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "a" }] }, { "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "later" }] })",
         "Bonus", "later"},
        {R"({ "GameMode": "Chess" })", "", nullptr},
    };
    for (const auto& c : cases) {
        LogCapture log;
        Assets::AddFile("tables/BoosterAndPowerupSettings.json",
                        std::string(R"({ "BoosterAndPowerupLibraries": [)") + c.libraries + "] }");
        const auto* library = GameModeSettings::GetBoosterAndPowerupGameModeSettings("Match3", c.variant);
        if (c.found != nullptr) {
            ASSERT_NE(library, nullptr) << c.libraries;
            EXPECT_EQ(library->BoosterLibrary.front().ItemID, c.found) << c.libraries;
        } else {
            EXPECT_EQ(library, nullptr);
            EXPECT_TRUE(log.Has("Could not find settings for game mode: Match3"));
        }
        // The next case puts its own table under the same path.
        World::Shutdown();
    }
}

TEST(GameModeSettings, TheTableOfAMode) {
    LogCapture log;
    EXPECT_EQ(GameModeSettings::GetSettings<ChessSettings>("Chess"), nullptr);
    Assets::AddFile("tables/ChessGameSettings.json", R"({ "asset": "ChessSettings", "pieces": 16 })");
    ASSERT_NE(GameModeSettings::GetSettings<ChessSettings>("Chess"), nullptr); // asked for anew
    EXPECT_EQ(GameModeSettings::GetSettings<ChessSettings>("Chess")->pieces, 16);
    // The first request, made before the table existed, must not have logged anything either.
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(GameModeSettings::GetSettings<GoSettings>("Chess"), nullptr);
    EXPECT_TRUE(log.Has("Error loading settings for Chess: wrong type"));
}
