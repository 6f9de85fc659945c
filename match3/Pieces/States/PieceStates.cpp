/*
 * Drives a piece step by step from its spawner into the board, down its column, to rest, and
 * through swaps and reshuffles. Each state asks the mover to advance the piece, and when the mover
 * reports arrival it updates the tiles and calls the piece, which goes on to its next state. State
 * objects are used again and again, so OnEnter resets what the last visit left. In a swap the two
 * pieces run the same state, but the tiles change hands only when the master arrives.
 */
#include "match3/Pieces/States/PieceStates.h"

#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/TutorialGameActions.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceMover.h"
#include "match3/Pieces/PieceSpawnerManager.h"
#include "match3/Pieces/PieceVariant.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

namespace {

float Step() {
    return float(Clock::StepSeconds());
}

Vector2 RestPos(const Tile& tile) {
    return Board::Instance()->GetBoardView().GetTileRestPos(tile.BoardPos());
}

}

void PieceState::OnCreated() {
    // Mover() and LocalPos() use this pointer unchecked, so a state that overrides OnCreated must
    // still call this one.
    _piece = GetComponentInParent<Match3::Piece>();
}
PieceMover& PieceState::Mover() const {
    return _piece->GetPieceMover();
}
Vector2 PieceState::LocalPos() const {
    return _piece->Owner().LocalPosition();
}

// ---- into the board

void SpawningPieceState::OnEnter() {
    // Pending pieces stay here until they are served, even if they have a tile.
    if (!SpawnFromPending && _piece->GetTile() != nullptr) _piece->OnReachedRest();
}

void SpawningPieceState::OnStateUpdate() {
    if (!PieceSpawnerManager::Instance()->ShouldServe(*_piece)) return;
    _piece->OnServe();
    // OnServe must have changed the state by now, or this would call the same method again.
    // Running the new state in this same step saves the piece one step of standing still.
    _piece->GetStateMachine().CurrentState()->OnStateUpdate(); // columns refill as fast as they fall
}

void ServingPieceState::OnEnter() {
    Mover().PrepareToFall();
}

void ServingPieceState::OnStateUpdate() {
    if (!Mover().FreeFall()) return;
    Tile* next = FallCalculator::Instance()->GetNextTile(*_piece);
    if (next == nullptr) return; // taken meanwhile: it tries again
    // The old tile is let go before the new one is taken, so that two tiles never hold the same
    // piece. A piece fresh from the spawner may have no tile to free.
    if (Tile* tile = _piece->GetTile()) tile->SetPiece(nullptr);
    PieceSpawnerManager::Instance()->RemoveFromPending(*_piece);
    _piece->SetTile(next, false);
    next->SetPiece(_piece);
    _piece->OnFalling(false);
}

// ---- falling and resting

void FallingPieceState::OnStarted() {
    if (AnimatorStateHandler* handler = _animatorStateHandler) {
        // Registered once for the life of the state, not at each entry: the animator reports the
        // end of the landing after OnStateUpdate has already sent the piece to rest.
        handler->AddListener(int(Piece::AnimationState::STOPPED_FALLING), this,
                             &FallingPieceState::OnStoppedFalling);
    }
}

void FallingPieceState::OnEnter() {
    if (ResetFallSpeed) Mover().PrepareToFall();
}

void FallingPieceState::OnStateUpdate() {
    if (!Mover().Fall(false)) return;
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::STOP_FALLING, true);
    _piece->OnReachedRest();
}

void FallingPieceState::OnStoppedFalling() {
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::STOP_FALLING, false);
}

void RestingPieceState::OnEnter() {
    _timeUntilFall = TIME_TO_FALL;
}

Tile* RestingPieceState::NextTile() const {
    // A locked piece has no way down, whatever lies below it. ShouldFall asks the same question,
    // so both agree.
    return _piece->IsLocked() ? nullptr : FallCalculator::Instance()->GetNextTile(*_piece);
}

