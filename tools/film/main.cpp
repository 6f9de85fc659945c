// Shows a level's motion as one picture: a board, one move, and then every few steps a frame beside the last.
//
//   film OUT.png BOARD MOVE [FIRST [EVERY [COUNT [COLUMNS [SCALE]]]]]
//
// BOARD shows its rows from above, with / between them: B G Y R P are colours, | - o h * s the vertical and
// horizontal rocket, bomb, helicopter, disco ball and its super form, # a hole, . what chance brings. "."
// alone is a full board, and the path of a file is a whole level. MOVE is "x y", a powerup that fires, or
// "x y x y", a piece that is swapped with a neighbour.
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/View/Camera.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Pieces/Piece.h"
#include "tools/Arguments.h"
#include "tools/FrameSheet.h"

#include <filesystem>
#include <fstream>
#include <sstream>

using namespace Match3;

namespace {

std::string LevelOf(const std::string& board) {
    if (std::filesystem::is_regular_file(board)) {
        std::ifstream file(board);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    constexpr std::string_view Letters = ".BGYRP|-oh*";
    std::vector<std::string> rows;
    std::istringstream text(board == "."
                                ? "........./........./........./........./........./........./........./"
                                  "........./........."
                                : board);
    for (std::string row; std::getline(text, row, '/');) rows.push_back(row);
    std::string pieces, missing;
    for (size_t y = 0; y < rows.size(); y++) {
        const std::string& row = rows[rows.size() - 1 - y];
        for (size_t x = 0; x < row.size(); x++) {
            const std::string pos =
                R"({"PositionX": )" + std::to_string(x) + R"(, "PositionY": )" + std::to_string(y);
            const size_t type = Letters.find(row[x]);
            const PieceType piece = row[x] == 's' ? PieceType::SUPER_DISCO : PieceType(type);
            if (type == Letters.npos && row[x] != 's' && row[x] != '#')
                Refuse("BOARD is no level file, and no piece is shown as \"" + row.substr(x, 1) + "\".");
            if (row[x] == '#') missing += (missing.empty() ? "" : ", ") + pos + "}";
            if (row[x] == '#' || type == 0) continue;
            pieces += (pieces.empty() ? "" : ", ") + pos + R"(, "PieceType": ")" +
                      std::string(NameOf(piece)) + "\"}";
        }
    }
    return R"({"Width": )" + std::to_string(rows[0].size()) + R"(, "Height": )" +
           std::to_string(rows.size()) +
           R"(, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "TotalMoves": 99,
              "Goals": [{"_goalType": 1, "_threshold": 100000}], "SpecifiedPieces": [)" +
           pieces + R"(], "MissingTiles": [)" + missing + "]}";
}

// Answers whether there is such a move.
bool Move(const std::string& move) {
    std::istringstream text(move);
    std::vector<int> places;
    for (int place; text >> place;) places.push_back(place);
    const bool isSwap = places.size() == 4;
    if (!text.eof() || (places.size() != 2 && !isSwap)) return false;
    Tile* tile = Board::Instance()->GetTile(places[0], places[1]);
    if (tile == nullptr || tile->GetPiece() == nullptr) return false;
    if (!isSwap) {
        tile->GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        return true;
    }
    Tile* other = Board::Instance()->GetTile(places[2], places[3]);
    if (other == nullptr || std::abs(places[0] - places[2]) + std::abs(places[1] - places[3]) != 1)
        return false;
    GameModeMatch3::Instance()->OnStartMove();
    tile->GetPiece()->OnSwapped(*other, true, false, true, true);
    if (Piece* partner = other->GetPiece()) partner->OnSwapped(*tile, false, false, false, false);
    return true;
}

}

int main(int argc, char** argv) {
    if (argc < 4 || argc > 9 || *argv[2] == '\0')
        Refuse("Usage: film OUT.png BOARD MOVE [FIRST [EVERY [COUNT [COLUMNS [SCALE]]]]]");
    const auto number = [&](int index, const char* name, int missing) {
        return argc > index ? ReadNumber(name, argv[index]) : missing;
    };
    const int first = number(4, "FIRST", 1), every = number(5, "EVERY", 3), count = number(6, "COUNT", 12),
              columns = number(7, "COLUMNS", 6), scale = number(8, "SCALE", 3);
    const std::string level = LevelOf(argv[2]);
    Random::Seed(7);
    Clock::DriveBySteps(DateTime(2026, 1, 1));
    if (!Drawing::Start({.width = 1080, .height = 1920, .surface = Window::Surface::Offscreen})) return 1;

    Assets::AddFile("Match3/Levels/Level1.qoconfig", level);
    Scenes::Load("Match3", LoadMode::Single);
    World::Steps(3);
    GameModeMatch3* mode = World::Find<GameModeMatch3>();
    if (mode == nullptr) { // the log says why
        World::Shutdown();
        return 1;
    }
    if (!mode->IsLoaded()) mode->GetManagedState().LoadProcess.Step(); // nobody else runs it here
    Drawing::SetSkipped(true);
    for (int i = 0; i < 1200 && (i < 60 || !Board::Instance()->IsBoardAtRest()); i++) World::Step();
    if (!Move(argv[3])) {
        std::fprintf(stderr, "No piece can move like \"%s\".\n", argv[3]);
        World::Shutdown();
        return 1;
    }

    // Without what lies over and under the board.
    FrameSheet sheet(argv[1], columns, (count + columns - 1) / columns, scale, 1080, 1260, 320);
    for (int step = 1, shot = 0; shot < count; step++) {
        const bool isShown = step >= first && (step - first) % every == 0;
        Drawing::SetSkipped(!isShown);
        World::Step();
        if (!isShown) continue;
        sheet.Add(shot % columns, shot / columns);
        shot++;
    }
    const bool isWritten = sheet.Write();
    World::Shutdown();
    return isWritten ? 0 : 1;
}
