/*
 * Flies a helicopter from its tile to a target and hits it there, or drops the powerup it carries.
 * Init matches the own tile and starts routines that glide, hit the neighbours and plot a curve;
 * until the first turn is over, OnFrame waits. Then each frame reconsiders the target, follows the
 * curve and, once locked on, heads straight for the goal. Claims on targets in BurstsDataManager
 * are shared with other helicopters, so each change of target and each ending has to release the
 * old claim.
 */
#include "match3/Powerups/Helicopter.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/View/Layered.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

namespace {

float Step() {
    return float(Clock::StepSeconds());
}
// Chooses between two ways to fly: the whole object turns along its path, or it stays upright and
// Lean tilts a view inside it.
bool IsRotating() {
    return PowerupsFactory::Instance()->ShouldRotateHelicopter();
}

}

void Helicopter::OnCreated() {
    _animator = GetComponent<Animator>();
    _targetingSystem = GetComponent<HelicopterTargetManager>();
    GetComponent<AnimatorStateHandler>()->AddListener(FINISH_ANIMATION_STATE, this, &Helicopter::OnShrunk);
}

// ---- taking off

void Helicopter::Init() {
    PlaceOnTile();
    StartRoutine(Glide());
    _spreadJelly = HasJelly(OwnTile());
    _targetingSystem->Init(*this, _spreadJelly);
    if (_spreadJelly) SpreadJelly(OwnTile(), JellySpawnOrigin::HELICOPTER);
    Match(BoardPos, _destroyEvent, nullptr, true);
    StartRoutine(HitAdjacentTilesLater());
    // The neighbours' routine waits before it plots a course, so the speed and the first target
    // set below are in place by then.
    _moveSpeed = _startSpeed;
    if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance())
        effects->CreateHelicopterExplosionEffect(Owner().Position());
    const bool isFerrying = IsPowerup(PowerupToFerry);
    if (isFerrying) ShowFerriedPowerup();
    _soundEffectKey =
        isFerrying ? SoundDictionary::HELICOPTER_COMBO_FLYING : SoundDictionary::HELICOPTER_FLYING_ID;
    SoundManager::TryPlayRestart(SoundDictionary::HELICOPTER_START);
    SoundManager::TryPlayRestart(_soundEffectKey, true);
    _target = _targetingSystem->GetTarget(nullptr);
}

void Helicopter::ShowFerriedPowerup() {
    // With a template the carried powerup is an object of its own that follows the helicopter.
    // Without one, a picture inside the helicopter is switched on, and the animator has to know
    // about it.
    if (const HelicopterFerriedBurst* source = _helicopterFerriedBurstTemplate) {
        _helicopterFerriedBurst = Instantiate(*source);
        _helicopterFerriedBurst->Setup(PowerupToFerry, Owner());
        return;
    }
    if (_ferriedPowerupVisualObject != nullptr) _ferriedPowerupVisualObject->SetActive(true);
    ShowOnly(PowerupToFerry, _ferriedPowerupInfo);
    _animator->SetBool(POWERUP_FERRY_BOOL, true);
}

void Helicopter::SetSortingGroupLayers(int ferriedOnTop) {
    if (_helicopterSortingGroup == nullptr || _ferriedPowerupSortingGroup == nullptr) return;
    // The two orders are always exchanged together; any number but 0 puts the carried powerup in
    // front.
    _helicopterSortingGroup->SetSortingOrder(ferriedOnTop != 0 ? _botLayerValue : _topLayerValue);
    _ferriedPowerupSortingGroup->SetSortingOrder(ferriedOnTop != 0 ? _topLayerValue : _botLayerValue);
}

