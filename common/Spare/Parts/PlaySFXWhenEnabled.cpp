/*
 * Plays its sound at each enabling, and stays silent without an id or a SoundManager.
 */
#include "common/Spare/Parts/PlaySFXWhenEnabled.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void PlaySFXWhenEnabled::OnEnabled() {
    if (_sfxID.empty()) return;
    if (SoundManager* sounds = SoundManager::Instance()) sounds->Play(_sfxID);
}

DESCRIBE(PlaySFXWhenEnabled) {
    Field<&Self::_sfxID>();
}

}
