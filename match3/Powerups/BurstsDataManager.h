#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Helicopter;
class LevelConfigFile;
class Obstacle;
class Piece;
class Tile;

// Which colours disco balls have taken and what helicopters aim at, so that several powerups in the air don't
// do the same. It only remembers what it is told.
class BurstsDataManager : public Component {
    DESCRIBED(BurstsDataManager, Component)
public:
    static BurstsDataManager* Instance() { return _instance.Get(); }

    void Init(const LevelConfigFile& config);

    // ---- disco balls
    void AddValidDiscoPieceType(PieceType type); // colours only
    // Among those that no disco ball has taken. NONE when all are taken.
    PieceType GetMostNumerousPieceColor() const;
    void AddTargetedDiscoColor(PieceType color) { _targetedDiscoColors.insert(color); }
    void RemoveTargetedDiscoColor(PieceType color) { _targetedDiscoColors.erase(color); }
    // False for a disco ball that takes a colour; true for every other move.
    static bool IsDiscoCombo(const Piece& movedPiece, PieceType swappedPieceType);

    // ---- helicopters: tiles are counted, pieces and obstacles remember who aims at them
    void AddHelicopterTarget(const Tile* tile, PieceType color);
    void RemoveHelicopterTarget(const Tile* tile, PieceType color);
    int GetNumHelicoptersTargeting(const Tile& tile) const;
    bool ContainsHelicopterTarget(const Tile& tile) const { return GetNumHelicoptersTargeting(tile) > 0; }

    void AddHelicopterTarget(const Piece& piece, const Helicopter& helicopter);
    void RemoveHelicopterTarget(const Piece& piece, const Helicopter* helicopter = nullptr); // none: all
    int GetNumHelicoptersTargeting(const Piece& piece) const;
    bool ContainsHelicopterTarget(const Piece& piece) const { return GetNumHelicoptersTargeting(piece) > 0; }
    bool IsHelicopterTargeting(const Piece& piece, const Helicopter& helicopter) const;

    void AddHelicopterTarget(const Obstacle& obstacle, const Helicopter& helicopter);
    void RemoveHelicopterTarget(const Obstacle& obstacle, const Helicopter* helicopter = nullptr);
    int GetNumHelicoptersTargeting(const Obstacle& obstacle) const;
    bool ContainsHelicopterTarget(const Obstacle& obstacle) const {
        return GetNumHelicoptersTargeting(obstacle) > 0;
    }
    bool IsHelicopterTargeting(const Obstacle& obstacle, const Helicopter& helicopter) const;

    // A colour that obstacles collect counts no more helicopters than pieces that they want, but always the first.
    void AddHelicopterColorTarget(PieceType color);
    void RemoveHelicopterColorTarget(PieceType color);
    int GetNumHelicoptersTargetingColor(PieceType color) const;

    // Named by the level.
    bool HasHighPriorityHelicopterPiece(PieceType type) const { return _priorityPieces.contains(type); }
    bool HasHighPriorityHelicopterObstacle(ObstacleType type) const {
        return _priorityObstacles.contains(type);
    }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    using Aims = std::map<uint64_t, std::vector<uint64_t>>; // who aims at what, by id
    static bool RemoveAim(Aims& aims, uint64_t target, const Helicopter* helicopter);
    static int CountAims(const Aims& aims, uint64_t target);
    static bool HasAim(const Aims& aims, uint64_t target, const Helicopter& helicopter);

    static inline InstanceSlot<BurstsDataManager> _instance;
    std::vector<PieceType> _validDiscoPieceTypes; // in the order in which they came
    std::set<PieceType> _targetedDiscoColors;
    std::map<uint64_t, int> _targetedHelicopterTiles; // by id
    std::map<PieceType, int> _targetedHelicopterColors;
    Aims _targetedHelicopterPieces, _targetedHelicopterObstacles;
    std::set<PieceType> _priorityPieces;
    std::set<ObstacleType> _priorityObstacles;
};

}