// Several that start on one tile spread before they fly.
Routine Helicopter::Glide() {
    _spawnPos = Owner().Position();
    // An index beyond the table means no glide, and the course starts where the helicopter is.
    if (SpawnOffsetIndex >= _splitSpawnOffsets.size()) co_return;
    const Vector3 offset = _splitSpawnOffsets[SpawnOffsetIndex], from = Owner().LocalPosition();
    // The end of the glide is stored before the glide begins, because the course is plotted from
    // it while the glide still runs. With a turn of 0.3 s and a delay of 0.1 s the glide takes 0.4
    // s; plotting comes after 0.1 s, and the first turn fills the remaining 0.3 s.
    _spawnPos = Owner().Position() + offset;
    co_await Tween(_turnDuration + MATCH_DELAY_DURATION, Easing::Linear,
                   [&](float t) { Owner().SetLocalPosition(Lerp(from, from + offset, t)); });
}

Routine Helicopter::HitAdjacentTilesLater() {
    RegisterAdjacentTiles();
    // The own tile was matched in Init with the destroy event still open. It fires after this
    // delay, and the neighbours are hit in the same frame.
    for (float left = MATCH_DELAY_DURATION; left > 0; left -= Step()) co_await NextFrame();
    (*_destroyEvent)();
    HitAdjacentTiles();
    InitialCalculation();
}

template <class Visit>
void Helicopter::VisitAdjacentTiles(const Visit& visit) {
    if (!HitAdjacent) return;
    for (const Directions direction :
         {Directions::DOWN, Directions::LEFT, Directions::RIGHT, Directions::UP}) {
        Tile* tile = Board::Instance()->GetTile(BoardPos + OffsetOf(direction));
        if (tile == nullptr) continue;
        if (_spreadJelly) SpreadJelly(tile, direction);
        // A neighbour without a piece is visited as well, since it may hold an obstacle. One whose
        // piece is being matched already is left alone.
        if (tile->GetPiece() == nullptr || !tile->GetPiece()->IsBeingMatched()) visit(*tile);
    }
}

// No helicopter shall choose what is about to be hit.
void Helicopter::RegisterAdjacentTiles() {
    VisitAdjacentTiles(
        [](const Tile& tile) { BurstsDataManager::Instance()->AddHelicopterTarget(&tile, PieceType::NONE); });
}

void Helicopter::HitAdjacentTiles() {
    VisitAdjacentTiles([this](const Tile& tile) {
        // The claim is taken back before the hit, with the same NONE as it was made with.
        BurstsDataManager::Instance()->RemoveHelicopterTarget(&tile, PieceType::NONE);
        Match(tile.BoardPos(), nullptr, nullptr, true);
    });
}

void Helicopter::InitialCalculation() {
    // Each way through this method ends the initial turn, at once or at the end of TurnFirst. If
    // one didn't, OnFrame would return early for ever.
    PlotCourse(_spawnPos, true);
    if (!IsRotating()) {
        _isDoingInitialTurn = false;
        return;
    }
    // An empty path means that there was no target, or none with an object to fly to. A few more
    // are asked for before giving up; after that OnFrame goes on and crashes a helicopter that
    // still has no target.
    while (_path.NumVertices() == 0 && _timesToRetryInitialCalculation-- > 0) {
        _target = _targetingSystem->GetTarget(_target);
        PlotCourse(_spawnPos, true);
    }
    if (_path.NumVertices() == 0) {
        _isDoingInitialTurn = false;
        return;
    }
    // The first step along the curve gives the direction to face, which may point away from the
    // target when the curve swings out.
    const Vector2 first = *_path.GetPosition(1 / float(_numSteps));
    StartRoutine(TurnFirst((first - Owner().Position()).Normalized()));
}

Routine Helicopter::TurnFirst(Vector2 direction) {
    const Vector3 from = Owner().Up();
    co_await Tween(_turnDuration, Easing::Linear,
                   [&](float t) { Owner().SetUp(Lerp(from, Vector3(direction), t)); });
    _isDoingInitialTurn = false;
}

// ---- flying

