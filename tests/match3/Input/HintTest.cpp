/*
 * Checks which moves the hint manager offers and how a hint appears on the board. The first tests
 * load a map, add the input and call CalculateHints themselves, so they read the list without
 * waiting. The later ones go through Play and let steps pass until the manager shows a hint by its
 * own clock, then look at its state and at the animators and sprites of the tiles.
 */
#include "engine/Animation/Animator.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/TileHintController.h"
#include "match3/Input/Match3HintManager.h"
#include "match3/Pieces/PieceHintController.h"
#include "match3/Pieces/PieceVariant.h"
#include "tests/match3/Input/PlayedBoardFixture.h"

using namespace Match3;
using Category = Match3HintManager::HintCategories;
using State = Match3HintManager::HintState;

class HintTest : public PlayedBoardTest {
protected:
    static Match3HintManager& Hints() { return *Match3HintManager::Instance(); }
    // The coordinates without a separator, so \"01\" is the tile at x 0, y 1.
    static std::string Name(const Tile* tile) {
        return std::to_string(tile->BoardPos().x) + std::to_string(tile->BoardPos().y);
    }
};

TEST_F(HintTest, OnlyTheBestMovesAreShown) {
    // Maps are written from the top row down, while y counts from the bottom. In the second map
    // the B at 2,1 stands between two Y, and a Y from 2,2 or 2,0 can take its place. In the third,
    // the same step joins five Y.
    struct {
        Map map;
        std::vector<Category> categories; // in the order in which they are shown
    } const cases[] = {
        {{"GRYP", "RGBY", "YPGR"}, {}},
        {{"GRYP", "RYBY", "YPYR"}, {Category::NORMAL}},
        {{"GRYPB", "YYGYY", "PBYGR"}, {Category::FORMATION}}, // a disco ball, and plain moves beside it
        {{"GRYP", "|GB-", "YPGR"}, {Category::STANDALONE_BURST}},
        {{"GRYP", "RY|Y", "YPYR"}, {Category::NORMAL}}, // a powerup alone waits behind moves
        {{"GRYP", "|-BY", "YPGR"}, {Category::COMBO}},
        {{"|-YPB", "YYGYY", "PBYGR"}, {Category::COMBO, Category::FORMATION}},
    };
    for (const auto& one : cases) {
        Load(one.map); // a step would reshuffle where there is no move
        Instantiate(Assets::RequireTemplate("Match3/Input"));
        Hints().CalculateHints();
        std::vector<Category> found;
        for (const auto& hint : Hints().HintsToShow()) found.push_back(hint.HintCategory);
        // Several moves of one category in a row become one entry. Only neighbours are merged, so
        // a category that came back after another would still show up and fail the comparison.
        found.erase(std::unique(found.begin(), found.end()), found.end());
        EXPECT_EQ(found, one.categories) << one.map[1];
        World::Shutdown();
    }
}

TEST_F(HintTest, NoMoveIsShownThatCannotBeMade) {
    // The R at 0,1 and the P at 1,1 can trade places, which lines up three R at 1,1 to 3,1.
    Load({"GvYP", "RPRR", "YGBG"});
    Instantiate(Assets::RequireTemplate("Match3/Input"));
    Hints().CalculateHints();
    EXPECT_FALSE(Hints().HintsToShow().empty());
    // The P has to move as well as the R, so holding it fast takes the move away.
    At(1, 1).GetPiece()->GetCurrentPieceVariant()->IsSwipable = false;
    Hints().CalculateHints();
    EXPECT_TRUE(Hints().HintsToShow().empty());
}

TEST_F(HintTest, AChainedPowerupIsNoPartner) {
    // Without the chain this map gives a COMBO, as in the first test.
    Load({"GRYP", "|-BY", "YPGR"});
    Blocker::Put(At(1, 1), true, true);
    Instantiate(Assets::RequireTemplate("Match3/Input"));
    Hints().CalculateHints();
    ASSERT_EQ(Hints().HintsToShow().size(), 1u);
    // With its neighbour chained, the powerup at 0,1 is left to be fired alone.
    EXPECT_EQ(Hints().HintsToShow()[0].HintCategory, Category::STANDALONE_BURST);
    EXPECT_EQ(Name(Hints().HintsToShow()[0].Tiles[0]), "01");
}

