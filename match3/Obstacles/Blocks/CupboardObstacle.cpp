/*
 * Takes a cupboard apart hit by hit: the door opens first, then plates are knocked out, and the
 * last hit starts the destroy animation. Hits come from tiles, matches beside it and rocket
 * combos, each through its own filter, and meet in OnHit, which picks the step by _animatorState.
 * The animator reports back through exit listeners: the end of OPENING hides the cover, and the
 * end of DESTROY calls OnMatch, which bursts the cupboard. HitsRemaining and _plates run down side
 * by side.
 */
#include "match3/Obstacles/Blocks/CupboardObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Matching/Match.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void CupboardPlate::OnMatched(const SceneObject* effect) {
    ShowEffect(effect, Owner().Position());
    Owner().SetActive(false);
}

void CupboardObstacle::OnCreated() {
    StatesOf(*_animator).AddListenerExit(int(AnimatorState::OPENING), this, &CupboardObstacle::ExitHideCover);
    LowerFlagAfter(*_animator, int(AnimatorState::HIT), NameOf(AnimatorState::HIT));
    StatesOf(*_animator).AddListenerExit(int(AnimatorState::DESTROY), this, &CupboardObstacle::OnMatch);
}

void CupboardObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = _maxHits;
    _openSfx = SoundDictionary::OPEN_CUPBOARD;
    _hitSfx = SoundDictionary::HIT_PLATE;
    _matchSfx = SoundDictionary::MATCH_CUPBOARD;
}

void BowlingBoxCupboardObstacle::SetObstacleType(ObstacleType type) {
    // Has to run first, since it sets the hits and also the plain cupboard's sounds, which are
    // replaced below.
    CupboardObstacle::SetObstacleType(type);
    _openSfx = SoundDictionary::BOWLING_BOX_OPEN;
    _hitSfx = SoundDictionary::BOWLING_BOX_HIT;
    _matchSfx = SoundDictionary::BOWLING_BOX_MATCH;
}

// ---- who hits

bool CupboardObstacle::IsInitialHitterAgain(const Object* hitter) {
    // A hit without a hitter counts, and it does not become the first one.
    if (hitter == nullptr) return false;
    if (_initialHitter) return *_initialHitter == hitter->Id();
    _initialHitter = hitter->Id();
    return false;
}

void CupboardObstacle::OnTileMatched(Object* source, int numHits) {
    if (HandleRocketBombHits(source)) return;
    // The check runs first for a helicopter too, so its id can be remembered although its repeated
    // hits count.
    if (!IsInitialHitterAgain(source) || As<IHelicopter>(source) != nullptr) OnHit(numHits);
}

void CupboardObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    if (!IsInitialHitterAgain(match)) OnHit(numHits);
}

// A combo hits as often as the limit says, wherever it went off. A rocket from afar hits a door only once.
bool CupboardObstacle::HandleRocketBombHits(Object* source) {
    const IRocket* rocket = As<IRocket>(source);
    const HitterInfo* origin = rocket != nullptr ? rocket->GetHitterInfo() : nullptr;
    if (origin == nullptr) return false;
    const bool isNear = IsAdjacent(origin->Origin);
    if (!isNear && _animatorState <= AnimatorState::OPENING && _hitters.contains(source->Id())) return true;
    // Hits are counted per combo, under the id of its origin. With a limit of 4, a hit from beside
    // that opens the door counts 2, the next two count 1 each, and a fourth is ignored.
    const auto [hits, isFirst] = _hitters.emplace(origin->Id(), 0);
    if (!isFirst && hits->second >= _rocketBombComboHitLimit) return true;
    hits->second += isNear && _animatorState == AnimatorState::NONE ? _rocketBombComboHitLimit / 2 : 1;
    TryAddToHitters(*source);
    OnHit(1);
    return true;
}

// ---- what a hit does

void CupboardObstacle::OnHit(int numHits) {
    if (_animatorState == AnimatorState::DESTROY) return;
    // Only more hits than are left go through at once. Anything less is a single step: 3 hits on a
    // closed door with 11 left just open it.
    if (numHits > HitsRemaining) {
        while (_animatorState != AnimatorState::DESTROY) OnPlateMatched();
    } else if (_animatorState == AnimatorState::NONE && _cover != nullptr) {
        OnCoverMatched();
    } else {
        OnPlateMatched();
    }
}

void CupboardObstacle::OnCoverMatched() {
    _animatorState = AnimatorState::OPENING;
    SoundManager::TryPlaySingle(_openSfx);
    _animator->SetBool(NameOf(AnimatorState::OPENING), true);
    HitsRemaining--;
}

void CupboardObstacle::ExitHideCover() {
    _cover->SetActive(false);
    // Hits during OPENING already take plates, so the cupboard may be in DESTROY by now and must
    // stay there.
    if (_animatorState == AnimatorState::OPENING) _animatorState = AnimatorState::OPEN;
    _animator->SetBool(NameOf(AnimatorState::OPEN), true);
    _animator->SetBool(NameOf(AnimatorState::OPENING), false);
}

// It ends with its hits or with its plates, whichever run out first.
void CupboardObstacle::OnPlateMatched() {
    if (_plates.empty()) return OnFullyMatched();
    CountGoal();
    // Drawn even when the order is fixed. The list is not empty here, so there is an index to
    // draw.
    const int drawn = Random::Range(0, CountsLeft());
    const auto plate = _plates.begin() + (_matchPlatesInOrder ? 0 : drawn);
    (*plate)->OnMatched(_onPlateMatchedEffectTemplate);
    _plates.erase(plate);
    _animator->SetBool(NameOf(AnimatorState::HIT), true);
    if (--HitsRemaining < 1 || _plates.empty()) return OnFullyMatched();
    SoundManager::TryPlaySingle(_hitSfx);
}

void CupboardObstacle::OnFullyMatched() {
    HitsRemaining = 0;
    _animatorState = AnimatorState::DESTROY;
    SoundManager::TryPlaySingle(_matchSfx);
    _animator->SetBool(NameOf(AnimatorState::DESTROY), true);
    KeepBoardBusy();
}

DESCRIBE(CupboardPlate) {}
DESCRIBE(CupboardObstacle) {
    Field<&Self::_maxHits>();
    Field<&Self::_cover>();
    Field<&Self::_plates>();
    Field<&Self::_animator>();
    Field<&Self::_matchPlatesInOrder>();
    Field<&Self::_onPlateMatchedEffectTemplate>();
}
DESCRIBE(BowlingBoxCupboardObstacle) {}

}
