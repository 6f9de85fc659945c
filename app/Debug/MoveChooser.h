#pragma once
#include "common/Namespaces.h"
#include "match3/Goals/GoalType.h"

#include <vector>

namespace Engine {
class RandomSource;
}

namespace Match3 {
class Match;
class Obstacle;
class Piece;
class Tile;
}

namespace Snorb {

// A swap, or, without a second tile, a tap on a powerup.
struct BoardMove {
    Tile* from = nullptr;
    Tile* to = nullptr;
    float value = 0;
};

bool IsPlayersTurn();                 // the board rests, nothing flies, and a move is taken
void PlayMove(const BoardMove& move); // makes it with a finger, in the next steps

// Finds the move that a decent player would make on the board as it lies: one that brings the goals nearer,
// or makes something that will. It sees no further than one move, overlooks some, and changes nothing.
class MoveChooser {
public:
    // Without a tile where there is no move.
    static BoardMove Choose(RandomSource& chance);

private:
    explicit MoveChooser(RandomSource& chance);

    BoardMove Best();
    void Consider(Tile* from, Tile* to, float value);
    void ConsiderTile(Tile& tile);
    void ConsiderSwap(Tile& from, Tile& to);

    float ValueOfSwap(Tile& from, Tile& to);
    float ValueOfMatch(const Match& match) const;
    float ValueOfCombo(const Piece& first, const Piece& second, const Tile& place) const;
    float ValueOfFiring(PieceType powerup, const Tile& place) const;
    float ValueOfColor(PieceType color) const; // all pieces of it
    float ValueOfRings(const Tile& place, int radius) const;
    float ValueOfLine(const Tile& place, bool isRow, int halfWidth) const;
    // Of one hit: what is on the tile, and what it does to the neighbours.
    float ValueOfHit(const Tile& tile) const;
    float ValueOfNeighbours(const Tile& tile, PieceType color) const;
    float ValueOfObstacle(const Obstacle& obstacle) const;
    float ValueOfPiece(const Piece& piece) const;
    float ValueOfRoom(const Tile& tile) const; // for what is to come down there
    bool ShouldSink(const Piece* piece) const;
    bool IsCollected(PieceType type) const; // by a curtain, a drill or a map
    float BestTarget() const;               // that a helicopter may find
    bool Wants(GoalType goal, PieceType color) const;
    bool IsJelly(const Tile& tile) const;

    RandomSource& _chance;
    bool _wantsJelly = false;
    BoardMove _best, _bestOverlooked;
};

}
