#include "engine/Sound/SoundOutput.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace Engine {

namespace {

// The library's own channels know neither pitch nor a delayed start, so it keeps the device and Mixer fills
// the stream.
struct Device {
    ~Device() {
        Mix_SetPostMix(nullptr, nullptr);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Mixer mixer;
};

AppStatic<std::unique_ptr<Device>> device;

void Fill(void* mixer, Uint8* stream, int size) {
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<int16_t*>(stream), size_t(size) / (2 * sizeof(int16_t)));
}

}

bool SoundOutput::Open() {
    if (*device != nullptr) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        Log::Info(std::string("No sound: ") + SDL_GetError());
        return false;
    }
    if (Mix_OpenAudioDevice(AudioClip::Rate, AUDIO_S16SYS, 2, 512, nullptr, 0) != 0) {
        Log::Info(std::string("No sound: ") + Mix_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    *device = std::make_unique<Device>();
    Mix_SetPostMix(Fill, &(*device)->mixer);
    return true;
}

void SoundOutput::SetPaused(bool paused) {
    if (*device != nullptr) (*device)->mixer.SetPaused(paused);
}

Mixer* SoundOutput::GetMixer() {
    return *device != nullptr ? &(*device)->mixer : nullptr;
}

}
