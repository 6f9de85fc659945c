#include "match3/Powerups/BurstsDataManager.h"

#include "engine/Core/Describe.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Powerups/PowerupsFactory.h"

namespace Match3 {

void BurstsDataManager::Init(const LevelConfigFile& config) {
    _validDiscoPieceTypes.clear();
    _targetedHelicopterObjects.clear();
    _highestPriorityHelicopterPieces.clear();
    _highestPriorityHelicopterObstacles.clear();
    for (const PieceInfoPtr& gem : config.GetAvailableGems()) AddValidDiscoPieceType(gem->PieceType);
    for (const std::string& name : config.HighestPriorityHelicopterTargets) {
        if (const auto piece = ParseEnum<PieceType>(name, true))
            _highestPriorityHelicopterPieces.push_back(*piece);
        if (const auto obstacle = ParseEnum<ObstacleType>(name, true))
            _highestPriorityHelicopterObstacles.push_back(*obstacle);
    }
}

void BurstsDataManager::AddValidDiscoPieceType(PieceType type) {
    const auto& types = _validDiscoPieceTypes;
    if (IsColorPiece(type) && std::find(types.begin(), types.end(), type) == types.end())
        _validDiscoPieceTypes.push_back(type);
}

bool BurstsDataManager::HasHighPriorityHelicopterPiece(PieceType type) const {
    const auto& types = _highestPriorityHelicopterPieces;
    return std::find(types.begin(), types.end(), type) != types.end();
}

bool BurstsDataManager::HasHighPriorityHelicopterObstacle(ObstacleType type) const {
    const auto& types = _highestPriorityHelicopterObstacles;
    return std::find(types.begin(), types.end(), type) != types.end();
}

void BurstsDataManager::AddHelicopterTarget(const Object& target, Object& helicopter) {
    _targetedHelicopterObjects[target.Id()].push_back(&helicopter);
}

void BurstsDataManager::RemoveHelicopterTarget(const Object& target, const Object& helicopter) {
    const auto found = _targetedHelicopterObjects.find(target.Id());
    if (found == _targetedHelicopterObjects.end()) return;
    std::erase(found->second, &helicopter);
    if (found->second.empty()) _targetedHelicopterObjects.erase(found);
}

int BurstsDataManager::GetNumHelicoptersTargeting(const Object& target) const {
    const auto found = _targetedHelicopterObjects.find(target.Id());
    return found != _targetedHelicopterObjects.end() ? int(found->second.size()) : 0;
}

DESCRIBE(BurstsDataManager) {}
DESCRIBE(PowerupsFactory) {}

}
