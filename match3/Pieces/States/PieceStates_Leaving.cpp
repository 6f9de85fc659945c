// The states in which a piece leaves the board or becomes something else.
#include "match3/Pieces/States/PieceStates.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/GameMode/TutorialGameActions.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceMover.h"
#include "match3/Pieces/PieceVariant.h"
#include "match3/Pieces/PowerupFormAnimationController.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- matched

void MatchedPieceState::OnEnter() {
    if (_piece->IsPowerup()) { // what it fires will break it
        // The partner is passed along so that a swap of two powerups can be fired as a
        // combination. No animation listener is needed on this path.
        MatchHandler::Instance()->CreatePowerup(_piece->GetTile(), MatchedPiece);
        return;
    }
    // Anew at each entry, and never twice: a hit that the piece has absorbed must not count again.
    const int exploded = int(Piece::AnimationState::EXPLODED);
    _animationStateHandler->RemoveListener(exploded, this, &MatchedPieceState::OnExploded);
    _animationStateHandler->AddListener(exploded, this, &MatchedPieceState::OnExploded);
    // A match may come right after landing, before the animator has reported STOPPED_FALLING, and
    // the bool would then still be set.
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::STOP_FALLING, false);
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::MATCHED, true);
}

void MatchedPieceState::OnExploded() {
    // Runs when the animator reaches EXPLODED, so the piece stays on its tile for as long as the
    // matched animation needs.
    _piece->OnBroken(true, PieceType::NONE, nullptr, nullptr);
    TellTutorial(TutorialGameActionKeys::MATCHED);
}

// ---- exploding

void ExplodingPieceState::OnEnter() {
    Piece& piece = *_piece;
    const PieceType type = piece.GetPieceType();
    piece.NotifyMatched();
    if (piece.IsColorPiece()) {
        if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance()) {
            effects->CreateNormalMatchEffect(piece.Owner().Position(), type, DoColorMatchParticles);
        }
        if (DoColorMatchSfx) SoundManager::TryPlay(SoundDictionary::NORMAL_MATCH_ID);
    }
    // Powerups are reported to the end game at two moments: rockets and bombs here, as they go
    // off, helicopters and the disco types in DestroyPiece, as they leave. A type put in both
    // places would be reported twice.
    if (type == PieceType::ROCKET_VERTICAL || type == PieceType::ROCKET_HORIZONTAL ||
        type == PieceType::BOMB) {
        TellEndGame("OnEnter");
    }
    piece.Hide();

    VariantExplodeAnimationSystem* animation = VariantAnimatorSystem;
    // Three things can end this state, in this order of rank: the event of whatever hit the piece,
    // then the piece's own animation, then nothing at all, which removes it at once. With an event
    // the animation is only for show and does not free the tile.
    if (DestroyEvent != nullptr) {
        DestroyEvent->Add(this, &ExplodingPieceState::DestroyPiece);
        if (animation != nullptr) animation->StartAnimator();
    } else if (animation != nullptr) {
        // The listener goes in before the animator starts, so an early report is not missed. It
        // holds a Ref and tests it, since the state may be gone when the animation reports.
        animation->AddListenerToExplode([state = Ref<ExplodingPieceState>(this)] {
            if (state != nullptr) state->DestroyPiece();
        });
        animation->StartAnimator();
    } else {
        DestroyPiece();
    }
}

void ExplodingPieceState::OnExit() {
    // The event is shared and may outlive this visit. Without this, it could destroy the piece
    // while it is in some other state.
    if (DestroyEvent != nullptr) DestroyEvent->Remove(this, &ExplodingPieceState::DestroyPiece);
}

void ExplodingPieceState::DestroyPiece() {
    Piece* piece = _piece;
    // The piece may have left the board by another way before the event or the animation reports;
    // then there is nothing left to remove.
    if (piece == nullptr || piece->GetTile() == nullptr) return;
    // Must come before RemoveFromBoard, because TellEndGame reads the piece's tile.
    if (piece->GetPieceType() == PieceType::HELICOPTER || piece->IsDiscoType()) TellEndGame("DestroyPiece");
    piece->RemoveFromBoard();
}

