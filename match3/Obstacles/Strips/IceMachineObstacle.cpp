/*
 * Shrinks a strip by one tile a hit and gives up its tiles as it goes. SetObstacleType chooses the
 * view by Direction, connects its listeners and creates the helpers. OnHit lowers HitsRemaining at
 * once and starts the shrinking, while HitMachine runs later as the view's callback and removes
 * one helper, so helpers can lag behind hits. After the last hit the view's listeners lead to
 * OnMatchAnimation and OnMatch, which removes the helpers that are left.
 */
#include "match3/Obstacles/Strips/IceMachineObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Strips/IceMachineView.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void IceMachineObstacle::OnCreated() {
    _hitSfxName = SoundDictionary::ICE_MACHINE_HIT;
    _matchSfxName = SoundDictionary::ICE_MACHINE_MATCH;
}

void IceMachineObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    if (_width == _height) {
        Log::Error(Format(
            "[{0}] {1} has equal width and height. Please set it so that they are not the same values.",
            GetType().Name(), Name()));
        return TakeAway();
    }
    _horizontalView->Hide();
    _verticalView->Hide();
    if (Direction == Directions::NONE)
        return Log::Error(Format("[{0}] {1} has no Direction set.", GetType().Name(), Name()));

    const bool isHorizontal = OffsetOf(Direction).x != 0;
    // One less than the length along Direction: a horizontal machine of width 5 takes 4 hits.
    HitsRemaining = (isHorizontal ? _width : _height) - 1;
    _currentView = isHorizontal ? _horizontalView : _verticalView;
    _currentView->AddOnMatchListener([this] { OnMatchAnimation(); });
    _currentView->AddFinishListener([this] { OnMatch(); });
    _currentView->Show({float(_width), float(_height)}, Direction);
    _helperObstacles = CreateHelpers<HelperObstacle>(ObstacleType::HELPER, _helperParent);
    // Nearest to the parent's origin first, so that HitMachine can take the farthest from the
    // back.
    std::ranges::stable_sort(_helperObstacles, {}, [](const Ref<HelperObstacle>& helper) {
        return helper->Owner().LocalPosition().Length();
    });
}

// However hard, a hit takes one tile. Those after the last do nothing.
void IceMachineObstacle::OnHit(int) {
    // _currentView is not set if SetObstacleType stopped for want of a Direction.
    if (HitsRemaining < 1 || _currentView == nullptr) return;
    SoundManager::TryPlayRestart(_hitSfxName);
    if (--HitsRemaining > 0) {
        DamageState = DamageStates::HIT;
        SetAtWork(true);
        return _currentView->Shrink(1, [this] { HitMachine(); });
    }
    DamageState = DamageStates::MATCH;
    KeepBoardBusy();
    // The last step needs no callback, since the match and finish listeners take over.
    _currentView->Shrink(1, {});
}

void IceMachineObstacle::HitMachine() {
    if (DamageState == DamageStates::HIT) DamageState = DamageStates::NONE;
    if (_helperObstacles.empty()) return;
    HelperObstacle& farthest = *_helperObstacles.back();
    _helperObstacles.pop_back();
    // Done while the helper still exists to name its tile.
    std::erase(Tiles, farthest.GetTile());
    farthest.DoDestroy();
    // Say 4 hits and 4 helpers at the start, then two quick hits: after the first step 3 helpers
    // stand against 2 hits, so work goes on; after the second they are equal and it ends.
    SetAtWork(int(_helperObstacles.size()) > HitsRemaining); // more steps wait
}

void IceMachineObstacle::OnMatchAnimation() {
    SoundManager::TryPlayRestart(_matchSfxName);
    ShowMatchedEffect();
}

void IceMachineObstacle::OnMatch() {
    CountGoal();
    for (HelperObstacle* helper : _helperObstacles) helper->DoDestroy();
    CountAndLeave();
}

DESCRIBE(IceMachineObstacle) {
    Field<&Self::_horizontalView>();
    Field<&Self::_verticalView>();
    Field<&Self::_helperParent>();
}

}
