#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"
#include "match3/Matching/Match.h"
#include "match3/Pieces/PieceInfo.h"

namespace Common {
class StateMachine;
}
namespace Engine {
class Animator;
class Effect;
}

namespace Match3 {

class PieceHintController;
class PieceMover;
class PieceVariant;
class PowerupFormAnimationController;
class Tile;
enum class HoldPieceShowDingDong;

// The one occupant of a tile: a colour, a powerup or an obstacle piece. All are copies of one template, whose
// variants say how each type looks and takes hits. The piece's own state machine decides what it does; the
// operations below enter its states, and each refuses where the piece can't do so now. PieceFactory makes it,
// its exploding state ends it.
class Piece : public Component {
    DESCRIBED(Piece, Component)
public:
    // Numbers of the animator's states, and the names of its flags.
    enum class AnimationState { NONE, EXPLODED, STOPPED_FALLING, EXPLODING };
    struct AnimatorParams {
        static constexpr std::string_view STOP_FALLING = "StopFalling", MATCHED = "Matched", DISCO = "Disco";
    };

    static PieceType GetRandomRocket();

    // ---- what it is
    const PieceInfo& GetPieceInfo() const { return _pieceInfo; }
    PieceType GetPieceType() const { return _pieceInfo.PieceType; }
    void SetPieceType(PieceType type);
    PieceType GetColorType() const { return _pieceInfo.ColorType; }
    void SetColorType(PieceType color) { _pieceInfo.ColorType = color; }
    void SetPieceInfo(PieceType type, PieceType color, int startState,
                      const std::vector<std::string>& extraDetails);
    void SetPieceInfo(const PieceInfo& info);
    void SetPieceExtraDetails(int startState, const std::vector<std::string>& extraDetails);
    PieceVariant* GetCurrentPieceVariant() const;
    PieceVariant* GetVariantOfType(PieceType type) const;
    bool IsColorPiece() const { return Match3::IsColorPiece(GetPieceType()); }
    bool IsPowerup() const { return Match3::IsPowerup(GetPieceType()); }
    bool IsDiscoType() const { return Match3::IsDiscoType(GetPieceType()); }
    bool IsObstaclePiece() const { return Match3::IsObstaclePiece(GetPieceType()); }
    bool IsIndestructibleObstaclePiece() const;

    // ---- where it is
    const std::vector<Vector2Int>& GetShapeOffsets() const; // the tiles it covers, from its own tile
    int Width() const;
    int Height() const;
    bool FallDiagonally() const;
    std::vector<Tile*> GetAllTiles() const; // none where the board has none
    // Those of a block that begins at this tile. Empty, and the piece is gone, when it does not fit on the
    // board.
    std::vector<Tile*> GetTilesToOccupy(const Tile& startTile);
    Tile* GetTile() const;
    void SetTile(Tile* tile, bool setPosImmediate);
    void AlignWithTile();
    void MoveToTile(Tile& nextTile, bool setPositionImmediate);

    // ---- what it does
    bool IsAtRest() const;
    bool IsFalling() const;
    bool IsShuffling() const;
    bool IsSpawningOrServing() const;
    bool IsInHold() const;
    bool IsInHoldBySource(const Object* source) const;
    bool IsInDiscoHold() const;
    bool IsBeingConsumed() const;
    bool IsBeingMatched() const;
    bool IsFormingPowerup() const;
    bool IsMasterPieceInPowerupForming() const;
    bool IsInteractable() const; // rests, and may be swapped
    bool IsValidPowerupTarget() const { return IsAtRest() || IsFalling(); }
    bool CanBeHit() const;
    bool CanFire() const;  // a powerup that would go off now; each does that once
    bool IsLocked() const; // in a chain: it does not fall
    bool IsDiscoAndCannotFire() const;
    // "Resting", for logs and tests.
    std::string StateName() const;

