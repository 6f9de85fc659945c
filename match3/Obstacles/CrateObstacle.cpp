/*
 * Turns a crate's type into a number of hits and takes them off as matches land on it or beside
 * it. Both match handlers filter first and pass on to OnHit, which either breaks a board or ends
 * the crate through OnMatch. HitsRemaining and the list of boards have to stay in step, since the
 * hits left pick the board that breaks.
 */
#include "match3/Obstacles/CrateObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Effects/MatchEffect.h"
#include "match3/Matching/Match.h"
#include "match3/Obstacles/BreakablePhysicsPiece.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void CrateObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    // Relies on the crate types being numbered in a row: CRATE gives 1 hit, the type numbered one
    // higher gives 2. A type outside the range leaves HitsRemaining as it was.
    if (type >= ObstacleType::CRATE && type <= ObstacleType::CRATE_4)
        HitsRemaining = 1 + int(type) - int(ObstacleType::CRATE);
    const int boards = HitsRemaining - 1;
    if (int(_pieces.size()) < boards)
        return Log::Error("Missing sprite for crate " + std::to_string(HitsRemaining));
    // The last hit needs no board, so 2 hits keep _pieces[0] and hide the rest.
    for (size_t i = size_t(std::max(boards, 0)); i < _pieces.size(); i++) _pieces[i]->Hide();
}

void CrateObstacle::SetColorType(PieceType color) {
    _colorType = color;
    if (const auto* pair = PieceTypeSpritePair::GetPairFromList(color, _crateSpriteLib))
        _spriteRenderer->SetSprite(pair->_sprite);
    for (BreakablePhysicsPiece* piece : _pieces) piece->SetVisuals(color);
}

void CrateObstacle::OnTileMatched(Object* source, int numHits) {
    if (AcceptsTileHit(source)) OnHit(numHits);
}

void CrateObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    // A coloured crate needs a match to compare with, so a hit without one is refused here. A
    // plain crate passes the null on to AcceptsSideHit.
    if (_colorType != PieceType::NONE && (match == nullptr || ColorOf(*match) != _colorType)) return;
    if (AcceptsSideHit(match)) OnHit(numHits);
}

// That of its first piece. A disco ball stands for its own colour, a super one for every colour that it holds
// beside the crate.
PieceType CrateObstacle::ColorOf(const Match& match) const {
    const Piece* first = nullptr;
    for (const Tile* tile : match.Tiles) {
        if (tile != nullptr && first == nullptr) first = tile->GetPiece();
    }
    // NONE can't equal the colour of a coloured crate, so a match without pieces doesn't hit it.
    if (first == nullptr) return PieceType::NONE;
    if (first->GetPieceType() == PieceType::DISCO) return first->GetColorType();
    if (first->GetPieceType() != PieceType::SUPER_DISCO) return first->GetPieceType();
    // Looks for a held piece of the crate's own colour next to it and answers with that colour,
    // which makes the comparison in OnAdjacentTileMatched succeed.
    for (const Tile* tile : Board::Instance()->GetAdjacentTiles(*GetTile())) {
        const Piece* piece = tile->GetPiece();
        if (piece != nullptr && piece->IsColorPiece() && piece->IsInDiscoHold() &&
            piece->GetPieceType() == _colorType)
            return _colorType;
    }
    return PieceType::SUPER_DISCO;
}

void CrateObstacle::OnHit(int numHits) {
    HitsRemaining -= numHits;
    if (HitsRemaining < 1) {
        SoundManager::TryPlaySingle(_matchSFX);
        return OnMatch();
    }
    SoundManager::TryPlaySingle(_hitSFX);
    // Going from 3 hits to 2 breaks _pieces[1], and from 2 to 1 breaks _pieces[0]. The check keeps
    // the index inside the list for a crate that has fewer boards than its hits call for.
    if (HitsRemaining <= int(_pieces.size())) _pieces[size_t(HitsRemaining - 1)]->Break();
}

void CrateObstacle::OnMatch() {
    CountGoal();
    if (_colorType != PieceType::NONE)
        PieceCollectionManager::Instance()->NotifyObstacleMatched(Match3EventGoalTypes::ColoredCrates,
                                                                  Owner().Position());
    ShowEffect(_onMatchedEffectTemplate, Owner().Position(), _colorType);
    CountAndLeave();
}

DESCRIBE(CrateObstacle) {
    Field<&Self::_spriteRenderer>();
    Field<&Self::_pieces>();
    Field<&Self::_crateSpriteLib>();
    Field<&Self::_onMatchedEffectTemplate>();
    Field<&Self::_hitSFX>();
    Field<&Self::_matchSFX>();
}

}
