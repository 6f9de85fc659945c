#include "app/Widgets/PlayMusic.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PlayMusic::OnStarted() {
    if (playOnStart) SwapMusicTracks();
}

void PlayMusic::SwapMusicTracks() {
    if (SoundManager::Exists()) SoundManager::Instance()->SwapMusicTracks(gameModeName, 0);
}

DESCRIBE(PlayMusic) {
    Field("gameModeName", &Self::gameModeName);
    Field("playOnStart", &Self::playOnStart);
    Operation("SwapMusicTracks", &Self::SwapMusicTracks);
}

}
