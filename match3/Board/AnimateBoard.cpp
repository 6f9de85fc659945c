/*
 * Starts the board's entrance through animator parameters and calls the listeners once per
 * showing, until Redo arms them again.
 */
#include "match3/Board/AnimateBoard.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"

namespace Match3 {

void AnimateBoard::InitialShowBoard() {
    _animator->SetBool("INITIAL_SHOW", true);
}
bool AnimateBoard::HasBoardBeenShown() const {
    return _animator->GetBool("INITIAL_SHOW");
}

void AnimateBoard::OnAnimateBoardDone() {
    shown();
    if (_didCallbacks || _callbacks.empty()) return;
    _didCallbacks = true;
    // Runs over a copy, since a callback may add a listener and so reallocate the list.
    for (const auto& callback : std::vector(_callbacks)) callback();
}

void AnimateBoard::Redo() {
    _didCallbacks = false;
    _animator->SetTrigger("REDO_SHOW");
}

DESCRIBE(AnimateBoard) {
    Field<&Self::shown>();
    Field<&Self::_animator>();
    Operation<&Self::OnAnimateBoardDone>();
}

}
