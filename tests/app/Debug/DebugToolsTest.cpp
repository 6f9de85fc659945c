#include "app/Save/PKXProgressionHandler.h"
#include "common/Narrative/NarrativeManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Platform/DebugOptions.h"
#include "engine/Scene/Scenes.h"
#include "engine/UI/TextField.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Debug/BoardTools.h"
#include "match3/Debug/Match3InGameDebugController.h"
#include "match3/Pieces/Piece.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

using DebugToolsTest = GameFixture;

TEST_F(DebugToolsTest, TheLevelPanelGoesOnlyToLevelsThatExistAndWinsThem) {
    Play("cheats\nplayer 0\nlevel");
    const auto panel = Match3InGameDebugController::Instance;
    const auto levelsWon = [&] {
        game.Steps(60);
        WaitForLevel(game);
        return PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    };
    panel()->GoToPreviousLevel();
    EXPECT_EQ(levelsWon(), 0);
    for (const auto& [typed, won] : {std::pair("9999", 0), {"3x", 0}, {"3", 2}}) {
        panel()->GetComponentInChildren<TextField>()->SetText(typed);
        panel()->LoadLevel();
        EXPECT_EQ(levelsWon(), won) << typed;
    }
    panel()->GoToPreviousLevel();
    EXPECT_EQ(levelsWon(), 1);

    for (int line = 0; line < 20; line++) panel()->PostMessage(std::to_string(line));
    EXPECT_EQ(panel()->Owner().FindChild("LogPanel/Viewport/Content")->ChildCount(), 15);
    Play("tap LevelDebug/Toggle\ntap LevelDebug/Win\nwait LevelComplete/Continue");
}

TEST_F(DebugToolsTest, BoardToolsChangeOnePlace) {
    Play("player 0\nlevel");
    const Tile& tile = *Board::Instance()->GetTile(3, 3);
    const Ref<Piece> before = tile.GetPiece();
    auto& replace = *SceneObject::Create()->AddComponent<DebugReplacePiece>();
    replace._position = {3, 3};
    replace.RequestRun();
    game.Steps(2);
    EXPECT_TRUE(before == nullptr);
    EXPECT_EQ(tile.GetPiece(), Board::Instance()->GetTile(4, 3)->GetPiece());
}

TEST_F(DebugToolsTest, TheArtTestCyclesItsSets) {
    EnterMenu(game);
    Scenes::Load("ArtTest", LoadMode::Single);
    game.Expect("GemSet", "*Test 8*");
    const auto& blue = *World::FindObject("Gems/Piece/ViewsParent/Blue")->GetComponent<SpriteRenderer>();
    const Sprite* first = blue.GetSprite();
    Play("tap GemSet/Previous\nexpect GemSet *13*\ntap BoostSet/Previous\nexpect BoostSet *3*");
    EXPECT_NE(blue.GetSprite(), first);
    game.Tap("GemSet/Next");
    EXPECT_EQ(blue.GetSprite(), first);
    EXPECT_FALSE(game.CanTap("Report"));
}

TEST_F(DebugToolsTest, ANarrativeIsTappedThroughSkippedOrEndedUnheard) {
    EnterMenu(game);
    NarrativeManager& manager =
        *Instantiate(*Assets::Template("Narrative/Manager"))->GetComponent<NarrativeManager>();
    int exits = 0;
    const auto load = [&] { return manager.Load("WELCOME", {}, [&] { exits++; }); };
    EXPECT_FALSE(manager.Load("Nothing"));
    ASSERT_TRUE(load());
    game.Wait("Hello");
    game.TapAt({500, 900}); // too early: it still animates
    for (const char* words : {"Hello", "Lost", "Help"}) {
        game.Steps(120);
        EXPECT_TRUE(game.Sees(std::string("Words/") + words)) << words;
        game.TapAt({500, 900});
    }
    game.Until("it has ended", [&] { return !manager.IsRunning(); });
    EXPECT_EQ(exits, 1);

    load();
    game.Tap("SkipParent/Skip");
    EXPECT_EQ(exits, 2);
    load();
    manager.ForceEndNarrative();
    EXPECT_FALSE(manager.IsRunning());
    EXPECT_EQ(exits, 2);
}

}
