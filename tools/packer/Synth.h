#pragma once
#include "engine/Core/Json.h"

namespace Packing {

// Two channels of samples, 44,100 a second, as floats.
struct Sound {
    static constexpr int Rate = 44100;

    std::vector<float> left, right;

    size_t Size() const { return left.size(); }
    void Resize(size_t size) {
        left.resize(size);
        right.resize(size);
    }
    // Scales the whole so that its loudest sample has this height (0 to 1): nothing clips.
    void Normalise(float peak);
    // Presses its peaks down, the more the higher this number (from 0 on): denser and louder at the same height.
    void Drive(float strength);
    // Lays what comes after so many samples over the beginning: what is left repeats without a seam.
    void Fold(size_t length);
    // Cuts the silence at the end off, so that a sound ends when one no longer hears it.
    void TrimEnd();
    // A 16-bit WAV file.
    std::string ToWav() const;
};

// A value that changes with time: a plain number, or a list of [seconds, value] pairs with straight or, for
// pitches, evenly sounding ways between them.
class Curve {
public:
    Curve(float value = 0) : _points{{0, value}} {}
    // Notes such as "C5" or "F#4" count as their pitch in Hz.
    static Curve Read(const Engine::Json& json, bool even);
    float At(float seconds) const;

private:
    std::vector<std::pair<float, float>> _points;
    bool _even = false;
};

// One voice of a recipe: an oscillator with its envelope and filters.
//   wave     sine, triangle, square, saw or noise
//   pitch    Hz or note, or a curve of them; "ratio" multiplies it
//   fm       [ratio, depth, seconds]: a second sine bends the first; bells and soft keys. The depth fades in that time
//   attack, hold, decay   seconds; the decay falls by 60 dB
//   volume, pan (-1 to 1), delay, vibrato [Hz, half tones], lowpass and highpass (Hz or curve)
struct Layer {
    enum class Wave { Sine, Triangle, Square, Saw, Noise };
    Wave wave = Wave::Sine;
    Curve pitch = 440, volume = 1, lowpass = 0, highpass = 0;
    float ratio = 1, pan = 0, delay = 0;
    float attack = 0.004f, hold = 0, decay = 0.3f;
    float fmRatio = 0, fmDepth = 0, fmDecay = 0.2f;
    float vibratoRate = 0, vibratoDepth = 0;
};

// A sound effect, read from a file of content/sounds. "volume" is the height of the loudest
// sample, "reverb" the share of a soft room, "drive" (about 1 to 4) makes what bangs denser, see Sound::Drive. One that
// repeats names the seconds after which it does so in "loop"; each of its tones makes whole waves in that time.
struct Recipe {
    std::vector<Layer> layers;
    float volume = 0.6f, reverb = 0, drive = 0, loop = 0;

    // Throws JsonError with the line of what is wrong.
    static Recipe Read(const Engine::Json& json);
};

// Turns recipes into samples: no state, and the same recipe always gives the same samples.
class Synth {
public:
    static Sound Render(const Recipe& recipe);
    // "A4" is 440; none for what is no note.
    static std::optional<float> NotePitch(std::string_view note);

private:
    static void AddLayer(Sound& sound, const Layer& layer);
    // A small warm room behind the sound, which grows by its echo.
    static void AddReverb(Sound& sound, float share);
};

}
