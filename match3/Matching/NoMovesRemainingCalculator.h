#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Piece;
class Tile;
struct MatchPattern;

// Knows whether the player has a move, and deals the pieces anew when he has none.
class NoMovesRemainingCalculator : public Component {
    DESCRIBED(NoMovesRemainingCalculator, Component)
public:
    static NoMovesRemainingCalculator* Instance() { return _instance.Get(); }

    virtual bool HasMovesRemaining() = 0;
    // Special pieces are coins: they are dealt with the others or stay where they are.
    virtual void Shuffle(int maxShuffles, bool allowAutomatches, bool allowSpecialPieces,
                         bool didReplacement) = 0;
    virtual bool NeedsReshuffle() = 0;
    virtual bool IsHopeless() = 0; // no deal brings a move, as long as nothing else changes
    static void TellOfNoMove();

    static bool IsEverythingAtRest();
    // That of a colour piece; NONE for everything else.
    static PieceType GetPieceType(Vector2Int pos);
    static bool TileCannotMatch(Vector2Int pos);
    // Whether a piece may be swapped into that place, which may be empty.
    static bool CanMoveInto(Vector2Int pos);

protected:
    void OnCreated() override { _instance.Replace(*this); }

    struct Dealt {
        std::vector<Tile*> tiles;
        std::vector<Piece*> pieces;
    };
    static Dealt GetDealt(bool allowSpecialPieces); // what a reshuffle may move, as it lies now
    static void Deal(const Dealt& dealt);           // piece by piece onto the tiles
    static void DealByChance(Dealt dealt);
    static void OnValidShuffleFound();
    static void ReplacePieces(bool allowSpecialPieces);

private:
    static inline InstanceSlot<NoMovesRemainingCalculator> _instance;
};

class Match3NoMovesRemainingCalculator : public NoMovesRemainingCalculator {
    DESCRIBED(Match3NoMovesRemainingCalculator, NoMovesRemainingCalculator)
public:
    bool HasMovesRemaining() override;
    void Shuffle(int maxShuffles, bool allowAutomatches, bool allowSpecialPieces,
                 bool didReplacement) override;
    bool NeedsReshuffle() override;
    bool IsHopeless() override { return _hopeless == Layout(); }

private:
    static std::vector<const MatchPattern*> PatternsOfMoves();
    static bool CanMatch(const MatchPattern& pattern, Vector2Int pos);
    static bool CanMatch(const MatchPattern& pattern, Vector2Int pos, size_t tileIndexToChange);
    static bool IsCell(const MatchPattern& pattern, Vector2Int pos, Vector2Int other);
    static bool MakeMove(const Dealt& dealt);
    static bool Paint(const std::vector<Piece*>& pieces);
    static bool HasReadyMatch();
    static std::vector<uint64_t> Layout(); // which pieces lie where, and where they may go

    // A board without a place for any move is left alone until it has changed.
    std::vector<uint64_t> _hopeless;
};

}
