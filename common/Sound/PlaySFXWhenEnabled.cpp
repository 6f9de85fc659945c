/*
 * Plays its sound anew at each enabling; an empty id stays silent.
 */
#include "common/Sound/PlaySFXWhenEnabled.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void PlaySFXWhenEnabled::OnEnabled() {
    SoundManager::TryPlayIfSet(_sfxID);
}

DESCRIBE(PlaySFXWhenEnabled) {
    Field<&Self::_sfxID>();
}

}
