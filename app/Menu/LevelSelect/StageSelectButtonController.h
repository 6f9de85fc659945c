#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "match3/Levels/LevelDifficulty.h"

namespace Snorb {

// Announces a hard level on the button that begins it.
class StageSelectButtonController : public Component {
    DESCRIBED(StageSelectButtonController, Component)
public:
    void SetUpLevelDifficulty(LevelDifficulty difficulty);

private:
    Ref<SceneObject> _normalLevelParent, _hardLevelParent, _superHardLevelParent; // each may be missing
};

}
