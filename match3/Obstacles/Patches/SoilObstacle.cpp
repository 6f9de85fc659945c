/*
 * Runs a patch of soil in which the obstacle and its helpers each keep their own hit count.
 * SetObstacleType creates the helpers and builds the picture of every part. OnHit finds the part
 * on the tile that was hit and wears it down; the first part to run out sets _isMatching, which
 * shuts out further hits, and starts ChainReaction. That routine spreads from the broken tile
 * through neighbouring tiles and clears each through ClearTile.
 */
#include "match3/Obstacles/Patches/SoilObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void SoilObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    const auto build = [this](Obstacle& part, const SoilCell& cell) {
        part.HitsRemaining = MAX_HITS;
        ShowStage(cell._backingStageObjects, MAX_HITS);
        cell._spriteAutotiler->BuildTileQuad8Directions(GetAdjacencyMatrix(*part.GetTile()));
    };
    _helperObstacles = CreateHelpers<SoilHelperObstacle>(ObstacleType::SOILHELPER, _helperParent);
    build(*this, Cell);
    for (SoilHelperObstacle* helper : _helperObstacles) build(*helper, helper->Cell);
}

SoilHelperObstacle* SoilObstacle::HelperOn(const Tile& tile) const {
    // The null check matters during the chain, when helpers that were cleared earlier may be gone
    // while later tiles are still looked up.
    for (SoilHelperObstacle* helper : _helperObstacles) {
        if (helper != nullptr && helper->GetTile() == &tile) return helper;
    }
    return nullptr;
}

// Collects the tiles closest to breaking. A lower count starts the list afresh and an equal one
// joins it: with 4 left on the first tile and 3, 5 and 3 on the helpers, the first helper replaces
// the first tile, the second is skipped and the third is added.
std::vector<Tile*> SoilObstacle::GetTilesWithMostHits() const {
    std::vector<Tile*> tiles{GetTile()};
    int fewest = HitsRemaining;
    for (const SoilHelperObstacle* helper : _helperObstacles) {
        if (helper == nullptr || helper->HitsRemaining > fewest) continue;
        if (helper->HitsRemaining < fewest) tiles.clear();
        fewest = helper->HitsRemaining;
        tiles.push_back(helper->GetTile());
    }
    return tiles;
}

void SoilObstacle::OnHit(int numHits, Tile& tile) {
    SoilHelperObstacle* helper = HelperOn(tile);
    // A tile that belongs to no part of the patch is ignored.
    if (_isMatching || (helper == nullptr && &tile != GetTile())) return;
    Obstacle& part = helper != nullptr ? static_cast<Obstacle&>(*helper) : *this;
    SoilCell& cell = helper != nullptr ? helper->Cell : Cell;
    part.HitsRemaining -= numHits;
    SoundManager::TryPlayRestart(SoundDictionary::SOIL_HIT);
    // The index moves once per call, whatever numHits is, and stops at the end of the list, so
    // later hits on that tile show no effect.
    if (cell.HitEffectIndex < int(_onHitEffectTemplates.size()))
        ShowHitEffect(_onHitEffectTemplates, cell.HitEffectIndex++, part.Owner().Position());
    if (part.HitsRemaining > 0) return ShowStage(cell._backingStageObjects, part.HitsRemaining);
    _isMatching = true;
    RemoveHelicopterTarget();
    KeepBoardBusy();
    StartRoutine(ChainReaction(&tile));
}

// ---- the end

Routine SoilObstacle::ChainReaction(Ref<Tile> startTile) {
    // The routine works on its own copy of the tiles. A tile leaves this list as soon as it enters
    // a ring, so one that borders two cleared tiles is still cleared once.
    std::vector<Ref<Tile>> waiting = Tiles, ring{startTile};
    std::erase(waiting, startTile);
    while (true) {
        // The exchange hands the current ring to the loop and leaves ring empty to gather the next
        // one.
        for (const Tile* tile : std::exchange(ring, {})) {
            ClearTile(*tile);
            for (Tile* next : Board::Instance()->GetAdjacentTiles(*tile)) {
                if (std::erase(waiting, next) > 0) ring.push_back(next);
            }
        }
        if (ring.empty()) ring.swap(waiting); // what lies apart from the rest goes last
        if (ring.empty()) break;
        co_await Seconds(_chainReactionDelay);
    }
    CountAndLeave();
}

void SoilObstacle::ClearTile(const Tile& tile) {
    SoundManager::TryPlayRestart(SoundDictionary::SOIL_MATCH);
    CountGoal();
    ShowEffect(_onMatchedEffectTemplate, tile.Owner().Position());
    SoilHelperObstacle* helper = HelperOn(tile);
    helper != nullptr ? helper->DoDestroy() : OnMatch();
}

void SoilObstacle::OnMatch() {
    // The obstacle is only hidden here, because the chain that it runs may still have other tiles
    // to clear.
    _visualParent->SetActive(false);
    LeaveTiles();
}

DESCRIBE(SoilCell) {
    Field<&Self::_backingStageObjects>();
    Field<&Self::_spriteAutotiler>();
}
DESCRIBE(SoilHelperObstacle) {
    Field<&Self::Cell>();
}
DESCRIBE(SoilObstacle) {
    Field<&Self::Cell>();
    Field<&Self::_visualParent>();
    Field<&Self::_chainReactionDelay>();
    Field<&Self::_onHitEffectTemplates>();
}

}
