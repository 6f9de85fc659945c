/*
 * Keeps the win animation it makes from its template, so that a tap can end it early.
 */
#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

class EndGameAnimation;

// The banner of a won level.
class FanfareEndGameState : public EndGameState {
    DESCRIBED(FanfareEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnMouseClick() override;

private:
    void OnFanfareDone();

    Ref<EndGameAnimation> _endGameAnimationsTemplate, _endGameAnimations;
};

}