void Helicopter::PlotCourse(Vector2 from, bool isInitial) {
    // Without a target the old path stays as it is.
    if (_target == nullptr) return;
    // Progress counts from zero on a new path, so the percentages for reassessing and locking on
    // start again as well.
    _currentWaypointIndex = 0;
    const SceneObject* object = _target->Tile != nullptr ? &_target->Tile->Owner() : nullptr;
    // A moving target is followed by its piece, a fixed one by its obstacle, and the tile serves
    // when neither applies.
    if (_target->IsMovingTarget && _target->Piece != nullptr) {
        object = &_target->Piece->Owner();
    } else if (_target->Obstacle != nullptr) {
        object = &_target->Obstacle->Owner();
    }
    if (object == nullptr) return;
    const Vector2 to = _destPos = object->Position(), way = to - from;
    const int width = Board::Instance()->Width();
    // On a board 9 wide, a target 5 columns away is far (5 > 4.5) and one 4 columns away is near.
    // A start in the first or last column counts as far, so that side doesn't bend the curve out
    // over the edge.
    const bool isFar = std::abs(way.x) > float(width) / 2 || BoardPos.x == 0 || BoardPos.x == width - 1;
    const float side = isFar ? 1 : -1; // near targets are approached with a swing to the other side

    if (!IsRotating()) {
        // On a board 9 wide, away from the edge columns, a way of (4, 6) is near and gives a
        // control point at (-3, 4) from the start; a way of (6, 3) is far and gives (4.5, 2).
        const Vector2 over = from + Vector2(0.75f * side * way.x, way.y * 2 / 3);
        return _path.CreateBezier2(from, over, to, _numSteps);
    }
    const float x = Random::Range(_curveXRange.x, _curveXRange.y);
    const float y = Random::Range(_curveYRange.x, _curveYRange.y);
    if (!isInitial) {
        _turnSpeed = _turnSpeedFast;
        // With the start as its own control point the curve is a straight line, so a change of
        // target in flight makes no new loop.
        return _path.CreateBezier2(from, from, to, _numSteps);
    }
    // Take a near way of (2, 6) with x and y both 1. Then away is (-1, 1), the first control point
    // lies at (-1, -1) and the second at (1, -2), as the way is more vertical than horizontal. The
    // helicopter drops back and swings round before it climbs.
    const Vector2 away(side * (way.x >= 0 ? x : -x), way.y >= 0 ? y : -y);
    const Vector2 over =
        std::abs(way.x) < std::abs(way.y) ? Vector2(-away.x, -2 * away.y) : Vector2(2 * away.x, away.y);
    _path.CreateBezier3(from, from + Vector2(away.x, -away.y), from + over, to, _numSteps);
}

void Helicopter::OnFrame() {
    if (_isDoingInitialTurn) return;
    // The lock is never undone here. Before it, the target may change on any frame; after it, the
    // helicopter stops comparing targets.
    if (!_isTargetLocked) {
        _isTargetLocked =
            _target != nullptr && _path.IsTOrMorePercentThroughCurve(_lockinPercent, _currentWaypointIndex);
        if (!_isTargetLocked) ReassessTarget();
    }
    // Checked after reassessing, which may have come back with nothing. A missing target ends the
    // flight even before the lock.
    if (_target == nullptr) {
        PlaySoundAndDestroy(true);
    } else if (_isTargetLocked) {
        ApproachTarget();
    } else {
        FollowPath();
    }
}

void Helicopter::ReassessTarget() {
    if (!_path.IsTOrMorePercentThroughCurve(_reassessPercent, _currentWaypointIndex)) return;
    // Where all that is left is no better, it would turn for ever, and disco balls wait for it.
    if (_target != nullptr && _changesOfCourse >= MAX_CHANGES_OF_COURSE) return;
    const HelicopterTargetPtr previous = _target;
    _target = _targetingSystem->GetTarget(previous);
    if (_target == previous) return;
    // A loss of the target counts as a change too. The old claims are released in either case, and
    // PlotCourse then does nothing for a null target.
    _changesOfCourse++;
    if (previous != nullptr) {
        ReleaseTarget(*previous);
        ReleaseCoveredTiles(*previous);
    }
    PlotCourse(Owner().Position(), false);
}

