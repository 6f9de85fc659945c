/*
 * Checks how pieces move and shine: the forming of powerups, the charge under a disco ball and the
 * sparkle of powerups that can be combined. The tests set something off, run a few steps and read
 * scales, animator states or effects while it is going on. The step counts therefore belong to the
 * checks, as a changed animation length can shift the moment they look at.
 */
#include "engine/Animation/Animator.h"
#include "engine/Effects/Effect.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/Pieces/PieceHintController.h"
#include "match3/Pieces/PowerupFormAnimationController.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class PieceLooksTest : public BoardTest {
protected:
    // Loads a fixed layout without three alike in a line, so the corner piece stays put, and runs
    // two steps before handing it out.
    Piece& Stand() {
        Load({"GRYPG", "RBBGB", "YPGRY"});
        World::Steps(2);
        return *At(0, 0).GetPiece();
    }
};

TEST_F(PieceLooksTest, EachPowerupFormsInItsOwnWayAndAllShareTheOtherEntries) {
    Piece& piece = Stand();
    PowerupFormAnimationController& forming = *piece.GetPowerupFormAnimationController();
    // Takes the animation as a member function pointer, so different ones can be played on the
    // same piece. Ten steps in, the scale still shows the stretch.
    const auto sizeSoonAfter = [&](PieceType type, void (PowerupFormAnimationController::*animate)()) {
        piece.SetPieceType(type);
        (forming.*animate)();
        World::Steps(10);
        return Vector2(forming.Owner().LocalScale());
    };
    const auto form = &PowerupFormAnimationController::AnimatePowerupForm;
    piece.GetComponentInChildren<PieceHintController>()->Fidget();
    World::Steps(13); // it is in the air
    const Vector2 upright = sizeSoonAfter(PieceType::ROCKET_VERTICAL, form);
    const Vector2 lying = sizeSoonAfter(PieceType::ROCKET_HORIZONTAL, form);
    EXPECT_GT(upright.y, upright.x + 0.2f);
    EXPECT_GT(lying.x, lying.y + 0.2f);
    EXPECT_GT(sizeSoonAfter(PieceType::BOMB, &PowerupFormAnimationController::AnimateWinStreakSpawn).x, 1.2f);
    World::Steps(60); // each was cut short by the next, and nothing of them stays
    EXPECT_EQ(Vector2(forming.Owner().LocalScale()), Vector2(1, 1));
    EXPECT_EQ(Vector2(forming.Owner().LocalPosition()), Vector2());
}

TEST_F(PieceLooksTest, APieceGlowsAndTremblesOnlyWhileADiscoBallHoldsIt) {
    Piece& piece = Stand();
    const SceneObject& glow = *piece.Owner().FindChild("View/Charge");
    // The mode plays the holder here, and the release below has to name the same object.
    piece.OnDiscoHold(piece.GetPieceType(), mode);
    World::Steps(3);
    EXPECT_TRUE(glow.IsActive());
    EXPECT_TRUE(piece.GetAnimator().IsInState("Charged"));
    piece.ReleaseFrom(*mode);
    World::Steps(3);
    EXPECT_FALSE(glow.IsActive());
    EXPECT_TRUE(piece.GetAnimator().IsInState("Idle"));
}

TEST_F(PieceLooksTest, OnlyPowerupsThatCanBeCombinedSparkle) {
    Load({"GRYPG", "ooBoo", "YPGRY"});
    Blocker::Put(At(4, 1), true, true).SetObstacleType(ObstacleType::CHAIN);
    SceneObject::Create("Effects")->AddComponent<MatchEffectsFactory>();
    World::Steps(2);
    const auto sparkles = [](int x) {
        const Effect* glow = At(x, 1).GetPiece()->GetComponentInChildren<Effect>();
        // A piece without an effect counts as not sparkling.
        return glow != nullptr && glow->IsPlaying();
    };
    // The powerups at x = 0 and 1 are neighbours and can be combined. The one at x = 3 has only
    // the chained one at x = 4 beside it, so both stay dull.
    for (const auto [x, expected] : {std::pair(0, true), {1, true}, {3, false}, {4, false}})
        EXPECT_EQ(sparkles(x), expected) << x;
}
