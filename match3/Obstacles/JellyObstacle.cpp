/*
 * Shows one tile's jelly and reports to JellyManager how far its growth has come. SetObstacleType
 * hides the visuals and registers the jelly, SpawnIn notes where it comes from, and StartAnimate
 * brings it into view when the manager says so. The two animation flags are what the manager polls
 * to start the next in line.
 */
#include "match3/Obstacles/JellyObstacle.h"

#include "common/Sound/SoundManager.h"
#include "common/Widgets/SpriteAutotiler.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void JellyObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    JellyManager* manager = JellyManager::Instance();
    if (manager == nullptr) return TakeAway();
    // Must be saved before the order is changed, because ResetSortOrder counts from it.
    _startLayerOrder = _backgroundRend->SortingOrder();
    _mainVisualsTransform->SetActive(false);
    manager->AddJellyObstacle(*this);
}

void JellyObstacle::SpawnIn(JellySpawnOrigin origin) {
    // Without this listener a growing jelly would stay marked as animating, and those queued
    // behind it would wait for ever.
    _animatorStateHandler->AddListener(int(AnimationState::DONE), this, &JellyObstacle::OnAnimateDone);
    CountGoal();
    SoundManager::TryPlaySingle(SoundDictionary::JELLY_SPREAD);
    ShowEffect(_onSpawnedEffectTemplate, Owner().Position());
    _spawnOrigin = origin;
}

void JellyObstacle::StartAnimate() {
    // NONE and BOMB skip the growth: the jelly appears at once and counts as done, so the queue
    // moves on at its next look. HELICOPTER and DISCO fall through to CENTER below.
    _isAnimating = _spawnOrigin != JellySpawnOrigin::NONE && _spawnOrigin != JellySpawnOrigin::BOMB;
    _doneAnimating = !_isAnimating;
    if (_isAnimating) {
        const auto anchor =
            std::find_if(_animationAnchors.begin(), _animationAnchors.end(),
                         [this](const auto& candidate) { return candidate.PivotOrigin == _spawnOrigin; });
        // Without an anchor for that side the visuals stay under their present parent.
        if (anchor != _animationAnchors.end()) _mainVisualsTransform->SetParent(anchor->PivotParent);
        // It comes from that side, so it grows away from it.
        const AnimationState growth = _spawnOrigin == JellySpawnOrigin::UP     ? AnimationState::TOP_TO_BOTTOM
                                      : _spawnOrigin == JellySpawnOrigin::DOWN ? AnimationState::BOTTOM_TO_TOP
                                      : _spawnOrigin == JellySpawnOrigin::LEFT ? AnimationState::LEFT_TO_RIGHT
                                      : _spawnOrigin == JellySpawnOrigin::RIGHT
                                          ? AnimationState::RIGHT_TO_LEFT
                                          : AnimationState::CENTER;
        _animator->SetTrigger(NameOf(growth));
    }
    _mainVisualsTransform->SetActive(true);
}

void JellyObstacle::OnAnimateDone() {
    _isAnimating = false;
    _doneAnimating = true;
}

void JellyObstacle::BuildBorders(const JellyManager::Neighbours& grid) {
    _spriteAutotiler->BuildTileQuad8Directions(grid);
}

void JellyObstacle::ChangeSortOrder(int order) {
    // The background lies one below the borders, which keeps the outline visible on top of it.
    _backgroundRend->SetSortingOrder(order - 1);
    for (SpriteRenderer* border : _borderRends) border->SetSortingOrder(order);
}

void JellyObstacle::ResetSortOrder() {
    // The added 1 makes up for the one that ChangeSortOrder takes off. With a saved order of 10 it
    // passes 11, so the background returns to 10 and the borders get 11.
    ChangeSortOrder(_startLayerOrder + 1);
}

DESCRIBE(JellyAnimationAnchor) {
    Field<&Self::PivotOrigin>();
    Field<&Self::PivotParent>();
}
DESCRIBE(JellyObstacle) {
    Field<&Self::_spriteAutotiler>();
    Field<&Self::_backgroundRend>();
    Field<&Self::_borderRends>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_mainVisualsTransform>();
    Field<&Self::_animationAnchors>();
    Field<&Self::_onSpawnedEffectTemplate>();
}

}
