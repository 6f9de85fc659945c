/*
 * Gives the ice machine the sounds, sparks and socket picture of a steel pipe. The shrinking
 * itself stays with the base view, whose routine calls CreateOnHitParticles at the start of a
 * step. The override component works once, at its start, on flips that the view must have set by
 * then.
 */
#include "match3/Obstacles/Strips/SteelPipeObstacle.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// Replaces the base class's version without calling it, so a pipe gets its sound names from here
// alone.
void SteelPipeObstacle::OnCreated() {
    _hitSfxName = SoundDictionary::STEEL_PIPE_HIT;
    _matchSfxName = SoundDictionary::STEEL_PIPE_MATCH;
}

void SteelPipeView::CreateOnHitParticles(Directions direction) {
    // A pipe's view serves one axis, so a direction that is neither of its two has no spawn point
    // and shows nothing.
    if (_onHitEffectTemplate == nullptr || (direction != _positiveDir && direction != _negativeDir)) return;
    const SceneObject& point =
        direction == _positiveDir ? *_onHitParticleSpawnPointPositive : *_onHitParticleSpawnPointNegative;
    SceneObject& effect = *Instantiate(*_onHitEffectTemplate, CopyOptions{.position = point.Position()});
    if (!_usingDirectionalParticles) return;
    // The effect flies to the right when unturned, so RIGHT needs 0 degrees and the others count
    // anticlockwise from there.
    const float turn = direction == Directions::UP     ? 90
                       : direction == Directions::LEFT ? 180
                       : direction == Directions::DOWN ? 270
                                                       : 0;
    effect.SetEulerAngles({0, 0, turn});
}

void SteelPipeObstacleOverride::OnStarted() {
    SpriteRenderer& crusher = *_crusherSpriteRenderer;
    // An unflipped socket already has the right picture and stays as it is.
    if (!crusher.FlipX() && !crusher.FlipY()) return;
    // The parts are moved to the other side to fit the new picture: with FlipX, one at (0.5, 0.25)
    // goes to (-0.5, 0.25).
    const Vector2 mirror = crusher.FlipX() ? Vector2(-1, 0) : Vector2(0, -1);
    for (SceneObject* part : {_crusherTransform.Get(), _crusherMaskTransform.Get()})
        part->SetLocalPosition(Vector2(part->LocalPosition()) * mirror);
    crusher.SetSprite(_mirroredSprite);
    // The new sprite is already drawn the other way round, so a flip left on would turn it back.
    crusher.SetFlipX(false);
    crusher.SetFlipY(false);
}

DESCRIBE(SteelPipeObstacle) {}
DESCRIBE(SteelPipeView) {
    Field<&Self::_onHitParticleSpawnPointPositive>();
    Field<&Self::_onHitParticleSpawnPointNegative>();
    Field<&Self::_positiveDir>();
    Field<&Self::_negativeDir>();
    Field<&Self::_usingDirectionalParticles>();
}
DESCRIBE(SteelPipeObstacleOverride) {
    Field<&Self::_crusherSpriteRenderer>();
    Field<&Self::_mirroredSprite>();
    Field<&Self::_crusherTransform>();
    Field<&Self::_crusherMaskTransform>();
}

}
