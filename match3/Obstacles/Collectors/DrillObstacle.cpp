/*
 * Turns a filled drill into a rocket that crosses the board. FinishCollect counts pieces down and
 * triggers the animation, and the end of its PREPARE_MATCH state calls OnMatch. That readies the
 * rocket, hits the drill's own tiles and starts Travel, which moves the drawing and lets the
 * rocket check for collisions frame by frame. The obstacle leaves its tiles when the run ends, and
 * its object is destroyed a little later.
 */
#include "match3/Obstacles/Collectors/DrillObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Text.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Powerups/Rocket.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// The header repeats the rocket's number because it knows Rocket just by name; should the two
// drift apart, the build stops here.
static_assert(DrillObstacle::DRILL_NUM_HITS == Rocket::HitsThatDestroyAll);

void DrillObstacle::OnCreated() {
    _rocket->Owner().SetActive(false);
    StatesOf(*_animator).AddListener(int(AnimationState::IDLE), this, &DrillObstacle::OnIdle);
    StatesOf(*_animator).AddListenerExit(int(AnimationState::PREPARE_MATCH), this, &DrillObstacle::OnMatch);
}

void DrillObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    // Refuses 1 by 1, 2 by 2 and 2 by 3; lets 1 by 3 and 3 by 1 through.
    if (_width == _height || std::min(_width, _height) > 1) {
        Log::Error("[DrillObstacle] " + Name() +
                   " has equal width and height. Please set it so that they are not the same values.");
        return TakeAway();
    }
    if (Direction == Directions::NONE)
        return Log::Error("[DrillObstacle] " + Name() + " has no Direction set.");
    const float turn = Direction == Directions::LEFT    ? 90
                       : Direction == Directions::DOWN  ? 180
                       : Direction == Directions::RIGHT ? 270
                                                        : 0;
    _visualParent->SetLocalEulerAngles({0, 0, turn});
    _destination->SetLocalEulerAngles({0, 0, -turn}); // the count stays upright

    // The tip takes the front tile, the body all others.
    const float bodyLength = float(std::max(_width, _height) - 1);
    // The body is laid out pointing up and turned by the parent, so 1 by 4 and 4 by 1 both give
    // length 3 and a tip at 1.5.
    _drillRenderer->SetSize({1, bodyLength});
    _tip->SetLocalPosition({0, bodyLength * 0.5f});
    TotalRemaining = HitsRemaining;
    _countText->SetText(std::to_string(HitsRemaining));
}

void DrillObstacle::SetColorType(PieceType color) {
    _colorType = color;
    ShowColor(*_drillRenderer, color, _colorTypeVisuals);
    ShowColor(*_sign, color, _signSprites);
}

void DrillObstacle::FinishCollect() {
    _countText->SetText(std::to_string(--HitsRemaining));
    SoundManager::TryPlayRestart(SoundDictionary::DRILL_HIT);
    if (HitsRemaining > 0) return _animator->SetBool(NameOf(AnimationState::HIT), true);
    Board::Instance()->GetBoardView().AddChildToFiringNonDiscoPowerups(Owner());
    _animator->SetTrigger(NameOf(AnimationState::MATCH));
}

void DrillObstacle::OnIdle() {
    _animator->SetBool(NameOf(AnimationState::HIT), false);
}

// ---- across the board

void DrillObstacle::OnMatch() {
    SoundManager::TryPlayRestart(SoundDictionary::DRILL_MATCH);
    for (SpriteRenderer* renderer : _spriteRenderers) renderer->SetSortingLayer(ANIMATE_IN_LAYER_NAME);
    // Handed to both the rocket and Travel, which raises it at the end of the run; shared
    // ownership keeps it alive across those frames.
    const auto destroyEvent = std::make_shared<Event<>>();
    _rocket->Owner().SetActive(true);
    _rocket->BoardPos = GetTile()->BoardPos();
    _rocket->Init(
        *this, Direction,
        {.destroyEvent = destroyEvent, .hitTiles = std::make_shared<HitSet>(), .countsAlone = true});
    for (Tile* tile : Tiles) tile->MatchAllObstacles(this, DRILL_NUM_HITS);
    _rocket->StartTrackingPosition();
    *LastFiredDrill = Id();
    const Board& board = *Board::Instance();
    // The limit is the whole board along the heading, so the run reaches past the edge from
    // whichever tile it starts.
    StartRoutine(Travel(OffsetOf(Direction).x != 0 ? board.Width() : board.Height(), destroyEvent));
}

float DrillObstacle::Advance() {
    const float step = _moveSpeed * float(Clock::StepSeconds());
    // The rotation turns the upward step to the heading. At speed 10 a step of 0.02 seconds moves
    // 0.2.
    _visualParent->SetLocalPosition(_visualParent->LocalPosition() +
                                    _visualParent->LocalRotation() * Vector3(0, step));
    return step;
}

Routine DrillObstacle::Travel(int limit, std::shared_ptr<Event<>> destroyEvent) {
    // The fraction is cut off, so a limit of 9 keeps the loop going until offset reaches 10.
    for (float offset = _moveSpeed * float(Clock::StepSeconds()); int(offset) <= limit;) {
        offset += Advance();
        _rocket->RunCollisionCheck();
        co_await NextFrame();
    }
    (*destroyEvent)();
    Board::Instance()->GetBoardView().AddChildToPowerupParent(Owner());
    // Done before the last stretch, so the tiles and the count need not wait for it.
    LeaveTiles();
    CountObstacleMatched();
    for (float left = _lifetimeAfterLeavingBoard; left > 0; left -= float(Clock::StepSeconds())) {
        Advance();
        co_await NextFrame();
    }
    Owner().Destroy();
}

void DrillObstacle::OnDestroyed() {
    // If a second drill fires while the first still runs, the first one's end leaves the shared
    // sound to the second.
    if (*LastFiredDrill == Id())
        SoundManager::Instance()->FadeOut(SoundDictionary::DRILL_MATCH, _fadeDuration);
}

DESCRIBE(DrillObstacle) {
    Field<&Self::_rocket>();
    Field<&Self::_moveSpeed>();
    Field<&Self::_lifetimeAfterLeavingBoard>();
    Field<&Self::_countText>();
    Field<&Self::_visualParent>();
    Field<&Self::_tip>();
    Field<&Self::_drillRenderer>();
    Field<&Self::_sign>();
    Field<&Self::_spriteRenderers>();
    Field<&Self::_colorTypeVisuals>();
    Field<&Self::_signSprites>();
    Field<&Self::_animator>();
    Field<&Self::_fadeDuration>();
}

}
