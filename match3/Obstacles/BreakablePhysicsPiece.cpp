/*
 * Throws a broken piece up, lets it fall and hides it when its time is up. Break starts the timer
 * and hands the body over to physics; OnFrame steps the timer and calls Hide at the end, which
 * stops the body again. IsShowing therefore stays true while the piece flies.
 */
#include "match3/Obstacles/BreakablePhysicsPiece.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Physics/Body.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Obstacles/ObstacleParts.h"

namespace Match3 {

void BreakablePhysicsPiece::SetVisuals(PieceType color) {
    _color = color;
    // Without a picture for the colour the old one stays, but the break effect still gets the new
    // colour.
    if (const auto* pair = PieceTypeSpritePair::GetPairFromList(color, _breakableSpriteLib))
        _spriteRenderer->SetSprite(pair->_sprite);
}

void BreakablePhysicsPiece::Show() {
    _spriteRenderer->SetEnabled(true);
}

void BreakablePhysicsPiece::Hide() {
    _spriteRenderer->SetEnabled(false);
    // The body is stopped as well as hidden, so that it neither drifts on unseen nor takes old
    // motion into another Break.
    _rigidBody->SetKinematic(true);
    _rigidBody->SetVelocity({});
    _rigidBody->SetSpin(0);
}

bool BreakablePhysicsPiece::IsShowing() const {
    return _spriteRenderer->IsEnabled();
}

void BreakablePhysicsPiece::Break() {
    ShowEffect(_onMatchedEffectTemplate, Owner().Position(), _color);
    _fade.Start(_timeToHide);
    // The body has to leave the kinematic state before the push, as forces do not move a kinematic
    // body.
    _rigidBody->SetKinematic(false);
    _rigidBody->SetGravityScale(_gravityScale);
    _rigidBody->AddForce(GetForce());
    _rigidBody->AddTorque(GetTorque());
}

// Always upwards, a little to either side.
Vector2 BreakablePhysicsPiece::GetForce() const {
    // Normalizing gives each throw the same strength. At the widest, (0.5, 1) becomes about (0.45,
    // 0.89), so most of the push still goes up.
    return Vector2(Random::Range(-0.5f, 0.5f), 1).Normalized() * _force;
}

float BreakablePhysicsPiece::GetTorque() const {
    return Random::Range(0, 2) == 0 ? _torque : -_torque;
}

void BreakablePhysicsPiece::OnFrame() {
    if (!_fade.IsRunning()) return;
    const float faded = _fade.Step();
    // Asked again because Step may just have ended the timer; the last step hides the piece and
    // sets no alpha.
    if (!_fade.IsRunning()) {
        Hide();
    } else if (_lowerAlphaWithLifetime) {
        _spriteRenderer->SetColor(_spriteRenderer->GetColor().WithAlpha(1 - faded));
    }
}

DESCRIBE(BreakablePhysicsPiece) {
    Field<&Self::_spriteRenderer>();
    Field<&Self::_rigidBody>();
    Field<&Self::_torque>();
    Field<&Self::_force>();
    Field<&Self::_gravityScale>();
    Field<&Self::_timeToHide>();
    Field<&Self::_lowerAlphaWithLifetime>();
    Field<&Self::_breakableSpriteLib>();
    Field<&Self::_onMatchedEffectTemplate>();
}

}
