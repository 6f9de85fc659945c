/*
 * Plays the run of two pieces into each other and then replaces itself with rockets. Init chooses
 * the direction, dresses both sides and triggers the animation; when the animator reaches its DONE
 * state, the listener set in OnCreated calls CreatePowerups, which fires the rockets and destroys
 * this object. Without that state nothing would be fired.
 */
#include "match3/Powerups/RocketBomb.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/View/Layered.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void RocketBomb::OnCreated() {
    _animator = GetComponent<Animator>();
    GetComponent<AnimatorStateHandler>()->AddListener(int(AnimationState::DONE), this,
                                                      &RocketBomb::CreatePowerups);
}

// The run goes from the side of the piece that was swapped to where the powerup is, and each picture shows
// what stood on its side.
void RocketBomb::Init(Tile& powerTile, Piece& matchedPiece) {
    _boardPos = powerTile.BoardPos();
    Owner().SetLocalPosition(Board::Instance()->GetBoardView().GetTileRestPos(_boardPos));
    // A piece that has no tile any more counts as standing on the powerup's own tile. Both x and y
    // are then equal, and the run is from top to bottom.
    const Vector2Int other =
        matchedPiece.GetTile() != nullptr ? matchedPiece.GetTile()->BoardPos() : _boardPos;
    AnimationState run;
    // y grows upwards. With the powerup at (4, 4), a partner from (4, 3) runs bottom to top, and
    // one from (3, 4) runs left to right.
    if (other.x == _boardPos.x) {
        run = other.y < _boardPos.y ? AnimationState::BOTTOM_TO_TOP_RUN : AnimationState::TOP_TO_BOTTOM_RUN;
    } else {
        run = other.x > _boardPos.x ? AnimationState::RIGHT_TO_LEFT_RUN : AnimationState::LEFT_TO_RIGHT_RUN;
    }
    const bool otherIsTopLeft =
        run == AnimationState::TOP_TO_BOTTOM_RUN || run == AnimationState::LEFT_TO_RIGHT_RUN;
    // Both types are read before the piece is hidden; powerTile must have a piece, as this isn't
    // checked.
    const PieceType own = powerTile.GetPiece()->GetPieceType(), partner = matchedPiece.GetPieceType();
    Powerup::ShowOnly(otherIsTopLeft ? partner : own, _topLeftVisualObjects);
    Powerup::ShowOnly(otherIsTopLeft ? own : partner, _bottomRightVisualObjects);
    powerTile.GetPiece()->Hide();
    SoundManager::TryPlay(SoundDictionary::ROCKETXBOMB_COMBO_SPIN);
    _animator->SetTrigger(NameOf(run));
}

// The two groups get opposite values in one call, so they can't end up on the same layer unless
// both values are set equal. It is described as an operation so that it can be called by name.
void RocketBomb::SetSortingGroupLayers(int bottomRightOnTop) {
    _topLeftSortingGroup->SetSortingOrder(bottomRightOnTop != 0 ? _botLayerValue : _topLayerValue);
    _bottomRightSortingGroup->SetSortingOrder(bottomRightOnTop != 0 ? _topLayerValue : _botLayerValue);
}

void RocketBomb::CreatePowerups() {
    const Board& board = *Board::Instance();
    PowerupsFactory& factory = *PowerupsFactory::Instance();
    // One object for all the rockets: each takes the origin from it as the place its hits come
    // from, and shares its ownership, so it outlives this object.
    const auto combo = std::make_shared<HitterInfo>();
    combo->Origin = _boardPos;
    // Columns off the board are left out: at x = 0 only columns 0 and 1 get a rocket. The middle
    // one goes first.
    for (const int offset : {0, 1, -1}) {
        const int x = _boardPos.x + offset;
        if (x >= 0 && x < board.Width()) factory.CreateVerticalRocket({x, _boardPos.y}, combo, false);
    }
    for (const int offset : {0, 1, -1}) {
        const int y = _boardPos.y + offset;
        if (y >= 0 && y < board.Height()) factory.CreateHorizontalRocket({_boardPos.x, y}, combo, false);
    }
    Owner().Destroy();
}

DESCRIBE(RocketBomb) {
    Field<&Self::_topLeftSortingGroup>();
    Field<&Self::_bottomRightSortingGroup>();
    Field<&Self::_topLayerValue>();
    Field<&Self::_botLayerValue>();
    Field<&Self::_topLeftVisualObjects>();
    Field<&Self::_bottomRightVisualObjects>();
    Operation<&Self::SetSortingGroupLayers>();
}

}
