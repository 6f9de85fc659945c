/*
 * Spreads a wave over the board from the bomb's own tile, by a breadth-first search that advances
 * one ring for each call of HitAlgorithm. InitExplosion resets the search, the animation states
 * start the explosion, and DestroyBomb lets go of the pieces that are left. Two sets do different
 * work: _visitedTiles keeps the wave from returning, HitTiles keeps a tile from being hit twice.
 * The super variant runs InitExplosion a second time with fresh sets.
 */
#include "match3/Powerups/DiscoBomb.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/States/PieceStates.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void DiscoBomb::Init(int) {
    _animationStateHandler->AddListener(EXPLODE_ANIMATOR_STATE, this, &DiscoBomb::OnExplodingDisco);
    _animationStateHandler->AddListener(FINISHED_EXPLODE_ANIMATOR_STATE, this,
                                        &DiscoBomb::OnFinishedExploding);
    Source = this;
    InitExplosion();
}

void DiscoBomb::InitExplosion() {
    PlaceOnTile();
    const Board& board = *Board::Instance();
    // On a full board no tile is more than width + height - 2 steps away: on 9 by 9 that is 16,
    // within the 18 set here.
    _radiusUsed = board.Width() + board.Height();
    // A new set rather than a cleared one, so whoever still shares the old set keeps its contents,
    // and a second wave can hit the same tiles again.
    HitTiles = std::make_shared<HitSet>();
    _visitedTiles.clear();
    _checkNowQueue.clear();
    if (const Tile* tile = OwnTile()) {
        _checkNowQueue.push_back(tile);
        _visitedTiles.insert(tile->Id());
    }
    Match(BoardPos, _destroyEvent, Source, false);
    SetHaloScale(30);
    CheckForJelly(OwnTile());
}

void DiscoBomb::OnExplodingDisco() {
    _exploding = true;
    HideView();
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // The own tile is left out, as InitExplosion has matched it already. The hold is made in
        // the name of this bomb, which DestroyBomb needs to undo it.
        Piece* piece = tile != nullptr && tile != OwnTile() ? tile->GetPiece() : nullptr;
        if (piece != nullptr && piece->IsValidPowerupTarget())
            piece->OnHold(true, this, HoldPieceShowDingDong::DontShow);
    }
    if (_spreadJelly) SpreadJelly(OwnTile(), JellySpawnOrigin::BOMB);
}

void DiscoBomb::HitAlgorithm() {
    const Board& board = *Board::Instance();
    // The queue is emptied before the loop, so neighbours found now wait for the next call.
    // Without this the whole board would go in one step.
    for (Tile* tile : std::exchange(_checkNowQueue, {})) {
        if (tile == nullptr) continue;
        const Vector2Int pos = tile->BoardPos();
        // The start tile only passes the wave on. So does a tile that is in HitTiles before its
        // turn, for example as part of a larger obstacle marked from another tile.
        if (pos != BoardPos && !HitTiles->contains(tile->Id())) {
            if (_spreadJelly) SpreadJelly(tile, JellySpawnOrigin::BOMB);
            Match(pos, nullptr, Source, false);
        }
        for (const Vector2Int way :
             {Vector2Int(0, 1), Vector2Int(1, 0), Vector2Int(0, -1), Vector2Int(-1, 0)}) {
            const Tile* next = board.GetTile(pos + way);
            if (next == nullptr || _visitedTiles.contains(next->Id())) continue;
            // The check runs when a tile joins the queue, one step before its own hit.
            if (!HitTiles->contains(next->Id())) CheckMultiTileObstacles(*next);
            _visitedTiles.insert(next->Id());
            _checkNowQueue.push_back(next);
        }
    }
}

// What the wave could not clear goes on.
void DiscoBomb::DestroyBomb() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr) piece->ReleaseFrom(*this);
    }
    Owner().Destroy();
}

void DiscoBomb::PlaySound() {
    SoundManager::TryPlayRestart(SoundDictionary::DISCO_BOMB_ID);
}

// ---- twice

void SuperDiscoBomb::Init(int) {
    // The base Init isn't called, so these listeners are the only ones set up here, and the first
    // wave doesn't end the bomb.
    _animationStateHandler->AddListener(0, this, &SuperDiscoBomb::OnExplodingDisco);
    _animationStateHandler->AddListener(2, this, &SuperDiscoBomb::OnExplodingDisco2);
    _animationStateHandler->AddListener(3, this, &SuperDiscoBomb::OnFinishedExploding);
    Source = this;
    InitExplosion();
}

void SuperDiscoBomb::OnExplodingDisco2() {
    // Comes before InitExplosion, which hands Source on to its match.
    SwitchSource();
    InitExplosion();
    _offset = 0;
    OnExploding();
}

void SuperDiscoBomb::PlaySound() {
    SoundManager::TryPlayRestart(SoundDictionary::SUPER_DISCO_BOMB_ID);
}

DESCRIBE(DiscoBomb) {
    // PlaySound is virtual, so this one entry also plays the other sound on a SuperDiscoBomb.
    Operation<&Self::PlaySound>();
}
DESCRIBE(SuperDiscoBomb) {}

}
