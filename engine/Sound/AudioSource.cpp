/*
 * Reckons playback from the game clock: _position held at the time _since, and the place now is
 * _position plus the time gone by multiplied by the pitch. Whether the source plays follows from
 * that and the clip's length. The mixer, if there is one, is only told of changes and never asked.
 */
#include "engine/Sound/AudioSource.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Sound/Mixer.h"
#include "engine/Sound/SoundOutput.h"
#include "engine/Time/Clock.h"

namespace Engine {

void AudioSource::SetClip(AudioClip* clip) {
    if (_clip == clip) return;
    // Before the change, since IsPlaying still needs the old clip's length.
    Stop();
    _clip = clip;
}

void AudioSource::SetVolume(float volume) {
    _volume = Clamp01(volume);
    Apply();
}

void AudioSource::SetPitch(float pitch) {
    // Started at 0 and set from pitch 1 to 2 after 4 seconds, it stands at 6 a second later;
    // without Rebase it would jump to 10.
    Rebase();
    _pitch = std::max(pitch, 0.01f); // else it would never end
    Apply();
}

void AudioSource::SetLoop(bool loop) {
    // Brings a looped position back into the clip, else ending the loop after several rounds would
    // end the sound at once.
    Rebase();
    _loop = loop;
    Apply();
}

// What has been played so far keeps its old pace.
void AudioSource::Rebase() {
    if (!IsPlaying()) return;
    _position = Position();
    // During a delay _since lies ahead and must stay there.
    _since = std::max(_since, Clock::GameSeconds());
}

void AudioSource::Apply() {
    Mixer* mixer = SoundOutput::GetMixer();
    if (mixer != nullptr && IsPlaying()) mixer->Change(_voice, {_volume, _pitch, _loop});
}

// Without regard to the clip's end.
double AudioSource::Reached() const {
    return _position + std::max(0.0, Clock::GameSeconds() - _since) * _pitch;
}

double AudioSource::Position() const {
    if (!_isStarted) return _position;
    if (!IsPlaying()) return 0;
    return _loop ? std::fmod(Reached(), _clip->Length()) : Reached();
}

void AudioSource::SetPosition(double seconds) {
    const bool isPlaying = IsPlaying();
    _position = std::max(seconds, 0.0);
    _since = std::max(_since, Clock::GameSeconds());
    // A clip that ran out still counts as started; clearing this lets Play begin at the new
    // position.
    _isStarted = isPlaying;
    if (!isPlaying) return;
    if (Mixer* mixer = SoundOutput::GetMixer()) mixer->Move(_voice, _position);
}

bool AudioSource::IsPlaying() const {
    return _isStarted && _clip != nullptr && _clip->Length() > 0 && (_loop || Reached() < _clip->Length());
}

void AudioSource::Play(double delay) {
    if (!IsActiveAndEnabled()) {
        Log::Warning("A sound can't play while it is switched off: " + Owner().Path());
        return;
    }
    // Read before Stop, which sets _position to 0.
    const double position = _isStarted ? 0 : _position; // again from the beginning
    Stop();
    if (_clip == nullptr) return;
    _position = position;
    _since = Clock::GameSeconds() + std::max(delay, 0.0);
    _isStarted = true;
    Mixer* mixer = SoundOutput::GetMixer();
    if (mixer != nullptr)
        _voice = mixer->Play(_clip->GetSamples(), {_volume, _pitch, _loop}, position, std::max(delay, 0.0));
}

void AudioSource::Stop() {
    // The device is always a little late: what has ended by itself may be heard to its end.
    Mixer* mixer = SoundOutput::GetMixer();
    if (mixer != nullptr && IsPlaying()) mixer->Stop(_voice);
    _isStarted = false;
    _position = 0;
}

DESCRIBE(AudioSource) {
    Field<&Self::_clip>("clip");
    Field<&Self::_volume>("volume");
    Field<&Self::_pitch>("pitch");
    Field<&Self::_loop>("loop");
}

}
