/*
 * Runs a blast whose timing comes from the animator and whose hits come from the frame step. Init
 * registers for the animator's states and hits the centre through Prepare; OnExploding then lets
 * OnFrame work outwards ring by ring. After the last ring the bomb waits until the animation has
 * finished too, raises the destroy event that its hits were given, and destroys itself. HitTiles,
 * Source and IsBigBomb have to be set before Init, which reads them.
 */
#include "match3/Powerups/Bomb.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void Bomb::OnCreated() {
    _animator = GetComponent<Animator>();
    _animationStateHandler = GetComponent<AnimatorStateHandler>();
}

void Bomb::Init(int radius) {
    _animationStateHandler->AddListener(EXPLODE_ANIMATOR_STATE, this, &Bomb::OnExploding);
    _animationStateHandler->AddListener(FINISHED_EXPLODE_ANIMATOR_STATE, this, &Bomb::OnFinishedExploding);
    Prepare(radius);
    _animator->SetBool(ONE_OF_MANY_BOOL, Source != nullptr);
    // A big bomb winds up first and sounds at once; a normal one sounds only in OnExploding.
    _animator->SetTrigger(IsBigBomb ? WINDUP_TRIGGER : EXPLODE_TRIGGER);
    if (IsBigBomb) SoundManager::TryPlayRestart(SoundDictionary::BIG_BOMB_ID);
}

void Bomb::Prepare(int radius) {
    PlaceOnTile();
    Match(BoardPos, _destroyEvent, Source, false);
    _radiusUsed = radius;
    // A set handed in beforehand is kept, so bombs that share it skip each other's tiles.
    if (HitTiles == nullptr) HitTiles = std::make_shared<HitSet>();
    // The width of the square in tiles: radius 2 gives 5.
    SetHaloScale(float(2 * radius + 1));
    CheckForJelly(OwnTile());
}

void Bomb::SetHaloScale(float size) {
    if (_haloParent != nullptr) _haloParent->SetLocalScale({size, size, 1});
}

void Bomb::HideView() {
    if (_viewObject != nullptr) _viewObject->SetActive(false);
}

void Bomb::OnExploding() {
    _exploding = true;
    HideView();
    if (!IsBigBomb) SoundManager::TryPlayRestart(SoundDictionary::BOMB_ID);
    if (_spreadJelly) SpreadJelly(OwnTile(), JellySpawnOrigin::BOMB);
}

void Bomb::OnFrame() {
    if (!_exploding) return;
    // Raised before the hit, because Prepare has dealt with the centre. With radius 2 the first
    // two steps hit rings 1 and 2, and the third shakes the board.
    _offset++;
    if (_offset <= _radiusUsed) return HitAlgorithm();
    if (!std::exchange(_shakeDone, true)) Board::Instance()->GetBoardView().Shake();
    if (!_finishedExploding) return;
    if (HelicopterFerried) ReleaseHelicopterTargets();
    (*_destroyEvent)();
    DestroyBomb();
}

void Bomb::HitAlgorithm() {
    const Board& board = *Board::Instance();
    for (int x = BoardPos.x - _offset; x <= BoardPos.x + _offset; x++) {
        for (int y = BoardPos.y - _offset; y <= BoardPos.y + _offset; y++) {
            // Keeps only the edge of the square: at offset 2, a tile 1 across and 2 up is hit, one
            // at 1 and 1 was hit a step earlier.
            if (std::abs(x - BoardPos.x) != _offset && std::abs(y - BoardPos.y) != _offset) continue;
            Tile* tile = board.GetTile(x, y);
            if (tile == nullptr) continue;
            if (_spreadJelly) SpreadJelly(tile, JellySpawnOrigin::BOMB);
            if (HitTiles->contains(tile->Id())) continue;
            CheckMultiTileObstacles(*tile);
            HitTiles->insert(tile->Id());
            // A double bomb passes no destroy event, so these hits are not tied to the one that
            // OnFrame raises at the end.
            Match({x, y}, _isDoubleBomb ? nullptr : _destroyEvent, Source, false);
        }
    }
}

// The helicopter had claimed the whole square for it.
void Bomb::ReleaseHelicopterTargets() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Vector2Int way = tile->BoardPos() - BoardPos;
        // The bomb's own tile is left out: radius 1 releases up to 8 tiles, one claim each.
        if (way != Vector2Int() && std::abs(way.x) <= _radiusUsed && std::abs(way.y) <= _radiusUsed)
            BurstsDataManager::Instance()->RemoveHelicopterTarget(tile, PieceType::NONE);
    }
}

void Bomb::DestroyBomb() {
    Owner().Destroy();
}

void Bomb::SwitchSource() {
    PiecesHit.clear();
    // A fresh Powerup serves as the new source, so the second wave is not taken for a repeat of
    // the first.
    Source = AddComponent<Powerup>();
}

// ---- twice

void DoubleBomb::Init(int radius) {
    _animationStateHandler->AddListener(EXPLODE_ANIMATOR_STATE, this, &DoubleBomb::OnExploding);
    _animationStateHandler->AddListener(3, this, &DoubleBomb::OnExploding2);
    _animationStateHandler->AddListener(FINISHED_EXPLODE_ANIMATOR_STATE, this,
                                        &DoubleBomb::OnFinishedExploding);
    _isDoubleBomb = true;
    Prepare(radius);
}

void DoubleBomb::OnExploding2() {
    // Ring 1 is next again. The set must be emptied too, or the second wave would skip every tile
    // that the first one hit.
    _offset = 0;
    HitTiles->clear();
    SwitchSource();
    OnExploding();
}

DESCRIBE(Bomb) {
    Field<&Self::_haloParent>();
    Field<&Self::_viewObject>();
}
DESCRIBE(DoubleBomb) {}

}
