/*
 * Turns each powerup into a delayed hit on a fixed set of tiles and records what was asked for.
 * The Create overrides choose a name and a test for tiles, and Blast does the rest: it logs the
 * name, collects the tiles and hangs a PlainBlast into the board view. That component waits, hits
 * its tiles and destroys its own object. Tiles are chosen at creation, but the piece on each is
 * looked up when the hit lands, so whatever has fallen there by then is hit.
 */
#pragma once
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/PowerupsFactory.h"

namespace Match3 {

// Hits its tiles after a moment.
class PlainBlast : public Component {
    DESCRIBED(PlainBlast, Component)
public:
    Vector2Int origin;
    std::vector<Ref<Tile>> tiles;
    // It is lowered before it is compared, so seven frames pass idle and the eighth hits.
    int stepsLeft = 8;

protected:
    void OnFrame() override {
        if (--stepsLeft > 0) return;
        // All pieces of one blast share this event, which is raised after the last tile has been
        // dealt with.
        auto done = std::make_shared<Event<>>();
        for (Tile* tile : tiles) {
            if (tile == nullptr) continue;
            // This is asked before the obstacles are hit, so a piece under a blocking obstacle
            // survives even the blast that removes its cover.
            if (!tile->ObstacleBlocksMatching()) {
                if (Piece* piece = tile->GetPiece()) piece->OnExplodedByPowerup(origin, this, done, 1, false);
            }
            tile->MatchObstacles(this, 1);
        }
        (*done)();
        Owner().Destroy();
    }
};

// Powerups without flights and pictures, for tests of the board alone.
class PlainPowerups : public PowerupsFactory {
    DESCRIBED(PlainPowerups, PowerupsFactory)
public:
    int fired = 0;
    std::string calls;

    template <class Test>
    void Blast(const char* name, Vector2Int pos, Test test) {
        fired++;
        calls += std::string(name) + " ";
        SceneObject* object = SceneObject::Create(name);
        PlainBlast* blast = object->AddComponent<PlainBlast>();
        blast->origin = pos;
        for (Tile* tile : Board::Instance()->GetAllTiles()) {
            if (tile->BoardPos() == pos || test(*tile)) blast->tiles.push_back(tile);
        }
        Board::Instance()->GetBoardView().AddChildToFiringNonDiscoPowerups(*object);
    }
    // The area is a square: radius 2 spans five by five tiles, less what lies off the board.
    static bool IsNear(const Tile& tile, Vector2Int pos, int radius) {
        return std::abs(tile.BoardPos().x - pos.x) <= radius && std::abs(tile.BoardPos().y - pos.y) <= radius;
    }

    void CreateVerticalRocket(Vector2Int pos, const Combo&, bool) override {
        Blast("vertical", pos, [pos](const Tile& tile) { return tile.BoardPos().x == pos.x; });
    }
    void CreateHorizontalRocket(Vector2Int pos, const Combo&, bool) override {
        Blast("horizontal", pos, [pos](const Tile& tile) { return tile.BoardPos().y == pos.y; });
    }
    void CreateBomb(Vector2Int pos, bool isBig, bool) override {
        Blast(isBig ? "bigbomb" : "bomb", pos,
              [=](const Tile& tile) { return IsNear(tile, pos, isBig ? 3 : 2); });
    }
    // What it carries is ignored, so a helicopter swapped with a rocket adds a single name to
    // calls.
    void CreateHelicopter(Vector2Int pos, PieceType, bool, int) override {
        Blast("helicopter", pos, [pos](const Tile& tile) { return IsNear(tile, pos, 1); });
    }
    void CreateDisco(Vector2Int pos, PieceType color, PieceType powerup, const std::vector<Tile*>&) override {
        // A ball that comes without a colour takes red, whatever the board holds.
        if (color == PieceType::NONE) color = PieceType::RED;
        Blast(powerup == PieceType::NONE ? "disco" : "discocombo", pos, [=](const Tile& tile) {
            return IsNear(tile, pos, 1) ||
                   (tile.GetPiece() != nullptr && tile.GetPiece()->GetPieceType() == color);
        });
    }
    void CreateDiscoBomb(Vector2Int pos) override {
        Blast("discobomb", pos, [](const Tile&) { return true; });
    }
    void CreateRocketBomb(Tile& powerTile, Piece&) override {
        const Vector2Int pos = powerTile.BoardPos();
        Blast("rocketbomb", pos, [pos](const Tile& tile) {
            return std::abs(tile.BoardPos().x - pos.x) <= 1 || std::abs(tile.BoardPos().y - pos.y) <= 1;
        });
    }

    static PlainPowerups& Add() { return *SceneObject::Create("Powerups")->AddComponent<PlainPowerups>(); }
};

}