void Helicopter::ReleaseTarget(const HelicopterTarget& target) {
    BurstsDataManager& bursts = *BurstsDataManager::Instance();
    switch (target.PrimaryTargetType) {
    case HelicopterTarget::Kind::OBSTACLE:
        // The claim is released on ClaimedObstacle, while the course and the final approach go by
        // Obstacle.
        if (target.ClaimedObstacle != nullptr) bursts.RemoveHelicopterTarget(*target.ClaimedObstacle, this);
        break;
    case HelicopterTarget::Kind::PIECE:
        if (target.Piece != nullptr) bursts.RemoveHelicopterTarget(*target.Piece, this);
        break;
    case HelicopterTarget::Kind::TILE:
        bursts.RemoveHelicopterTarget(target.Tile, PieceType::NONE);
        break;
    default:
        break;
    }
}

void Helicopter::ReleaseCoveredTiles(const HelicopterTarget& target) {
    if (PowerupToFerry != PieceType::NONE && target.Tile != nullptr)
        _targetingSystem->AdjustTileBurstTargets(*target.Tile, false);
}

void Helicopter::FollowPath() {
    FollowMovingTarget();
    const auto waypoint = [this] {
        return Vector2(*_path.GetPosition(float(_currentWaypointIndex) / float(_numSteps)));
    };
    const Vector2 before = Owner().Position();
    // The first waypoint is the start itself, so it is passed at once. With 20 steps, index 5
    // stands for the point at 0.25 of the curve.
    if (Distance(before, waypoint()) < 1e-5f) _currentWaypointIndex++;
    // The end of the curve isn't flown to as a waypoint. From here ApproachTarget takes over,
    // which follows the object instead of a stored point.
    if (_currentWaypointIndex >= _numSteps) {
        _isTargetLocked = true;
        return;
    }
    // The move stops at the waypoint even when the speed would carry further, so widely spaced
    // steps allow a faster flight than dense ones.
    MoveTowards(waypoint());
    if (IsRotating()) LookTowards(Vector2(Owner().Position()) - before);
}

// A falling piece is met where it will land.
void Helicopter::FollowMovingTarget() {
    const Piece* piece = _target->IsMovingTarget ? _target->Piece.Get() : nullptr;
    if (piece == nullptr) return;
    if (piece->IsFalling() && piece->GetTile() != nullptr) {
        _destPos = piece->GetTile()->Owner().Position();
    } else if (piece->IsInteractable()) {
        _destPos = piece->Owner().Position();
    } else {
        return;
    }
    // Moving only the end bends the rest of the curve and keeps the progress made, where a new
    // course would start from zero. A piece in some other state leaves the end where it was.
    _path.SetEndPoint(_destPos);
}

SceneObject* Helicopter::ChooseFinalTarget() const {
    // With jelly to bring, a tile target is the tile itself, even when a piece lies on it.
    // Otherwise the piece comes first, then the obstacle, then the bare tile.
    if (_spreadJelly && _target->PrimaryTargetType == HelicopterTarget::Kind::TILE &&
        _target->Tile != nullptr)
        return &_target->Tile->Owner();
    if (_target->Piece != nullptr) return &_target->Piece->Owner();
    if (_target->Obstacle != nullptr) return &_target->Obstacle->Owner();
    return _target->Tile != nullptr ? &_target->Tile->Owner() : nullptr;
}

void Helicopter::ApproachTarget() {
    if (_finalTarget == nullptr) _finalTarget = ChooseFinalTarget();
    if (_finalTarget == nullptr) return PlaySoundAndDestroy(true);
    // The object is chosen once, but its position is read each frame, so a goal that moves is
    // still met.
    const Vector2 before = Owner().Position(), goal = _finalTarget->Position();
    if (Distance(before, goal) <= HIT_DISTANCE) {
        // At the goal it hovers while the shrinking plays, and the hit waits for its end. If the
        // goal moves out of reach meanwhile, the flight resumes.
        _animator->SetBool(SHRINK, true);
        if (_doneShrinking) OnHitTarget();
        return;
    }
    MoveTowards(goal);
    if (IsRotating()) Owner().SetUp((Vector2(Owner().Position()) - before).Normalized());
}

void Helicopter::MoveTowards(Vector2 position) {
    const Vector2 before = Owner().Position();
    const Vector2 next = Engine::MoveTowards(Vector3(before), Vector3(position), NextDistance());
    Owner().SetPosition(next);
    if (!IsRotating()) Lean(next - before);
}

