#pragma once
#include "common/Events/EventGoals.h"
#include "common/States/State.h"
#include "engine/Core/Event.h"
#include "match3/Matching/Match.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class AnimatorStateHandler;
}

namespace Match3 {

class Piece;
class PieceMover;
class Tile;
class VariantExplodeAnimationSystem;

// When a held piece tells the live events what became of it.
enum class HoldPieceShowDingDong { DontShow, OnEnter, OnExit };

// One thing that a piece may be doing. Each piece has one of each class, on its own object; Piece fills the
// fields before it enters the state.
class PieceState : public State {
    DESCRIBED(PieceState, State)
public:
    void OnEnter() override {}
    void OnExit() override {}
    void OnStateUpdate() override {}

protected:
    void OnCreated() override;
    PieceMover& Mover() const;
    Vector2 LocalPos() const;

    Ref<Match3::Piece> _piece;
};

// Waits in a spawner. A piece that was placed on the board rests at once.
class SpawningPieceState : public PieceState {
    DESCRIBED(SpawningPieceState, PieceState)
public:
    bool SpawnFromPending = false;
    void OnEnter() override;
    void OnStateUpdate() override;
};

// Falls out of its spawner.
class ServingPieceState : public PieceState {
    DESCRIBED(ServingPieceState, PieceState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;
};

class FallingPieceState : public PieceState {
    DESCRIBED(FallingPieceState, PieceState)
public:
    bool ResetFallSpeed = false;
    void OnEnter() override;
    void OnStateUpdate() override;

protected:
    void OnStarted() override;

private:
    void OnStoppedFalling();
    Ref<AnimatorStateHandler> _animatorStateHandler;
};

// Stands on its tile, and falls once the way down has been open for a moment.
class RestingPieceState : public PieceState {
    DESCRIBED(RestingPieceState, PieceState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;
    bool ShouldFall() const { return NextTile() != nullptr; }

private:
    Tile* NextTile() const;
    float TIME_TO_FALL = 0.5f;
    float _timeUntilFall = 0;
};

// Changes places with its partner. The piece that the player moved is the master: its arrival decides for
// both.
class SwappingPieceState : public PieceState {
    DESCRIBED(SwappingPieceState, PieceState)
public:
    Ref<Tile> DestTile;
    bool IsMasterPiece = false, ForceSwap = false, TriggerMoveComplete = false, UsedMove = false;
    void OnEnter() override;
    void OnExit() override;
    void OnStateUpdate() override;
    void OnExploded(); // a powerup hit it on its way: the partner goes home

private:
    void Lift(int by) const;
    bool AwaitsMaster() const;
    void OnArrived();
    void SendPartnerHome();
    static void Swap(Tile& tile1, Tile& tile2);
    static bool WasMatched(const Tile& tile, const MatchList& matches);
    float _swapSpeed = 5;
    bool _decided = false;
};

// Goes back after a swap that matched nothing.
class ErrorMatchState : public PieceState {
    DESCRIBED(ErrorMatchState, PieceState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;

private:
    float _swapSpeed = 5;
};

// Plays its matched animation and breaks at the end of it; a powerup fires.
class MatchedPieceState : public PieceState {
    DESCRIBED(MatchedPieceState, PieceState)
public:
    Ref<Match3::Piece> MatchedPiece; // the partner of the swap
    void OnEnter() override;

private:
    void OnExploded();
    Ref<AnimatorStateHandler> _animationStateHandler;
};

// Leaves the board. Its tile is free when the animation, or the powerup that hit it, says so.
class ExplodingPieceState : public PieceState {
    DESCRIBED(ExplodingPieceState, PieceState)
public:
    std::shared_ptr<Event<>> DestroyEvent;
    bool DoColorMatchParticles = true, DoColorMatchSfx = false;
    Ref<VariantExplodeAnimationSystem> VariantAnimatorSystem;
    void OnEnter() override;
    void OnExit() override;
    void DestroyPiece();

private:
    void TellEndGame(std::string_view operation);
};

// Gathers with the rest of its match on one tile, where the piece that stands there becomes the powerup.
class FormingPowerupPieceState : public PieceState {
    DESCRIBED(FormingPowerupPieceState, PieceState)
public:
    Ref<Tile> DestTile;
    MatchPtr Match;
    bool FormBurstCombo = false, IsMasterPiece = false;
    void OnEnter() override;
    void OnExit() override;
    void OnStateUpdate() override;
    Vector2 GetRadialExpandPosition(Vector2 startPos, Vector2 centerPos) const;

private:
    void Form();
    void BecomePowerup();

    float _moveTime = 1, _timeRemaining = 0;
    Vector2 _originalPos, _startPos, _destPos;
    std::vector<Ref<Match3::Piece>> _matchedPieces;
    bool _doExpand = false, _doneExpanding = false;
    float _expandTime = 1, _expandTimeRemaining = 0;
    float _expandPaddingX = 0.1f, _expandPaddingY = 0.1f;
    Vector2 _expandPos;
};

// Waits for a powerup or an obstacle that does something with it.
class HoldPieceState : public PieceState {
    DESCRIBED(HoldPieceState, PieceState)
public:
    PieceType NewPieceType = PieceType::NONE;
    Ref<Object> Source;
    bool IsDisco = false, FinishFall = false, NotifyReplacedByPowerupForEvents = false;
    HoldPieceShowDingDong ShowDingDong = HoldPieceShowDingDong::DontShow;
    void OnEnter() override;
    void OnExit() override;
    void OnStateUpdate() override;

private:
    void SetUpVisuals();
    void HideDiscoVisuals();
    void ShowGoalCues();
    std::vector<Ref<SceneObject>> _discoViews; // by type, from BLUE
    bool _hasSetVisuals = false;
    Match3EventGoalTypes _goalType{}, _powerupType{};
};

// Moves to the tile that a reshuffle has dealt it.
class ShufflingPieceState : public PieceState {
    DESCRIBED(ShufflingPieceState, PieceState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;

private:
    float _moveTime = 1, _timeRemaining = 0;
    Vector2 _startPos, _destPos;
};

}
