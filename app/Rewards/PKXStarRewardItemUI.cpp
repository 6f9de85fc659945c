/*
 * Adds effects and two global events to the base class's star flight. Init announces the start and
 * listens for the animation state before the move, which spawns the first effect; Complete
 * announces the landing, spawns the second effect and removes the first.
 */
#include "app/Rewards/PKXStarRewardItemUI.h"

#include "common/Flights/FlyToTargetUI.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PKXStarRewardItemUI::Init(SceneObject* destination, int amount, int numKey) {
    StarRewardItemUI::Init(destination, amount, numKey);
    OnStarRewardInitialized()();
    GetComponent<AnimatorStateHandler>()->AddListener(int(FlyToTargetUI::AnimationState::PREPTOMOVE), this,
                                                      &Self::OnPrepToMove);
}

void PKXStarRewardItemUI::OnPrepToMove() {
    _prepToMoveParticles = MakeHere(_sceneObjectToInstantiateOnPrepToMove);
    if (_prepToMoveParticles != nullptr) _prepToMoveParticles->SetAsFirstSibling();
}

void PKXStarRewardItemUI::Complete() {
    StarRewardItemUI::Complete();
    OnStarRewardComplete()();
    MakeHere(_sceneObjectToInstantiate);
    // Still null if the animation never reached that state or no effect is set for it.
    if (_prepToMoveParticles != nullptr) _prepToMoveParticles->Destroy();
}

// The copy goes under the star's parent, not the star itself, so it stays put when the star flies
// on.
SceneObject* PKXStarRewardItemUI::MakeHere(const SceneObject* effect) const {
    if (effect == nullptr) return nullptr;
    return Instantiate(*effect, {.parent = Owner().Parent(), .position = Owner().Position()});
}

DESCRIBE(PKXStarRewardItemUI) {
    Field<&Self::_sceneObjectToInstantiate>("sceneObjectToInstantiate");
    Field<&Self::_sceneObjectToInstantiateOnPrepToMove>("sceneObjectToInstantiateOnPrepToMove");
}

}