    // ---- what happens to it
    void OnSwapped(Tile& destTile, bool isMasterPiece, bool forceSwap, bool triggerMoveComplete,
                   bool usedMove);
    void OnErrorMatch();
    void OnReachedRest();
    void OnFalling(bool resetFallSpeed);
    void OnHold(bool finishFall, Object* source, HoldPieceShowDingDong showDingDong);
    void OnDiscoHold(PieceType newPieceType, Object* source);
    void ReleaseFrom(const Object& source); // it plays on, if that still holds it
    void OnServe();
    void OnPendingSpawn();
    void OnShuffled();
    void OnMatched(Piece* matchedPiece, MatchPtr match, bool isAutomatch);
    void OnFormedPowerup(MatchPtr match, Tile& destTile, bool isAutomatch, bool formBurstCombo);
    void OnBroken(bool triggerAdjacentObstacles, PieceType hitType, MatchPtr match, Object* source);
    // The piece hides at once; with a destroy event it keeps its tile until that is raised.
    void OnExplodedByPowerup(Vector2Int sourcePos, Object* source, std::shared_ptr<Event<>> destroyEvent,
                             int numHits, bool doColorMatchSfx);
    void OnAdjacentTileMatched(PieceType pieceType, MatchPtr match);
    void SetPieceFromBonus(PieceType powerupType, Object* source, int indexer);

    void CheckObstacleHits(Tile* tile, bool triggerAdjacentObstacles);
    void CheckObstacleHitTile(Tile* tile);
    void CheckObstacleHitsAdjacent(Tile* tile);
    void Hide();
    void SpawnPowerup();                           // fires it, once
    void NotifyMatched(Tile* spawnTile = nullptr); // once; its own tile where none is given
    void RemoveFromBoard();                        // at once, unseen and uncounted
    void ClearNotifyMatchedFlag() { _notifiedMatched = false; }

    void EvaluateGlowForAdjacentPowerups();
    void ActivatePowerupGlow();
    void DeactivatePowerupGlow();
    void ToggleHintHighlight(bool turnOn);
    void HintShimmy(Directions direction);
    void SetColorMatchParticles(bool show);

    // ---- big ducks: one piece for each tile, led by their master
    void AddTetheredPiece(Piece& piece) { _tetheredPieces.push_back(&piece); }
    const std::vector<Ref<Piece>>& GetTetheredPieces() const { return _tetheredPieces; }
    void ClearTetheredPieces() { _tetheredPieces.clear(); }
    // False when a big duck did not fit; the piece is gone then.
    bool SetupDuckVariant(Piece& masterPiece);
    Piece* MasterPiece() const { return _masterPiece; }

    const MatchPtr& GetMatch() const { return _match; } // that last claimed it
    bool WasAutomatched() const { return _wasAutomatched; }
    float LastPieceTypeChangeTime() const { return _lastPieceTypeChangeTime; }
    PieceMover& GetPieceMover() const;
    Animator& GetAnimator() const;
    StateMachine& GetStateMachine() const;
    PowerupFormAnimationController* GetPowerupFormAnimationController() const;

protected:
    void OnCreated() override;

private:
    void MoveGroupToTile(Tile& nextTile, bool setPositionImmediate);
    bool CanBreak() const;
    PieceType WithVariant(PieceType type) const;
    PieceHintController* Hints() const; // none in levels without hints
    template <class State>
    bool IsIn() const;
    template <class State>
    State& Find() const;
    template <class State>
    void Enter(State& state);

    Ref<Tile> _tile;
    PieceInfo _pieceInfo;
    Ref<SceneObject> _viewParent;
    Ref<StateMachine> _stateMachine;
    Ref<PieceMover> _pieceMover;
    Ref<Animator> _animator;
    Ref<PowerupFormAnimationController> _powerupFormAnimationController;
    float _lastPieceTypeChangeTime = 0;
    MatchPtr _match;
    Ref<Piece> _masterPiece;
    std::vector<Ref<PieceVariant>> _variants;
    Ref<PieceVariant> _currentVariant;
    bool _usePowerupGlowParticles = false;
    Ref<Effect> _powerupGlowSystem;
    Ref<PieceHintController> _hintController;
    std::vector<Ref<Piece>> _tetheredPieces;
    bool _notifiedMatched = false, _spawnedPowerup = false, _wasAutomatched = false;
};

}
