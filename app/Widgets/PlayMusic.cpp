/*
 * Has the SoundManager switch to the music named in gameModeName, at the start if playOnStart is
 * set, or whenever content calls the operation.
 */
#include "app/Widgets/PlayMusic.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PlayMusic::OnStarted() {
    if (playOnStart) SwapMusicTracks();
}

void PlayMusic::SwapMusicTracks() {
    SoundManager::Instance()->SwapMusicTracks(gameModeName, 0);
}

DESCRIBE(PlayMusic) {
    Field<&Self::gameModeName>();
    Field<&Self::playOnStart>();
    Operation<&Self::SwapMusicTracks>();
}

}