void RestingPieceState::OnStateUpdate() {
    if (_piece->IsPowerup()) _piece->EvaluateGlowForAdjacentPowerups();
    Tile* next = NextTile();
    if (next == nullptr) {
        // Any step with the way closed starts the wait over. With 0.5 seconds and steps of 0.25,
        // two open steps in a row make the piece fall; one open, one closed and one open leave it
        // at 0.25.
        _timeUntilFall = TIME_TO_FALL;
        return;
    }
    _timeUntilFall -= Step();
    if (_timeUntilFall > 0) return;
    _piece->MoveToTile(*next, false);
    PieceSpawnerManager::Instance()->RemoveFromPending(*_piece);
    _piece->OnFalling(true);
}

// ---- swapping

void SwappingPieceState::OnEnter() {
    // Until this is set again, OnExit takes the swap as broken off and sends the partner back.
    _decided = false;
    if (IsMasterPiece && !ForceSwap) SoundManager::TryPlay(SoundDictionary::SWAP_ID);
    if (IsMasterPiece) Lift(1);
}

// The piece that the player moves passes over the other.
void SwappingPieceState::Lift(int by) const {
    const PieceVariant* variant = _piece->GetCurrentPieceVariant();
    if (variant == nullptr) return;
    // A relative change needs no saved orders: a sprite at 3 goes to 4 on entry, and the -1 in
    // OnExit brings it back to 3.
    for (SpriteRenderer* renderer : variant->GetComponentsInChildren<SpriteRenderer>(true))
        renderer->SetSortingOrder(renderer->SortingOrder() + by);
}

void SwappingPieceState::OnExit() {
    // Something else took the master away before it arrived: its partner must not wait for it.
    if (IsMasterPiece && !_decided) SendPartnerHome();
    if (IsMasterPiece) Lift(-1);
    GameModeMatch3* mode = GameModeMatch3::Instance();
    // Told on leaving, not on arrival, so a move that failed or was broken off is also closed.
    if (UsedMove && mode != nullptr) mode->OnInProgressMoveComplete();
}

void SwappingPieceState::OnStateUpdate() {
    // Used up in a combo, it waits for the blast. Where something has shielded it, it goes when that is over.
    if (_piece->GetPieceType() == PieceType::NONE && !Board::Instance()->GetBoardView().HasFiringPowerups()) {
        _piece->OnReachedRest();
        return _piece->RemoveFromBoard();
    }
    // The null test has to come first, because AwaitsMaster reads DestTile for a piece that is not
    // the master.
    if (DestTile == nullptr || AwaitsMaster()) return;
    if (Mover().MoveTowards(LocalPos(), RestPos(*DestTile), _swapSpeed * Step())) OnArrived();
}

// Two powerups meet where the second one lies.
bool SwappingPieceState::AwaitsMaster() const {
    // Tiles are not exchanged before the master arrives, so the partner's DestTile still holds the
    // master. If the master is gone, or either of them is no powerup, the partner moves as usual.
    const Piece* master = IsMasterPiece ? nullptr : DestTile->GetPiece();
    return master != nullptr && master->IsPowerup() && _piece->IsPowerup();
}

void SwappingPieceState::SendPartnerHome() {
    // Set before the partner is told, so that OnExit does not send it home a second time.
    _decided = true;
    if (Piece* partner = DestTile != nullptr ? DestTile->GetPiece() : nullptr;
        partner != _piece && partner != nullptr) {
        partner->OnErrorMatch();
    }
}

void SwappingPieceState::OnExploded() {
    SendPartnerHome();
}

