#pragma once
#include "match3/Powerups/Consumable.h"

namespace Engine {
class AnimatorStateHandler;
}

namespace Match3 {

// Deals the pieces anew. It is not aimed: the aiming screen has a button for it.
class ShuffleConsumable : public Consumable {
    DESCRIBED(ShuffleConsumable, Consumable)
public:
    enum class AnimationStates { NONE, SHOWING, DONE };

    void OnClick(); // on the template
    void Use(Tile* target) override;

private:
    Routine Shuffle();

    int SHUFFLE_ATTEMPTS = 100;
    Ref<AnimatorStateHandler> _animationHandler;
    Ref<SceneObject> _darkBackground;
};

}
