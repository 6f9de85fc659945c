/*
 * Holds the state of the level's character and the tutorial tables that can steer it. The Do
 * shortcuts go through the virtual SetNextState, so an override of that one method receives each
 * request they make, and CurrentState reads the state back. The tables pair a game level with a
 * start state and a list of stage indices, each naming the state to take next.
 */
#pragma once
#include "engine/Scene/Component.h"
#include "match3/Goals/GoalType.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// The character that watches the level. Each reaction is a trigger of its animator and fires once, when the
// state changes. During a tutorial the stages decide.
class AnimatedCharacterUI : public Component {
    DESCRIBED(AnimatedCharacterUI, Component)
public:
    enum class AnimationState { NONE, HIDE, SHOW, IDLE, WIN, LOSE, LOW_MOVES };

    struct InstructionPair {
        RECORD(InstructionPair)
        int StageIndex = 0;
        AnimationState NextState = AnimationState::NONE;
    };
    struct TutorialInstructions {
        RECORD(TutorialInstructions)
        int GameLevel = 0;
        AnimationState StartState = AnimationState::NONE;
        std::vector<InstructionPair> Instructions;
    };

    void Initialize(int level, bool ignoreTutorials, bool isReset);
    virtual void SetNextState(AnimationState state);
    void DoHide() { SetNextState(AnimationState::HIDE); }
    void DoShow() { SetNextState(AnimationState::SHOW); }
    void DoIdle() { SetNextState(AnimationState::IDLE); }
    void DoWin() { SetNextState(AnimationState::WIN); }
    void DoLose() { SetNextState(AnimationState::LOSE); }
    void DoLowMoves() { SetNextState(AnimationState::LOW_MOVES); }
    AnimationState CurrentState() const { return _animationState; }

protected:
    void OnFrame() override;

private:
    const TutorialInstructions* InstructionsFor(int level) const;

    Ref<Animator> _animator;
    AnimationState _startState = AnimationState::IDLE;
    std::vector<TutorialInstructions> _allTutorialInstructions;
    AnimationState _animationState = AnimationState::NONE;
    // Points into _allTutorialInstructions, so growing or replacing that list while this is set
    // would leave it dangling.
    const TutorialInstructions* _activeInstructions = nullptr; // one of the list
    // Starts at -1 because 0 is already a usable stage index.
    int _currTutorialStageIndex = -1;
};

}
