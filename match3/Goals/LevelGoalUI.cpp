/*
 * Shows one goal as a picture with either a number or a checkmark. Show stores the goal and picks
 * its picture; from then on ShowNumber asks GoalsManager for the count every frame, so no count is
 * kept here that could go stale. Flourish raises an animator flag and plays particles, and the
 * listener set up in OnCreated lowers that flag again.
 */
#include "match3/Goals/LevelGoalUI.h"

#include "common/Flourishes/UIParticleFactory.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Goals/GoalsManager.h"

namespace Match3 {

void LevelGoalUI::OnCreated() {
    if (AnimatorStateHandler* handler = GetComponent<AnimatorStateHandler>()) {
        // Flourish only raises the flag. Without this listener it would stay up after the first
        // landing. The lambda holds the animator and not this display.
        handler->AddListenerExit(int(AnimationState::SQUEEZE), [animator = _animator] {
            if (animator != nullptr) animator->SetBool(NameOf(AnimationState::SQUEEZE), false);
        });
    }
}

void LevelGoalUI::Show(const LevelGoal& goal, bool animateOn) {
    _goal = goal;
    const Sprite* picture = GoalsManager::GetGoalSprite(goal._goalType, goal.ColorPieceType());
    _goalImage->SetSprite(picture);
    // A goal without a picture hides the image rather than showing a blank one.
    _goalImage->SetEnabled(picture != nullptr);
    if (_animator != nullptr) _animator->SetBool(NameOf(AnimationState::ANIMATE_ON), animateOn);
    ShowNumber();
}

void LevelGoalUI::ShowNumber() {
    const GoalsManager* goals = GoalsManager::Instance();
    if (goals == nullptr) return; // the level is being left
    const int count = goals->GetCurrentVal(_goal._goalType, _goal.ColorPieceType());
    const bool isCoins = _goal._goalType == GoalType::COIN;
    // Coins count up, all else counts down and stops at zero: with a threshold of 20 and 23
    // collected, max(-3, 0) shows 0.
    const int shown = isCoins ? count : std::max(_goal.Threshold() - count, 0);
    // A coin goal has no end, so it gets no checkmark. A goal that is held back stays at the
    // number 0 until the mode lets it go.
    const bool isDone = !isCoins && shown == 0 && !GameModeBase::IsGoalHeldBack(_goal._goalType);
    _text->SetText(std::to_string(shown));
    _text->Owner().SetActive(!isDone);
    _checkmark->Owner().SetActive(isDone);
}

void LevelGoalUI::Flourish() {
    if (_animator != nullptr) _animator->SetBool(NameOf(AnimationState::SQUEEZE), true);
    if (_particleParent != nullptr && _uiParticleTemplate != nullptr)
        UIParticleFactory::Instance()->CreatePooledAndPlay(*_particleParent, *_uiParticleTemplate, 1, true);
}

void LevelGoalUI::OnDestroyed() {
    if (_particleParent != nullptr) UIParticleFactory::Instance()->RemoveParent(*_particleParent);
}

Vector3 LevelGoalUI::GetImagePos() const {
    return _goalImage->Owner().Position();
}

Vector2 LevelGoalUI::GetScale() const {
    return _goalImage->Owner().GetRect()->Size();
}

DESCRIBE(LevelGoalUI) {
    Field<&Self::_text>();
    Field<&Self::_goalImage>();
    Field<&Self::_checkmark>();
    Field<&Self::_animator>();
    Field<&Self::_particleParent>();
    Field<&Self::_uiParticleTemplate>();
}

}
