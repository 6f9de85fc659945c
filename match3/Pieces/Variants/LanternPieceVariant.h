#pragma once
#include "match3/Pieces/Variants/MoveStateChangePieceVariant.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// Takes several hits, but mends itself after a move that has left it alone.
class LanternPieceVariant : public MoveStateChangePieceVariant {
    DESCRIBED(LanternPieceVariant, MoveStateChangePieceVariant)
public:
    // The animator's triggers, and the numbers of their states.
    enum class AnimationState { NONE, HIT, REVERT };

    bool OnMatched(int numHits, Object* source, Match* match) override;
    bool CanBeHit() override { return HitsRemaining > 0; }
    bool HasBeenHit() const override { return HitsRemaining < _numHits; }
    void OnSelected() override { HitsRemaining = _numHits; }

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType swappedPieceType) override;

private:
    void ShowDamage();
    void Repair();

    int _numHits = 2;
    std::vector<Ref<Sprite>> _visualsList; // by the hits taken
    Ref<SceneObject> _onMatchedEffectTemplate;
    Ref<SpriteRenderer> _rend;
    Ref<Animator> _animator;
    bool _changeSpriteThroughAnimation = false;
    bool _isMatching = false; // a hit is being shown
};

}
