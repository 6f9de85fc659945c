/*
 * Moves a piece's picture one clock step at a time, either at a growing fall speed or by a timed
 * blend between two points. PrepareToFall has to come before a fall, because the speed carries
 * over from step to step. A fall out of a spawner heads for the point PieceSpawnerManager gives,
 * while a fall on the board asks FallCalculator for tiles and hands the piece on to them.
 */
#include "match3/Pieces/PieceMover.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Match3 {

namespace {
constexpr float Unlimited = std::numeric_limits<float>::max();
}

void PieceMover::OnCreated() {
    _piece = GetComponentInParent<Piece>();
}

void PieceMover::Accelerate() {
    // Callers accelerate before they take the distance, so a fall from speed 0 already moves in
    // its first step. With the default values and a step of 1/60 s, each step adds 72 / 60 = 1.2,
    // and the cap of 12 is reached after ten.
    _fallSpeed = std::min(_fallSpeed + _acceleration * float(Clock::StepSeconds()), _maxSpeed);
}

bool PieceMover::FreeFall() {
    Accelerate();
    const float step = _fallSpeed * float(Clock::StepSeconds());
    const Vector2 pos = _piece->Owner().LocalPosition();
    const Vector2 dest = PieceSpawnerManager::Instance()->GetServeDest(*_piece);
    MoveTowards(pos, dest, step);
    // pos is still the place before the move, so this asks whether the step covered the whole way.
    return step >= Distance(pos, dest);
}

bool PieceMover::Fall(bool stopOnCurrentTile) {
    Accelerate();
    const float step = _fallSpeed * float(Clock::StepSeconds());
    const float limit = GetDistToPieceCollision();
    if (limit >= step) return MoveToDest(step, stopOnCurrentTile);
    MoveToDest(limit, stopOnCurrentTile);
    return true; // against the piece below
}

bool PieceMover::MoveToDest(float maxMoveDist, bool stopOnCurrentTile) {
    const BoardView& view = Board::Instance()->GetBoardView();
    const Vector2 pos = _piece->Owner().LocalPosition();
    Vector2 rest = view.GetTileRestPos(_piece->GetTile()->BoardPos());
    // One step may pass several rest positions, and the piece takes the next tile at each.
    // Distances count from the unchanged pos: with 1.2 to go and a rest position 0.3 below, the
    // next one lies 1.3 below and ends the loop.
    while (!stopOnCurrentTile && maxMoveDist >= Distance(pos, rest)) {
        Tile* next = FallCalculator::Instance()->GetNextTile(*_piece);
        if (next == nullptr) break;
        _piece->MoveToTile(*next, false);
        rest = view.GetTileRestPos(next->BoardPos());
    }
    return MoveTowards(pos, rest, _fallSpeed * float(Clock::StepSeconds()));
}

bool PieceMover::MoveTowards(Vector2 startPos, Vector2 destPos, float amount) {
    Vector2 pos = startPos;
    if (amount != 0) {
        const float distance = Distance(startPos, destPos);
        if (amount > distance) {
            pos = destPos;
        } else if (distance > 1e-5f) {
            // The check above keeps this from dividing by zero. From (0, 0) to (0, 2) with amount
            // 0.5 the share is 0.25, which gives (0, 0.5).
            pos = startPos + (destPos - startPos) * (amount / distance);
        }
    }
    _piece->Owner().SetLocalPosition(pos);
    return Distance(pos, destPos) < 1e-5f;
}

bool PieceMover::LerpTowards(Vector2 startPos, Vector2 destPos, float timeRemaining, float totalTime) {
    // The time counts down: 0.25 left of 1 puts the piece at 0.75 of the way. At zero or below it
    // takes destPos exactly and totalTime is not used.
    const bool isDone = timeRemaining <= 0;
    _piece->Owner().SetLocalPosition(isDone ? destPos
                                            : Lerp(startPos, destPos, 1 - timeRemaining / totalTime));
    return isDone;
}

// A won level may let pieces land on one another while they wait for larger matches.
float PieceMover::GetDistToPieceCollision() const {
    GameModeBase* mode = GameModeBase::Instance();
    if (mode == nullptr || !mode->GameSettings().WaitForMatchesInPostGame || !mode->DidPlayerWin())
        return Unlimited;
    const Tile* next = FallCalculator::Instance()->GetNextTile(*_piece);
    if (next == nullptr || next->GetPiece() == nullptr) return Unlimited;
    // The 1 is the height of a tile, so a piece at y 5.5 over a tile at y 4 has 0.5 left.
    return std::abs(_piece->Owner().Position().y - next->Owner().Position().y) - 1;
}

DESCRIBE(PieceMover) {
    Field<&Self::_startSpeed>();
    Field<&Self::_maxSpeed>();
    Field<&Self::_acceleration>();
}

}
