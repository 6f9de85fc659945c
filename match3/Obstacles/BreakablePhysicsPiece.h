/*
 * Holds what a part needs to be thrown off the board: a sprite chosen by colour, a physics body,
 * and the strengths of the push, spin and gravity as plain data with defaults.
 */
#pragma once
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
// Named without their headers, since the class refers to them just through Ref.
class Body;
class SpriteRenderer;
}

namespace Match3 {

class PieceTypeParticleRecolorer;

// A part that is knocked off: it flies up, tumbles and fades. It breaks once in its life.
class BreakablePhysicsPiece : public Component {
    DESCRIBED(BreakablePhysicsPiece, Component)
public:
    void SetVisuals(PieceType color);
    void Show();
    void Hide();
    bool IsShowing() const;
    void Break();

protected:
    void OnFrame() override;

private:
    Vector2 GetForce() const;
    float GetTorque() const;

    Ref<SpriteRenderer> _spriteRenderer;
    Ref<Body> _rigidBody;
    float _torque = 100, _force = 100, _gravityScale = 1;
    float _timeToHide = 0.5f;
    bool _lowerAlphaWithLifetime = true;
    std::vector<PieceTypeSpritePair> _breakableSpriteLib;
    Ref<PieceTypeParticleRecolorer> _onMatchedEffectTemplate;
    PieceType _color = PieceType::NONE;
    TweenClock _fade;
};

}
