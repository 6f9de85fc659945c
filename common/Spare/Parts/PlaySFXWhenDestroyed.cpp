#include "common/Spare/Parts/PlaySFXWhenDestroyed.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void PlaySFXWhenDestroyed::OnDestroyed() {
    if (_sfxID.empty()) return;
    if (SoundManager* sounds = SoundManager::Instance()) sounds->Play(_sfxID);
}

DESCRIBE(PlaySFXWhenDestroyed) {
    Field<&Self::_sfxID>();
}

}
