#pragma once
#include "engine/Sound/AudioClip.h"

#include <mutex>

namespace Engine {

// Adds the sounds that play into one stream. The game starts and changes voices, the sound device's thread
// calls Mix; neither waits for the other longer than a moment. It knows nothing of game time: when a sound
// counts as over is the AudioSource's business.
class Mixer {
public:
    struct Settings {
        float volume = 1;
        float pitch = 1; // 2 is an octave higher and takes half the time
        bool loop = false;
    };
    using VoiceId = uint64_t; // 0 for none

    // Of many equal sounds at the same moment, each further one is added more softly, and soon none at all:
    // their sum would be noise.
    VoiceId Play(AudioClip::Samples samples, const Settings& settings, double position = 0, double delay = 0);
    // For a voice that has ended these do nothing.
    void Change(VoiceId id, const Settings& settings);
    void Move(VoiceId id, double position);
    void Stop(VoiceId id);

    // Writes the next frames, left and right in turn. When much sounds together, as at the end of a level, all of it is
    // turned down, so that it is never much louder than a single sound; and nothing ever clips.
    void Mix(int16_t* out, size_t frames);

private:
    struct Voice {
        VoiceId id;
        AudioClip::Samples samples;
        Settings settings;
        float share;     // of its volume, less than 1 among equal sounds
        int64_t start;   // the frame of the stream with which it begins
        double position; // in frames
        float gain = -1; // as heard now; follows the volume without a click
        bool isStopping = false;
    };

    Voice* Find(VoiceId id);
    bool Add(Voice& voice, size_t frames);

    std::mutex _mutex;
    std::vector<Voice> _voices;
    std::vector<float> _sum;
    VoiceId _last = 0;
    int64_t _frame = 0;
    float _level = 1;
    float _power = 0; // of the last moment
};

}
