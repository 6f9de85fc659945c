#pragma once
#include "match3/Matching/Automatcher.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "tests/match3/BoardFixture.h"

namespace Match3 {

// Fires powerups on a board and tells which of the pieces that stood there at first they have taken. Cascades
// are off, so that nothing else takes any.
class PowerupTest : public BoardTest {
protected:
    Board& LoadQuiet(const Map& map, const std::string& more = "") {
        Board& board = Load(map, more);
        World::Find<Automatcher>()->SetEnabled(false);
        World::Steps(45); // it slides onto the screen
        first.clear();
        for (const Tile* tile : board.GetAllTiles()) first.push_back({tile->BoardPos(), tile->GetPiece()});
        return board;
    }

    void Fire(int x, int y) { At(x, y).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr); }

    // To the step in which the last one is over: before a cascade can take more. Answers how many it took.
    static int Finish() {
        const BoardView& view = Board::Instance()->GetBoardView();
        int steps = 0;
        for (bool hasFired = false; steps < 600; steps++) {
            const bool isFiring = view.FiringNonDiscoPowerups() || view.FiringDiscoPowerups();
            if (hasFired && !isFiring) break;
            hasFired |= isFiring;
            World::Step();
        }
        return steps;
    }

    // x where the first piece is gone, . where it is still somewhere.
    Map Hits() const {
        const Board& board = *Board::Instance();
        Map map(size_t(board.Height()), std::string(size_t(board.Width()), '.'));
        for (const auto& [pos, piece] : first) {
            if (piece == nullptr) map[size_t(board.Height() - 1 - pos.y)][size_t(pos.x)] = 'x';
        }
        return map;
    }
    int CountHits() const {
        return int(std::count_if(first.begin(), first.end(),
                                 [](const auto& item) { return item.second == nullptr; }));
    }

    std::vector<std::pair<Vector2Int, Ref<Piece>>> first;
};

// An obstacle that counts its hits as real ones do and lies over one or more tiles.
class Wall : public Obstacle {
    DESCRIBED(Wall, Obstacle)
public:
    int hits = 0;
    bool blocksMatching = false;

    void OnTileMatched(Object* source, int numHits) override {
        if (!HandleRocketBombHits(source) && DefaultCheckForAllowHit(source)) OnHit(numHits);
    }
    void OnAdjacentTileMatched(Match* match, int numHits) override {
        if (match == nullptr || TryAddMatch(*match)) OnHit(numHits);
    }
    bool BlocksFalling() const override { return true; }
    bool BlocksMatching() const override { return blocksMatching; }
    void OnHit(int numHits) override {
        hits += numHits;
        HitsRemaining -= numHits;
    }
    void OnMatch() override {}

    static Wall& Put(const std::vector<Tile*>& tiles, int hitsRemaining) {
        Wall& wall = *SceneObject::Create("Wall", tiles.front()->Owner().Parent())->AddComponent<Wall>();
        wall.Owner().SetPosition(tiles.front()->Owner().Position());
        wall.HitsRemaining = hitsRemaining;
        for (Tile* tile : tiles) {
            wall.Tiles.push_back(tile);
            tile->AddObstacle(wall);
        }
        return wall;
    }
};

}