// The end game pays for powerups. Whatever goes wrong there must not keep the piece on the board.
void ExplodingPieceState::TellEndGame(std::string_view operation) {
    EndGameManager* endGame = EndGameManager::Instance();
    if (endGame == nullptr) return;
    try {
        endGame->OnTileExploded(*_piece->GetTile());
    } catch (const std::exception&) {
        const std::string report = Format("[ExplodingPieceState] Missing EndGameManager from {0}() for {1}",
                                          operation, NameOf(_piece->GetPieceType()));
        const int reloads =
            GameModeMatch3::Instance() != nullptr ? GameModeMatch3::Instance()->ReloadCount() : -1;
        AnalyticsManager::Instance()->SendCrashReport(report, reloads);
        Log::Error(report + ", reloadCount: " + std::to_string(reloads));
    }
}

// ---- forming a powerup

void FormingPowerupPieceState::OnEnter() {
    const BoardView& view = Board::Instance()->GetBoardView();
    _timeRemaining = _moveTime;
    _expandTimeRemaining = _expandTime;
    // Starts from the rest position of the tile, not from where the piece happens to be, so a
    // match gathers from an even layout.
    _startPos = _originalPos = view.GetTileRestPos(_piece->GetTile()->BoardPos());
    _destPos = view.GetTileRestPos(DestTile->BoardPos());
    IsMasterPiece = _piece->GetTile() == DestTile;
    _matchedPieces.clear();
    if (IsMasterPiece) {
        // Only the master collects the others, and it keeps the pieces themselves, because the
        // tiles may hold something else by the time it forms.
        for (const Tile* tile : Match->Tiles) {
            if (tile == DestTile || tile == nullptr) continue;
            if (Piece* piece = tile->GetPiece()) _matchedPieces.push_back(piece);
        }
    }
    _piece->NotifyMatched(DestTile);
    _doneExpanding = !_doExpand;
    if (_doExpand) _expandPos = GetRadialExpandPosition(_startPos, _destPos);
    // Moved under another parent while it gathers. Form puts the master back among the pieces once
    // it has become the powerup.
    Board::Instance()->GetBoardView().AddChildToFormingPowerups(_piece->Owner());
}

Vector2 FormingPowerupPieceState::GetRadialExpandPosition(Vector2 startPos, Vector2 centerPos) const {
    const Vector2 away = startPos - centerPos;
    // The piece in the centre has no direction to move in, so it stays where it is.
    if (away.Length() < 1e-5f) return centerPos;
    // The push grows with the distance. With a centre of (2, 2) and a padding of 0.1, a piece at
    // (3, 2) goes out to (3.1, 2) and one at (4, 2) to (4.2, 2).
    return centerPos + away * Vector2(1 + _expandPaddingX, 1 + _expandPaddingY);
}

void FormingPowerupPieceState::OnStateUpdate() {
    const float step = float(Clock::StepSeconds());
    if (!_doneExpanding) {
        _expandTimeRemaining -= step;
        if (!Mover().LerpTowards(_startPos, _expandPos, _expandTimeRemaining, _expandTime)) return;
        // The way in begins where the way out ended. There is no return here, so the step that
        // ends the expansion already counts towards the gathering; with both times at 1, the whole
        // takes about 2 seconds.
        _startPos = LocalPos();
        _doneExpanding = true;
    }
    _timeRemaining -= step;
    // IsMasterPiece is tested last on purpose: the call before it does the moving, and each piece
    // of the match needs that. The others arrive and wait there until the master's Form deals with
    // them.
    if (Mover().LerpTowards(_startPos, _destPos, _timeRemaining, _moveTime) && IsMasterPiece) Form();
}

