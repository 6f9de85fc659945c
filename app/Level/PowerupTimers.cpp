#include "app/Level/PowerupTimers.h"

#include "app/Widgets/SceneObjectUtility.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Routine PowerupScriptDelay::Enable() {
    co_await Seconds(_delay);
    if (_powerupScript != nullptr) _powerupScript->SetEnabled(true);
}

Routine WindupAnimationTemplateToggler::WindUp() {
    SceneObjectUtility::SetSceneObjectActive(_windupTemplate, true);
    SceneObjectUtility::SetSceneObjectsActive(_powerupVisuals, false);
    co_await Seconds(_duration);
    if (_powerupAnimator != nullptr) _powerupAnimator->SetTrigger("WINDUP_DONE");
    if (_disableWindupTemplateAfterWindup) SceneObjectUtility::SetSceneObjectActive(_windupTemplate, false);
    if (_enablePowerupVisualsAfterWindup) SceneObjectUtility::SetSceneObjectsActive(_powerupVisuals, true);
}

DESCRIBE(PowerupScriptDelay) {
    Field("powerupScript", &Self::_powerupScript);
    Field("delay", &Self::_delay);
}
DESCRIBE(WindupAnimationTemplateToggler) {
    Field("windupTemplate", &Self::_windupTemplate);
    Field("powerupVisuals", &Self::_powerupVisuals);
    Field("powerupAnimator", &Self::_powerupAnimator);
    Field("duration", &Self::_duration);
    Field("enablePowerupVisualsAfterWindup", &Self::_enablePowerupVisualsAfterWindup);
    Field("disableWindupTemplateAfterWindup", &Self::_disableWindupTemplateAfterWindup);
}

}
