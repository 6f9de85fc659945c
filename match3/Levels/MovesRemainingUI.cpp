/*
 * Shows the moves left in the running level, keeping the text hidden until a mode exists and has
 * loaded.
 */
#include "match3/Levels/MovesRemainingUI.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "match3/Levels/GameModeMatch3.h"

namespace Match3 {

void MovesRemainingUI::OnCreated() {
    _instance.Replace(*this);
    _text->Owner().SetActive(false);
}

void MovesRemainingUI::OnFrame() {
    GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->IsLoaded()) return;
    _text->Owner().SetActive(true);
    const int moves = mode->GetMovesRemaining();
    // exchange stores the new count and returns the old one, so the text is set only when the
    // number changes.
    if (std::exchange(_shown, moves) != moves) _text->SetText(std::to_string(moves));
}

Vector3 MovesRemainingUI::GetPosition() const {
    return _text->Owner().Position();
}

DESCRIBE(MovesRemainingUI) {
    Field("_text", &Self::_text);
}

}
