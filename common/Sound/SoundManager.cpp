/*
 * Plays sounds by id and keeps track of each until it ends. Play looks up the id, vibrates, makes
 * a child object with a source and files it under looping or one-shot sounds. OnFrame clears away
 * finished one-shots, while loops last until they are stopped or faded. A fade moves its sound to
 * a third list, which Stop still reaches but SoundIsPlaying callers no longer see. Entries point
 * into the table's Sounds, so that vector must not change while they exist.
 */
#include "common/Sound/SoundManager.h"

#include "common/Singletons/DataAssetExtensions.h"
#include "common/Values/Kept.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Sound/AudioClip.h"
#include "engine/Sound/AudioSource.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

static const Kept<bool> MusicSwitch{SoundManager::MusicMutedKey, OfThisComputer, true};
static const Kept<bool> SoundSwitch{SoundManager::SFXMutedKey, OfThisComputer, true};
static const Kept<bool> HapticsSwitch{SoundManager::HapticsMutedKey, OfThisComputer, true};

void SoundManager::OnCreated() {
    // A later manager is already being destroyed here, so it must not subscribe to the buttons.
    if (!_instance.Take(*this)) return;
    Button::Sounded().Add(*this, [this](const std::string& id) { Play(id); });
    // Read before OnStarted, whose first loops depend on these switches.
    _isMusicOn = MusicSwitch.Get();
    _isSoundEffectsOn = SoundSwitch.Get();
    _isHapticsOn = HapticsSwitch.Get();
    // A table that content assigned directly wins over the one named by _soundDescriptionsName.
    if (_soundDescriptions) return;
    _soundDescriptions = DataAssetExtensions::LoadResource<SoundDescriptions>(_soundDescriptionsName);
    if (!_soundDescriptions)
        Log::Error("Error loading sound descriptions from resources: " + _soundDescriptionsName);
}

void SoundManager::OnStarted() {
    if (!_soundDescriptions) return;
    for (const SoundInfo& info : _soundDescriptions->Sounds) {
        // Not forced: music that is switched off stays silent, but Play remembers its id for when
        // the player switches it on.
        if (info.playAndLoopOnStart) Play(info.id, true, 0, false);
    }
}

void SoundManager::OnFrame() {
    std::erase_if(_playingAudioSources, [](const PlayingSound& sound) {
        // An empty source means that its object is already gone; the entry goes too.
        if (sound.audioSource && sound.audioSource->IsPlaying()) return false;
        DestroySound(sound);
        return true;
    });
}

void SoundManager::DestroySound(const PlayingSound& sound) {
    if (sound.audioSource) sound.audioSource->Owner().Destroy();
}

// ---- what there is

const SoundInfo* SoundManager::GetSoundInfo(std::string_view id) const {
    if (!_soundDescriptions) return nullptr;
    for (const SoundInfo& info : _soundDescriptions->Sounds) {
        if (info.id == id) return &info;
    }
    return nullptr;
}

const SoundInfo* SoundManager::Require(const std::string& id) const {
    const SoundInfo* info = GetSoundInfo(id);
    if (info == nullptr) {
        Log::Warning("<color=magenta>[SoundManager] There is no Sound Info with the given id: " + id +
                     "</color>");
    }
    return info;
}

float SoundManager::GetSoundClipLength(const std::string& id) const {
    return Require(id) != nullptr ? GetSoundLength(id) : 0;
}

float SoundManager::GetSoundLength(std::string_view id) const {
    const SoundInfo* info = GetSoundInfo(id);
    return info != nullptr && info->audioClip ? float(info->audioClip->Length()) : 0;
}

bool SoundManager::SoundIsPlaying(std::string_view id, const PlayingSounds& list) {
    // A one-shot that has just ended still counts until the next OnFrame removes it.
    return std::any_of(list.begin(), list.end(),
                       [id](const PlayingSound& sound) { return sound.soundInfo->id == id; });
}

float SoundManager::GetShortestTimePlaying(std::string_view id) const {
    // With nothing playing this start value remains, so it is not mistaken for a recent sound.
    // Positions 0.8 and 0.3 give 0.3.
    float shortest = std::numeric_limits<float>::max();
    for (const PlayingSound& sound : _playingAudioSources) {
        if (sound.soundInfo->id != id || !sound.audioSource) continue;
        shortest = std::min(shortest, float(sound.audioSource->Position()));
    }
    return shortest;
}

// ---- playing

