#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Math.h"
#include "match3/Matching/Match.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// A shape that matches: cells that must hold one colour, counted from an anchor. A powerup that a cascade
// makes forms on the first cell; hints and the search for moves read the first two.
struct MatchPattern {
    RECORD(MatchPattern)
    MatchType _matchType = MatchType::NONE;
    std::vector<Vector2Int> _matchingCells;
};

// Finds the matches on the board. It changes nothing and keeps nothing.
class MatchCalculator : public Component {
    DESCRIBED(MatchCalculator, Component)
public:
    using TileSpan = std::vector<Tile*>;
    static MatchCalculator* Instance() { return _instance.Get(); }

    MatchList CalcMatchesIncluding(const TileSpan& swappedTiles) const;
    // Those that have formed by themselves; on demand without those that could still grow into something
    // better.
    MatchList CalcAutoMatches(bool waitForLargerMatches) const;
    MatchList CalcMatchesPattern(const TileSpan& swappedTiles) const;
    // Whether the pattern could still come about there: what moves counts, and so does what may fall in.
    bool CanMatch(Vector2Int startPos, const MatchPattern& pattern) const;
    bool HasPotentialLargerMatch(const Match& match) const;
    bool AreTilesAboveAtRest(const Match& match) const;
    static std::vector<MatchType> GetHigherPriorityMatches(MatchType matchType);

    std::vector<const MatchPattern*> GetPatterns(MatchType matchType) const;
    const std::vector<MatchPattern>& GetAllPatterns() const { return _patterns; }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    struct Colors;
    void CalcMatches(const Colors& colors, MatchList& matches, MatchType matchType, bool overlap) const;
    static bool IsMatch(PieceType pieceType, const Tile* tile, const TileSpan& swappedTiles,
                        bool ignoreInteractable);

    static inline InstanceSlot<MatchCalculator> _instance;
    std::vector<MatchPattern> _patterns;
};

}
