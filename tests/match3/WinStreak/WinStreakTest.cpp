/*
 * Sets up a player with a given win streak and remote settings, loads a board and counts the
 * powerups that the streak puts on it. Progress and remote settings come first, then the streak is
 * cached, and only then do the input, the boosts and the level follow. Each case begins with a
 * shutdown, so no powerups carry over.
 */
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Store/DeviceStore.h"
#include "match3/GameMode/Match3BoostManager.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/WinStreak/Match3WinStreakABTest.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class WinStreakTest : public BoardTest {};

TEST_F(WinStreakTest, TheTierOfTheStreakLandsOnTheBoardAndPlayGoesOn) {
    // The streak counts only from 31 levels won. Past the last tier it keeps that tier's reward,
    // so a streak of 7 still gives 2, while an empty remote reward list gives none.
    const struct {
        int levelsWon, streak;
        std::string remote;
        int powerups;
    } cases[] = {{30, 3, "{}", 0}, // locked
                 {31, 0, "{}", 0},
                 {31, 2, "{}", 1},
                 {31, 7, "{}", 2}, // the last of the level's own three
                 {31, 4, R"({ "use_alternate_system": true })", 2},
                 {31, 2, R"({ "use_alternate_system": true, "rewards": [] })", 0},
                 {31, 2, R"({ "rewards": [{ "reward_list": ["bomb", "VASE"] }] })", 1}}; // one has no picture
    for (const auto& c : cases) {
        SCOPED_TRACE(c.remote + " " + std::to_string(c.streak));
        World::Shutdown();
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        RemoteConfiguration::Apply(Json::Parse(R"({ "Match3WinStreak": )" + c.remote + "}"));
        World::Steps(2);
        ProgressionHandler& player = *ProgressionHandler::Instance();
        player.SetLevelsCompleted("Match3", c.levelsWon);
        DeviceStore::SetInt(Common::StatDescriptions::BONUS_WIN_STREAK, c.streak);
        // Has to follow the two lines above, as it takes the streak from what is stored at that
        // moment.
        player.SetAndCacheWinStreaks();
        Instantiate(Assets::RequireTemplate("Match3/Input"));
        SceneObject::Create("Boosts")->AddComponent<Match3BoostManager>();
        GameModeRuntimeManager::Instance().CustomLevelIndex = 1; // the board below
        LoadLevel(R"({ "Width": 7, "Height": 7, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"],
                       "TotalMoves": 9, "Goals": [{ "_goalType": 2, "_threshold": 99 }] })");
        // Gives the powerups time to land and the board time to settle before anything is counted.
        World::Steps(360);
        const std::vector<Piece*> pieces = World::FindAll<Piece>();
        EXPECT_EQ(std::count_if(pieces.begin(), pieces.end(),
                                [](const Piece* piece) { return piece->IsPowerup(); }),
                  c.powerups);
        EXPECT_TRUE(HandlePlayerClicks::Instance()->IsAtRest());
        EXPECT_FALSE(Match3WinStreakABTest::MultiplierActive());
    }
}
