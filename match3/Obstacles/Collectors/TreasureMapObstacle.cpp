/*
 * Covers a map with breakable pieces and opens it after as many landings as it has tiles.
 * SetObstacleType builds and shuffles the pieces. For a bottle, CanCollect makes the claim,
 * SpawnFlyingPiece reserves a piece and sends the bottle there, and the landing breaks the piece
 * and calls FinishCollect. The last landing starts the animation whose DONE state calls OnMatch.
 */
#include "match3/Obstacles/Collectors/TreasureMapObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- one tile

void TreasureMapBreakablePiece::OnCreated() {
    ColorType = PieceType::TREASUREBOTTLE;
    StatesOf(*_animator).AddListener(int(AnimationStates::DONE), this, &TreasureMapBreakablePiece::Hide);
}

void TreasureMapBreakablePiece::Break() {
    ShowBreakEffect();
    // Unlike the base, it does not hide at once: the RUN animation plays first, and the DONE state
    // calls Hide.
    _animator->SetTrigger(NameOf(AnimationStates::RUN));
}

void TreasureMapBreakablePiece::SetEdgeMasks(const SpriteAutotiler::Neighbours& matrix) {
    const auto set = [this](SceneObject* mask, bool goesOn) {
        // A side may lack a mask. One is active where the cover ends, so with a neighbour on the
        // left _edgeMaskLeft is off.
        if (mask != nullptr) mask->SetActive(_useEdgeMasks && !goesOn);
    };
    set(_edgeMaskBot, matrix[1][0]);
    set(_edgeMaskLeft, matrix[0][1]);
    set(_edgeMaskRight, matrix[2][1]);
    set(_edgeMaskTop, matrix[1][2]);
}

TreasureMapBreakablePiece* TreasureMapCell::Build(const SpriteAutotiler::Neighbours& matrix) const {
    _spriteAutotiler->BuildTileQuad8Directions(matrix);
    TreasureMapBreakablePiece* cover = Instantiate(*_breakablePieceTemplate, _coverParent.Get());
    cover->SetEdgeMasks(matrix);
    return cover;
}

// ---- the map

void TreasureMapObstacle::OnCreated() {
    StatesOf(*_animator).AddListener(int(AnimationState::DONE), this, &TreasureMapObstacle::OnMatch);
}

void TreasureMapObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    if (!Cover()) return;
    // The size decides, whatever count was there before: 2 by 3 tiles want 6 bottles.
    HitsRemaining = TotalRemaining = int(Tiles.size());
    _helperObstacles =
        CreateHelpers<TreasureMapHelperObstacle>(ObstacleType::TREASUREMAPHELPER, _helperParent);
    _breakablePieces.push_back(Cell.Build(GetAdjacencyMatrix(*GetTile())));
    for (const TreasureMapHelperObstacle* helper : _helperObstacles)
        _breakablePieces.push_back(helper->Cell.Build(GetAdjacencyMatrix(*helper->GetTile())));
    // Pieces are taken by rising index, so shuffling here is what makes them break in mixed order.
    Random::Shuffle(_breakablePieces);

    // Counts on Tiles ending with the corner opposite the map's own tile. For 2 by 2, across is
    // (1, 1) and the middle (0.5, 0.5).
    const Vector2Int across = Tiles.back()->BoardPos() - GetTile()->BoardPos();
    const Vector2 middle = Vector2(float(across.x), float(across.y)) * 0.5f;
    _mapParent->SetLocalPosition(middle);
    _backgroundParent->SetLocalPosition(middle);
    _mapRenderer->SetSize(Size());
    _backgroundRenderer->SetSize(Size());
}

bool TreasureMapObstacle::CanCollect(PieceType pieceType, bool doCollect) {
    if (TotalRemaining < 1 || pieceType != PieceType::TREASUREBOTTLE) return false;
    // A bool counts as 0 or 1, so a mere question leaves the total alone.
    TotalRemaining -= doCollect;
    return true;
}

void TreasureMapObstacle::SpawnFlyingPiece(PieceType pieceType, const Tile& originTile) {
    if (_currBreakableIndex >= _breakablePieces.size()) return;
    // The index moves at launch and not at landing, so two bottles in the air head for different
    // pieces.
    const Ref<TreasureMapBreakablePiece> cover = _breakablePieces[_currBreakableIndex++];
    FlyPiece(pieceType, originTile, cover->Owner().Position(), [this, cover] {
        cover->Break();
        FinishCollect();
    });
}

void TreasureMapObstacle::FinishCollect() {
    // Counts landings, where TotalRemaining counts claims, so the map waits for claimed bottles
    // that are still flying.
    if (--HitsRemaining > 0) return;
    _animator->SetTrigger(NameOf(AnimationState::RUN));
    KeepBoardBusy();
}

void TreasureMapObstacle::OnMatch() {
    AdjustBehindLayerObstacles(true);
    SoundManager::TryPlaySingle(SoundDictionary::TREASURE_MAP_MATCH);
    FlyToUIParent::Launch(_spawnItemTemplate, _goalType, _mapParent->Position(), 1.4f);
    for (const Tile* tile : Tiles) ShowEffect(_onMatchedEffectTemplate, tile->Owner().Position());
    for (HelperObstacle* helper : _helperObstacles) helper->DoDestroy();
    CountAndLeave();
}

DESCRIBE(TreasureMapBreakablePiece) {
    Field<&Self::_animator>();
    Field<&Self::_useEdgeMasks>();
    Field<&Self::_edgeMaskTop>();
    Field<&Self::_edgeMaskBot>();
    Field<&Self::_edgeMaskRight>();
    Field<&Self::_edgeMaskLeft>();
}
DESCRIBE(TreasureMapCell) {
    Field<&Self::_spriteAutotiler>();
    Field<&Self::_coverParent>();
    Field<&Self::_breakablePieceTemplate>();
}
DESCRIBE(TreasureMapHelperObstacle) {
    Field<&Self::Cell>();
}
DESCRIBE(TreasureMapObstacle) {
    Field<&Self::Cell>();
    Field<&Self::_spawnItemTemplate>();
    Field<&Self::_onMatchedEffectTemplate>();
    Field<&Self::_mapParent>();
    Field<&Self::_backgroundParent>();
    Field<&Self::_mapRenderer>();
    Field<&Self::_backgroundRenderer>();
    Field<&Self::_animator>();
}

}
