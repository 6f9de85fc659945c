#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class Piece;

// One mole in its hole.
class MolePiece : public Component {
    DESCRIBED(MolePiece, Component)
public:
    // The animator's triggers; it is out of sight in the state with the number of HIDE.
    enum class AnimationStates { NONE, SHOW, HIDE };

    void AddOnHideListener(std::function<void()> action);
    void Show();
    void Hit();

private:
    Ref<Animator> _animator;
    Ref<SceneObject> _onMatchedEffectTemplate;
};

// Each hit sends a mole down, and that counts. After a move that did not hit the box one comes up again and
// no longer counts. The box goes when all are down.
class MoleBoxObstacle : public BlockObstacle {
    DESCRIBED(MoleBoxObstacle, BlockObstacle)
public:
    enum class ActionState { NONE, HIT, MATCHING, REVERT };
    static constexpr std::string_view HIT_TRIGGER = "HIT";

    void SetObstacleType(ObstacleType type) override;
    bool DoesDevalueHelicopterMultiTarget() const override { return false; }
    int CountsLeft() const override { return HitsRemaining; }
    void OnHit(int numHits) override;
    void OnMatch() override;

protected:
    void OnFrame() override;

private:
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType);
    void OnMoleHideComplete();
    bool IsMoveOver() const;
    void Revert();

    std::vector<Ref<SceneObject>> _molePieceTransforms; // the holes, in the order in which they are hit
    Ref<MolePiece> _molePieceTemplate;
    Ref<Animator> _animator;
    std::vector<Ref<MolePiece>> _moles;
    ActionState _actionState = ActionState::NONE;
    size_t _hitIndex = 0; // so many are down
    Ref<Piece> _movedPiece, _swappedPiece;
};

}
