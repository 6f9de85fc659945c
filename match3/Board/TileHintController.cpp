/*
 * Draws one tile's share of a hint outline by telling an autotiler which of the cells around it
 * belong to the same move, then lights the glow objects that fit the outline pieces it chose. The
 * highlight and the shimmy of the piece are switched by separate calls, and TurnOffHintEffects
 * ends all of them together. Init has to come first, as without a tile no outline is built.
 */
#include "match3/Board/TileHintController.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void TileHintController::BuildHintBorders(const std::vector<Tile*>& tiles) {
    if (_hintSpriteAutotiler == nullptr || _tile == nullptr) return;
    _hintSpriteAutotiler->BuildTileQuad8Directions(GetHintAdjacencyMatrix(tiles));
    // Reads the segment types that the autotiler has just chosen, so it must come after the build.
    SetHintBorderGlows();
    Run(true);
}

SpriteAutotiler::Neighbours
TileHintController::GetHintAdjacencyMatrix(const std::vector<Tile*>& tiles) const {
    // Indices are offsets plus 1: [0][2] is the upper left neighbour and [1][1] the tile itself,
    // which counts even if the list lacks it. Cells off the board are null and stay false, even if
    // the list holds a null.
    SpriteAutotiler::Neighbours matrix{};
    for (int x = -1; x <= 1; x++) {
        for (int y = -1; y <= 1; y++) {
            const Tile* tile = Board::Instance()->GetTile(_tile->BoardPos() + Vector2Int(x, y));
            matrix[size_t(x + 1)][size_t(y + 1)] =
                tile == _tile ||
                (tile != nullptr && std::find(tiles.begin(), tiles.end(), tile) != tiles.end());
        }
    }
    return matrix;
}

void TileHintController::SetHintBorderGlows() {
    for (const HintBorderQuadGlowInfo& info : _borderGlowInfos) {
        const auto type = _hintSpriteAutotiler->GetQuadSegmentType(info.QuadSector);
        for (const HintBorderSegmentGlowInfo& segment : info.SegmentInfos) {
            // Sets every glow object on or off, so glows of an earlier hint need no clearing
            // first. Each segment entry must have its GlowObject.
            segment.GlowObject->SetActive(segment.SegmentType == type);
        }
    }
}

void TileHintController::HideHintBorderGlows() {
    for (const HintBorderQuadGlowInfo& info : _borderGlowInfos) {
        for (const HintBorderSegmentGlowInfo& segment : info.SegmentInfos)
            segment.GlowObject->SetActive(false);
    }
}

void TileHintController::Run(bool isOn) {
    if (_animator != nullptr) _animator->SetBool("RUN", isOn);
}

// Can be called with no hint showing: the autotiler, animator, tile and piece are each tested
// before use.
void TileHintController::TurnOffHintEffects() {
    if (_hintSpriteAutotiler != nullptr) _hintSpriteAutotiler->HideAllSectors();
    HideHintBorderGlows();
    Run(false);
    TogglePieceHighlight(false);
    ShimmyPiece(Directions::NONE);
}

void TileHintController::TogglePieceHighlight(bool turnOn) {
    // The piece is looked up at the time of the call. If another one has come to the tile since
    // the highlight went on, that one is told to turn it off.
    if (Piece* piece = _tile != nullptr ? _tile->GetPiece() : nullptr) piece->ToggleHintHighlight(turnOn);
}

void TileHintController::ShimmyPiece(Directions direction) {
    if (Piece* piece = _tile != nullptr ? _tile->GetPiece() : nullptr) piece->HintShimmy(direction);
}

DESCRIBE(HintBorderSegmentGlowInfo) {
    Field<&Self::SegmentType>();
    Field<&Self::GlowObject>();
}
DESCRIBE(HintBorderQuadGlowInfo) {
    Field<&Self::QuadSector>();
    Field<&Self::SegmentInfos>();
}
DESCRIBE(TileHintController) {
    Field<&Self::_hintSpriteAutotiler>();
    Field<&Self::_animator>();
    Field<&Self::_borderGlowInfos>();
}

}
