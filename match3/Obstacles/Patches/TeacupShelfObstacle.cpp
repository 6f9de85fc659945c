/*
 * Runs a shelf with one breakable cup per tile. SetObstacleType gathers the obstacle's own cell
 * and those of its helpers in _parts, which the later steps go through without telling them apart.
 * The frame is built once the game mode runs its start actions. Each hit that finds a standing cup
 * breaks it and lowers HitsRemaining, and the last one leads to OnMatch.
 */
#include "match3/Obstacles/Patches/TeacupShelfObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Patches/TeacupShelfBorder.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void TeacupBreakablePiece::OnCreated() {
    LowerFlagAfter(*_animator, int(AnimationState::SHAKE), NameOf(AnimationState::SHAKE));
}

void TeacupBreakablePiece::Shake() {
    _animator->SetBool(NameOf(AnimationState::SHAKE), true);
}

void TeacupShelfObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    _helperObstacles = CreateHelpers<TeacupHelperObstacle>(ObstacleType::TEACUPHELPER, _helperParent);
    // The obstacle's own tile goes in first and the helpers follow, so HitsRemaining below equals
    // the number of cups: three helpers make it 4.
    _parts = {{GetTile(), Cell}};
    for (const TeacupHelperObstacle* helper : _helperObstacles)
        _parts.push_back({helper->GetTile(), helper->Cell});
    HitsRemaining = int(_parts.size());
    for (const Part& part : _parts) {
        part.cell._border->Init(*this);
        LowerFlagAfter(*part.cell._animator, int(AnimationState::HIT), NameOf(AnimationState::HIT));
    }
    // The shelf may be gone by the time this action runs, so it is held by a Ref and checked
    // before its routine starts.
    GameModeBase::Instance()->AddOnStartAction([shelf = Ref(this)] {
        if (shelf != nullptr) shelf->StartRoutine(shelf->BuildBorders());
    });
}

// Lines look for corners, so all of those must stand first.
Routine TeacupShelfObstacle::BuildBorders() {
    for (const Part& part : _parts) part.cell._border->SetBorder(part.tile);
    // The frame's corners are set for all parts before this wait, and lines are generated for all
    // parts before any corner is adjusted. Merging these loops would let a tile look for corners
    // that its neighbours have not set yet.
    co_await NextFrame();
    for (const Part& part : _parts) part.cell._border->GenerateLines(true);
    for (const Part& part : _parts) part.cell._border->AdjustCorner();
}

void TeacupShelfObstacle::OnHit(int, Tile& tile) {
    const auto hit = std::ranges::find_if(_parts, [&tile](const Part& part) { return part.tile == &tile; });
    // The number of hits is not used: one call breaks at most one cup, and a tile whose cup is
    // already broken takes nothing more.
    if (hit == _parts.end() || !hit->cell._breakablePiece->IsStanding()) return;
    hit->cell._breakablePiece->Break();
    SoundManager::TryPlaySingle(SoundDictionary::TEACUP_SHELF_HIT);
    CountGoal();
    // The last cup returns here, before the rattling below, since OnMatch destroys the helpers
    // whose animators that loop would use.
    if (--HitsRemaining < 1) return OnMatch();
    for (const Part& part : _parts) {
        part.cell._animator->SetBool(NameOf(AnimationState::HIT), true);
        // The board rattles on every tile, but only cups that still stand are shaken.
        if (part.cell._breakablePiece->IsStanding()) part.cell._breakablePiece->Shake();
    }
}

void TeacupShelfObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::TEACUP_SHELF_MATCH);
    // Each effect is shown before its helper is destroyed, because it takes its position from that
    // helper.
    for (HelperObstacle* helper : _helperObstacles) {
        ShowEffect(_onMatchedEffectTemplate, helper->Owner().Position());
        helper->DoDestroy();
    }
    Burst();
}

DESCRIBE(TeacupBreakablePiece) {
    Field<&Self::_animator>();
}
DESCRIBE(TeacupCell) {
    Field<&Self::_breakablePiece>();
    Field<&Self::_border>();
    Field<&Self::_animator>();
}
DESCRIBE(TeacupHelperObstacle) {
    Field<&Self::Cell>();
}
DESCRIBE(TeacupShelfObstacle) {
    Field<&Self::Cell>();
}

}
