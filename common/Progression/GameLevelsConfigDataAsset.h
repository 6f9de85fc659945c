#pragma once
#include "common/Singletons/SingletonDataAsset.h"

namespace Common {

// Which levels there are: content/tables/GameLevelsConfigDataAsset.json.
class GameLevelsConfigDataAsset : public SingletonDataAsset<GameLevelsConfigDataAsset> {
    DESCRIBED(GameLevelsConfigDataAsset, SingletonDataAsset<GameLevelsConfigDataAsset>)
public:
    int MaxLevel() const { return _maxLevel; }
    int DebugMaxLevel() const { return _debugMaxLevel; } // the highest that the debug tools offer
    const std::vector<int>& ExcludedLevelIndices() const { return _excludedLevelIndices; }

    // Any level but the excluded ones, each as likely as another. Were all excluded, any level at all.
    int DrawRandomLevel() const;

private:
    int _maxLevel = 1;
    int _debugMaxLevel = 1;
    std::vector<int> _excludedLevelIndices;
};

}
