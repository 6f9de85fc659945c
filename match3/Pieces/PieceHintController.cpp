/*
 * Passes hint requests to the animator as parameters and resets them when the state handler calls
 * back, so callers need not end a hint themselves. Without an animator the requests do nothing.
 */
#include "match3/Pieces/PieceHintController.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"

namespace Match3 {

void PieceHintController::OnCreated() {
    AnimatorStateHandler* handler = _animatorStateHandler;
    if (handler == nullptr) return;
    // The highlight is reset on leaving its state. Without a handler neither listener exists, and
    // both parameters keep their values.
    handler->AddListenerExit(int(AnimationState::HIGHLIGHT), this, &PieceHintController::OnHighlightComplete);
    handler->AddListener(int(AnimationState::SHIMMY), this, &PieceHintController::OnShimmyComplete);
}

void PieceHintController::ToggleHintHighlight(bool turnOn) {
    if (_animator != nullptr) _animator->SetBool("HIGHLIGHT", turnOn);
}
void PieceHintController::HintShimmy(Directions direction) {
    if (_animator != nullptr) _animator->SetInteger("SHIMMY", int(direction));
}
void PieceHintController::Fidget() {
    // Starting only from Idle keeps a hop from cutting off another animation.
    if (_animator != nullptr && _animator->IsInState("Idle")) _animator->Play("Fidget");
}
void PieceHintController::OnHighlightComplete() {
    _animator->SetBool("HIGHLIGHT", false);
}
void PieceHintController::OnShimmyComplete() {
    _animator->SetInteger("SHIMMY", 0);
}

DESCRIBE(PieceHintController) {
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    FoundOnOwnObject();
}

}
