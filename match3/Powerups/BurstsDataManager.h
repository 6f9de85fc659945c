#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class LevelConfigFile;
class Obstacle;
class Piece;

// Which colours disco balls have taken and what helicopters aim at, so that several powerups in the air don't
// do the same.
class BurstsDataManager : public Component {
    DESCRIBED(BurstsDataManager, Component)
public:
    static BurstsDataManager* Instance() { return _instance.Get(); }

    void Init(const LevelConfigFile& config);
    void AddValidDiscoPieceType(PieceType type);
    const std::vector<PieceType>& ValidDiscoPieceTypes() const { return _validDiscoPieceTypes; }
    bool HasHighPriorityHelicopterPiece(PieceType type) const;
    bool HasHighPriorityHelicopterObstacle(ObstacleType type) const;

    void AddHelicopterTarget(const Object& target, Object& helicopter); // a piece or an obstacle
    void RemoveHelicopterTarget(const Object& target, const Object& helicopter);
    void RemoveHelicopterTarget(const Object& target) { _targetedHelicopterObjects.erase(target.Id()); }
    int GetNumHelicoptersTargeting(const Object& target) const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<BurstsDataManager> _instance;
    std::vector<PieceType> _validDiscoPieceTypes;
    std::map<uint64_t, std::vector<Ref<Object>>> _targetedHelicopterObjects;
    std::vector<PieceType> _highestPriorityHelicopterPieces;
    std::vector<ObstacleType> _highestPriorityHelicopterObstacles;
};

}
