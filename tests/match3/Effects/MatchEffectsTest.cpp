/*
 * Checks the effects that accompany matches: bursts, the effect on a newly formed powerup, shakes
 * and beams. The fixture loads a board of three by three and puts the factory on an object of its
 * own. The tests start effects, step the world and then look at what is left, either by searching
 * the world or through references that compare equal to null once their object is gone.
 */
#include "match3/Effects/DiscoLine.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/Effects/ShakeTransformEffect.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class MatchEffectsTest : public BoardTest {
protected:
    void SetUp() override {
        Load({"GRY", "RBG", "YPG"});
        effects = SceneObject::Create("Effects")->AddComponent<MatchEffectsFactory>();
    }
    Ref<MatchEffectsFactory> effects;
};

TEST_F(MatchEffectsTest, ABurstTakesThePiecesColourAndEndsByItself) {
    effects->CreateNormalMatchEffect({1, 1}, PieceType::RED, true);
    effects->CreateNormalMatchEffect({1, 1}, PieceType::VASE, true); // has no colour: that of the template
    const auto bursts = World::FindAll<NormalMatchEffect>();
    ASSERT_EQ(bursts.size(), 2u);
    const auto halo = [](const NormalMatchEffect* burst) {
        return burst->GetComponentInChildren<ParticleEffect>(true)->StartColors();
    };
    // Comparing for inequality works in whichever order the search returns the two bursts.
    EXPECT_NE(halo(bursts[0]), halo(bursts[1]));
    World::Steps(20);
    EXPECT_EQ(World::FindAll<NormalMatchEffect>().size(), 2u);
    World::Steps(60);
    EXPECT_TRUE(World::FindAll<NormalMatchEffect>().empty());
}

TEST_F(MatchEffectsTest, AFormedPowerupsEffectCanLieAnywhereInTheOrder) {
    SceneObject& piece = At(0, 0).GetPiece()->Owner();
    effects->CreatePowerupFormedEffect(piece, MatchEffectsFactory::NoOverride);
    effects->CreatePowerupFormedEffect(piece, 77);
    const auto groups = piece.GetComponentsInChildren<SortingGroup>(true);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups[0]->SortingOrder(), 0);
    EXPECT_EQ(groups[1]->SortingOrder(), 77);
}

TEST_F(MatchEffectsTest, ShakesThatRunIntoOneAnotherEndWhereItStood) {
    SceneObject& object = *SceneObject::Create("Shaken");
    object.SetLocalPosition({3, 4});
    ShakeTransformEffect& shake = *object.AddComponent<ShakeTransformEffect>();
    shake.Begin();
    EXPECT_NE(object.LocalPosition(), Vector3(3, 4));
    // Each round restarts the shake one step after the last one. If Begin took the displaced
    // position for the place of rest, the offsets would add up over twenty rounds and break the
    // bound of 0.11.
    for (int i = 0; i < 20; i++) {
        World::Step();
        shake.Begin();
        EXPECT_LT(Distance(object.LocalPosition(), Vector3(3, 4)), 0.11f) << "jolt " << i;
    }
    World::Steps(10);
    EXPECT_EQ(object.LocalPosition(), Vector3(3, 4));
}

TEST_F(MatchEffectsTest, ABeamFollowsItsPieceOrEndsWithIt) {
    mode->Owner().Destroy(); // nothing matches any more
    SceneObject* ball = SceneObject::Create("Ball");
    const auto send = [&](const Tile& tile) {
        auto* line =
            Instantiate(*Assets::RequireTemplate("Match3/DiscoLine").GetComponent<DiscoLine>(), ball);
        line->SetUp(tile);
        return Ref<DiscoLine>(line);
    };
    SceneObject& moving = At(2, 2).GetPiece()->Owner();
    const Ref<DiscoLine> follows = send(At(2, 2)), loses = send(At(0, 2));
    World::Steps(2);
    // The piece leaves its parent and jumps after the beam has had two steps with the old place,
    // so the beam has to follow the object and not the tile it was set up with.
    moving.SetParent(nullptr);
    moving.SetPosition({4, 1});
    At(0, 2).GetPiece()->Owner().Destroy();
    World::Steps(60);
    ASSERT_NE(follows, nullptr);
    EXPECT_LT(Distance(Vector2(follows->Owner().Position()), Vector2(moving.Position())), 0.01f);
    EXPECT_EQ(loses, nullptr);
}
