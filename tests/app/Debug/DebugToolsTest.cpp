/*
 * Tries out the debug aids inside a level, in the menu and in the art test scene, as well as small
 * components for building scenes and the narrative player. Some are tapped through play scripts
 * and others are called directly on their components; either way the game is usually stepped
 * before the result is checked. References that compare equal to null once their object is gone
 * serve as proof that something was destroyed.
 */
#include "app/Debug/ButtonTestManager.h"
#include "app/Debug/DebugLoadLevelButton.h"
#include "common/Debug/InGameDebugLogger.h"
#include "common/Loading/SceneMarkers.h"
#include "common/Spare/Narrative/NarrativeManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Platform/DebugOptions.h"
#include "engine/Scene/Scenes.h"
#include "engine/UI/Widgets/TextField.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Debug/BoardTools.h"
#include "match3/Debug/Match3InGameDebugController.h"
#include "match3/Input/Match3Swiping.h"
#include "match3/Input/SwipeManager.h"
#include "match3/Pieces/Piece.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

using DebugToolsTest = GameFixture;

TEST_F(DebugToolsTest, TheLevelPanelGoesOnlyToLevelsThatExistAndWinsThem) {
    Play("cheats\nplayer 0\nlevel");
    // This holds the function and not its result, so each panel() asks for the current instance. A
    // pointer kept across a change of level could belong to the level just left.
    const auto panel = Match3InGameDebugController::Instance;
    // The steps come before the wait, so that the old level is not taken for the new one. The
    // count of completed levels then tells where the panel led: level 3 means 2 completed.
    const auto levelsWon = [&] {
        game.Steps(60);
        WaitForLevel(game);
        return PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    };
    panel()->GoToPreviousLevel();
    EXPECT_EQ(levelsWon(), 0);
    // A level that does not exist and a text that is not wholly a number both leave the player
    // where he was, with 0 completed; "3" completes the two levels before it. The first row spells
    // out std::pair because the other braces take their type from it.
    for (const auto& [typed, won] : {std::pair("9999", 0), {"3x", 0}, {"3", 2}}) {
        panel()->GetComponentInChildren<TextField>()->SetText(typed);
        panel()->LoadLevel();
        EXPECT_EQ(levelsWon(), won) << typed;
    }
    // Going back lowers the count too: from level 3 to level 2 it falls from 2 to 1, and Next
    // raises it again.
    panel()->GoToPreviousLevel();
    EXPECT_EQ(levelsWon(), 1);
    Play("tap LevelDebug/Toggle\ntap LevelDebug/Next");
    EXPECT_EQ(levelsWon(), 2);

    for (int line = 0; line < 20; line++) panel()->PostMessage(std::to_string(line));
    // The log keeps 15 entries at most, so 20 messages must not leave 20 children.
    EXPECT_EQ(panel()->Owner().FindChild("LogPanel/Viewport/Content")->ChildCount(), 15);
    Play("tap LevelDebug/Toggle\ntap LevelDebug/Win\nwait LevelComplete/Continue");
}

TEST_F(DebugToolsTest, TheLevelPanelSwitchesSwipesAndDiscoBallsAndLoses) {
    Play("cheats\nplayer 0\nlevel\ntap LevelDebug/Toggle\ntap LevelDebug/Board");
    Play("expect BoardPanel/Disco *OFF\ntap BoardPanel/Disco\nexpect BoardPanel/Disco *ON");
    EXPECT_TRUE(PKXProgressionHandler::Instance()->IsSuperDiscoBallActive());

    const Match3Swiping* mode = SwipeManager::Instance()->GetSwipeMode();
    const float distance = GameDistanceMatch3Swiping::DistanceForSwipe();
    Play("tap BoardPanel/Swipe\ntap BoardPanel/Further\ntap BoardPanel/Further\ntap BoardPanel/Nearer");
    EXPECT_NE(SwipeManager::Instance()->GetSwipeMode(), mode);
    // Two taps on Further and one on Nearer leave a single step, which is 0.01.
    EXPECT_FLOAT_EQ(GameDistanceMatch3Swiping::DistanceForSwipe(), distance + 0.01f);
    Play("tap LevelDebug/Lose\nwait MoreMoves/Close");
}

TEST_F(DebugToolsTest, ThePanelResetsTutorialsAndShowsWhatIsPostedToIt) {
    Play("cheats\nplayer 8\nmenu\ntap DebugPanel/Open\ntap DebugTutorialResetOption_RocketBoost");
    // The message is posted while the debug sheet is open, so the open sheet has to show it
    // without being opened again.
    InGameDebugLogger::Instance()->PostMessage("hello");
    Play("expect ServerLog (1) hello\ntap DebugPanel/Sheet/Close\ntap Play\nheed RocketBoost");
}

