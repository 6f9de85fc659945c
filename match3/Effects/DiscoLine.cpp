/*
 * Flies a line towards a piece frame by frame and gives its trail a lifetime to match. SetUp
 * starts the flight, and does nothing for a tile without a piece.
 */
#include "match3/Effects/DiscoLine.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Trail.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Tile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void DiscoLine::SetUp(const Tile& destTile) {
    _destPiece = destTile.GetPiece();
    if (_destPiece == nullptr) return;
    _destPos = _destPiece->Owner().Position();
    // Twice the straight flight time, plus the linger: 6 units at speed 12 with 0.5 linger give
    // 1.5 seconds.
    const float seconds = _lingerTime + Distance(Vector2(Owner().Position()), _destPos) * 2 / _speed;
    if (_trail != nullptr) _trail->SetSeconds(seconds);
    SoundManager::TryPlay(SoundDictionary::DISCO_LINE_ID);
    StartRoutine(Fly());
}

Routine DiscoLine::Fly() {
    for (;;) {
        const Vector2 pos = Owner().Position(), way = _destPos - pos;
        const float distance = way.Length(), step = _speed * float(Clock::StepSeconds());
        // Tested before the piece is, so a line that has arrived stays when its piece goes.
        if (distance < 1e-5f) co_return;
        if (_destPiece == nullptr) {
            Owner().Destroy();
            co_return;
        }
        // Steps towards the last known place and stores the new one for the next frame.
        const Vector2 dest = std::exchange(_destPos, _destPiece->Owner().Position());
        Owner().SetPosition(step >= distance ? dest : pos + way * (step / distance));
        co_await NextFrame();
    }
}

DESCRIBE(DiscoLine) {
    Field<&Self::_trail>();
    Field<&Self::_speed>();
    Field<&Self::_lingerTime>();
}

}