TEST_F(HintTest, AHintWaitsIsShownAndEndsWithATouch) {
    Play({"GRYP", "RYBY", "YPYR"});
    Press(0, 0); // each touch begins the wait anew
    Release(0, 0);
    // Counted from the release: after 295 steps it still waits, after 305 the first hint is up,
    // after 605 it pauses and after 905 the second one is up.
    World::Steps(295);
    EXPECT_EQ(Hints().CurrentState(), State::INITIAL_WAIT);
    World::Steps(10);
    ASSERT_NE(Hints().CurrentHint(), nullptr);
    EXPECT_EQ(Hints().CurrentHint()->Tiles, Hints().HintsToShow()[0].Tiles);
    World::Steps(300);
    EXPECT_EQ(Hints().CurrentState(), State::WAITING);
    World::Steps(300);
    ASSERT_NE(Hints().CurrentHint(), nullptr);
    EXPECT_EQ(Hints().CurrentHint()->Tiles, Hints().HintsToShow()[1].Tiles);

    Press(0, 0);
    EXPECT_EQ(Hints().CurrentState(), State::NONE);
    Release(0, 0);
    // The same 295 steps as above, which shows that this touch started the wait from the beginning
    // and did not resume the old one.
    World::Steps(295);
    EXPECT_EQ(Hints().CurrentState(), State::INITIAL_WAIT);
}

TEST_F(HintTest, ALevelMayBeginAnewInAnyStep) {
    // Ten runs, reloading after 895 up to 904 steps, so that a reload falls before, in and after
    // the step in which the manager changes hints. Each run needs its own world.
    for (int steps = 895; steps < 905; steps++) { // round the second hint's first step
        Play({"GRYP", "RYBY", "YPYR"});
        World::Steps(steps);
        mode->ReloadGame();
        World::Steps(3);
        EXPECT_EQ(Hints().CurrentHint(), nullptr);
        World::Shutdown();
    }
}

TEST_F(HintTest, TheOutlineTakesInThePlaceAndThePiecesOfTheMatchAreLitUp) {
    Play({"GRYP", "RYBY", "YPYR"});
    while (Hints().CurrentHint() == nullptr) World::Step();
    const auto& hint = *Hints().CurrentHint();
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        const bool isPart = std::count(hint.Tiles.begin(), hint.Tiles.end(), tile) > 0;
        const auto* outline = tile->GetComponentInChildren<TileHintController>()->GetComponent<Animator>();
        // The tile to be filled belongs to the outline, and the one that the moving piece leaves
        // does not. When a Y drops from 2,2 to 2,1, the outline covers 1,1, 2,1 and 3,1.
        EXPECT_EQ(outline->GetBool("RUN"), isPart && tile != hint.MatchingTile) << Name(tile);
        const auto* piece =
            tile->GetPiece()->GetComponentInChildren<PieceHintController>()->GetComponent<Animator>();
        // Here it is the other way round: the moving piece is lit and the one it replaces is not,
        // which leaves the three Y of the example.
        EXPECT_EQ(piece->GetBool("HIGHLIGHT"), isPart && tile != hint.SwapTile) << Name(tile);
    }
}

TEST_F(HintTest, ThePieceIsNudgedTowardsItsPlace) {
    Play({"GRYP", "RYBY", "YPYR"});
    while (Hints().CurrentHint() == nullptr) World::Step();
    const auto& hint = *Hints().CurrentHint();
    // The distance is measured on a sprite inside the piece, from its position to that of the tile
    // it should move to.
    const std::vector<SpriteRenderer*> parts =
        hint.MatchingTile->GetPiece()->GetComponentsInChildren<SpriteRenderer>();
    const auto distance = [&] {
        return (parts.back()->Owner().Position() - hint.SwapTile->Owner().Position()).Length();
    };
    const float before = distance();
    World::Steps(10);
    // The margin keeps a mere rounding difference from passing as a movement.
    EXPECT_LT(distance(), before - 0.1f);
}
