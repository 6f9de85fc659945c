/*
 * Small helpers that let obstacles show effects, pick pictures, steer animator flags and play
 * sounds without testing for missing templates, colours or sound ids themselves.
 */
#include "match3/Obstacles/ObstacleParts.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Effects/MatchEffect.h"

namespace Match3 {

void ShowEffect(const SceneObject* effect, Vector3 position) {
    if (effect != nullptr) Instantiate(*effect, CopyOptions{.position = position});
}

void ShowEffect(const PieceTypeParticleRecolorer* effect, Vector3 position, PieceType color) {
    if (effect != nullptr) Instantiate(*effect, CopyOptions{.position = position})->Init(color);
}

// With three effects, hit indices 0, 1 and 2 take their own and 5 takes the last.
void ShowHitEffect(const std::vector<Ref<SceneObject>>& effects, int hitIndex, Vector3 position) {
    if (!effects.empty()) ShowEffect(effects[std::min(size_t(hitIndex), effects.size() - 1)], position);
}

// With three stages, 2 hits left show index 1, and 5 left show index 2. At 0 the index is -1, so
// all of them are switched off.
void ShowStage(const std::vector<Ref<SpriteRenderer>>& stages, int hitsRemaining) {
    const int shown = std::min(hitsRemaining, int(stages.size())) - 1;
    for (int i = 0; i < int(stages.size()); i++) stages[size_t(i)]->SetEnabled(i == shown);
}

void ShowColor(SpriteRenderer& renderer, PieceType color, const std::vector<PieceTypeSpritePair>& pictures) {
    if (const auto* pair = PieceTypeSpritePair::GetPairFromList(color, pictures))
        renderer.SetSprite(pair->_sprite);
}

// The animator must have a handler beside it, as the result is dereferenced unchecked.
AnimatorStateHandler& StatesOf(const Animator& animator) {
    return *animator.GetComponent<AnimatorStateHandler>();
}

// The listener keeps a reference and a view, not copies: the animator and the flag's text must
// outlive it, as a string literal does.
void LowerFlagAfter(Animator& animator, int state, std::string_view flag) {
    StatesOf(animator).AddListenerExit(state, [&animator, flag] { animator.SetBool(flag, false); });
}

void PlayOverlap(const std::string& soundId) {
    if (!soundId.empty()) SoundManager::Instance()->PlayOverlap(soundId);
}

}