float Helicopter::NextDistance() {
    const float step = Step();
    // No final target is set before the approach, so on the curve the helicopter only speeds up.
    const bool isNear =
        _finalTarget != nullptr &&
        Distance(Vector2(_finalTarget->Position()), Vector2(Owner().Position())) <= _slowSpeedDistance;
    // At speed 4 with an acceleration of 10 and a step of 0.02 s, the speed becomes 4.2 and the
    // distance 0.084. Near the goal it falls in the same way, but not below _minSpeed, so the
    // helicopter can't stall short of it.
    _moveSpeed = isNear ? std::max(_minSpeed, _moveSpeed - _deceleration * step)
                        : std::min(_maxSpeed, _moveSpeed + _acceleration * step);
    return _moveSpeed * step;
}

void Helicopter::LookTowards(Vector2 direction) {
    // FollowPath asks for a new direction on each frame. Without the stop, old turns would go on
    // and pull the rotation towards directions already left behind.
    _turn.Stop();
    _turn = StartRoutine(Turn(direction.Normalized()));
}

Routine Helicopter::Turn(Vector2 direction) {
    const Quaternion goal = Quaternion::FromTo({0, 1, 0}, direction);
    for (float left = _turnDuration; left >= 0; left -= Step() * _turnSpeed) {
        Owner().SetRotation(Quaternion::Slerp(Owner().Rotation(), goal, left));
        co_await NextFrame();
    }
    // The steps only come closer to the goal; this sets it exactly, if no newer turn has stopped
    // the routine.
    Owner().SetRotation(goal);
}

// Upright, it dips its nose the way it flies.
void Helicopter::Lean(Vector2 movement) {
    SceneObject* view = _leaningView;
    if (view == nullptr) return;
    const float speed = movement.x / Step();
    // Below this speed the view keeps its side, so it doesn't flip to and fro in a nearly vertical
    // flight.
    if (std::abs(speed) > 0.5f) view->SetLocalScale({speed < 0 ? -1.0f : 1.0f, 1, 1});
    // The tilt closes 18 percent of the gap on each call and stays within 35 degrees. At speed 4
    // with a _lean of 5 the goal is -20, and from 0 the tilt goes to -3.6 and then to about -6.6.
    _leanNow += (Clamp(-speed * _lean, -35, 35) - _leanNow) * 0.18f;
    view->SetLocalEulerAngles({0, 0, _leanNow});
}

// ---- the end

void Helicopter::OnHitTarget() {
    // A dropped powerup does the hitting. The helicopter hits by itself only when it carries none,
    // or one that DropPowerup doesn't know.
    if (!DropPowerup()) {
        Tile* tile = FindTileToHit();
        if (tile != nullptr) Match(tile->BoardPos(), nullptr, nullptr, true);
    }
    PlaySoundAndDestroy(false);
}

bool Helicopter::DropPowerup() {
    Tile* tile = _target->Tile;
    if (tile == nullptr || PowerupToFerry == PieceType::NONE) return false;
    PowerupsFactory& factory = *PowerupsFactory::Instance();
    const Vector2Int pos = tile->BoardPos();
    if (_spreadJelly) SpreadJelly(tile, JellySpawnOrigin::NONE);
    switch (PowerupToFerry) {
    case PieceType::ROCKET_VERTICAL:
        factory.CreateVerticalRocket(pos, nullptr, true);
        return true;
    case PieceType::ROCKET_HORIZONTAL:
        factory.CreateHorizontalRocket(pos, nullptr, true);
        return true;
    case PieceType::BOMB:
        factory.CreateBomb(pos, false, true);
        return true;
    default:
        return false;
    }
}

