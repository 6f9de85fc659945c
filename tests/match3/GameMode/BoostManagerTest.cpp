/*
 * Tests how the boosts brought into a level become powerups, one after another, and when the
 * manager reports that it is done. Begin waits until the level's start is over, then adds a
 * manager and counts its completions. StartBoosts takes the keys, and DoDelayedBoosts tries again
 * with those that found no place at all.
 */
#include "match3/GameMode/Match3BoostManager.h"
#include "match3/Matching/Automatcher.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class BoostManagerTest : public BoardTest {
protected:
    void Begin(const Map& map) {
        Load(map);
        World::Steps(60); // the level's own start is over
        boosts = SceneObject::Create("Boosts")->AddComponent<Match3BoostManager>();
        World::Step();
        boosts->OnCompleteSpawnAddListener([this] { completions++; });
    }
    // How many of each are on the board: "rocket bomb".
    static std::string Powerups() {
        // The outer loop runs over the kinds, so the result is ordered by kind and does not depend
        // on where the powerups stand. Each word keeps its trailing space.
        std::string found;
        for (const auto& [letters, name] :
             {std::pair("|-", "rocket "), std::pair("o", "bomb "), std::pair("*", "disco ")}) {
            for (const std::string& row : Show()) {
                for (char c : row)
                    found += std::string_view(letters).find(c) != std::string_view::npos ? name : "";
            }
        }
        return found;
    }

    Ref<Match3BoostManager> boosts;
    int completions = 0;
};

TEST_F(BoostManagerTest, WithoutBoostsTheLevelGoesOnAtOnce) {
    Begin({"BGR", "GRB", "RBG"});
    boosts->StartBoosts({});
    EXPECT_EQ(completions, 1);
}

TEST_F(BoostManagerTest, TheyComeOneAfterAnotherAndWhatFindsNoPlaceIsLost) {
    // Two pieces can become powerups here, so the third boost goes away empty.
    Begin({"vvv", "vBv", "vvR"});
    boosts->StartBoosts({"NUM_BOOST1", "NUM_BOOST2", "NUM_BOOST3"});
    World::Steps(3);
    EXPECT_EQ(Powerups(), "rocket ");
    World::Steps(15);
    EXPECT_EQ(Powerups(), "rocket bomb ");
    EXPECT_EQ(completions, 0);
    World::Steps(20);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(Powerups(), "rocket bomb ");
    // A later move neither brings back the lost boost nor reports completion a second time.
    boosts->DoDelayedBoosts();
    World::Steps(30);
    EXPECT_EQ(completions, 1);
}

// He has paid for more moves where the board had none left.
TEST_F(BoostManagerTest, WhileABoardIsReshuffledTheyWait) {
    Begin({"BGRYB", "GRBGR", "RBGYG", "YGRBR"});
    boosts->StartBoosts({"NUM_BOOST1", "NUM_BOOST2"});
    // Begins before the world steps on, so the boosts meet a board that is being reshuffled.
    NoMovesRemainingCalculator::Instance()->Shuffle(100, false, true, false);
    World::Steps(200);
    EXPECT_EQ(Powerups(), "rocket bomb ");
    EXPECT_EQ(completions, 1);
}

TEST_F(BoostManagerTest, WithoutAnyPlaceTheyWaitForALaterMove) {
    Begin({"vvv", "vvv", "vvv"});
    boosts->StartBoosts({"NUM_BOOST2", "NUM_BOOST7"});
    World::Steps(60);
    EXPECT_EQ(Powerups(), "");
    EXPECT_EQ(completions, 0);
    // Two places for two keys: the unknown one fails for its name and not for want of room, and it
    // must not hold up the completion.
    At(0, 0).GetPiece()->SetPieceType(PieceType::RED);
    At(1, 0).GetPiece()->SetPieceType(PieceType::BLUE);
    boosts->DoDelayedBoosts();
    boosts->DoDelayedBoosts(); // a second move before the board rests
    World::Steps(60);
    EXPECT_EQ(Powerups(), "bomb ");
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(log.Has("No boost of NUM_BOOST7 found."));
}

TEST_F(BoostManagerTest, ANewTryForgetsWhatStillWaits) {
    Begin({"vvv", "vvv", "vvv"});
    boosts->StartBoosts({"NUM_BOOST2"});
    boosts->Reset();
    At(0, 0).GetPiece()->SetPieceType(PieceType::RED);
    boosts->DoDelayedBoosts();
    // An empty list completes at once, as the first test shows, yet the listener added before
    // Reset must not hear of it.
    boosts->StartBoosts({});
    World::Steps(60);
    EXPECT_EQ(Powerups(), "");
    EXPECT_EQ(completions, 0); // else the bonuses of both tries would come
}
