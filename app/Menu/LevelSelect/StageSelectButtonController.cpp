/*
 * Switches between three groups of objects by difficulty, so that no more than one shows. MEDIUM
 * takes the hard group, DIFFICULT the super hard one, and any other value, BONUS included, the
 * normal one.
 */
#include "app/Menu/LevelSelect/StageSelectButtonController.h"

#include "engine/Core/Describe.h"

namespace Snorb {

void StageSelectButtonController::SetUpLevelDifficulty(LevelDifficulty difficulty) {
    const auto show = [](SceneObject* parent, bool isShown) {
        if (parent != nullptr) parent->SetActive(isShown);
    };
    const bool isHard = difficulty == LevelDifficulty::MEDIUM,
               isSuperHard = difficulty == LevelDifficulty::DIFFICULT;
    show(_normalLevelParent, !isHard && !isSuperHard);
    show(_hardLevelParent, isHard);
    show(_superHardLevelParent, isSuperHard);
}

DESCRIBE(StageSelectButtonController) {
    Field<&Self::_normalLevelParent>();
    Field<&Self::_hardLevelParent>();
    Field<&Self::_superHardLevelParent>();
}

}
