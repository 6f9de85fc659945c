/*
 * Makes sounds by calculation from recipes in JSON. Reading checks every member and throws with
 * its line; rendering then adds the layers into one stereo sound and sends the sum through drive,
 * reverb, folding and levelling, in that order. Each layer is an oscillator or noise, shaped by
 * curves, filters and an envelope. The result can be written as a 16-bit WAV. The random numbers
 * start from a fixed value, so the same recipe gives the same noise each time.
 */
#include "tools/packer/Synth.h"

#include "engine/Core/Math.h"

namespace Packing {

using Engine::Json;
using Engine::JsonError;

namespace {

constexpr float Tau = 2 * Engine::Pi;
constexpr float Step = 1.0f / Sound::Rate;

// Smooths the jump of a saw or square, which would ring with tones that belong to no scale.
float Smooth(float phase, float step) {
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float Oscillate(Layer::Wave wave, float phase, float step) {
    switch (wave) {
    case Layer::Wave::Triangle:
        // Has corners but no jump, so it needs no smoothing.
        return 4 * std::abs(phase - 0.5f) - 1;
    case Layer::Wave::Saw:
        return 2 * phase - 1 - Smooth(phase, step);
    case Layer::Wave::Square: {
        // The square also jumps at half its period. Shifted by a half, that place becomes phase 0,
        // where Smooth corrects it with the opposite sign.
        const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
        return (phase < 0.5f ? 1.0f : -1.0f) + Smooth(phase, step) - Smooth(half, step);
    }
    default:
        return std::sin(Tau * phase);
    }
}

// Second-order filter that stays stable while its frequency moves.
class Filter {
public:
    void Tune(float frequency) {
        // The tangent grows without bound towards half the sample rate and is useless at 0, hence
        // the limits. Only the factors change here; the state in _s1 and _s2 is kept, so tuning in
        // mid-sound makes no break.
        const float g = std::tan(Engine::Pi * std::clamp(frequency, 10.0f, 20000.0f) * Step);
        _a1 = 1 / (1 + g * (g + Damping));
        _a2 = g * _a1;
        _a3 = g * _a2;
    }
    // Takes one sample and leaves the results in low and high. Tune must have been called before,
    // as all factors start at 0.
    void Next(float in) {
        const float v3 = in - _s2;
        const float band = _a1 * _s1 + _a2 * v3;
        low = _s2 + _a2 * _s1 + _a3 * v3;
        _s1 = 2 * band - _s1;
        _s2 = 2 * low - _s2;
        high = in - Damping * band - low;
    }
    float low = 0, high = 0;

private:
    static constexpr float Damping = 1.3f; // no whistling at the edge
    float _a1 = 0, _a2 = 0, _a3 = 0, _s1 = 0, _s2 = 0;
};

float Positive(const Json& json, float least = 0) {
    const float value = float(json.AsNumber());
    if (value < least)
        throw JsonError("expected a number from " + std::to_string(int(least)) + " on", json.Line());
    return value;
}

float PitchOf(const Json& json) {
    // At least 1, because curves of pitches divide by their values and raise the quotient to a
    // power.
    if (!json.IsText()) return Positive(json, 1);
    const std::optional<float> pitch = Synth::NotePitch(json.AsText());
    if (!pitch)
        throw JsonError("\"" + json.AsText() + "\" is no note, expected one like \"C5\" or \"F#4\"",
                        json.Line());
    return *pitch;
}

std::vector<float> Numbers(const Json& json, size_t count) {
    std::vector<float> numbers;
    for (const Json& item : json.Items()) numbers.push_back(float(item.AsNumber()));
    if (numbers.size() != count)
        throw JsonError("expected " + std::to_string(count) + " numbers", json.Line());
    return numbers;
}

Layer ReadLayer(const Json& json) {
    Layer layer;
    // Members that are not given keep the defaults of Layer. Pitch and filter curves are read as
    // even in ratio, volume as even in difference, because it may be 0.
    for (const auto& [name, value] : json.Members()) {
        if (name == "wave") {
            // The place in this list is cast to Layer::Wave, so both must keep the same order.
            static constexpr const char* Names[] = {"sine", "triangle", "square", "saw", "noise"};
            const auto found = std::find(std::begin(Names), std::end(Names), value.AsText());
            if (found == std::end(Names)) {
                throw JsonError("\"" + value.AsText() +
                                    "\" is no wave, expected sine, triangle, square, saw or noise",
                                value.Line());
            }
            layer.wave = Layer::Wave(found - std::begin(Names));
        } else if (name == "pitch")
            layer.pitch = Curve::Read(value, true);
        else if (name == "volume")
            layer.volume = Curve::Read(value, false);
        else if (name == "lowpass")
            layer.lowpass = Curve::Read(value, true);
        else if (name == "highpass")
            layer.highpass = Curve::Read(value, true);
        else if (name == "ratio")
            layer.ratio = Positive(value);
        else if (name == "pan")
            layer.pan = float(value.AsNumber());
        else if (name == "delay")
            layer.delay = Positive(value);
        else if (name == "attack")
            layer.attack = Positive(value);
        else if (name == "hold")
            layer.hold = Positive(value);
        else if (name == "decay")
            layer.decay = Positive(value);
        else if (name == "fm") {
            const std::vector<float> fm = Numbers(value, 3);
            layer.fmRatio = fm[0], layer.fmDepth = fm[1], layer.fmDecay = fm[2];
        } else if (name == "vibrato") {
            const std::vector<float> vibrato = Numbers(value, 2);
            layer.vibratoRate = vibrato[0], layer.vibratoDepth = vibrato[1];
        } else {
            throw JsonError("unknown member \"" + name + "\" of a layer, expected one that Synth.h names",
                            value.Line());
        }
    }
    return layer;
}

}

void Sound::Normalise(float peak) {
    float loudest = 0;
    for (size_t i = 0; i < Size(); i++) loudest = std::max({loudest, std::abs(left[i]), std::abs(right[i])});
    // Silence has no peak to divide by.
    if (loudest == 0) return;
    for (size_t i = 0; i < Size(); i++) {
        // One factor for both sides, so that the balance between them stays.
        left[i] *= peak / loudest;
        right[i] *= peak / loudest;
    }
}

void Sound::Drive(float strength) {
    if (strength <= 0) return;
    // Levelling first makes the effect depend on strength alone, not on how loud the layers add up
    // to. At 0.1 the curve is nearly straight (0.0997), at 2 the peak is pressed down to 0.96.
    Normalise(strength);
    for (std::vector<float>* side : {&left, &right}) {
        for (float& sample : *side) sample = std::tanh(sample);
    }
}

void Sound::Fold(size_t length) {
    for (size_t i = length; i < Size(); i++) {
        // A tail longer than the loop goes round several times: with length 4, sample 9 is added
        // to sample 1.
        left[i % length] += left[i];
        right[i % length] += right[i];
    }
    Resize(length);
}

void Sound::TrimEnd() {
    // Compared with the samples as they are, so Normalise has to come before.
    constexpr float Silence = 0.0007f;
    constexpr size_t Fade = Rate / 50;
    size_t end = Size();
    while (end > 0 && std::abs(left[end - 1]) < Silence && std::abs(right[end - 1]) < Silence) end--;
    // Keeps a fiftieth of a second behind the last audible sample if there is that much. If the
    // sound is audible to its end, the fade below falls on that part instead.
    Resize(std::min(Size(), end + Fade));
    for (size_t i = 0; i < std::min(Fade, Size()); i++) {
        // Counts from the end: the last sample is multiplied by 0, so playback stops without a
        // click.
        left[Size() - 1 - i] *= float(i) / Fade;
        right[Size() - 1 - i] *= float(i) / Fade;
    }
}

std::string Sound::ToWav() const {
    // Two sides of two bytes each.
    const uint32_t bytes = uint32_t(Size() * 4);
    std::string wav;
    // Writes the lowest byte first, as WAV demands.
    const auto put = [&](uint32_t value, int count) {
        for (int i = 0; i < count; i++) wav += char(value >> 8 * i & 0xFF);
    };
    wav.reserve(bytes + 44);
    // The size here leaves out the first 8 bytes of the 44-byte header: 1000 samples make 4000
    // bytes of data, 4036 here and a file of 4044.
    wav += "RIFF", put(bytes + 36, 4);
    wav += "WAVEfmt ", put(16, 4), put(1, 2), put(2, 2), put(Rate, 4), put(Rate * 4, 4), put(4, 2),
        put(16, 2);
    wav += "data", put(bytes, 4);
    for (size_t i = 0; i < Size(); i++) {
        for (const float sample : {left[i], right[i]}) {
            // The clamp prevents loud samples from wrapping round to the other sign. Negative
            // values keep their two lowest bytes: -1 becomes -32767, written as 01 80.
            put(uint32_t(int(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767))), 2);
        }
    }
    return wav;
}

Curve Curve::Read(const Json& json, bool even) {
    const auto value = [&](const Json& v) { return even ? PitchOf(v) : float(v.AsNumber()); };
    // A single value stands for a curve that does not change.
    if (!json.IsArray()) return value(json);
    Curve curve;
    curve._even = even;
    curve._points.clear();
    for (const Json& point : json.Items()) {
        if (point.Items().size() != 2) throw JsonError("expected a pair [seconds, value]", point.Line());
        const float time = Positive(point.Items()[0]);
        // Times must rise strictly, as At divides by the distance between two neighbours.
        if (!curve._points.empty() && time <= curve._points.back().first)
            throw JsonError("expected a later time", point.Line());
        curve._points.emplace_back(time, value(point.Items()[1]));
    }
    // At reads the first and last point without asking whether there is one.
    if (curve._points.empty()) throw JsonError("expected at least one pair [seconds, value]", json.Line());
    return curve;
}

// Holds the first value before the first point and the last value after the last one. Between them
// an even curve moves by equal ratios: halfway from 440 to 880 it is at 622, where a straight one
// would be at 660.
float Curve::At(float seconds) const {
    size_t next = 0;
    while (next < _points.size() && _points[next].first <= seconds) next++;
    if (next == 0) return _points.front().second;
    if (next == _points.size()) return _points.back().second;
    const auto [fromTime, from] = _points[next - 1];
    const auto [toTime, to] = _points[next];
    const float part = (seconds - fromTime) / (toTime - fromTime);
    return _even ? from * std::pow(to / from, part) : from + (to - from) * part;
}

Recipe Recipe::Read(const Json& json) {
    Recipe recipe;
    for (const auto& [name, value] : json.Members()) {
        if (name == "volume")
            recipe.volume = std::min(1.0f, Positive(value));
        else if (name == "reverb")
            recipe.reverb = Positive(value);
        else if (name == "drive")
            recipe.drive = Positive(value);
        else if (name == "loop")
            recipe.loop = Positive(value);
        else if (name == "layers") {
            for (const Json& layer : value.Items()) recipe.layers.push_back(ReadLayer(layer));
        } else {
            throw JsonError("unknown member \"" + name +
                                "\" of a recipe, expected volume, reverb, drive, loop or layers",
                            value.Line());
        }
    }
    if (recipe.layers.empty()) throw JsonError("a recipe without layers, expected at least one", json.Line());
    return recipe;
}

std::optional<float> Synth::NotePitch(std::string_view note) {
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G') return {};
    static constexpr int HalfTones[] = {9, 11, 0, 2, 4, 5, 7}; // A to G, above C
    int key = HalfTones[note[0] - 'A'];
    note.remove_prefix(1);
    // Only one sign is taken. It may lead out of the octave: "Cb4" is key -1, the same as "B3".
    if (note[0] == '#' || note[0] == 'b') {
        key += note[0] == '#' ? 1 : -1;
        note.remove_prefix(1);
    }
    if (note.size() != 1 || note[0] < '0' || note[0] > '8') return {};
    // Counts half tones from A4. "A4" gives 9 - 9 + 0 = 0 and so 440; "C5" gives 0 - 9 + 12 = 3
    // and so about 523.
    return 440 * std::exp2(float(key - 9 + 12 * (note[0] - '4')) / 12);
}

Sound Synth::Render(const Recipe& recipe) {
    Sound sound;
    for (const Layer& layer : recipe.layers) AddLayer(sound, layer);
    // The order matters. Drive comes before the reverb, so the echoes are not distorted; folding
    // comes after it, so they ring on into the loop's beginning; levelling follows everything that
    // changes the peak. A loop is not trimmed, since its length must stay exact.
    sound.Drive(recipe.drive);
    if (recipe.reverb > 0) AddReverb(sound, recipe.reverb);
    if (recipe.loop > 0) sound.Fold(size_t(recipe.loop * Sound::Rate));
    sound.Normalise(recipe.volume);
    if (recipe.loop == 0) sound.TrimEnd();
    return sound;
}

void Synth::AddLayer(Sound& sound, const Layer& layer) {
    const size_t start = size_t(layer.delay * Sound::Rate);
    const float hold = layer.attack + layer.hold;
    const size_t length = size_t((hold + layer.decay) * Sound::Rate) + 1;
    // Only grows: a short layer must not cut off a longer one that is already in.
    if (sound.Size() < start + length) sound.Resize(start + length);

    // Sine and cosine keep the power equal wherever the layer is placed: the middle gives 0.71 to
    // both sides, -1 gives everything to the left.
    const float place = (std::clamp(layer.pan, -1.0f, 1.0f) + 1) * Engine::Pi / 4;
    const float toLeft = std::cos(place), toRight = std::sin(place);
    // A filter takes part only if its curve starts above 0, which holds for every one read from a
    // recipe.
    const bool low = layer.lowpass.At(0) > 0, high = layer.highpass.At(0) > 0;
    Filter lowpass, highpass;
    float phase = 0, bend = 0, frequency = 0, loudness = 0;
    uint32_t random = 0x9E3779B9;
    for (size_t i = 0; i < length; i++) {
        const float time = float(i) * Step;
        if (i % 16 == 0) { // curves move slowly enough for that
            frequency = layer.pitch.At(time) * layer.ratio;
            if (layer.vibratoDepth > 0) {
                // The sway grows in over the first quarter of a second. Its depth counts in half
                // tones, hence the 12.
                const float sway = std::sin(Tau * layer.vibratoRate * time) * std::min(1.0f, time * 4);
                frequency *= std::exp2(sway * layer.vibratoDepth / 12);
            }
            loudness = layer.volume.At(time);
            if (low) lowpass.Tune(layer.lowpass.At(time));
            if (high) highpass.Tune(layer.highpass.At(time));
        }
        float sample;
        if (layer.wave == Layer::Wave::Noise) {
            random = random * 1664525 + 1013904223;
            // The upper 24 bits, divided by 2^23, give 0 to just under 2, so the noise lies
            // between -1 and 1.
            sample = float(random >> 8) / float(1 << 23) - 1;
        } else {
            float at = phase;
            // The second oscillator shifts only the point that is read, not phase itself, so the
            // pitch does not drift. The shift shrinks to an eighth within each fmDecay seconds.
            if (layer.fmDepth > 0) {
                // High notes are plainer, as on any real bar or string; they would be shrill.
                const float depth = layer.fmDepth * std::exp2(-time / std::max(layer.fmDecay, 0.001f) * 3) *
                                    std::min(1.0f, 900 / frequency);
                at += depth * std::sin(Tau * bend) / Tau;
                at -= std::floor(at);
                bend += frequency * layer.fmRatio * Step;
                bend -= std::floor(bend);
            }
            sample = Oscillate(layer.wave, at, frequency * Step);
            phase += frequency * Step;
            // Besides keeping the range that Smooth needs, wrapping keeps the float exact in long
            // sounds.
            phase -= std::floor(phase);
        }
        if (low) lowpass.Next(sample), sample = lowpass.low;
        if (high) highpass.Next(sample), sample = highpass.high;

        // A half cosine up, an exponential down that really reaches silence.
        float envelope = 1;
        if (time < layer.attack) {
            envelope = 0.5f - 0.5f * std::cos(Engine::Pi * time / layer.attack);
        } else if (time > hold) {
            const float part = std::min(1.0f, (time - hold) / std::max(layer.decay, 0.001f));
            // The exponential alone would end at 0.001; the second factor takes it to exactly 0.
            // Halfway through the decay about 0.028 is left.
            envelope = std::exp(-6.9f * part) * (1 - part * part * part);
        }
        sample *= envelope * loudness;
        sound.left[start + i] += sample * toLeft;
        sound.right[start + i] += sample * toRight;
    }
}

// Four delays that feed each other, each echo a little darker than the last. What goes in is smeared first, or one would
// hear single echoes.
void Synth::AddReverb(Sound& sound, float share) {
    // These lengths are primes, so the echoes of the four delays seldom fall together.
    static constexpr size_t Lengths[4] = {1427, 1787, 2153, 2539};
    constexpr float Feedback = 0.80f, Dark = 0.35f;
    const size_t dry = sound.Size();
    sound.Resize(dry + size_t(1.2f * Sound::Rate));
    std::vector<float> lines[4];
    for (int l = 0; l < 4; l++) lines[l].assign(Lengths[l], 0);
    // Copied after the sound has grown, so the input has silence for as long as the echoes last.
    std::vector<float> in[2] = {sound.left, sound.right};
    for (std::vector<float>& side : in) {
        for (const size_t length : {107, 142, 277, 379}) {
            // The right side's delays are 13 samples longer, which makes the two sides differ and
            // the room sound wide.
            std::vector<float> line(length + (&side == in ? 0 : 13), 0.0f);
            for (size_t i = 0; i < side.size(); i++) {
                float& delayed = line[i % line.size()];
                const float fed = side[i] - 0.6f * delayed;
                // An all-pass: it spreads the sound in time but leaves the strength of each tone
                // alone. The slot holds what was stored one length ago and is read before it is
                // overwritten.
                side[i] = std::exchange(delayed, fed) + 0.6f * fed;
            }
        }
    }
    float dark[4] = {};
    for (size_t i = 0; i < sound.Size(); i++) {
        float out[4], sum = 0;
        for (int l = 0; l < 4; l++) {
            // Moves 65 percent of the way to the delayed sample, which dulls high tones at every
            // pass.
            dark[l] += (lines[l][i % Lengths[l]] - dark[l]) * (1 - Dark);
            out[l] = dark[l];
            sum += out[l] / 2;
        }
        const float inLeft = in[0][i] * 0.4f, inRight = in[1][i] * 0.4f;
        // Subtracting half the sum mixes the four without changing their energy: 1, 0, 0, 0
        // becomes 0.5, -0.5, -0.5, -0.5. Thus a Feedback below 1 is enough to make the echoes die
        // away.
        for (int l = 0; l < 4; l++)
            lines[l][i % Lengths[l]] = (l % 2 == 0 ? inLeft : inRight) + (out[l] - sum) * Feedback;
        // Brings the added tail down to silence in a straight line, however much still echoes at
        // its end.
        const float fade = i < dry ? 1 : 1 - float(i - dry) / float(sound.Size() - dry);
        sound.left[i] += (out[0] + out[2]) * share * fade;
        sound.right[i] += (out[1] + out[3]) * share * fade;
    }
}

}
