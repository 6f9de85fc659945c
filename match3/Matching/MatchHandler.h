#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"
#include "match3/Matching/Match.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Piece;

// Turns matches into what happens to the pieces, and is the one place where a powerup is fired.
class MatchHandler : public Component {
    DESCRIBED(MatchHandler, Component)
public:
    using TileSpan = std::vector<Tile*>;
    static MatchHandler* Instance() { return _instance.Get(); }

    virtual void HandleMatches(const MatchList& matches, const TileSpan& swappedTiles, bool automatch) = 0;
    // Fires the powerup on that tile; together with the matched piece, when that is a powerup too.
    virtual void CreatePowerup(Tile* powerTile, Piece* matchedPiece) = 0;

    // Raised before each call handles anything, also for none.
    Event<const MatchList&, const TileSpan&, bool> PreHandleMatches;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<MatchHandler> _instance;
};

// Two powerups; their order does not matter.
struct PowerupPair {
    RECORD(PowerupPair)
    PieceType _firstPowerup = PieceType::NONE, _secondPowerup = PieceType::NONE;

    bool SortAndComparePairs(const PowerupPair& o) const {
        return std::minmax(_firstPowerup, _secondPowerup) == std::minmax(o._firstPowerup, o._secondPowerup);
    }
};

struct ComboPattern {
    RECORD(ComboPattern)
    ComboType _comboType = ComboType::NONE;
    PowerupPair _powerupPair;
};

class Match3MatchHandler : public MatchHandler {
    DESCRIBED(Match3MatchHandler, MatchHandler)
public:
    void HandleMatches(const MatchList& matches, const TileSpan& swappedTiles, bool automatch) override;
    void CreatePowerup(Tile* powerTile, Piece* matchedPiece) override;
    ComboType FindComboType(const PowerupPair& usedPair) const;

private:
    void HandleMatch(const MatchPtr& match, const TileSpan& swappedTiles, bool automatch);
    void HandleBurst(const MatchPtr& match, const TileSpan& swappedTiles, bool automatch);
    static Tile* GetSwappedTileInMatch(const Match& match, const TileSpan& swappedTiles);
    void CreateBasicPowerup(Tile& powerTile, Piece* matchedPiece);
    void CreatePowerupCombo(ComboType comboType, Tile& powerTile, Piece& matchedPiece);

    std::vector<ComboPattern> _comboPatterns;
};

}
