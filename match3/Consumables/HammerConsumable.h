#pragma once
#include "match3/Powerups/Consumable.h"

namespace Engine {
class AnimatorStateHandler;
}

namespace Match3 {

// Hits one tile once: its piece, or the obstacle that covers it.
class HammerConsumable : public Consumable {
    DESCRIBED(HammerConsumable, Consumable)
public:
    enum class AnimationStates { NONE, SHOWING_HAMMER, REMOVING_HAMMER, DONE };

    void Use(Tile* target) override;
    // For its animation.
    void Shake();
    void SetPosition();

private:
    void Hit();

    Ref<AnimatorStateHandler> _animationHandler;
    bool _setPositionInAnimation = false;
    Ref<Tile> _target;
};

}
