/*
 * Makes the animator play a powerup's arrival and keeps the piece's sprites above the board while
 * it does. The overrider picks the clip table for the piece type; the controller sets the
 * triggers. Lift saves each sprite's order and raises it, and the listener registered in OnStarted
 * puts all of it back when the animator reports COMPLETE. CreateBoosterParticles uses the layer
 * that Lift worked out, so it has to run between the two.
 */
#include "match3/Pieces/PowerupFormAnimationController.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Effects/MatchEffectsFactory.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void AnimatorOverrider::Set(PieceType pieceType) {
    if (_animator == nullptr) {
        Log::Error("Missing Animator Component");
        return;
    }
    const auto choose = [&]() -> AnimatorTable* {
        switch (pieceType) {
        case PieceType::ROCKET_HORIZONTAL:
            return _overrideControllerRocketHorizontal;
        case PieceType::BOMB:
            return _overrideControllerBomb;
        case PieceType::HELICOPTER:
            return _overrideControllerHelicopter;
        case PieceType::DISCO:
            return _overrideControllerDisco;
        case PieceType::SUPER_DISCO:
            return _overrideControllerSuperDisco;
        // Vertical rockets come here, and so does any type without a case of its own, so SetClips
        // gets the vertical rocket's table for those too.
        default:
            return _overrideControllerRocketVertical;
        }
    };
    _animator->SetClips(choose());
}

void PowerupFormAnimationController::OnStarted() {
    if (AnimatorStateHandler* handler = _animatorStateHandler) {
        handler->AddListener(int(AnimationState::COMPLETE), this,
                             &PowerupFormAnimationController::OnComplete);
    }
}

void PowerupFormAnimationController::Trigger(AnimationState state) {
    // The enumerator's own name is the trigger, so renaming BOOSTER without renaming the
    // animator's trigger would stop that animation from starting.
    _animator->SetTrigger(NameOf(state));
}

void PowerupFormAnimationController::AnimatePouchReveal() {
    _animator->Play("PouchReveal");
}

void PowerupFormAnimationController::Lift(const std::vector<SpriteRenderer*>& renderers, int indexer) {
    _currentRenderers.assign(renderers.begin(), renderers.end());
    _prevOrders.clear();
    for (SpriteRenderer* renderer : renderers) {
        const int order = renderer->SortingOrder();
        // Pushed in the order of _currentRenderers, so that OnComplete can pair the two lists by
        // index.
        _prevOrders.push_back(order);
        renderer->SetSortingLayer(ANIMATE_IN_LAYER_NAME);
        renderer->SetMasking(MaskInteraction::None);
        renderer->SetSortingOrder(order + 2 * indexer);
        // Steps of two leave a free order for the effect above each lifted piece. Sprites at 3 and
        // 5 with indexer 2 go to 7 and 9, and the effect gets 10, the highest sprite plus one.
        _effectOverrideLayer = std::max(_effectOverrideLayer, order + 2 * indexer + 1);
    }
}

void PowerupFormAnimationController::CreateBoosterParticles() {
    if (MatchEffectsFactory* effects = MatchEffectsFactory::Instance()) {
        effects->CreatePowerupFormedEffect(GetComponentInParent<Piece>()->Owner(), _effectOverrideLayer);
    }
}

void PowerupFormAnimationController::OnComplete() {
    for (size_t i = 0; i < _currentRenderers.size(); i++) {
        SpriteRenderer* renderer = _currentRenderers[i];
        // A sprite may be gone by the time the animation ends. Its slot is skipped, not erased, so
        // the others still get their own saved order.
        if (renderer == nullptr) continue;
        renderer->SetSortingLayer(DEFAULT_PIECE_LAYER_NAME);
        renderer->SetMasking(MaskInteraction::VisibleOutside);
        renderer->SetSortingOrder(_prevOrders[i]);
    }
    _currentRenderers.clear();
    _prevOrders.clear();
    _effectOverrideLayer = MatchEffectsFactory::NoOverride;
}

DESCRIBE(AnimatorOverrider) {
    Field<&Self::_animator>();
    Field<&Self::_overrideControllerRocketVertical>();
    Field<&Self::_overrideControllerRocketHorizontal>();
    Field<&Self::_overrideControllerBomb>();
    Field<&Self::_overrideControllerHelicopter>();
    Field<&Self::_overrideControllerDisco>();
    Field<&Self::_overrideControllerSuperDisco>();
    FoundOnOwnObject();
}
DESCRIBE(PowerupFormAnimationController) {
    Field<&Self::_animator>();
    Field<&Self::_animatorOverrider>();
    Field<&Self::_animatorStateHandler>();
    Operation<&Self::CreateBoosterParticles>();
}

}