void FormingPowerupPieceState::Form() {
    // The list is emptied before the loop, so whatever the calls below set off finds no piece to
    // handle twice.
    for (Piece* piece : std::exchange(_matchedPieces, {})) {
        // Another match may have claimed it, or it is gone.
        if (piece == nullptr || !piece->IsFormingPowerup() || piece->GetMatch() != Match) continue;
        if (FormBurstCombo) {
            piece->Owner().SetLocalPosition(_originalPos);
            // In a burst combo the pieces are still needed, so they are held with the new powerup
            // as their source instead of leaving the board.
            piece->OnHold(false, _piece, HoldPieceShowDingDong::DontShow);
            continue;
        }
        piece->RemoveFromBoard();
    }
    Board::Instance()->GetBoardView().AddChildToPiecesParent(_piece->Owner());
    // NotifyMatched was called on entry for the old piece. The powerup that takes its place has to
    // be able to report a match of its own.
    _piece->ClearNotifyMatchedFlag();
    BecomePowerup();
    if (PowerupFormAnimationController* forming = _piece->GetPowerupFormAnimationController())
        forming->AnimatePowerupForm();
    // With an open way down it falls at once, without the wait that RestingPieceState would count
    // first.
    if (FallCalculator::Instance()->GetNextTile(*_piece) != nullptr) {
        _piece->OnFalling(true);
    } else {
        _piece->OnReachedRest();
    }
    TellTutorial(TutorialGameActionKeys::POWERUP_FORMED);
}

void FormingPowerupPieceState::BecomePowerup() {
    // Read before the type is overwritten: a blue piece that becomes a DISCO still hands blue to
    // SetPieceInfo. The other powerups drop the colour.
    const PieceType color = _piece->GetPieceType();
    switch (Match->MyMatchType) {
    case MatchType::ROCKET_VERTICAL:
    case MatchType::ROCKET_HORIZONTAL:
        SoundManager::TryPlay(SoundDictionary::ROCKET_BURST_FORMED);
        _piece->SetPieceType(Match->MyMatchType == MatchType::ROCKET_VERTICAL ? PieceType::ROCKET_VERTICAL
                                                                              : PieceType::ROCKET_HORIZONTAL);
        break;
    case MatchType::HELICOPTER:
        SoundManager::TryPlay(SoundDictionary::HELICOPTER_BURST_FORMED);
        _piece->SetPieceType(PieceType::HELICOPTER);
        break;
    case MatchType::BOMB:
        SoundManager::TryPlay(SoundDictionary::BOMB_BURST_FORMED);
        _piece->SetPieceType(PieceType::BOMB);
        break;
    case MatchType::DISCO:
    case MatchType::SUPER_DISCO: // it remembers its colour
        SoundManager::TryPlay(SoundDictionary::DISCO_BURST_FORMED);
        _piece->SetPieceInfo(
            Match->MyMatchType == MatchType::DISCO ? PieceType::DISCO : PieceType::SUPER_DISCO, color, 0, {});
        break;
    // Any other match type leaves the piece as it was.
    default:
        break;
    }
}

void FormingPowerupPieceState::OnExit() {
    if (IsMasterPiece) {
        // Form leaves this state only after BecomePowerup, so the type read here is the new
        // powerup's, not the colour it was made from.
        if (const Piece* formed = DestTile != nullptr ? DestTile->GetPiece() : nullptr) {
            const PieceType type = formed->GetPieceType();
            PieceCollectionManager::Instance()->NotifyPowerupFormed(type, 1);
            PieceCollectionManager::ShowDingDong(PieceCollectionManager::GetEventGoalType_Powerup(type), 1,
                                                 formed->Owner().Position());
            InGameStats::Count(StatDescriptions::GetPowerupCreatedStat(type), 1);
        }
    }
    _doneExpanding = false;
    _piece->DeactivatePowerupGlow();
    if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance()) {
        // Outside the master test, so any piece that leaves this state makes the effect. Nothing
        // was lifted here, so no layer is overridden.
        effects->CreatePowerupFormedEffect(_piece->Owner(), MatchEffectsFactory::NoOverride);
    }
}

