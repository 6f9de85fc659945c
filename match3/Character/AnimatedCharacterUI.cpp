/*
 * Drives a character's animation from a start state and, in levels with instructions of their own,
 * from the stages of the running tutorial. Initialize picks the instructions for the level, and
 * OnFrame then watches the stage number and asks for a new state when it changes. All changes go
 * through SetNextState, which ignores a state that is already set.
 */
#include "match3/Character/AnimatedCharacterUI.h"

#include "common/TutorialKit/TutorialManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"

namespace Match3 {

const AnimatedCharacterUI::TutorialInstructions* AnimatedCharacterUI::InstructionsFor(int level) const {
    for (const TutorialInstructions& instructions : _allTutorialInstructions) {
        // The first entry for a level wins. The result points into _allTutorialInstructions, so
        // that list must not change while it is in use.
        if (instructions.GameLevel == level) return &instructions;
    }
    return nullptr;
}

void AnimatedCharacterUI::Initialize(int level, bool ignoreTutorials, bool isReset) {
    // Going through NONE first lets the start state trigger again even if the character is in it
    // already.
    if (isReset) SetNextState(AnimationState::NONE);
    // No stage has the index -1, so OnFrame takes stage 0 as a change too.
    _currTutorialStageIndex = -1;
    TutorialManager* tutorials = TutorialManager::Instance();
    _activeInstructions = ignoreTutorials || tutorials == nullptr ? nullptr : InstructionsFor(level);
    if (_activeInstructions == nullptr) return SetNextState(_startState);
    tutorials->TutorialEndAddListener([character = Ref(this)] {
        // Once the tutorial ends, OnFrame does nothing more and the last state stays. The test
        // covers a character that is gone by then.
        if (character != nullptr) character->_activeInstructions = nullptr;
    });
    SetNextState(_activeInstructions->StartState);
}

void AnimatedCharacterUI::SetNextState(AnimationState state) {
    // The new state is stored even without an animator. Triggers in the animator must bear the
    // names of the enum values.
    if (std::exchange(_animationState, state) == state) return;
    if (_animator != nullptr) _animator->SetTrigger(NameOf(state));
}

void AnimatedCharacterUI::OnFrame() {
    TutorialManager* tutorials = TutorialManager::Instance();
    if (_activeInstructions == nullptr || tutorials == nullptr || !tutorials->IsTutorialRunning()) return;
    const int stage = tutorials->GetCurrStageIndex();
    // Acts once per stage, not once per frame. A stage without an entry leaves the animation as it
    // is.
    if (std::exchange(_currTutorialStageIndex, stage) == stage) return;
    for (const InstructionPair& pair : _activeInstructions->Instructions) {
        if (pair.StageIndex == stage) return SetNextState(pair.NextState);
    }
}

DESCRIBE(AnimatedCharacterUI::InstructionPair) {
    Field<&Self::StageIndex>();
    Field<&Self::NextState>();
}
DESCRIBE(AnimatedCharacterUI::TutorialInstructions) {
    Field<&Self::GameLevel>();
    Field<&Self::StartState>();
    Field<&Self::Instructions>();
}
DESCRIBE(AnimatedCharacterUI) {
    Field<&Self::_animator>();
    Field<&Self::_startState>();
    Field<&Self::_allTutorialInstructions>();
}

}
