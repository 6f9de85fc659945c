/*
 * Small starters that hand a goal type to a FlyToGoalUI. Coin, frog and GoalTypeFlyToGoalUI take
 * off by themselves in OnStarted, while the duck waits for Init, since the caller supplies its
 * sprite and goal.
 */
#include "match3/Collection/GoalFlyers.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "match3/Collection/FlyToGoalUI.h"

namespace Match3 {

void FlyingCoin::OnStarted() {
    // The flight keeps this colour for the count, so a later SetColorSubvariant would change only
    // the picture.
    _flyToUI->Init(GoalType::COIN, true, _colorType);
}

void FlyingCoin::SetColorSubvariant(PieceType color) {
    _colorType = color;
    PieceColorSubvariant::Show(color, _colorSubvariants);
}

void FlyingDuck::Init(const Sprite* sprite, GoalType goalType) {
    _image->SetSprite(sprite);
    _flyToUI->Init(goalType, true, PieceType::NONE);
}

void FlyingFrog::OnStarted() {
    // False keeps the frog's own size on the way.
    _flyToUI->Init(GoalType::FROG, false, PieceType::NONE);
}

void GoalTypeFlyToGoalUI::OnStarted() {
    _flyToUI->Init(_goalType, false, PieceType::NONE);
}

DESCRIBE(FlyingCoin) {
    Field<&Self::_flyToUI>();
    Field<&Self::_colorSubvariants>();
    Field<&Self::_colorType>();
}
DESCRIBE(FlyingDuck) {
    Field<&Self::_flyToUI>();
    Field<&Self::_image>();
}
DESCRIBE(FlyingFrog) {
    Field<&Self::_flyToUI>();
}
DESCRIBE(GoalTypeFlyToGoalUI) {
    Field<&Self::_flyToUI>();
    Field<&Self::_goalType>();
}

}