void SwappingPieceState::OnArrived() {
    if (!IsMasterPiece) return; // the master's arrival decides for both
    _decided = true;
    Tile& ownTile = *_piece->GetTile();
    Tile& destTile = *DestTile;
    const Piece* partner = destTile.GetPiece();
    // Kept from before the match is handled, as the partner may have been used up or changed by
    // the time OnMoveComplete is told.
    const PieceType partnerType = partner != nullptr ? partner->GetPieceType() : PieceType::NONE;
    // The tiles are exchanged first so that the match calculation sees the new layout. From here
    // destTile holds the master and ownTile its partner.
    Swap(ownTile, destTile);

    const auto settle = [](Tile& tile) {
        Piece* piece = tile.GetPiece();
        // A consumed or held piece already has another state in charge, and sending it to rest
        // would pull it out of that.
        if (piece == nullptr || piece->IsBeingConsumed() || piece->IsInHold()) return;
        piece->AlignWithTile();
        piece->OnReachedRest();
    };
    if (ForceSwap) {
        settle(ownTile);
        settle(destTile);
    } else {
        const std::vector<Tile*> swapped{&destTile, &ownTile};
        // Honey may have set on one of the tiles meanwhile.
        const bool isCovered = ownTile.ObstacleBlocksMatching() || destTile.ObstacleBlocksMatching();
        // A covered tile gives an empty list, so the swap is undone like any other that matched
        // nothing.
        const MatchList matches =
            isCovered ? MatchList() : MatchCalculator::Instance()->CalcMatchesIncluding(swapped);
        if (matches.empty()) {
            // Undone before the pieces are told, because ErrorMatchState moves each one to the
            // tile it belongs to. The return also skips OnMoveComplete, so a failed swap is not
            // reported as a finished move.
            Swap(ownTile, destTile);
            _piece->OnErrorMatch();
            if (Piece* back = destTile.GetPiece()) back->OnErrorMatch();
            return;
        }
        MatchHandler::Instance()->HandleMatches(matches, swapped, false);
        if (!WasMatched(ownTile, matches)) settle(ownTile);
        if (!WasMatched(destTile, matches)) settle(destTile);
    }
    GameModeMatch3* mode = GameModeMatch3::Instance();
    if (TriggerMoveComplete && mode != nullptr)
        mode->OnMoveComplete(destTile.GetPiece(), ownTile.GetPiece(), partnerType);
    TellTutorial(TutorialGameActionKeys::SWAPPED);
}

void SwappingPieceState::Swap(Tile& tile1, Tile& tile2) {
    // Both pieces are read before either tile is written; otherwise the second tile would get its
    // own piece back. Either may be null, and then the empty place simply changes sides.
    Piece *piece1 = tile1.GetPiece(), *piece2 = tile2.GetPiece();
    tile1.SetPiece(piece2);
    tile2.SetPiece(piece1);
    if (piece1 != nullptr) piece1->SetTile(&tile2, false);
    if (piece2 != nullptr) piece2->SetTile(&tile1, false);
}

bool SwappingPieceState::WasMatched(const Tile& tile, const MatchList& matches) {
    // Looks for the tile, not the piece, since handling the match may already have taken the piece
    // away.
    return std::any_of(matches.begin(), matches.end(),
                       [&](const MatchPtr& match) { return match->Contains(&tile); });
}

void ErrorMatchState::OnEnter() {
    SoundManager::TryPlayRestart(SoundDictionary::SWAP_BACK_ID);
}

void ErrorMatchState::OnStateUpdate() {
    // Heads for the piece's own tile, so whoever calls OnErrorMatch must have the tiles back in
    // order first.
    if (Mover().MoveTowards(LocalPos(), RestPos(*_piece->GetTile()), _swapSpeed * Step()))
        _piece->OnReachedRest();
}

// ---- a reshuffle

void ShufflingPieceState::OnEnter() {
    _startPos = LocalPos();
    // The reshuffle must have set the new tile before this state is entered; the piece itself
    // still lies at its old place.
    _destPos = RestPos(*_piece->GetTile());
    _timeRemaining = _moveTime;
}

void ShufflingPieceState::OnStateUpdate() {
    _timeRemaining -= Step();
    // The time is fixed, not the speed, so near and far pieces arrive together. With a move time
    // of 1, a remaining 0.25 means three quarters of the way.
    if (Mover().LerpTowards(_startPos, _destPos, _timeRemaining, _moveTime)) {
        _piece->GetStateMachine().SetState<RestingPieceState>();
    }
}

DESCRIBE(PieceState) {}
DESCRIBE(SpawningPieceState) {}
DESCRIBE(ServingPieceState) {}
DESCRIBE(FallingPieceState) {
    Field<&Self::_animatorStateHandler>();
}
DESCRIBE(RestingPieceState) {
    Field<&Self::TIME_TO_FALL>();
}
// Only the speed is described. DestTile and the flags belong to a single swap, and Piece sets them
// before each entry.
DESCRIBE(SwappingPieceState) {
    Field<&Self::_swapSpeed>();
}
DESCRIBE(ErrorMatchState) {
    Field<&Self::_swapSpeed>();
}
DESCRIBE(ShufflingPieceState) {
    Field<&Self::_moveTime>();
}

}
