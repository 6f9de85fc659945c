#pragma once
#include "common/Singletons/LastingSlot.h"
#include "common/Sound/SoundDescriptions.h"

namespace Engine {
class AudioSource;
}

namespace Common {

// All that the game lets the player hear and feel, by id. It keeps his three switches on the device, plays
// the music of each game mode, and owns what is playing: one child object with one source for each play.
class SoundManager : public Component {
    DESCRIBED(SoundManager, Component)
public:
    static SoundManager* Instance() { return _instance.Get(); }

    struct GameModeMusicTrackDescription {
        RECORD(GameModeMusicTrackDescription)
        std::string GameMode; // in any letter case
        std::vector<std::string> TrackIds;
    };
    struct PlayingSound {
        const SoundInfo* soundInfo;
        Ref<AudioSource> audioSource;
    };
    using PlayingSounds = std::vector<PlayingSound>;

    // Keys of the device store: 1 is on, whatever their names say.
    static constexpr std::string_view MusicMutedKey = "MusicMuted", SFXMutedKey = "SFXMuted",
                                      HapticsMutedKey = "HapticMuted";

    // A forced sound plays although its kind is off, and survives the next request to stop it.
    void Play(const std::string& id, bool loop, float playDelay, bool forcePlay, float pitch = 1);
    void Play(const std::string& id, bool forcePlay = false) { Play(id, false, 0, forcePlay); }
    void PlayOverlap(const std::string& id); // unless its overlap rule forbids it
    static void TryPlay(const std::string& id, bool loop = false, float playDelay = 0, float pitch = 1);
    // For ids that content may leave out.
    static void TryPlayIfSet(const std::string& id) {
        if (!id.empty()) TryPlay(id);
    }
    // The first stops what plays of it; the second plays only when nothing does.
    static void TryPlayRestart(const std::string& id, bool loop = false, float playDelay = 0);
    static void TryPlaySingle(const std::string& id, bool loop = false, float playDelay = 0);
    void PlayAtStart(SoundType type);
    // The game mode's music, or silence where it has none.
    void SwapMusicTracks(std::string_view gameMode, int trackNumber);

    void Stop(const std::string& id);
    void Stop(SoundType type);
    void FadeOut(const std::string& id, float duration);

    bool IsMusicOn() const { return _isMusicOn; }
    bool IsSoundEffectsOn() const { return _isSoundEffectsOn; }
    bool IsHapticsOn() const { return _isHapticsOn; }
    bool GetSoundTypeOnOff(SoundType type) const;
    void SetSoundTypeOnOff(SoundType type, bool isOn);
    void SetHapticsOnOff(bool isOn);

    const SoundInfo* GetSoundInfo(std::string_view id) const;
    bool HasSound(std::string_view id) const { return GetSoundInfo(id) != nullptr; }
    float GetSoundClipLength(const std::string& id) const; // warns of an unknown id
    float GetSoundLength(std::string_view id) const;
    const PlayingSounds& PlayingAudioSources() const { return _playingAudioSources; }
    const PlayingSounds& LoopingAudioSources() const { return _loopingAudioSources; }
    static bool SoundIsPlaying(std::string_view id, const PlayingSounds& list);
    // Seconds since the newest of them began; the largest number when there is none.
    float GetShortestTimePlaying(std::string_view id) const;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    using Match = std::function<bool(const SoundInfo&)>;
    struct Fade {
        PlayingSound sound;
        RoutineHandle routine;
    };

    const SoundInfo* Require(const std::string& id) const;
    void Vibrate(const SoundInfo& info) const;
    void Stop(const Match& match);
    void StopIn(PlayingSounds& list, const Match& match);
    void FadeOutIn(PlayingSounds& list, const std::string& id, float duration);
    Routine FadeSource(Ref<AudioSource> source, float duration);
    static void DestroySound(const PlayingSound& sound);

    static inline LastingSlot<SoundManager> _instance{"Boot/Sounds"};

    std::string _soundDescriptionsName = "SoundDescriptions";
    Ref<SoundDescriptions> _soundDescriptions;
    std::vector<GameModeMusicTrackDescription> _gameModeMusicTrackDescriptions;
    bool _enablesHaptics = true;

    PlayingSounds _playingAudioSources, _loopingAudioSources;
    std::vector<Fade> _fadeOutProcesses;
    std::set<std::string> _forcePlayOnce; // forced, and not asked to stop since
    std::string _currentMusicTrackID;
    bool _isMusicOn = true, _isSoundEffectsOn = true, _isHapticsOn = true;
};

}