TEST_F(DebugToolsTest, BoardToolsChangeOnePlace) {
    Play("player 0\nlevel");
    const Tile& tile = *Board::Instance()->GetTile(3, 3);
    // Kept to show that the old piece was destroyed: the reference compares equal to null
    // afterwards, although nobody has reset it.
    const Ref<Piece> before = tile.GetPiece();
    auto& replace = *SceneObject::Create()->AddComponent<DebugReplacePiece>();
    replace._position = {3, 3};
    replace.RequestRun();
    game.Steps(2);
    EXPECT_TRUE(before == nullptr);
    EXPECT_EQ(tile.GetPiece(), Board::Instance()->GetTile(4, 3)->GetPiece());

    auto& place = *SceneObject::Create()->AddComponent<DebugPlaceObstacle>();
    place._obstacleType = ObstacleType::CRATE;
    // The first place lies off the board and only has to be survived. The same component then
    // serves the second, so a bad position must not spoil the next request.
    for (const Vector2Int where : {Vector2Int(99, 0), {2, 5}}) {
        place._boardPos = where;
        place.RequestRun();
        game.Steps(2);
    }
    EXPECT_NE(Board::Instance()->GetTile(2, 5)->GetObstacleOnTop(), nullptr);
    // A crate takes the whole tile, so the piece that lay there must be gone.
    EXPECT_EQ(Board::Instance()->GetTile(2, 5)->GetPiece(), nullptr);
}

TEST_F(DebugToolsTest, AidsForBuildingScenesDoTheirOneThing) {
    EnterMenu(game);
    SceneObject::Create()->AddComponent<DebugLoadLevelButton>()->LoadDebugLevel();
    EXPECT_TRUE(PKXProgressionHandler::Instance()->LoadDebugLevel);

    const Ref<SceneObject> guideLines = SceneObject::Create();
    guideLines->AddComponent<EditorOnlySceneObject>();
    // No step lies between adding the component and this check, so the object has to be destroyed
    // at once.
    EXPECT_TRUE(guideLines == nullptr);

    game.Allow("test behavior");
    LogCapture log;
    SceneObject::Create("Trial")->AddComponent<ButtonTestManager>()->TestButton();
    EXPECT_TRUE(log.Has("Trial test behavior"));
}

TEST_F(DebugToolsTest, TheArtTestCyclesItsSets) {
    EnterMenu(game);
    Scenes::Load("ArtTest", LoadMode::Single);
    game.Expect("GemSet", "*Test 8*");
    const auto& blue = *World::FindObject("Gems/Piece/ViewsParent/Blue")->GetComponent<SpriteRenderer>();
    const Sprite* first = blue.GetSprite();
    // Previous leads from the set labelled 8 to the one labelled 13, and Next leads back. The blue
    // piece's sprite shows that the gems change along with the label.
    Play("tap GemSet/Previous\nexpect GemSet *13*\ntap BoostSet/Previous\nexpect BoostSet *3*");
    EXPECT_NE(blue.GetSprite(), first);
    game.Tap("GemSet/Next");
    EXPECT_EQ(blue.GetSprite(), first);
    EXPECT_FALSE(game.CanTap("Report"));
    game.Allow("[Test] Exception Reported");
    LogCapture log;
    game.Tap("Report");
    EXPECT_TRUE(std::ranges::any_of(log.Lines(), [](const LogCapture::Line& line) {
        return line.level != LogLevel::Info && line.text.find("[Test] Exception Reported") != line.text.npos;
    }));
}

TEST_F(DebugToolsTest, ANarrativeIsTappedThroughSkippedOrEndedUnheard) {
    EnterMenu(game);
    NarrativeManager& manager =
        *Instantiate(*Assets::Template("Narrative/Manager"))->GetComponent<NarrativeManager>();
    int exits = 0;
    // The callback counts exits, which tells apart the ways in which a narrative can end.
    const auto load = [&] { return manager.Load("WELCOME", {}, [&] { exits++; }); };
    EXPECT_FALSE(manager.Load("Nothing"));
    ASSERT_TRUE(load());
    game.Wait("Hello");
    game.TapAt({500, 900}); // too early: it still animates
    for (const char* words : {"Hello", "Lost", "Help"}) {
        // The words need time to finish animating before a tap leads on. The early tap above must
        // have changed nothing, so "Hello" is still the first to be seen.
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
    // A forced end stops the narrative without calling the exit callback, so the count stays at 2,
    // whereas tapping through and skipping each added one.
    manager.ForceEndNarrative();
    EXPECT_FALSE(manager.IsRunning());
    EXPECT_EQ(exits, 2);
}

}
