#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// Nothing hits a duck: it rides down with the falling pieces, and the bottom of the board collects it. A big
// one is a block of pieces with this variant: the lower left one, its master, shows the duck and moves them all.
class DuckPieceVariant : public PieceVariant {
    DESCRIBED(DuckPieceVariant, PieceVariant)
public:
    void SetSize(Match3::PieceType type);
    void InitLittleDuck();
    void InitBigDuck(Piece& masterPiece);

    bool CanBeHit() override { return false; }
    bool IsValidMatch(Match3::PieceType) override { return Matched(); }
    VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() override;

protected:
    void OnFrame() override;

private:
    bool Matched() const; // it has been collected
    void Show(SceneObject* visual);
    void BreakTethered();

    Ref<SceneObject> _littleDuckTransform, _bigDuckTransform, _currentDuckTransform;
    int _bigDuckWidth = 2, _bigDuckHeight = 2;
    bool _isLinkedDuck = false, _matched = false;
    Ref<Piece> _masterPiece;
};

// A duck hops off the board; then it flies to its goal.
class DuckExplodeAnimationSystem : public VariantExplodeAnimationSystem {
    DESCRIBED(DuckExplodeAnimationSystem, VariantExplodeAnimationSystem)
public:
    void SetUp(Vector3 piecePosition, PieceType pieceType, PieceType color);
    void PlaySound() override;

private:
    void Explode();

    // Each with an animator of its own.
    Ref<SpriteRenderer> _duckVisual, _bigDuckVisual;
    Ref<SceneObject> _duckMatchEffectTemplate, _bigDuckMatchEffectTemplate;
    Ref<Sprite> _duckFlyingSprite, _flyingSprite;
    Vector3 _piecePosition;
    PieceType _pieceType = PieceType::NONE;
};

}
