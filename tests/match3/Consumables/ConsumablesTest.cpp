/*
 * Checks what consumables hit and when one is spent. The first tests use one directly on a
 * prepared board of obstacles. The others play the whole game through scripts and disturb it
 * between choosing or buying a consumable and using it: pieces break, or the last goal is met.
 * They then compare the number left with what was really used.
 */
#include "common/Items/ItemShopPopup.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Journeys/Sight.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Obstacles/Obstacle.h"
#include "tests/app/GameFixture.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;
using Kind = Consumable::ConsumableType;

class ConsumablesTest : public ObstacleBoardTest {};

TEST_F(ConsumablesTest, EachHitsWhatItCrossesOnce) {
    const struct {
        Kind kind;
        std::array<int, 3> left; // of the crates at the target, in its row and in its column
    } cases[] = {{Kind::HAMMER, {2, 3, 3}},
                 {Kind::SWEEP_HORIZONTAL, {2, 2, 3}},
                 {Kind::SWEEP_VERTICAL, {2, 3, 2}},
                 {Kind::SHUFFLE, {3, 3, 3}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(NameOf(c.kind));
        // The board is set up anew for each kind, so hits from the case before do not carry over.
        // Crates with three hits show a double hit: the target must drop to 2, not to 1.
        Start({Placed(3, 3, "CRATE_3"), Placed(0, 3, "CRATE_3"), Placed(3, 0, "CRATE_3")});
        AddCamera();
        World::Steps(60);
        const auto hits = [] {
            return std::array{On(3, 3)->HitsRemaining, On(0, 3)->HitsRemaining, On(3, 0)->HitsRemaining};
        };
        const Ref<Consumable> used = Instantiate(*mode->GameSettings().GetConsumableTemplate(c.kind));
        used->Use(&At(3, 3));
        World::Steps(200);
        EXPECT_EQ(hits(), c.left);
        // A consumable removes itself once its effect is over.
        EXPECT_EQ(used, nullptr);
    }
}

TEST_F(ConsumablesTest, WhatWouldNotBeHitIsNoTarget) {
    Start({Placed(3, 3, "GRASS"), Placed(1, 1, "CURTAIN")});
    World::Steps(60);
    // Grass under an ordinary piece can be hit. The same tile stops being a target when its piece
    // becomes a duck, although the grass is unchanged.
    EXPECT_TRUE(Consumable::IsValidTarget(&At(3, 3)));
    At(3, 3).GetPiece()->SetPieceType(PieceType::DUCK); // it shields the grass
    EXPECT_FALSE(Consumable::IsValidTarget(&At(3, 3)));
    EXPECT_FALSE(Consumable::IsValidTarget(&At(1, 1)));
}

using PowerupShopTest = GameFixture;

TEST_F(PowerupShopTest, WhatIsBoughtWhileTheBoardMovesIsKeptAndPlayGoesOn) {
    Play("player 24\nmenu\ncoins 700\ntap Play\nlevel\ntap Powerups/Hammer/Buy\nsteps 40");
    // Breaking a piece sets the board moving while the shop is open, so the purchase completes at
    // a moment when aiming cannot simply begin.
    Board::Instance()->GetRandomTilesWithBasicPiece(1).front()->GetPiece()->OnBroken(false, PieceType::BOMB,
                                                                                     nullptr, nullptr);
    World::Find<PowerupShopPopup>()->OnPurchase();
    // The player is not left in the middle of aiming. The 700 coins are gone and 3 hammers are
    // there; using one later leaves 2.
    EXPECT_TRUE(HandlePlayerClicks::Instance()->IsAtRest());
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumCoins(), 0);
    Play("level\ngone Aiming/Name\nexpect Powerups/Hammer 3\ntap Powerups/Hammer\naim\nexpect "
         "Powerups/Hammer 2");
}

class ShuffleTest : public GameFixture {
protected:
    // Chosen while the fuse of a dynamite box still burns: the board rests, and will be blasted.
    void Aim() {
        Play("player 106\npowerups 4 3\nmenu\ntap Play\nlevel");
        for (const Tile* tile : Board::Instance()->GetRandomTilesWithBasicPiece(2))
            tile->GetPiece()->SetPieceType(PieceType::DISCO);
        // This hit lights the dynamite, and the shuffle is chosen before it goes off.
        Board::Instance()->GetTile(3, 3)->MatchObstacles(&MakeSource<TestPowerup>(), 9);
        Play("tap Powerups/Shuffle\nwait ConsumableButton");
    }
};

TEST_F(ShuffleTest, DealsNothingThatIsBreaking) {
    Aim();
    Play("steps 20\ntap ConsumableButton\nlevel\nexpect Powerups/Shuffle 2");
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Piece* piece = tile->GetPiece();
        // A piece dealt while it was breaking would remain on its tile with its variant switched
        // off.
        EXPECT_TRUE(piece == nullptr || piece->GetCurrentPieceVariant()->Owner().IsActive()) << tile->Name();
    }
}

TEST_F(ShuffleTest, IsKeptWhenTheLastGoalIsMetMeanwhile) {
    Aim();
    // Raising each remaining goal by its full threshold meets it whatever had been collected
    // before.
    for (const LevelGoal& goal : GameModeMatch3::Instance()->GetRemainingGoals())
        GoalsManager::Instance()->Increment(goal._goalType, goal.ColorPieceType(), goal.Threshold());
    // The use is confirmed directly, without a target tile. Since the level is already won, all 3
    // shuffles must still be there.
    HandlePlayerClicks::Instance()->UseConsumable(nullptr);
    Play("wait LevelComplete");
    EXPECT_EQ(ProgressionHandler::Instance()->GetPowerupCount(4), 3);
}
