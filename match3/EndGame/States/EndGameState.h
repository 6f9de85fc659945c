#pragma once
#include "common/States/State.h"
#include "match3/EndGame/EndGameManager.h"

namespace Match3 {

// One step of a level's end. It stands below the EndGameManager, whose state machine says when it is its
// turn.
class EndGameState : public State {
    DESCRIBED(EndGameState, State)
public:
    void OnExit() override {}
    // Passes a tap on to OnMouseClick.
    void OnStateUpdate() override;
    virtual void OnMouseClick() {}

protected:
    void OnCreated() override;
    // A tap during the celebration: straight on to its result.
    bool Skips() const;

    Ref<EndGameManager> _endGameManager;
};

}
