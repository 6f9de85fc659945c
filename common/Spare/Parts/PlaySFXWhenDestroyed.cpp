/*
 * Passes its sound id to the SoundManager when the component is destroyed; whether one is set is
 * left to TryPlayIfSet.
 */
#include "common/Spare/Parts/PlaySFXWhenDestroyed.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void PlaySFXWhenDestroyed::OnDestroyed() {
    SoundManager::TryPlayIfSet(_sfxID);
}

DESCRIBE(PlaySFXWhenDestroyed) {
    Field<&Self::_sfxID>();
}

}