// ---- held

void HoldPieceState::OnEnter() {
    PieceCollectionManager& hub = *PieceCollectionManager::Instance();
    const PieceType before = _piece->GetPieceType();
    _hasSetVisuals = false;
    // Both goal types are kept now, because the type may change further down and ShowGoalCues may
    // not run before OnExit.
    _goalType = hub.GetEventGoalType_Goal(before);
    _powerupType = hub.GetEventGoalType_Powerup(NewPieceType);
    if (NotifyReplacedByPowerupForEvents) {
        hub.NotifyPieceReplacedByPowerupEvent(_goalType, 1, _powerupType, 1);
        InGameStats::Count(StatDescriptions::GetPowerupCreatedStat(NewPieceType), 1);
    }
    if (ShowDingDong == HoldPieceShowDingDong::OnEnter) ShowGoalCues();
    // Without the disco the new type is used for events and cues only; the piece keeps its own
    // type here.
    if (!IsDisco) return;
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::DISCO, true);
    // A colour as the new type only lights a view later on. A powerup replaces the piece at once,
    // and the old type is reported and counted as matched first.
    if (!IsPowerup(NewPieceType)) return;
    if (Tile* tile = _piece->GetTile()) hub.NotifyPieceReplacedByPowerup(before, *tile);
    InGameStats::Count(StatDescriptions::GetPieceMatchedStat(before), 1);
    _piece->SetPieceType(NewPieceType);
}

void HoldPieceState::ShowGoalCues() {
    PieceCollectionManager::ShowDingDong(_goalType, 1, _piece->Owner().Position());
    PieceCollectionManager::ShowDingDong(_powerupType, 1, _piece->Owner().Position());
}

void HoldPieceState::OnStateUpdate() {
    // Fall(true) moves the piece, so the order counts. The tests before it decide whether it may
    // fall; those after it only guard the visuals, so pieces without a disco fall too, and falling
    // goes on after the visuals are set.
    if (!FinishFall || _piece->GetTile() == nullptr || !Mover().Fall(true) || !IsDisco || _hasSetVisuals)
        return;
    _hasSetVisuals = true;
    if (NewPieceType != PieceType::NONE) SetUpVisuals();
}

void HoldPieceState::SetUpVisuals() {
    // The list starts at the type with value 1, so that type uses entry 0. A type past the end of
    // the list, such as value 8 with six views, shows nothing.
    const size_t index = size_t(NewPieceType) - 1;
    if (index < _discoViews.size() && _discoViews[index] != nullptr) _discoViews[index]->SetActive(true);
}

void HoldPieceState::HideDiscoVisuals() {
    _piece->GetAnimator().SetBool(Piece::AnimatorParams::DISCO, false);
    // Switches off the whole list instead of looking up the one that was shown, so it does not
    // depend on NewPieceType still being the same.
    for (SceneObject* view : _discoViews) {
        if (view != nullptr) view->SetActive(false);
    }
}

void HoldPieceState::OnExit() {
    HideDiscoVisuals();
    if (ShowDingDong == HoldPieceShowDingDong::OnExit) ShowGoalCues();
}

DESCRIBE(MatchedPieceState) {
    Field<&Self::_animationStateHandler>();
}
DESCRIBE(ExplodingPieceState) {
    Field<&Self::DoColorMatchParticles>();
}
DESCRIBE(FormingPowerupPieceState) {
    Field<&Self::_moveTime>();
    Field<&Self::_doExpand>();
    Field<&Self::_expandTime>();
    Field<&Self::_expandPaddingX>();
    Field<&Self::_expandPaddingY>();
}
DESCRIBE(HoldPieceState) {
    // The order of this list matters: SetUpVisuals finds a view by the number of its type, so a
    // view out of place would show the wrong colour.
    Field<&Self::_discoViews>();
}

}
