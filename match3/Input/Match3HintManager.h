#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Board/Directions.h"
#include "match3/Matching/Match.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Tile;
struct MatchPattern;

// Shows a player who waits what he could do: every move worth showing, one after another, the best kind
// first. The automatcher lets it go on while nothing else happens; whatever moves or is touched begins the
// wait anew.
class Match3HintManager : public Component {
    DESCRIBED(Match3HintManager, Component)
public:
    enum class HintCategories { NONE, NORMAL, FORMATION, COMBO, STANDALONE_BURST };
    enum class HintState { NONE, INITIAL_WAIT, WAITING, SHOWING };

    struct HintInfo {
        std::vector<Ref<Tile>> Tiles; // of a swap: those that stay, then the two below
        Ref<Tile> MatchingTile;       // whose piece is to move
        Ref<Tile> SwapTile;           // to there
        bool ContainsDisco = false;
        HintCategories HintCategory = HintCategories::NONE;
    };
    using HintList = std::vector<HintInfo>;

    static Match3HintManager* Instance() { return _instance.Get(); }

    void RunHints(); // once a frame
    void Reset();
    static bool IsEverythingAtRest();

    HintState CurrentState() const { return _currentState; }
    const HintInfo* CurrentHint() const { return _currentState == HintState::SHOWING ? &_currHint : nullptr; }
    // Finds the moves of the board as it lies.
    void CalculateHints();
    const HintList& HintsToShow() const { return _hintsToShow; }
    static Directions GetDirections(const HintInfo& info);

protected:
    void OnCreated() override { _instance.Replace(*this); }
    void OnStarted() override { _waitSeconds = _hintDuration; }

private:
    Routine DoCheckForHint();
    Routine ShowHint();
    Routine WaitForNextHint();

    void AddPowerupHints(Tile& tile, std::set<const Tile*>& visited);
    void TryAddHint(const MatchPattern& pattern, Vector2Int pos);
    void TryAddHint(const MatchPattern& pattern, Vector2Int pos, size_t tileIndexToChange);
    void FindValidHints(MatchType matchType, PieceType pieceType, Vector2Int pos,
                        const std::vector<Vector2Int>& usedPositions);
    bool HasLargerFormationMatch(const HintInfo& usedInfo);
    void AddHint(HintCategories category, HintInfo info);
    void RearrangeHints();
    void BuildHintsToShow();

    static inline InstanceSlot<Match3HintManager> _instance;
    float _hintDuration = 5, _waitSeconds = 5; // the first wait, each display, each pause
    std::map<HintCategories, HintList> _hintDict;
    HintState _currentState = HintState::NONE;
    HintList _hintsToShow;
    size_t _currIndex = 0;
    HintInfo _currHint; // shown last
};

}
