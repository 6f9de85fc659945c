#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Math.h"

namespace Match3 {

class Piece;
class Tile;

// The rules of gravity: which tile a piece falls to next, and whether anything can still fall into a place.
// Straight down comes first, then down to the left, then to the right; holes are fallen through. It moves
// nothing.
class FallCalculator : public Component {
    DESCRIBED(FallCalculator, Component)
public:
    static FallCalculator* Instance() { return _instance.Get(); }

    Tile* GetNextTile(const Piece& piece) const;
    Tile* GetNextTile(Vector2Int boardPos, const Piece& piece, bool checkDiagonal) const;
    Tile* GetNextTile(Vector2Int piecePos, Vector2Int dir, const Piece& piece, bool fallThroughEmpty) const;
    // For a block of pieces that fall together.
    Tile* GetNextTileForGroup(Vector2Int piecePos, Vector2Int dir, const Piece& piece, bool fallThroughEmpty,
                              const std::vector<Ref<Piece>>& tetheredPieces) const;
    // Which of two neighbours may slide into a tile.
    bool ShouldServePiece(Vector2Int pieceSource, Vector2Int pieceDest) const;
    static int GetPreferenceForColumn(int column) { return column % 2 != 0 ? -1 : 1; }

    // Whether a piece could still fall into this place from above.
    bool HasFallablePiece(Vector2Int boardPos, bool fallThroughEmpty, bool checkingDiagonal,
                          bool checkForLoadedPieceSpawner) const;
    uint64_t VisitCount() const { return _visits; } // for tests: what the searches have cost so far

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    bool IsValidNextTile(Vector2Int originalPiecePos, Vector2Int piecePos, const Piece& piece,
                         bool fallThroughEmpty) const;
    static bool IsOnMissingTile(const Piece& piece, Vector2Int piecePos);
    bool Search(Vector2Int p, bool fallThroughEmpty, bool checkingDiagonal,
                bool checkForLoadedPieceSpawner) const;
    bool CanBeReached(Vector2Int p, bool fallThroughEmpty, bool checkingDiagonal,
                      bool checkForLoadedPieceSpawner) const;

    static inline InstanceSlot<FallCalculator> _instance;
    bool _canFallDiagonally = true;

    // Answers of the running search by place and flags: without them a board that is closed at the top costs
    // exponentially many visits.
    struct Answer {
        uint32_t search = 0;
        bool found = false;
    };
    mutable std::vector<Answer> _answers;
    mutable uint32_t _search = 0;
    mutable int _depth = 0;
    mutable uint64_t _visits = 0;
};

}
