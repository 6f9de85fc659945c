/*
 * Hits one tile in time with an animation. Use keeps the target, closes the aiming screen and
 * spends the item at once; the animation handler then calls Hit at REMOVING_HAMMER and Complete at
 * DONE.
 */
#include "match3/Consumables/HammerConsumable.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Consumables/ConsumablesScreen.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void HammerConsumable::Use(Tile* target) {
    _target = target;
    if (ConsumablesScreen* screen = ConsumablesScreen::Instance()) screen->Hide();
    SoundManager::TryPlay(SoundDictionary::HAMMER_SHOW);
    _animationHandler->AddListener(int(AnimationStates::REMOVING_HAMMER), this, &HammerConsumable::Hit);
    _animationHandler->AddListener(int(AnimationStates::DONE), this, &HammerConsumable::Complete);
    Spend();
    ReportUse();
    // With the flag set, the animation calls SetPosition itself, at the moment it chooses.
    if (!_setPositionInAnimation) SetPosition();
}

void HammerConsumable::SetPosition() {
    if (_target != nullptr) Owner().SetPosition(_target->Owner().Position());
}

void HammerConsumable::Shake() {
    SoundManager::TryPlay(SoundDictionary::HAMMER_HIT);
    Board::Instance()->GetBoardView().Shake();
}

void HammerConsumable::Hit() {
    SoundManager::TryPlay(SoundDictionary::HAMMER_REMOVE, false, 0.5f);
    // The target may be gone by the time the animation gets here. The sound has played by then,
    // but nothing is hit.
    if (_target == nullptr) return;
    if (JellyManager* jelly = JellyManager::Instance())
        jelly->SpawnJelly(*_target, Id(), JellySpawnOrigin::NONE, true);
    Piece* piece = _target->GetPiece();
    // Only a resting piece that no obstacle shields is broken. An empty tile, or one whose piece
    // still moves, passes the hit to its obstacles with strength 1.
    if (piece != nullptr && piece->IsAtRest() && !_target->ObstacleBlocksMatching()) {
        piece->OnBroken(false, PieceType::BOMB, nullptr, this);
    } else {
        _target->MatchObstacles(this, 1);
    }
}

DESCRIBE(HammerConsumable) {
    Field<&Self::_animationHandler>();
    Field<&Self::_setPositionInAnimation>();
    Operation<&Self::Shake>();
    Operation<&Self::SetPosition>();
}

}
