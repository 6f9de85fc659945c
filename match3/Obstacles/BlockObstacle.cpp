/*
 * Turns matches on or beside an obstacle into OnHit calls once the acceptance checks let them
 * through; what a hit does is up to the derived kinds.
 */
#include "match3/Obstacles/BlockObstacle.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void BlockObstacle::OnTileMatched(Object* source, int numHits) {
    if (AcceptsTileHit(source)) OnHit(numHits);
}

void BlockObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    if (AcceptsSideHit(match)) OnHit(numHits);
}

void BlockObstacle::SetAtWork(bool isAtWork) {
    // A second call with true adds nothing while a mark is held, so calls with true need not be
    // counted against calls with false.
    if (isAtWork && _busyMark == nullptr) _busyMark = &Board::Instance()->GetBoardView().AddBusyMark();
    if (!isAtWork && _busyMark != nullptr) _busyMark->Destroy();
}

void BlockObstacle::ShowMatchedEffect() const {
    ShowEffect(_onMatchedEffectTemplate, Owner().Position());
}

void BlockObstacle::Burst() {
    ShowMatchedEffect();
    CountAndLeave();
}

// A match has the colour of its first piece; a disco ball stands for its own.
void ColorBlockObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    // The match is remembered before its colour is known, so later calls for it end here whatever
    // the search below finds.
    if (match == nullptr || !TryAddMatch(*match)) return;
    for (const Tile* tile : match->Tiles) {
        if (const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr)
            return OnHit(numHits, piece->IsDiscoType() ? piece->GetColorType() : piece->GetPieceType());
    }
    Log::Error("no valid tiles in match");
}

DESCRIBE(BlockObstacle) {
    Field<&Self::_onMatchedEffectTemplate>();
}
DESCRIBE(ColorBlockObstacle) {}

}
