/*
 * Keeps the list of playing voices and sums them into one 16-bit stereo stream. Play adds a voice;
 * Change, Move and Stop only alter its state, which is heard with the next Mix. Mix has Add put
 * each voice into the float buffer _sum, drops those that are over and turns the sum down where it
 * is too loud. _frame counts the frames mixed so far, and starts are measured against it. One
 * mutex guards all this, so Find and Add need a caller that holds it.
 */
#include "engine/Sound/Mixer.h"

namespace Engine {

namespace {

constexpr int64_t SameMoment = AudioClip::Rate / 20;
constexpr float EqualShare = 0.4f; // of the equal sound before
constexpr int MostEqual = 4;
constexpr float GainStep = 1.0f / 256; // a frame: full volume in 6 ms
constexpr float Highest = 0.97f;
constexpr float Recovery = 1.0f / (AudioClip::Rate / 4); // a frame
constexpr float Loud = 0.14f * INT16_MAX;              // more than this, heard over a moment, counts a third
constexpr float Moment = 1.0f / (AudioClip::Rate / 8); // a frame

}

Mixer::Voice* Mixer::Find(VoiceId id) {
    const auto found =
        std::find_if(_voices.begin(), _voices.end(), [id](const Voice& voice) { return voice.id == id; });
    return found != _voices.end() ? &*found : nullptr;
}

Mixer::VoiceId Mixer::Play(AudioClip::Samples samples, const Settings& settings, double position,
                           double delay) {
    if (samples == nullptr || samples->empty()) return 0;
    const std::lock_guard lock(_mutex);
    const int64_t start = _frame + int64_t(delay * AudioClip::Rate);
    const auto equal = std::count_if(_voices.begin(), _voices.end(), [&](const Voice& voice) {
        return voice.samples == samples && !voice.isStopping && std::abs(voice.start - start) < SameMoment;
    });
    if (equal >= MostEqual) return 0;
    // The first gets all of its volume, the next ones 0.4, 0.16 and 0.064 of it; a fifth was
    // refused above.
    const float share = std::pow(EqualShare, float(equal));
    _voices.push_back({++_last, std::move(samples), settings, share, start, position * AudioClip::Rate});
    return _last;
}

void Mixer::Change(VoiceId id, const Settings& settings) {
    const std::lock_guard lock(_mutex);
    if (Voice* voice = Find(id)) voice->settings = settings;
}

void Mixer::Move(VoiceId id, double position) {
    const std::lock_guard lock(_mutex);
    if (Voice* voice = Find(id)) voice->position = position * AudioClip::Rate;
}

void Mixer::Stop(VoiceId id) {
    const std::lock_guard lock(_mutex);
    if (Voice* voice = Find(id)) voice->isStopping = true;
}

// False when the voice is over.
bool Mixer::Add(Voice& voice, size_t frames) {
    const std::span<const int16_t> samples = *voice.samples;
    const double count = double(samples.size() / 2);
    const float target = voice.isStopping ? 0 : voice.settings.volume * voice.share;
    // A start 100 frames after _frame leaves the first 100 frames of this block alone; one already
    // past gives 0.
    size_t i = size_t(std::clamp<int64_t>(voice.start - _frame, 0, int64_t(frames)));
    if (i == frames) return !voice.isStopping;
    if (voice.gain < 0) voice.gain = target; // begins at once, with its attack
    for (; i < frames; i++) {
        if (voice.position >= count) {
            if (!voice.settings.loop) return false;
            // The remainder, rather than 0, keeps a loop in step when the pitch carries the
            // position beyond the end.
            voice.position = std::fmod(voice.position, count);
        }
        if (voice.gain != target) {
            voice.gain += std::clamp(target - voice.gain, -GainStep, GainStep);
            if (voice.isStopping && voice.gain <= 0) return false;
        }
        const size_t at = size_t(voice.position), next = at + 1 < size_t(count) ? at + 1
                                                         : voice.settings.loop  ? 0
                                                                                : at;
        const float part = float(voice.position - double(at));
        for (size_t side = 0; side < 2; side++) {
            const float a = samples[2 * at + side], b = samples[2 * next + side];
            _sum[2 * i + side] += (a + (b - a) * part) * voice.gain;
        }
        voice.position += voice.settings.pitch;
    }
    return !voice.isStopping || voice.gain > 0;
}

void Mixer::Mix(int16_t* out, size_t frames) {
    const std::lock_guard lock(_mutex);
    _sum.assign(2 * frames, 0);
    // The predicate does the mixing itself; erase_if calls it exactly once for each voice, so none
    // is added twice.
    std::erase_if(_voices, [&](Voice& voice) { return !Add(voice, frames); });
    _frame += int64_t(frames);
    constexpr float most = Highest * INT16_MAX;
    for (size_t i = 0; i < frames; i++) {
        const float left = _sum[2 * i], right = _sum[2 * i + 1],
                    peak = std::max(std::abs(left), std::abs(right));
        _power += ((left * left + right * right) / 2 - _power) * Moment;
        // At 8 times Loud the power is 64 times as high and the cube root gives 1/4, so 2 times
        // Loud is heard. The level falls at once but rises only by Recovery.
        _level = std::min(_level + Recovery, _power > Loud * Loud ? std::cbrt(Loud * Loud / _power) : 1);
        if (peak * _level > most) _level = most / peak;
        out[2 * i] = int16_t(left * _level);
        out[2 * i + 1] = int16_t(right * _level);
    }
}

}
