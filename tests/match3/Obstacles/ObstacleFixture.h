#pragma once
#include "engine/Text/Format.h"
#include "engine/View/Camera.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Matching/Automatcher.h"
#include "match3/Pieces/PieceVariant.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/HitSources.h"

namespace Match3 {

// The game's own obstacles on a board of six by six tiles on which nothing matches by itself, and things that hit
// them by hand. Without a screen, whatever would fly to a goal counts at once.
class ObstacleBoardTest : public BoardTest {
protected:
    using List = std::vector<std::string>;
    using Goals = std::vector<std::pair<GoalType, int>>;

    // Entries of a level file; more is further members.
    static std::string Placed(int x, int y, std::string_view type, const std::string& more = "") {
        return Entry(x, y, "ObstacleType", type, more);
    }
    static std::string PlacedPiece(int x, int y, std::string_view type, const std::string& more = "") {
        return Entry(x, y, "PieceType", type, more);
    }

    static std::string LevelOf(const List& obstacles, const List& pieces, const Goals& goals,
                               Vector2Int size = {6, 6}, const std::string& more = "",
                               bool canBeLost = false) {
        List wanted;
        for (const auto& [goal, count] : goals) {
            wanted.push_back("{" +
                             Format(R"("_goalType": {0}, "_threshold": {1}, "_colorPieceType": "{2}")",
                                    int(goal), count, goal == GoalType::GRASS ? "DISCO" : "NONE") +
                             "}");
        }
        if (!canBeLost) wanted.push_back(R"({ "_goalType": 12, "_threshold": 1 })"); // coins: it never ends
        return "{" +
               Format(
                   R"("Width": {0}, "Height": {1}, "TotalMoves": 100000, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED"], )",
                   size.x, size.y) +
               Format(R"("Obstacles": [{0}], "SpecifiedPieces": [{1}], "Goals": [{2}])", Joined(obstacles),
                      Joined(pieces), Joined(wanted)) +
               more + "}";
    }
    static std::string Joined(const List& items) {
        std::string text;
        for (const std::string& item : items) text += (text.empty() ? "" : ", ") + item;
        return text;
    }

    void Start(const List& obstacles, const List& pieces = {}, const Goals& goals = {},
               const std::string& more = "") {
        World::Shutdown();
        Random::Seed(1);
        LoadLevel(LevelOf(obstacles, pieces, goals, {6, 6}, more));
        World::Find<Automatcher>()->SetEnabled(false);
        World::Steps(45); // it slides onto the screen
    }

    // Sweeps cross the screen.
    static void AddCamera() { SceneObject::Create("Camera")->AddComponent<Camera>()->SetSize(10); }

    static Obstacle* On(int x, int y) { return At(x, y).GetObstacleOnTop(); }
    static PieceType TypeOn(int x, int y) {
        return At(x, y).GetPiece() != nullptr ? At(x, y).GetPiece()->GetPieceType() : PieceType::NONE;
    }
    static int Counted(GoalType goal) {
        return GoalsManager::Instance()->GetCurrentVal(goal, PieceType::NONE);
    }
    static int Count(const std::function<bool(const Tile&)>& test) {
        return int(std::ranges::count_if(Board::Instance()->GetAllTiles(),
                                         [&test](const Tile* tile) { return test(*tile); }));
    }
    static int Count(ObstacleType type) {
        return Count([type](const Tile& tile) { return tile.HasObstacle(type); });
    }
    static int Count(PieceType type) {
        return Count([type](const Tile& tile) {
            return tile.GetPiece() != nullptr && tile.GetPiece()->GetPieceType() == type;
        });
    }

    // A powerup of its own hits what is on top of that tile.
    static void Blast(int x, int y) { MakeSource<TestPowerup>().Match({x, y}, nullptr, nullptr, false); }
    // So many pieces of one match lie beside that tile. The upper right piece lends it its colour.
    static void MatchBeside(int x, int y, PieceType color = PieceType::RED, int pieces = 1) {
        At(5, 5).GetPiece()->SetPieceType(color);
        const MatchPtr match = MakeMatch({&At(5, 5)});
        for (int i = 0; i < pieces; i++) {
            if (Piece* piece = At(x, y).GetPiece()) piece->OnAdjacentTileMatched(color, match);
            At(x, y).MatchObstaclesAdjacent(match.get(), 1);
        }
    }
    // Obstacles that collect hear of so many matched pieces.
    static void Collect(PieceType type, int count) {
        for (int i = 0; i < count; i++)
            PieceCollectionManager::Instance()->NofityMatch({type, PieceType::NONE}, At(5, 5), {});
    }
    // A move that has touched nothing.
    void PassMove() {
        mode->OnMoveComplete(nullptr, nullptr, PieceType::NONE);
        Rest();
    }
    static void Rest() {
        for (int i = 0; i < 2; i++) {
            World::Steps(30);
            Settle();
        }
    }

private:
    static std::string Entry(int x, int y, std::string_view key, std::string_view type,
                             const std::string& more) {
        return "{" + Format(R"("PositionX": {0}, "PositionY": {1}, "{2}": "{3}")", x, y, key, type) +
               (more.empty() ? "" : ", " + more) + "}";
    }
};

}
