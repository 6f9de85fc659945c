/*
 * Runs a curtain from its first piece to its opening, with the animator setting the pace.
 * FinishCollect lowers the count for a piece and starts either the hit or the match animation. The
 * MATCH state then calls OnMatch, which drops the badge and counts the obstacle, and the DONE
 * state calls DoDestroy, which uncovers the floor and removes the curtain with its helpers.
 */
#include "match3/Obstacles/Collectors/CurtainObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Physics/Body.h"
#include "engine/UI/Text.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- the badge

void CurtainBadge::SetText(std::string text) {
    _countText->SetText(std::move(text));
}

void CurtainBadge::SetBadgeColor(PieceType color) {
    ShowColor(*_badgeRend, color, _colorSpriteInfos);
}

void CurtainBadge::SetObstacleSize(int width, int height) {
    _badgeRend->SetSize(
        {_widthMultiply * float(width) + _widthAdd, _heightMultiply * float(height) + _heightAdd});
}

void CurtainBadge::BreakOff() {
    // Without a parent the badge can go on falling after the curtain is gone.
    Owner().SetParent(nullptr);
    _countText->Owner().SetActive(false);
    _rigidbody->SetKinematic(false);
    _rigidbody->SetGravityScale(_gravityScale);
    // Normalized, so the push is equally strong whatever the slant: (0.5, 1) becomes about (0.45,
    // 0.89) before it is scaled by _force.
    _rigidbody->AddForce(Vector2(Random::Range(-0.5f, 0.5f), 1).Normalized() * _force);
    _rigidbody->AddTorque(Random::Range(0, 2) == 0 ? _torque : -_torque);
}

void CurtainBadge::OnFrame() {
    constexpr float OutOfSight = -10;
    // BreakOff ends the kinematic state, so a badge still held by its curtain stays, however low
    // it hangs.
    if (!_rigidbody->IsKinematic() && Owner().Position().y < OutOfSight) Owner().Destroy();
}

// ---- the curtain

void CurtainObstacle::OnCreated() {
    AnimatorStateHandler& states = StatesOf(*_animator);
    states.AddListener(int(AnimationState::IDLE), this, &CurtainObstacle::OnIdle);
    states.AddListener(int(AnimationState::MATCH), this, &CurtainObstacle::OnMatch);
    states.AddListener(int(AnimationState::DONE), this, &CurtainObstacle::DoDestroy);
}

void CurtainObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    if (!Cover()) return;
    // HitsRemaining drops when a piece is finished; TotalRemaining is the separate count that the
    // spawner adds up.
    TotalRemaining = HitsRemaining;
    _helperObstacles = CreateHelpers<HelperObstacle>(ObstacleType::HELPER, _helperParent);
    _curtainRenderer->SetSize(Size());
    _badge->SetText(std::to_string(HitsRemaining));
    _badge->SetObstacleSize(_width, _height);
}

void CurtainObstacle::SetColorType(PieceType color) {
    _colorType = color;
    _badge->SetBadgeColor(color);
    ShowColor(*_curtainRenderer, color, _colorTypeCurtainVisuals);
}

void CurtainObstacle::FinishCollect() {
    _badge->SetText(std::to_string(--HitsRemaining));
    SoundManager::TryPlaySingle(SoundDictionary::CURTAIN_HIT);
    if (HitsRemaining > 0) return _animator->SetBool(NameOf(AnimationState::HIT), true);
    _animator->SetTrigger(NameOf(AnimationState::MATCH));
    // The opening goes on over later frames, after this call has returned.
    KeepBoardBusy();
}

void CurtainObstacle::OnIdle() {
    // The flag has done its work once the curtain is idle again; left set, it would ask for
    // another hit animation.
    _animator->SetBool(NameOf(AnimationState::HIT), false);
}

void CurtainObstacle::OnMatch() {
    _badge->BreakOff();
    CountObstacleMatched();
}

void CurtainObstacle::DoDestroy() {
    // The floor needs its order back when the curtain goes, or it would stay at the lowered one.
    AdjustBehindLayerObstacles(true);
    SoundManager::TryPlaySingle(SoundDictionary::CURTAIN_MATCH);
    ShowEffect(_onMatchedEffectTemplate, Owner().Position(), _colorType);
    for (HelperObstacle* helper : _helperObstacles) helper->DoDestroy();
    TakeAway();
}

DESCRIBE(CurtainBadge) {
    Field<&Self::_badgeRend>();
    Field<&Self::_rigidbody>();
    Field<&Self::_countText>();
    Field<&Self::_colorSpriteInfos>();
    Field<&Self::_torque>();
    Field<&Self::_force>();
    Field<&Self::_gravityScale>();
    Field<&Self::_widthMultiply>();
    Field<&Self::_widthAdd>();
    Field<&Self::_heightMultiply>();
    Field<&Self::_heightAdd>();
}
DESCRIBE(CurtainObstacle) {
    Field<&Self::_badge>();
    Field<&Self::_curtainRenderer>();
    Field<&Self::_colorTypeCurtainVisuals>();
    Field<&Self::_animator>();
    Field<&Self::_onMatchedEffectTemplate>();
}

}