void SoundManager::Play(const std::string& id, bool loop, float playDelay, bool forcePlay, float pitch) {
    const SoundInfo* info = Require(id);
    if (info == nullptr) return;
    // Comes before the check of the sound switch, so a muted sound is still felt.
    Vibrate(*info);
    // Also remembered while music is off; SetSoundTypeOnOff starts this track later.
    if (info->type == SoundType::Music) _currentMusicTrackID = id;
    if (forcePlay) {
        // The mark belongs to the id, not to this one play; forcing the id twice leaves a single
        // mark.
        _forcePlayOnce.insert(id);
    } else if (!GetSoundTypeOnOff(info->type)) {
        return;
    }
    // A child of the manager's object, which is kept across scenes, so the sound outlasts a scene
    // change.
    AudioSource* source = SceneObject::Create("sound_" + id, &Owner())->AddComponent<AudioSource>();
    source->SetClip(info->audioClip);
    source->SetLoop(loop);
    source->SetPitch(pitch);
    source->SetVolume(info->clipVolume);
    source->Play(std::max(playDelay, 0.0f));
    (loop ? _loopingAudioSources : _playingAudioSources).push_back({info, source});
}

void SoundManager::Vibrate(const SoundInfo& info) const {
    if (!_isHapticsOn || !_enablesHaptics) return;
    // The pattern wins where both are set; the clip counts only when the pattern is None.
    if (info.hapticType == HapticPattern::None && info.hapticClip) {
        Haptics::Play(*info.hapticClip);
    } else {
        Haptics::Play(info.hapticType);
    }
}

void SoundManager::PlayOverlap(const std::string& id) {
    const SoundInfo* info = Require(id);
    if (info == nullptr) return;
    using enum SoundInfo::OverlapType;
    // Only one-shots are looked at; a looping sound of the same id does not hold this one back.
    const bool isAlone = !SoundIsPlaying(id, _playingAudioSources);
    // With an OverlapAmount of 0.2, a newest sound at 0.1 lets another start, while one at 0.5
    // blocks it until no one-shot of the id is left.
    const bool isRecent =
        info->Overlap == OVERLAP_WITH_DELAY && GetShortestTimePlaying(id) <= info->OverlapAmount;
    if (isAlone || isRecent || info->Overlap == OVERLAP) Play(id);
}

void SoundManager::TryPlay(const std::string& id, bool loop, float playDelay, float pitch) {
    Instance()->Play(id, loop, playDelay, false, pitch);
}

void SoundManager::TryPlayRestart(const std::string& id, bool loop, float playDelay) {
    Instance()->Stop(id);
    Instance()->Play(id, loop, playDelay, false);
}

void SoundManager::TryPlaySingle(const std::string& id, bool loop, float playDelay) {
    const SoundManager& manager = *Instance();
    // A sound that is fading out is in neither list, so a new one may start beside it.
    if (SoundIsPlaying(id, manager._playingAudioSources) || SoundIsPlaying(id, manager._loopingAudioSources))
        return;
    Instance()->Play(id, loop, playDelay, false);
}

void SoundManager::PlayAtStart(SoundType type) {
    if (!_soundDescriptions) return;
    for (const SoundInfo& info : _soundDescriptions->Sounds) {
        if (info.playAndLoopOnStart && info.type == type) Play(info.id, true, 0, false);
    }
}

void SoundManager::SwapMusicTracks(std::string_view gameMode, int trackNumber) {
    std::string id;
    for (const GameModeMusicTrackDescription& music : _gameModeMusicTrackDescriptions) {
        if (!EqualsIgnoreCase(music.GameMode, gameMode)) continue;
        // With 3 tracks, 0 to 2 are valid; 3 or -1 is logged and leaves the current music playing.
        if (trackNumber < 0 || trackNumber >= int(music.TrackIds.size())) {
            Log::Error("[SoundManager] Track Number is greater than number of tracks");
            return;
        }
        id = music.TrackIds[size_t(trackNumber)];
        break;
    }
    // The same track goes on without starting over. An unlisted mode leaves id empty, and the
    // current music still stops below.
    if (SoundIsPlaying(id, _loopingAudioSources)) return;
    // Must come before Play, or it would stop the new track as well.
    Stop(SoundType::Music);
    Play(id, true, 0, false);
}

// ---- stopping

void SoundManager::Stop(const std::string& id) {
    Stop([&id](const SoundInfo& info) { return info.id == id; });
}

void SoundManager::Stop(SoundType type) {
    Stop([type](const SoundInfo& info) { return info.type == type; });
}

