#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
}

namespace Snorb {

// Switches a powerup's component on a moment after it was made.
class PowerupScriptDelay : public Component {
    DESCRIBED(PowerupScriptDelay, Component)
protected:
    void OnStarted() override { StartRoutine(Enable()); }

private:
    Routine Enable();

    Ref<Component> _powerupScript;
    float _delay = 0;
};

// Shows a wind-up in place of a powerup's own look, and tells its animator when that is over.
class WindupAnimationTemplateToggler : public Component {
    DESCRIBED(WindupAnimationTemplateToggler, Component)
protected:
    void OnStarted() override { StartRoutine(WindUp()); }

private:
    Routine WindUp();

    Ref<SceneObject> _windupTemplate;
    std::vector<Ref<SceneObject>> _powerupVisuals;
    Ref<Animator> _powerupAnimator;
    float _duration = 0.1f;
    bool _enablePowerupVisualsAfterWindup = false, _disableWindupTemplateAfterWindup = true;
};

}