// None where what it aimed at is gone and only the tile is left, unless it brings jelly.
Tile* Helicopter::FindTileToHit() const {
    // Which component the final object bears tells whether a tile, a piece or an obstacle was
    // aimed at.
    if (Tile* tile = _finalTarget->GetComponent<Tile>(); tile != nullptr && _spreadJelly) {
        SpreadJelly(tile, JellySpawnOrigin::HELICOPTER);
        return tile;
    }
    if (const Piece* piece = _finalTarget->GetComponent<Piece>(); piece != nullptr && piece->GetTile()) {
        if (_spreadJelly) SpreadJelly(piece->GetTile(), JellySpawnOrigin::HELICOPTER);
        return piece->GetTile();
    }
    const Obstacle* obstacle = _finalTarget->GetComponent<Obstacle>();
    // An obstacle over several tiles is hit through the first of them, and one without tiles isn't
    // hit.
    return obstacle != nullptr && !obstacle->Tiles.empty() ? obstacle->Tiles.front().Get() : nullptr;
}

void Helicopter::PlaySoundAndDestroy(bool isCrash) {
    if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance())
        effects->CreateHelicopterCrashEffect(Owner().Position());
    // What it has dropped releases the rest when it is over.
    if (_target != nullptr) {
        // Without this the claim would outlive the helicopter, and others would go on avoiding the
        // target.
        ReleaseTarget(*_target);
        if (isCrash) ReleaseCoveredTiles(*_target);
    }
    if (isCrash) {
        SoundManager::TryPlayRestart(SoundDictionary::HELICOPTER_CRASH_ID);
    } else {
        SoundManager::TryPlay(SoundDictionary::HELICOPTER_CRASH_ID);
    }
    Owner().Destroy();
}

void Helicopter::OnDestroyed() {
    Powerup::OnDestroyed();
    // The carried powerup was created without the helicopter as parent, so it has to be destroyed
    // by hand.
    if (_helicopterFerriedBurst != nullptr) _helicopterFerriedBurst->Owner().Destroy();
    const bool othersFly = std::ranges::any_of(World::FindAll<Helicopter>(), [this](const Helicopter* other) {
        // The flying sound loops and is shared by all helicopters with the same key, so only the
        // last of them may stop it. Those that carry a powerup use another key and are counted
        // apart.
        return other->_soundEffectKey == _soundEffectKey;
    });
    if (!othersFly) SoundManager::Instance()->Stop(_soundEffectKey);
}

// ---- what it carries

void HelicopterFerriedBurst::Setup(PieceType type, const SceneObject& target) {
    Powerup::ShowOnly(type, _ferriedPowerupInfo);
    _target = &target;
    // Places the picture at once, so that it isn't seen where the template stood.
    Follow();
}

void HelicopterFerriedBurst::Follow() {
    // Only the position is taken over, so the carried powerup doesn't turn with the helicopter. A
    // target that is gone leaves it where it was.
    if (const SceneObject* target = _target) Owner().SetPosition(target->Position());
}

DESCRIBE(Helicopter) {
    Field<&Self::_splitSpawnOffsets>();
    Field<&Self::_helicopterFerriedBurstTemplate>();
    Field<&Self::_ferriedPowerupVisualObject>();
    Field<&Self::_ferriedPowerupInfo>();
    Field<&Self::_helicopterSortingGroup>();
    Field<&Self::_ferriedPowerupSortingGroup>();
    Field<&Self::_topLayerValue>();
    Field<&Self::_botLayerValue>();
    Field<&Self::_startSpeed>();
    Field<&Self::_acceleration>();
    Field<&Self::_maxSpeed>();
    Field<&Self::_minSpeed>();
    Field<&Self::_deceleration>();
    Field<&Self::_slowSpeedDistance>();
    Field<&Self::_numSteps>();
    Field<&Self::_reassessPercent>();
    Field<&Self::_lockinPercent>();
    Field<&Self::_curveXRange>();
    Field<&Self::_curveYRange>();
    Field<&Self::_turnDuration>();
    Field<&Self::_turnSpeed>();
    Field<&Self::_turnSpeedFast>();
    Field<&Self::_leaningView>();
    Field<&Self::_lean>();
    Operation<&Self::SetSortingGroupLayers>();
}
DESCRIBE(HelicopterFerriedBurst) {
    Field<&Self::_ferriedPowerupInfo>();
}

}