void SoundManager::Stop(const Match& match) {
    StopIn(_playingAudioSources, match);
    StopIn(_loopingAudioSources, match);
    // Fading sounds have left both lists and need their own pass. A forced mark does not protect
    // them. The routine is stopped first, so that it does not go on with a destroyed source.
    std::erase_if(_fadeOutProcesses, [&match](const Fade& fade) {
        if (!match(*fade.sound.soundInfo)) return false;
        fade.routine.Stop();
        DestroySound(fade.sound);
        return true;
    });
}

// Every sound that stays has used up its forced play, whatever the request was for.
void SoundManager::StopIn(PlayingSounds& list, const Match& match) {
    std::erase_if(list, [&](const PlayingSound& sound) {
        // Only the first sound of a forced id finds the mark; a second one of that id is judged by
        // match. One-shots are visited before loops and so use up the mark first.
        const bool isForced = _forcePlayOnce.erase(sound.soundInfo->id) > 0;
        if (isForced || !match(*sound.soundInfo)) return false;
        DestroySound(sound);
        return true;
    });
}

void SoundManager::FadeOut(const std::string& id, float duration) {
    FadeOutIn(_playingAudioSources, id, duration);
    FadeOutIn(_loopingAudioSources, id, duration);
}

void SoundManager::FadeOutIn(PlayingSounds& list, const std::string& id, float duration) {
    // Only the first sound of the id in each list fades; others of that id play on.
    const auto found = std::find_if(list.begin(), list.end(),
                                    [&id](const PlayingSound& sound) { return sound.soundInfo->id == id; });
    if (found == list.end()) return;
    // Copied, because erasing invalidates the iterator.
    const PlayingSound sound = *found;
    list.erase(found);
    // Entered before the routine starts, since a very short fade may end within StartRoutine and
    // must find its entry to remove. In that case back() is no longer this entry, hence the check
    // of IsRunning.
    _fadeOutProcesses.push_back({sound, {}});
    const RoutineHandle routine = StartRoutine(FadeSource(sound.audioSource, duration));
    if (routine.IsRunning()) _fadeOutProcesses.back().routine = routine;
}

Routine SoundManager::FadeSource(Ref<AudioSource> source, float duration) {
    const float volume = source ? source->Volume() : 0;
    co_await Tween(duration, Easing::Linear, [&](float t) {
        // Scales from the volume at the start: from 0.8, t = 0.25 gives 0.6. The source may vanish
        // during the fade, so each step checks it.
        if (source) source->SetVolume(volume * (1 - t));
    });
    // Removed before the object is destroyed, while the source still identifies the entry.
    std::erase_if(_fadeOutProcesses,
                  [&source](const Fade& fade) { return fade.sound.audioSource == source; });
    if (source) source->Owner().Destroy();
}

// ---- the player's switches

bool SoundManager::GetSoundTypeOnOff(SoundType type) const {
    return type == SoundType::Music ? _isMusicOn : type == SoundType::SoundEffect && _isSoundEffectsOn;
}

void SoundManager::SetSoundTypeOnOff(SoundType type, bool isOn) {
    const bool isMusic = type == SoundType::Music;
    bool& isTypeOn = isMusic ? _isMusicOn : _isSoundEffectsOn;
    // Without this, switching music on twice would start a second loop of the track.
    if (isTypeOn == isOn) return;
    isTypeOn = isOn;
    (isMusic ? MusicSwitch : SoundSwitch).Set(isOn);
    // Forced sounds may survive this stop. Switching on brings back only the last requested music;
    // stopped sound effects do not return.
    if (!isOn) {
        Stop(type);
    } else if (isMusic && !_currentMusicTrackID.empty()) {
        Play(_currentMusicTrackID, true, 0, false);
    }
}

void SoundManager::SetHapticsOnOff(bool isOn) {
    if (_isHapticsOn == isOn) return;
    _isHapticsOn = isOn;
    // Nothing needs stopping here, since Vibrate reads the switch at each play.
    HapticsSwitch.Set(isOn);
}

DESCRIBE(SoundManager::GameModeMusicTrackDescription) {
    Field<&Self::GameMode>();
    Field<&Self::TrackIds>();
}

// Only what content sets is described; the lists of sounds and the player's switches are state of
// the run.
DESCRIBE(SoundManager) {
    Field<&Self::_soundDescriptionsName>();
    Field<&Self::_soundDescriptions>();
    Field<&Self::_gameModeMusicTrackDescriptions>();
    Field<&Self::_enablesHaptics>();
}

}
