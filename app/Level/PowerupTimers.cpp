/*
 * Two components that each start a routine, wait a set number of seconds and then switch
 * something. Their object references may be empty where they are checked below.
 */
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
    // The animator hears of the end before the objects change places. With the default flags the
    // wind-up goes off after 0.1 seconds and the visuals stay hidden, so something else has to
    // show them.
    if (_powerupAnimator != nullptr) _powerupAnimator->SetTrigger("WINDUP_DONE");
    if (_disableWindupTemplateAfterWindup) SceneObjectUtility::SetSceneObjectActive(_windupTemplate, false);
    if (_enablePowerupVisualsAfterWindup) SceneObjectUtility::SetSceneObjectsActive(_powerupVisuals, true);
}

DESCRIBE(PowerupScriptDelay) {
    Field<&Self::_powerupScript>("powerupScript");
    Field<&Self::_delay>("delay");
}
DESCRIBE(WindupAnimationTemplateToggler) {
    Field<&Self::_windupTemplate>("windupTemplate");
    Field<&Self::_powerupVisuals>("powerupVisuals");
    Field<&Self::_powerupAnimator>("powerupAnimator");
    Field<&Self::_duration>("duration");
    Field<&Self::_enablePowerupVisualsAfterWindup>("enablePowerupVisualsAfterWindup");
    Field<&Self::_disableWindupTemplateAfterWindup>("disableWindupTemplateAfterWindup");
}

}
