#include "match3/EndGame/States/EndGameState.h"

#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/UI/UnderFinger.h"

namespace Match3 {

void EndGameState::OnCreated() {
    _endGameManager = GetComponentInParent<EndGameManager>();
    _stateMachine = GetComponentInParent<StateMachine>();
}

void EndGameState::OnStateUpdate() {
    if (UnderFinger::WentDownOn(nullptr)) OnMouseClick();
}

bool EndGameState::Skips() const {
    if (!UnderFinger::WentDownOn(nullptr)) return false;
    _endGameManager->SkipFanfare();
    return true;
}

DESCRIBE(EndGameState) {}

}
