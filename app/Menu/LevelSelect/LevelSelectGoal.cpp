/*
 * Shows a goal as a sprite, chosen from the settings by goal type and piece colour, with its
 * threshold as a plain number beside it.
 */
#include "app/Menu/LevelSelect/LevelSelectGoal.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/Match3GameSettings.h"

namespace Snorb {

void LevelSelectGoal::Init(const LevelGoal& goal, const Match3GameSettings& settings) {
    _image->SetSprite(settings.GetGoalSprite(goal._goalType, goal.ColorPieceType()));
    _text->SetText(std::to_string(goal.Threshold()));
}

DESCRIBE(LevelSelectGoal) {
    Field<&Self::_image>();
    Field<&Self::_text>();
}

}
