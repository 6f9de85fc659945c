#pragma once
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Pieces/Piece.h"
#include "tests/match3/Blocker.h"

#include <gtest/gtest.h>

namespace Match3 {

// A level on the game's own board, without a screen. A map shows its rows from above: B G Y R P are colours,
// | - o h * the vertical and horizontal rocket, bomb, helicopter and disco ball, # a hole, _ a tile that
// starts empty, . what chance brings, v a vase, X an obstacle that blocks falling, c a chained piece.
class BoardTest : public testing::Test {
protected:
    BoardTest() { Random::Seed(1); } // what chance brings must not decide a test

    using Map = std::vector<std::string>;
    static constexpr std::string_view Letters = ".BGYRP|-oh*b$d";

    static PieceType TypeOf(char letter) {
        if (letter == 'v') return PieceType::VASE;
        const size_t index = Letters.find(letter);
        return index != Letters.npos ? PieceType(index) : PieceType::NONE;
    }

    // The board stands when this returns, but no step has been played.
    Board& Load(const Map& map, const std::string& more = "") {
        const int height = int(map.size()), width = int(map.front().size());
        std::string pieces, missing, empty;
        const auto add = [](std::string& list, const std::string& item) {
            list += (list.empty() ? "" : ", ") + item;
        };
        for (int x = 0; x < width; x++) {
            for (int y = 0; y < height; y++) {
                const char letter = map[size_t(height - 1 - y)][size_t(x)];
                const std::string pos =
                    R"("PositionX": )" + std::to_string(x) + R"(, "PositionY": )" + std::to_string(y);
                if (letter == '#') add(missing, "{" + pos + "}");
                if (letter == '_' || letter == 'X') add(empty, "{" + pos + "}");
                if (TypeOf(letter) == PieceType::NONE) continue;
                add(pieces, "{" + pos + R"(, "PieceType": ")" + std::string(NameOf(TypeOf(letter))) + "\"}");
            }
        }
        LoadLevel(R"({ "Width": )" + std::to_string(width) + R"(, "Height": )" + std::to_string(height) +
                  R"(, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "TotalMoves": 100000,
                            "SpecifiedPieces": [)" +
                  pieces + R"(], "MissingTiles": [)" + missing + R"(], "EmptyAtStartTiles": [)" + empty +
                  "]" +
                  (more.find("\"Goals\"") != more.npos
                       ? ""
                       : R"(, "Goals": [{ "_goalType": 2, "_threshold": 1000000 }])") +
                  more + "}");
        for (Tile* tile : Board::Instance()->GetAllTiles()) {
            const char letter = map[size_t(height - 1 - tile->BoardPos().y)][size_t(tile->BoardPos().x)];
            if (letter == 'X') Blocker::Put(*tile);
            if (letter == 'c') Blocker::Put(*tile, true, true).SetObstacleType(ObstacleType::CHAIN);
        }
        return *Board::Instance();
    }

    Board& LoadLevel(const std::string& level) {
        Assets::AddFile("Match3/Levels/Level1.qoconfig", level);
        Instantiate(Assets::RequireTemplate("Match3/Board"));
        mode = SceneObject::Create("Mode")->AddComponent<GameModeMatch3>();
        mode->GetManagedState().LoadProcess.Step();
        return *Board::Instance();
    }

    // The board as a map; a piece that does not rest is written as ?
    static Map Show() {
        const Board& board = *Board::Instance();
        Map map(size_t(board.Height()), std::string(size_t(board.Width()), '_'));
        for (const Tile* tile : board.GetAllTiles()) {
            char& letter = map[size_t(board.Height() - 1 - tile->BoardPos().y)][size_t(tile->BoardPos().x)];
            const Piece* piece = tile->GetPiece();
            if (piece != nullptr) {
                letter = !piece->IsAtRest()                         ? '?'
                         : piece->GetPieceType() == PieceType::VASE ? 'v'
                                                                    : Letters[size_t(piece->GetPieceType())];
            } else if (tile->HasObstacle()) {
                letter = 'X';
            } else if (tile->IsMissingTile()) {
                letter = '#';
            }
        }
        return map;
    }

    static Tile& At(int x, int y) { return *Board::Instance()->GetTile(x, y); }

    // As the player does it.
    void Swap(Tile& from, Tile& to) {
        mode->OnStartMove();
        from.GetPiece()->OnSwapped(to, true, false, true, true);
        if (Piece* partner = to.GetPiece()) partner->OnSwapped(from, false, false, false, false);
    }

    // Steps until the board rests and answers how many it took; fails, and says who is to blame, when it
    // never does.
    static int Settle(int most = 1200) {
        for (int steps = 0; steps < most; steps++) {
            if (Board::Instance()->IsBoardAtRest(true)) return steps;
            World::Step();
        }
        ADD_FAILURE() << "The board does not come to rest: " << Restless();
        return most;
    }

    static std::string Restless() {
        const Board& board = *Board::Instance();
        std::string text = board.GetBoardView().HasFiringPowerups() ? "a powerup is firing; " : "";
        for (const Tile* tile : board.GetAllTiles()) {
            if (Board::IsAtRest(*tile)) continue;
            const Piece* piece = tile->GetPiece();
            text += tile->Name() + ": ";
            if (piece != nullptr) {
                text += std::string(NameOf(piece->GetPieceType())) + " " + piece->Name() + " in " +
                        piece->StateName();
                if (piece->GetTile() != tile) text += " of another tile";
            } else {
                text += "is empty but could be filled";
            }
            text += "; ";
        }
        for (const std::string& row : Show()) text += "\n" + row;
        return text;
    }

    Ref<GameModeMatch3> mode;
    LogCapture log; // the runtime tells of every level
};

}
