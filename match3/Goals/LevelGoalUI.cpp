#include "match3/Goals/LevelGoalUI.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Effect.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Levels/GameModeBase.h"

namespace Match3 {

void LevelGoalUI::OnCreated() {
    _animatorStateHandler->AddListenerExit(int(AnimationState::SQUEEZE), this, &LevelGoalUI::OnSqueezed);
}

void LevelGoalUI::Show(const LevelGoal& goal, bool animateOn) {
    _goal = goal;
    _shown = -1;
    _goalImage->SetSprite(GoalsManager::GetGoalSprite(goal._goalType, goal.ColorPieceType()));
    _animator->SetBool(NameOf(AnimationState::ANIMATE_ON), animateOn);
    ShowNumber();
}

// While another goal may still bring more of it.
bool LevelGoalUI::IsHeldBack() const {
    GameModeBase* mode = GameModeBase::Instance();
    const auto remains = [mode](Match3::GoalType type) {
        return mode != nullptr && mode->HasGoalRemaining(type, PieceType::NONE);
    };
    if (GoalType() == GoalType::HONEY) return remains(GoalType::HONEYPOT);
    if (GoalType() == GoalType::GRASS) return remains(GoalType::BUSH) || remains(GoalType::POTTEDPLANT);
    return false;
}

void LevelGoalUI::ShowNumber() {
    const GoalsManager* goals = GoalsManager::Instance();
    if (goals == nullptr || GoalType() == GoalType::NONE) return;
    const bool isCoins = GoalType() == GoalType::COIN;
    const int counted = goals->GetCurrentVal(GoalType(), _goal.ColorPieceType());
    const int number = isCoins ? counted : std::max(_goal.Threshold() - counted, 0);
    const bool isDone = !isCoins && number == 0 && !IsHeldBack();
    if (std::exchange(_shown, number) != number) _text->SetText(std::to_string(number));
    _text->Owner().SetActive(!isDone);
    _checkmark->SetActive(isDone);
}

void LevelGoalUI::Flourish() {
    _animator->SetBool(NameOf(AnimationState::SQUEEZE), true);
    if (_uiParticleTemplate == nullptr) return;
    if (_particles == nullptr) _particles = Instantiate(*_uiParticleTemplate.Get(), _particleParent);
    _particles->Restart();
}

void LevelGoalUI::OnSqueezed() {
    _animator->SetBool(NameOf(AnimationState::SQUEEZE), false);
}

Vector3 LevelGoalUI::GetImagePos() const {
    return _goalImage->Owner().Position();
}
Vector2 LevelGoalUI::GetScale() const {
    return _goalImage->Owner().GetRect()->Size();
}

DESCRIBE(LevelGoalUI) {
    Field("_text", &Self::_text);
    Field("_goalImage", &Self::_goalImage);
    Field("_checkmark", &Self::_checkmark);
    Field("_animator", &Self::_animator);
    Field("_animatorStateHandler", &Self::_animatorStateHandler);
    Field("_particleParent", &Self::_particleParent);
    Field("_uiParticleTemplate", &Self::_uiParticleTemplate);
}

}
