/*
 * Fires two heads in opposite directions along a row or column and moves them until the line is
 * crossed. Init hits the starting tile, then each frame moves the heads first and lets them check
 * for collisions after. Past the board the pair lets go of the pieces it held back, leaves the
 * firing layer and flies on for a short time before it destroys itself.
 */
#include "match3/Powerups/RocketPair.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/Rocket.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// In the order in which they hit.
std::array<RocketPair::Head, 2> RocketPair::Heads() const {
    if (IsHorizontal()) return {{{*_rocketBack, Directions::LEFT}, {*_rocketForward, Directions::RIGHT}}};
    return {{{*_rocketForward, Directions::UP}, {*_rocketBack, Directions::DOWN}}};
}

void RocketPair::Init(const std::shared_ptr<HitterInfo>& combo, bool helicopterFerried) {
    _helicopterFerried = helicopterFerried;
    if (_delayDestroy) _destroyEvent = std::make_shared<Event<>>();
    // In a combo the heads start from this pair's own tile, but the hits are reckoned from the
    // combo's origin.
    const Vector2Int hitPos = combo != nullptr ? combo->Origin : BoardPos;
    const Rocket::Flight flight{.destroyEvent = _destroyEvent,
                                .hitTiles = std::make_shared<HitSet>(),
                                .combo = combo,
                                .countsAlone = combo != nullptr};
    const Tile* tile = OwnTile();
    // Read before Match, whose hit may change what lies on the tile.
    const bool spreadsJelly = HasJelly(tile);
    for (const Head& head : Heads()) {
        head.rocket.SpreadsJelly = spreadsJelly;
        head.rocket.Init(*this, head.direction, flight);
        head.rocket.BoardPos = hitPos;
        // What it was dropped on has been hit with it.
        if (helicopterFerried && tile != nullptr) head.rocket.AddMatchingBlockedTile(*tile);
    }
    Match(hitPos, _destroyEvent, nullptr, true);
    // Must precede StartTrackingPosition, which takes the current position as the start of the
    // first sweep; the other way round, that sweep would begin wherever the copy happened to be.
    PlaceOnTile();
    SoundManager::TryPlayRestart(SoundDictionary::ROCKET_ID);
    for (const Head& head : Heads()) head.rocket.StartTrackingPosition();
    _state = State::FIRING;
}

void RocketPair::OnFrame() {
    if (_state == State::NONE) return;
    const float step = float(Clock::StepSeconds());
    Move(_moveSpeed * step);
    if (_state == State::OFF_BOARD) {
        _lifetimeAfterLeavingBoard -= step;
        if (_lifetimeAfterLeavingBoard <= 0) Owner().Destroy();
        return;
    }
    for (const Head& head : Heads()) head.rocket.RunCollisionCheck();
    _currentOffset += _moveSpeed * step;
    const Board& board = *Board::Instance();
    // The full size counts wherever the pair started, so even a head from the far edge gets
    // across. On a board 9 wide it leaves once the offset reaches 10, as the fraction is cut off.
    if (int(_currentOffset) > (IsHorizontal() ? board.Width() : board.Height())) LeaveBoard();
}

void RocketPair::Move(float distance) {
    for (const Head& head : Heads()) {
        SceneObject& object = head.rocket.Owner();
        // The way flown comes from each head's own rotation; the direction in Heads only tells
        // which way jelly spreads, so the two have to agree.
        object.SetLocalPosition(object.LocalPosition() + object.LocalRotation() * Vector3(0, distance));
    }
}

void RocketPair::LeaveBoard() {
    if (_helicopterFerried) ReleaseHelicopterTargets();
    // Pieces that were hit with this event keep their tiles until now. There is none when
    // _delayDestroy is off.
    if (_destroyEvent != nullptr) (*_destroyEvent)();
    Board::Instance()->GetBoardView().AddChildToPowerupParent(Owner());
    _state = State::OFF_BOARD;
}

// The helicopter had claimed the whole line for it.
void RocketPair::ReleaseHelicopterTargets() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // The pair's own tile, where both differences are 0, is left out, just as it was when the
        // line was claimed.
        const Vector2Int way = tile->BoardPos() - BoardPos;
        if (IsHorizontal() ? way.y == 0 && way.x != 0 : way.x == 0 && way.y != 0)
            BurstsDataManager::Instance()->RemoveHelicopterTarget(tile, PieceType::NONE);
    }
}

DESCRIBE(RocketPair) {
    Field<&Self::_moveSpeed>();
    Field<&Self::_lifetimeAfterLeavingBoard>();
    Field<&Self::_rocketBack>();
    Field<&Self::_rocketForward>();
    Field<&Self::_delayDestroy>();
}
DESCRIBE(HorizontalRocket) {}
DESCRIBE(VerticalRocket) {}

}
