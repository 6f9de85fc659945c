#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class AnimatorTable;
class SpriteRenderer;
}

namespace Match3 {

// Gives a piece's animator the clips of the powerup it has become.
class AnimatorOverrider : public Component {
    DESCRIBED(AnimatorOverrider, Component)
public:
    void Set(PieceType pieceType);

private:
    Ref<Animator> _animator;
    Ref<AnimatorTable> _overrideControllerRocketVertical, _overrideControllerRocketHorizontal,
        _overrideControllerBomb, _overrideControllerHelicopter, _overrideControllerDisco,
        _overrideControllerSuperDisco;
};

// Animates a piece that becomes a powerup. What the level begins with is lifted over the whole board while it
// appears; a boost's animation calls CreateBoosterParticles.
class PowerupFormAnimationController : public Component {
    DESCRIBED(PowerupFormAnimationController, Component)
public:
    // The numbers are the animator's states, the names its triggers where it has one.
    enum class AnimationState { NONE, IDLE, REST, BOOSTER, WIN_STREAK, COMPLETE, POUCH_REVEAL };
    static constexpr std::string_view DEFAULT_PIECE_LAYER_NAME = "GameElementMiddle";
    static constexpr std::string_view ANIMATE_IN_LAYER_NAME = "ParticlesTop";

    void AnimatePowerupForm() { Trigger(AnimationState::REST); }
    void AnimateBoosterSpawn() { Trigger(AnimationState::BOOSTER); }
    void AnimateWinStreakSpawn() { Trigger(AnimationState::WIN_STREAK); }
    void AnimatePouchReveal();
    // Over the whole board until its animation is complete. Later ones, by their index, lie over earlier ones.
    void Lift(const std::vector<SpriteRenderer*>& renderers, int indexer);
    void CreateBoosterParticles();

    AnimatorOverrider* GetAnimatorOverrider() const { return _animatorOverrider; }

protected:
    void OnStarted() override;

private:
    void Trigger(AnimationState state);
    void OnComplete();

    Ref<Animator> _animator;
    Ref<AnimatorOverrider> _animatorOverrider;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::vector<Ref<SpriteRenderer>> _currentRenderers;
    std::vector<int> _prevOrders;
    int _effectOverrideLayer = INT32_MIN;
};

}
