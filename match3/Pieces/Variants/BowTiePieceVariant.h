#pragma once
#include "match3/Pieces/Variants/MoveStateChangePieceVariant.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// Opens and closes after each move. Only an open one can be hit, save by consumables and the drill.
class BowTiePieceVariant : public MoveStateChangePieceVariant {
    DESCRIBED(BowTiePieceVariant, MoveStateChangePieceVariant)
public:
    // The animator's triggers. Its number 0 is the closed state, 1 the open one.
    enum class ActiveState { CLOSED, OPEN, MATCHING };

    void SetExtraDetails(int startState, const std::vector<std::string>& extraDetails) override;
    bool CanBeHit() override { return _activeState == ActiveState::OPEN; }
    bool OnMatched(int numHits, Object* source, Match* match) override;

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType swappedPieceType) override;

private:
    void DoTransition(bool swapState);
    void OnClose();
    void OnOpen();
    void Settle(ActiveState state, const char* sound);

    Ref<SpriteRenderer> _rend;
    Ref<Sprite> _openedSprite, _closedSprite;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    Ref<SceneObject> _onMatchedEffectTemplate;
    ActiveState _activeState = ActiveState::CLOSED;
    bool _initialStateSet = true; // the next change comes from the level and makes no sound
};

}
