/*
 * Drives a rocket across the screen along the target's row or column. Begin spends the item and
 * readies the rocket with its collider off; StartSweep, called by the animation at SWEEPING, sets
 * it moving; OnFrame carries it past the far edge and then calls OnSweepDone. That sets an
 * animator trigger, and the animation's last state ends the consumable. The vertical sweep also
 * hides a part of the UI, which Finish must show again.
 */
#include "match3/Consumables/SweepConsumable.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Physics/HitShape.h"
#include "engine/Time/Clock.h"
#include "engine/View/Camera.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Consumables/ConsumablesScreen.h"
#include "match3/Powerups/Rocket.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void SweepConsumable::Begin(Tile& target, Directions direction, bool holdsLine) {
    const Vector2Int way = OffsetOf(direction);
    // One of the two parts is zero, so a test of x against zero tells a row from a column
    // throughout this class.
    _way = {float(way.x), float(way.y)};
    _targetPosition = target.Owner().Position();
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->HideButKeepDepth();
    SoundManager::TryPlay(way.x != 0 ? SoundDictionary::BOW_SHOW : SoundDictionary::CANNON_SHOW);
    Spend();
    ReportUse();

    // If the line isn't held, the event stays null, and OnFrame has nothing to fire at the end.
    if (holdsLine) _destroyEvent = std::make_shared<Event<>>();
    // Off until StartSweep, so the rocket hits nothing while it shows itself in the middle.
    SetColliderEnabled(false);
    _sweepRocket->BoardPos = {1000, 1000}; // it comes from no tile
    _sweepRocket->Init(
        *this, direction,
        {.destroyEvent = _destroyEvent, .hitTiles = std::make_shared<HitSet>(), .spreadsJelly = true});
    if (!_startInCenter) MoveToStart();
}

void SweepConsumable::SetColliderEnabled(bool isEnabled) {
    _sweepRocket->GetComponent<HitCircle>()->SetEnabled(isEnabled);
}

void SweepConsumable::MoveToStart() {
    // Goes back from the middle against the direction of travel. To the right with padding -0.25,
    // x is 0.5 - 0.75 = -0.25, a quarter of the screen beyond the left edge.
    const Vector2 edge =
        Camera::Main()->ViewportToWorld(Vector2(0.5f, 0.5f) - _way * (0.5f - _startScreenPadding));
    // The other coordinate comes from the target, which keeps the rocket on its row or column.
    Owner().SetPosition(_way.x != 0 ? Vector3(edge.x, _targetPosition.y)
                                    : Vector3(_targetPosition.x, edge.y));
}

void SweepConsumable::StartSweep() {
    if (_darkBackground != nullptr) _darkBackground->SetActive(false);
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->Hide();
    SoundManager::TryPlay(_way.x != 0 ? SoundDictionary::BOW_SWEEP : SoundDictionary::CANNON_SWEEP);
    if (_startInCenter) MoveToStart();
    // The rocket stands at its start before tracking and collider go on, so the jump from the
    // middle is no part of the sweep.
    _sweepRocket->Owner().SetLocalPosition({});
    _sweepRocket->StartTrackingPosition();
    SetColliderEnabled(true);
    _doSweep = true;
}

void SweepConsumable::OnFrame() {
    if (!_doSweep) return;
    SceneObject& rocket = _sweepRocket->Owner();
    rocket.SetLocalPosition(Vector2(rocket.LocalPosition()) +
                            _way * (_moveSpeed * float(Clock::StepSeconds())));
    // Checked after the move and before the test for the end, so the last step can still hit.
    _sweepRocket->RunCollisionCheck();

    const Vector2 fromMiddle =
        Vector2(Camera::Main()->WorldToViewport(rocket.Position())) - Vector2(0.5f, 0.5f);
    // The distance from the middle, measured along the way. With padding -0.25 the limit is 0.75:
    // a sweep to the right ends past viewport x 1.25, one to the left past -0.25.
    if (fromMiddle.x * _way.x + fromMiddle.y * _way.y <= 0.5f - _endScreenPadding) return;
    _doSweep = false;
    // Fired once the rocket is out, for what was hit and held its tile until now.
    if (_destroyEvent != nullptr) (*_destroyEvent)();
    OnSweepDone();
}

// ---- along a row

void HorizontalSweepConsumable::Use(Tile* target) {
    Begin(*target, _spawnFromRight ? Directions::LEFT : Directions::RIGHT, true);
    _animationHandler->AddListener(int(AnimationStates::SWEEPING), this,
                                   &HorizontalSweepConsumable::StartSweep);
    _animationHandler->AddListener(int(AnimationStates::DONE), this, &HorizontalSweepConsumable::Complete);
}

void HorizontalSweepConsumable::OnSweepDone() {
    // The trigger bears the state's name. Reaching that state calls Complete through the listener
    // added in Use.
    _animator->SetTrigger(NameOf(AnimationStates::DONE));
}

// ---- along a column

void VerticalSweepConsumable::Use(Tile* target) {
    Begin(*target, _spawnFromTop ? Directions::DOWN : Directions::UP, _delayDestroy);
    BoardView& view = Board::Instance()->GetBoardView();
    // Finish tests the same flag, so the side hidden here is the one that comes back.
    _spawnFromTop ? view.HideTopUI() : view.HideBottomUI();
    _animationHandler->AddListener(int(AnimationStates::SWEEPING), this,
                                   &VerticalSweepConsumable::StartSweep);
    _animationHandler->AddListener(int(AnimationStates::REMOVE), this,
                                   &VerticalSweepConsumable::DisableSweeperCollider);
    _animationHandler->AddListener(int(AnimationStates::DONE), this, &VerticalSweepConsumable::Finish);
}

void VerticalSweepConsumable::OnSweepDone() {
    // Goes through REMOVE first, where the sweeper's collider is turned off, and only from there
    // to DONE.
    _animator->SetTrigger(NameOf(AnimationStates::REMOVE));
}

void VerticalSweepConsumable::DisableSweeperCollider() {
    if (_sweeperCollider != nullptr) _sweeperCollider->SetEnabled(false);
}

void VerticalSweepConsumable::Finish() {
    BoardView& view = Board::Instance()->GetBoardView();
    _spawnFromTop ? view.ShowTopUI() : view.ShowBottomUI();
    Complete();
}

DESCRIBE(SweepConsumable) {
    Field<&Self::_moveSpeed>();
    Field<&Self::_startScreenPadding>();
    Field<&Self::_endScreenPadding>();
    Field<&Self::_sweepRocket>();
    Field<&Self::_animator>();
    Field<&Self::_animationHandler>();
    Field<&Self::_darkBackground>();
    Field<&Self::_startInCenter>();
}

DESCRIBE(HorizontalSweepConsumable) {
    Field<&Self::_spawnFromRight>();
}

DESCRIBE(VerticalSweepConsumable) {
    Field<&Self::_spawnFromTop>();
    Field<&Self::_delayDestroy>();
    Field<&Self::_sweeperCollider>();
}

}
