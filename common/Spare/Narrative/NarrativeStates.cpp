/*
 * Drives a NarrativeRunner through a chain of states, each of which calls a runner step or waits,
 * and then names its successor. Steps with orders share a base class that does the counting and
 * the waiting. The stage index stays in the runner, so the states can be entered again for each
 * stage, and the stage-end state decides whether to loop or to exit.
 */
#include "common/Spare/Narrative/NarrativeRunner.h"
#include "common/States/State.h"
#include "common/States/StateMachine.h"
#include "engine/UI/UnderFinger.h"

// Enter, then for each stage: set-up, begin, wait for input, trigger next, end. After the last: exit.

namespace Common {

class NarrativeState : public State {
    DESCRIBED(NarrativeState, State)
public:
    void OnEnter() override {}
    void OnExit() override {}

protected:
    // Looked up afresh on each call and dereferenced, so a state must have both a runner and a
    // state machine among its parents.
    NarrativeRunner& Runner() const { return *GetComponentInParent<NarrativeRunner>(); }
    StateMachine& Machine() const { return *GetComponentInParent<StateMachine>(); }
};

// Goes through the orders 0, 1, 2 ..., each when the one before has come to rest, until one that no part has.
class OrderedNarrativeState : public NarrativeState {
    DESCRIBED(OrderedNarrativeState, NarrativeState)
public:
    void OnEnter() override {
        // The count starts again at 0 on each entry. When no part has order 0, the state is left
        // at once, without waiting for an update.
        if (!Step(_actionOrder = 0)) Leave();
    }
    void OnStateUpdate() override {
        // With parts at 0 and 1, entering plays 0, the first update at rest plays 1, and the next
        // finds nothing at 2 and leaves. The test for rest stands first so that the count does not
        // rise while something still moves.
        if (Runner().CanAdvance() && !Step(++_actionOrder)) Leave();
    }

private:
    virtual bool Step(int order) = 0;
    virtual void Leave() = 0;

    int _actionOrder = 0;
};

class ExitNarrativeState : public OrderedNarrativeState {
    DESCRIBED(ExitNarrativeState, OrderedNarrativeState)
private:
    bool Step(int order) override { return Runner().Exit(order); }
    // No state follows, as CompleteExit destroys the narrative's object.
    void Leave() override { Runner().CompleteExit(); }
};

class StageEndNarrativeState : public NarrativeState {
    DESCRIBED(StageEndNarrativeState, NarrativeState)
public:
    void OnEnter() override { Runner().EndStage(); }
    // Defined after the classes because it names StageSetUpNarrativeState, which is declared
    // further down.
    void OnStateUpdate() override;
};

class TriggerNextNarrativeState : public OrderedNarrativeState {
    DESCRIBED(TriggerNextNarrativeState, OrderedNarrativeState)
private:
    bool Step(int order) override { return Runner().TriggerNext(order); }
    void Leave() override { Machine().SetState<StageEndNarrativeState>(); }
};

class WaitForInputNarrativeState : public NarrativeState {
    DESCRIBED(WaitForInputNarrativeState, NarrativeState)
public:
    void OnStateUpdate() override {
        // Input is read in this state alone, so a press while parts are still animating does not
        // advance the stage.
        if (UnderFinger::WentDownOn(&Runner().Owner())) Machine().SetState<TriggerNextNarrativeState>();
    }
};

class StageBeginNarrativeState : public OrderedNarrativeState {
    DESCRIBED(StageBeginNarrativeState, OrderedNarrativeState)
private:
    bool Step(int order) override { return Runner().BeginStage(order); }
    void Leave() override { Machine().SetState<WaitForInputNarrativeState>(); }
};

class StageSetUpNarrativeState : public OrderedNarrativeState {
    DESCRIBED(StageSetUpNarrativeState, OrderedNarrativeState)
private:
    bool Step(int order) override { return Runner().SetUpStage(order); }
    void Leave() override { Machine().SetState<StageBeginNarrativeState>(); }
};

class EnterNarrativeState : public NarrativeState {
    DESCRIBED(EnterNarrativeState, NarrativeState)
public:
    void OnStateUpdate() override {
        // The state may be updated before Init has run, so it tries again on each update.
        if (!Runner().IsSetup()) return;
        const Ref<StateMachine> machine = &Machine(); // a listener may end the narrative
        Runner().Enter();
        if (machine != nullptr) machine->SetState<StageSetUpNarrativeState>();
    }
};

void StageEndNarrativeState::OnStateUpdate() {
    if (!Runner().CanAdvance()) return;
    // EndStage has already counted the stage up on entry, so IsOver tells here whether another one
    // follows.
    Runner().IsOver() ? Machine().SetState<ExitNarrativeState>()
                      : Machine().SetState<StageSetUpNarrativeState>();
}

DESCRIBE(NarrativeState) {}
DESCRIBE(OrderedNarrativeState) {}
DESCRIBE(EnterNarrativeState) {}
DESCRIBE(StageSetUpNarrativeState) {}
DESCRIBE(StageBeginNarrativeState) {}
DESCRIBE(WaitForInputNarrativeState) {}
DESCRIBE(TriggerNextNarrativeState) {}
DESCRIBE(StageEndNarrativeState) {}
DESCRIBE(ExitNarrativeState) {}

}
