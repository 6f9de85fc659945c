#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class AudioClip;

// Plays one clip, once or over and over. Whether it plays and how far it has come follows the game's time
// alone, so a run without sound output goes the same way as one that is heard. It stops when it is disabled
// or destroyed.
class AudioSource : public Component {
    DESCRIBED(AudioSource, Component)
public:
    // Another clip stops the one that plays.
    void SetClip(AudioClip* clip);

    // All of these take hold while it plays, too.
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    void SetPitch(float pitch);
    bool Loop() const { return _loop; }
    void SetLoop(bool loop);
    // In seconds of the clip. Set before playing, it is where the clip begins; after the end it is 0 again.
    double Position() const;
    void SetPosition(double seconds);

    // From the position on. While it waits for its delay it counts as playing.
    void Play(double delay = 0);
    void Stop();
    bool IsPlaying() const;

protected:
    void OnDisabled() override { Stop(); }

private:
    double Reached() const;
    void Rebase();
    void Apply();

    Ref<AudioClip> _clip;
    float _volume = 1, _pitch = 1;
    bool _loop = false;
    double _position = 0; // at the time _since
    double _since = 0;    // of the game; lies ahead during a delay
    bool _isStarted = false;
    uint64_t _voice = 0; // of the mixer
};

}
