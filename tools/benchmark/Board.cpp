/*
 * Measures what a board costs: to load, at rest, in a long cascade and for the copy of a piece.
 * The parts use one world in turn, so the board has to be loaded and settled before the later
 * figures mean anything.
 */
#include "tools/benchmark/Benchmark.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Pieces/Piece.h"

using namespace Match3;

namespace {

const Benchmark board("Board", [] {
    // The same seed gives the same random numbers in each run, so that the figures can be
    // compared.
    Random::Seed(1);
    // Stands in for the first level and has to be there before the mode is created. The moves and
    // the goal are so large that the level does not end while it is measured.
    Assets::AddFile("Match3/Levels/Level1.qoconfig", R"({ "Width": 9, "Height": 9, "TotalMoves": 1000000,
        "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "Goals": [{ "_goalType": 2, "_threshold": 1000000 }] })");
    Instantiate(Assets::RequireTemplate("Match3/Board"));
    SceneObject::Create("Mode")->AddComponent<GameModeMatch3>();
    // One round only, because the board is loaded just once, in this first step.
    Print("load and fill it", BestMicroseconds(1, [] { World::Step(); }) / 1000, "ms");
    World::Steps(200);
    // A full board has 9 x 9 = 81 pieces. With fewer, the figures would look better than they are.
    const size_t pieces = World::FindAll<Piece>().size();
    if (pieces != 81) Print("This is no full board. Its pieces:", double(pieces), "");
    Print("one step at rest (aim: below 150)", BestMicroseconds(30, [] { World::Steps(10); }) / 10, "us");

    // Rows burst from below again and again: everything falls, matches and refills.
    double total = 0;
    // Makes 30 x 60 = 1800 steps in all. A total of 180000 microseconds would be 100 for each
    // step.
    constexpr int Rounds = 30, Steps = 60;
    for (int round = 0; round < Rounds; round++) {
        for (Tile* tile : Board::Instance()->GetRowOfTiles(0)) {
            Piece* piece = tile->GetPiece();
            if (piece != nullptr && !piece->IsPowerup())
                piece->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        }
        // With a single round the best time is simply the time, so the slow steps count in the
        // average too.
        total += BestMicroseconds(1, [] { World::Steps(Steps); });
    }
    const double step = total / Rounds / Steps;
    Print("one step in a long cascade, on average (aim: below 150)", step, "us");
    Print("  times faster than life (aim: above 100)", World::StepSeconds * 1e6 / step, "");
    const SceneObject* piece = Assets::Template("Match3/Piece");
    Print("copy a piece",
          BestMicroseconds(50,
                           [piece] {
                               // The step belongs to the cost, as the new pieces get their first
                               // turn in it. The time is then shared among the 20 copies.
                               for (int i = 0; i < 20; i++) Instantiate(*piece);
                               World::Step();
                           }) /
              20,
          "us");
    World::Shutdown();
});

}
