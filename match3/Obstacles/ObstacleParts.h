#pragma once
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class SpriteRenderer;
}

namespace Match3 {

// What most obstacles do with their effects, pictures and animators.

class PieceTypeParticleRecolorer;

// Nothing happens without a template.
void ShowEffect(const SceneObject* effect, Vector3 position);
void ShowEffect(const PieceTypeParticleRecolorer* effect, Vector3 position, PieceType color);
// The effect of the first hit, the second ...; the last one serves all further hits.
void ShowHitEffect(const std::vector<Ref<SceneObject>>& effects, int hitIndex, Vector3 position);

// Of one picture for each number of hits that may be left, the first for the last hit.
void ShowStage(const std::vector<Ref<SpriteRenderer>>& stages, int hitsRemaining);
// Nothing changes for a colour that has no picture.
void ShowColor(SpriteRenderer& renderer, PieceType color, const std::vector<PieceTypeSpritePair>& pictures);

AnimatorStateHandler& StatesOf(const Animator& animator);
// For a flag that asks for one shake: it falls when the animator leaves the state of that number.
void LowerFlagAfter(Animator& animator, int state, std::string_view flag);

void PlayOverlap(const std::string& soundId); // by the sound's own rule; an empty id is silence

}
