/*
 * Polls the game mode every frame and touches the text only when the count of moves has changed.
 * Until the level is loaded nothing is shown.
 */
#include "match3/GameMode/MovesRemainingUI.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

void MovesRemainingUI::OnCreated() {
    _instance.Replace(*this);
    _text->Owner().SetActive(false);
}

void MovesRemainingUI::OnFrame() {
    GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->IsLoaded()) return;
    const int moves = mode->GetMovesRemaining();
    if (_animator != nullptr) {
        // With a LowMovesValue of 5, counts from 5 down to 1 are low; 0 is not, as no move is left
        // to warn of.
        const bool isLow = moves > 0 && moves <= mode->GameSettings().LowMovesValue;
        _animator->SetBool("LOW", isLow && mode->HasGoalsRemaining());
    }
    // _shown starts at -1, so the first count differs, even 0, and reveals the text.
    if (std::exchange(_shown, moves) == moves) return;
    _text->Owner().SetActive(true);
    _text->SetText(std::to_string(moves));
    if (_animator != nullptr) _animator->SetTrigger("CHANGED");
}

Vector3 MovesRemainingUI::GetPosition() const {
    return _text->Owner().Position();
}

DESCRIBE(MovesRemainingUI) {
    Field<&Self::_text>();
    Field<&Self::_animator>();
}

}
