#include "match3/EndGame/States/EndGameState.h"

#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/UI/UnderFinger.h"
#include "match3/Goals/LevelGoalsUI.h"

namespace Match3 {

// On the open world or on the level's panel and buttons; dialogs over them keep their touches.
static bool WasTapped() {
    const LevelGoalsUI* goals = LevelGoalsUI::Instance();
    return UnderFinger::WentDownOn(nullptr) ||
           (goals != nullptr && UnderFinger::WentDownOn(&goals->Owner().Root()));
}

void EndGameState::OnCreated() {
    _endGameManager = GetComponentInParent<EndGameManager>();
    _stateMachine = GetComponentInParent<StateMachine>();
}

void EndGameState::OnStateUpdate() {
    if (WasTapped()) OnMouseClick();
}

bool EndGameState::Skips() const {
    if (!WasTapped()) return false;
    _endGameManager->SkipFanfare();
    return true;
}

DESCRIBE(EndGameState) {}

}
