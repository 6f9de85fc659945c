#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Levels/LevelConfigFile.h"

namespace Match3 {

// Counts obstacle pieces: how many the goals still need, and how many stand on the board. It decides nothing
// about when one is spawned; PieceFactory asks.
class ObstaclePieceGoalTracker : public Component {
    DESCRIBED(ObstaclePieceGoalTracker, Component)
public:
    using PieceList = std::vector<PieceInfoPtr>;
    static ObstaclePieceGoalTracker* Instance() { return _instance.Get(); }

    // Adds what the goals ask for to the list of what may be spawned.
    void Init(PieceList& availableTypes, const LevelConfigFile& config);
    void CalculateForSpawn(PieceList& availableTypes, PieceInfo& pieceInfo, int value);
    void IncrementNumActive(PieceType pieceType, int value);
    // Where in the list the pieces stand that the goals still need.
    std::vector<int> GetGoalIndices(const PieceList& availableTypes) const;
    bool HasReachedPercentageLimit() const { return _totalActive >= _numValidTiles; }
    bool HasReachedSpecificLimit(const PieceInfo* pieceInfo, bool columnSpecified) const;
    int GetObstaclePieceBoardLimit(const PieceInfo& pieceInfo, bool columnSpecified) const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<ObstaclePieceGoalTracker> _instance;
    std::vector<std::pair<PieceInfo, int>> _obstaclePieceGoalCounts; // in the order of the goals
    int _numValidTiles = 0, _totalActive = 0;
    std::map<PieceType, int> _obstaclePieceActiveCounts;
    std::vector<ObstaclePieceBoardLimit> _obstaclePieceBoardLimits;
};

}
