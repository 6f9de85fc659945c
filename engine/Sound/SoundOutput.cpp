#include "engine/Sound/SoundOutput.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace Engine {

namespace {

void Fill(void* mixer, Uint8* stream, int size) {
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<int16_t*>(stream), size_t(size) / (2 * sizeof(int16_t)));
}

// The library's own channels know neither pitch nor a delayed start, so it keeps the device and Mixer fills
// the stream.
struct Device {
    ~Device() {
        Stop();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    void Start() {
        if (isRunning) return;
        isRunning = Mix_OpenAudioDevice(AudioClip::Rate, AUDIO_S16SYS, 2, 512, nullptr, 0) == 0;
        if (!isRunning) return Log::Info(std::string("No sound: ") + Mix_GetError());
        Mix_SetPostMix(Fill, &mixer);
    }
    void Stop() {
        if (!std::exchange(isRunning, false)) return;
        Mix_SetPostMix(nullptr, nullptr);
        Mix_CloseAudio();
    }

    Mixer mixer;
    bool isRunning = false;
};

AppStatic<std::unique_ptr<Device>> device;
AppStatic<std::chrono::steady_clock::time_point> nextTry; // while the device is gone

void Ignore(const char*, int, const char*, int, const char*, ...) {}

// The system's sound library tells the terminal, not its caller, about each device that it does not find.
void SilenceComplaints() {
    static void* const library = SDL_LoadObject("libasound.so.2"); // stays loaded, as the handler does
    if (library == nullptr) return;
    if (void* const set = SDL_LoadFunction(library, "snd_lib_error_set_handler"))
        reinterpret_cast<int (*)(decltype(&Ignore))>(set)(Ignore);
}

}

bool SoundOutput::Open() {
    if (*device != nullptr) return true;
    SilenceComplaints();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        Log::Info(std::string("No sound: ") + SDL_GetError());
        return false;
    }
    *device = std::make_unique<Device>();
    (*device)->Start();
    if (!(*device)->isRunning) device->reset();
    return *device != nullptr;
}

// A device that plays silence would still wake a hundred times a second. The voices wait where they are.
void SoundOutput::SetPaused(bool paused) {
    if (*device != nullptr) paused ? (*device)->Stop() : (*device)->Start();
}

void SoundOutput::NoticeLoss() {
    if (*device != nullptr) (*device)->Stop();
}

void SoundOutput::ComeBack() {
    constexpr std::chrono::seconds BetweenTries(3); // a sound server takes some to start anew
    const auto now = std::chrono::steady_clock::now();
    if (*device == nullptr || (*device)->isRunning || now < *nextTry) return;
    *nextTry = now + BetweenTries;
    (*device)->Start();
}

Mixer* SoundOutput::GetMixer() {
    return *device != nullptr ? &(*device)->mixer : nullptr;
}

}
