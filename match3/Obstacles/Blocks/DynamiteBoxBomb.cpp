/*
 * Spreads a blast in waves from a box of 2 by 2 tiles over the board. Init hits the box itself,
 * fills the first two queues and puts the pieces that are valid powerup targets on hold. Each call
 * of HitAlgorithm then works off one wave and moves the three queues forward by one. Tiles enter a
 * queue through Enqueue, which uses _visitedTiles to let each in only once. DestroyBomb lets go of
 * the held pieces before the base class ends the bomb.
 */
#include "match3/Obstacles/Blocks/DynamiteBoxBomb.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/States/PieceStates.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

namespace {

// Each tile of the box, from the lower left one, and where it faces outward.
struct Corner {
    Vector2Int offset, outward;
};
constexpr Corner Corners[] = {{{0, 0}, {-1, -1}}, {{0, 1}, {-1, 1}}, {{1, 0}, {1, -1}}, {{1, 1}, {1, 1}}};

}

void DynamiteBoxBomb::Init(Vector3 center, const std::vector<Ref<Tile>>& startTiles) {
    if (startTiles.size() != std::size(Corners)) {
        Log::Error("Cannot initialize DynamiteBoxBomb because it was not given exactly 4 starting tiles");
        return Owner().Destroy();
    }
    _animationStateHandler->AddListener(FINISHED_EXPLODE_ANIMATOR_STATE, this,
                                        &DynamiteBoxBomb::OnFinishedExploding);
    const Board& board = *Board::Instance();
    // A board 9 wide and 10 high gives 19 + 3 = 22; with a longer side of 7 or less nothing is
    // added.
    _radiusUsed = board.Width() + board.Height() + std::max(0, std::max(board.Width(), board.Height()) - 7);
    HitTiles = std::make_shared<HitSet>();

    BoardPos = startTiles.front()->BoardPos();
    for (const Tile* tile : startTiles) {
        // The smaller x and y are kept separately, so the tiles may come in any order. BoardPos is
        // final only after the loop, and the queues below count from it.
        BoardPos = {std::min(BoardPos.x, tile->BoardPos().x), std::min(BoardPos.y, tile->BoardPos().y)};
        Match(tile->BoardPos(), nullptr, nullptr, false);
        _spreadJelly |= HasJelly(tile);
        _visitedTiles.insert(tile->Id());
    }
    // For a box at (3, 3) these are the eight tiles along its sides, such as (2, 3) and (3, 2).
    // The four diagonal ones, such as (2, 2), follow a wave later.
    QueueLines(1, _checkNowQueue);
    for (const Corner& corner : Corners) Enqueue(BoardPos + corner.offset + corner.outward, _checkNextQueue);
    for (const Tile* tile : board.GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece != nullptr && piece->IsValidPowerupTarget())
            piece->OnHold(true, this, HoldPieceShowDingDong::DontShow);
    }

    Owner().SetPosition(center);
    _exploding = true;
    SetHaloScale(float(_haloMaxScaleSize));
    SoundManager::TryPlaySingle(SoundDictionary::DYNAMITE_BOX_EXPLOSION);
}

void DynamiteBoxBomb::QueueLines(int distance, Queue& queue) {
    for (const Corner& corner : Corners) {
        Enqueue(BoardPos + corner.offset + Vector2Int(corner.outward.x * distance, 0), queue);
        Enqueue(BoardPos + corner.offset + Vector2Int(0, corner.outward.y * distance), queue);
    }
}

void DynamiteBoxBomb::Enqueue(Vector2Int pos, Queue& queue) {
    Tile* tile = Board::Instance()->GetTile(pos);
    if (tile == nullptr || !_visitedTiles.insert(tile->Id()).second) return;
    if (!HitTiles->contains(tile->Id())) MarkDyingObstacle(*tile, *HitTiles, false);
    queue.push_back(tile);
}

void DynamiteBoxBomb::HitAlgorithm() {
    bool isLinear = _offset % 2 == 1 && !_noMoreLinesWaves;
    if (isLinear) {
        QueueLines(_lineOffset++, _checkFutureQueue);
        // The future queue is empty when a wave begins. If it still is, the lines found no
        // unvisited tile, and from now on each wave spreads to its neighbours.
        _noMoreLinesWaves = _checkFutureQueue.empty();
        isLinear = !_noMoreLinesWaves;
    }
    for (Tile* tile : std::exchange(_checkNowQueue, {})) {
        if (!HitTiles->contains(tile->Id())) {
            if (_spreadJelly) SpreadJelly(tile, JellySpawnOrigin::BOMB);
            Match(tile->BoardPos(), nullptr, nullptr, false);
        }
        if (isLinear) continue;
        // A tile that was already hit still passes the blast on. Its neighbours wait two waves
        // while the lines run, and one afterwards.
        for (const Directions way : {Directions::UP, Directions::RIGHT, Directions::DOWN, Directions::LEFT})
            Enqueue(tile->BoardPos() + OffsetOf(way),
                    _noMoreLinesWaves ? _checkNextQueue : _checkFutureQueue);
    }
    // Next becomes now, future becomes next, and future ends empty.
    _checkNowQueue = std::exchange(_checkNextQueue, std::exchange(_checkFutureQueue, {}));
}

void DynamiteBoxBomb::DestroyBomb() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece == nullptr || !piece->IsInHoldBySource(this)) continue;
        piece->OnFalling(true); // it may not have reached its tile yet
    }
    Bomb::DestroyBomb();
}

DESCRIBE(DynamiteBoxBomb) {
    Field<&Self::_haloMaxScaleSize>();
}

}
