/*
 * Plays sounds by id through a SoundManager and checks what is heard, felt and stored. The fixture
 * supplies silent clips, a description table and a manager template; Start makes the manager, and
 * Playing writes its one-shot and looping lists as a short text to compare. Time advances by steps
 * of a sixtieth of a second, so the half-second clip ends after about 30 steps and the long one
 * outlasts every test.
 */
#include "common/Sound/SoundManager.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "engine/Sound/AudioSource.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Toggle.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// So many seconds of silence, as the packer writes them.
std::string Silence(float seconds) {
    // Stereo with 16 bits takes 4 bytes for each sample frame: 0.5 s is 22050 frames or 88200
    // bytes. The frames are cut to a whole number before the multiplication, so no frame is left
    // incomplete.
    const uint32_t bytes = uint32_t(seconds * 44100) * 4;
    std::string wav = "RIFF";
    const auto put = [&wav](uint32_t value, int size) {
        // Appends the first bytes of the number as they lie in memory, which gives the byte order
        // of the format only on a little-endian machine.
        wav.append(reinterpret_cast<const char*>(&value), size_t(size));
    };
    // The size counts what follows this field: 36 more bytes of header, then the samples.
    put(bytes + 36, 4);
    wav += "WAVEfmt ";
    // In order: length of this block, plain PCM, two channels, frames per second, bytes per
    // second, bytes per frame and bits per sample. They must agree with the 4 bytes per frame used
    // above.
    put(16, 4), put(1, 2), put(2, 2), put(44100, 4), put(44100 * 4, 4), put(4, 2), put(16, 2);
    wav += "data";
    put(bytes, 4);
    return wav.append(bytes, '\0');
}

class SoundManagerTest : public testing::Test {
protected:
    SoundManagerTest() {
        Assets::AddFile("sounds/short.wav", Silence(0.5f));
        Assets::AddFile("sounds/long.wav", Silence(30));
        // "pop" stands here twice with clips of different length, to show which one an id finds.
        // "wind" starts by itself, so it appears in most of the expected lists.
        Assets::AddFile("tables/SoundDescriptions.json", R"({ "Sounds": [
            { "id": "pop", "audioClip": "sounds/short", "clipVolume": 0.8, "hapticType": "Light" },
            { "id": "hum", "audioClip": "sounds/long" },
            { "id": "single", "audioClip": "sounds/short", "Overlap": "DONT_OVERLAP" },
            { "id": "burst", "audioClip": "sounds/short", "Overlap": "OVERLAP_WITH_DELAY", "OverlapAmount": 0.2 },
            { "id": "wind", "audioClip": "sounds/long", "playAndLoopOnStart": true },
            { "id": "menu", "audioClip": "sounds/long", "type": "Music" },
            { "id": "level", "audioClip": "sounds/long", "type": "Music" },
            { "id": "pop", "audioClip": "sounds/long" }] })");
        Assets::AddFile("templates/Sounds.json", R"({ "name": "Sounds", "components": { "SoundManager": {
            "_gameModeMusicTrackDescriptions": [{ "GameMode": "Match3", "TrackIds": ["level", "menu"] }] } } })");
        Haptics::PatternPlayed().Add(
            [this](HapticPattern pattern) { _felt += std::string(NameOf(pattern)) + " "; });
    }
    SoundManager& Start() {
        SoundManager& sounds = *Instantiate(*Assets::Template("Sounds"))->GetComponent<SoundManager>();
        // "wind" begins to loop by the end of this step.
        World::Step();
        return sounds;
    }
    // What plays: once, then over and over.
    static std::string Playing() {
        // One-shot sounds have a space after them and looping ones a space before, so silence
        // reads "|" and a lone loop reads "| wind". The order is that of the manager's lists.
        std::string all;
        for (const auto& sound : SoundManager::Instance()->PlayingAudioSources())
            all += sound.soundInfo->id + " ";
        all += "|";
        for (const auto& sound : SoundManager::Instance()->LoopingAudioSources())
            all += " " + sound.soundInfo->id;
        return all;
    }

    std::string _felt;
};

}

TEST_F(SoundManagerTest, PlaysById) {
    LogCapture log;
    SoundManager& sounds = Start();
    EXPECT_EQ(Playing(), "| wind");
    sounds.Play("pop");
    // In this longer form the second argument makes the sound loop and the third is a delay in
    // seconds. In the form with two arguments, used further down, the second one forces the sound.
    sounds.Play("hum", true, 0, false);
    sounds.Play("burst", false, 1, false);
    EXPECT_EQ(Playing(), "pop burst | wind hum");
    EXPECT_EQ(sounds.PlayingAudioSources().front().audioSource->Name(), "sound_pop");
    EXPECT_EQ(sounds.PlayingAudioSources().front().audioSource->Volume(), 0.8f);
    // 33 steps are 0.55 s, just past the end of "pop". "burst" waits 1 s and lasts 0.5 s, so it is
    // gone after 90 steps, which the next 60 pass.
    World::Steps(33);
    EXPECT_EQ(Playing(), "burst | wind hum"); // still waits for its delay
    World::Steps(60);
    EXPECT_EQ(Playing(), "| wind hum");
    EXPECT_FLOAT_EQ(sounds.GetSoundClipLength("pop"), 0.5f); // the first of the two
    // Ids must match in case, unlike the names of game modes.
    sounds.Play("POP");
    EXPECT_EQ(sounds.GetSoundClipLength("none"), 0);
    EXPECT_TRUE(
        log.Has("<color=magenta>[SoundManager] There is no Sound Info with the given id: POP</color>"));
    EXPECT_TRUE(
        log.Has("<color=magenta>[SoundManager] There is no Sound Info with the given id: none</color>"));
    EXPECT_EQ(_felt, "Light ");
}

TEST_F(SoundManagerTest, TheSwitchesAreKept) {
    SoundManager* sounds = &Start();
    EXPECT_TRUE(sounds->IsMusicOn() && sounds->IsSoundEffectsOn() && sounds->IsHapticsOn());
    sounds->SetSoundTypeOnOff(SoundType::SoundEffect, false);
    // The fallback 7 is neither on nor off, so the check fails if nothing was stored.
    EXPECT_EQ(DeviceStore::GetInt("SFXMuted", 7), 0); // 0 is off
    // "wind" has no type in the table and is stopped along with the sound effects.
    EXPECT_EQ(Playing(), "|");
    sounds->Play("pop");
    EXPECT_EQ(Playing(), "|");
    EXPECT_EQ(_felt, "Light "); // felt all the same
    sounds->SetHapticsOnOff(false);
    sounds->Play("pop", true);
    // A forced sound plays although the effects are off, but force doesn't override the switch for
    // haptics.
    EXPECT_EQ(Playing(), "pop |");
    EXPECT_EQ(_felt, "Light ");

    sounds->SetSoundTypeOnOff(SoundType::Music, false);
    // The track is chosen while music is off. It stays silent but is remembered, so switching
    // music on starts it without another call.
    sounds->SwapMusicTracks("match3", 0);
    EXPECT_FALSE(SoundManager::SoundIsPlaying("level", sounds->LoopingAudioSources()));
    sounds->SetSoundTypeOnOff(SoundType::Music, true);
    EXPECT_TRUE(SoundManager::SoundIsPlaying("level", sounds->LoopingAudioSources()));

    // A new manager takes its switches from the device store, not from the one before.
    sounds->Owner().Destroy();
    sounds = &Start();
    EXPECT_TRUE(sounds->IsMusicOn());
    EXPECT_FALSE(sounds->IsSoundEffectsOn() || sounds->IsHapticsOn());
}

TEST_F(SoundManagerTest, AForcedSoundSurvivesOneRequestToStop) {
    SoundManager& sounds = Start();
    sounds.Play("pop", true);
    sounds.Play("hum");
    // The first Stop only uses up the force, so "pop" goes on until the second.
    sounds.Stop("pop");
    EXPECT_EQ(Playing(), "pop hum | wind");
    sounds.Stop("pop");
    EXPECT_EQ(Playing(), "hum | wind");
    sounds.Play("pop", true);
    sounds.Stop("hum"); // uses up the other's force as well
    sounds.Stop("pop");
    EXPECT_EQ(Playing(), "| wind");
}

TEST_F(SoundManagerTest, OverlapRules) {
    SoundManager& sounds = Start();
    const auto count = [&sounds](const char* id) {
        // Asks for the sound under its overlap rule, then counts how many with that id are
        // playing. The count rises only if the request was granted.
        sounds.PlayOverlap(id);
        int number = 0;
        for (const auto& sound : sounds.PlayingAudioSources()) number += sound.soundInfo->id == id;
        return number;
    };
    EXPECT_EQ(count("pop"), 1);
    EXPECT_EQ(count("pop"), 2);
    EXPECT_EQ(count("single"), 1);
    EXPECT_EQ(count("single"), 1);
    EXPECT_EQ(count("burst"), 1);
    World::Steps(6);
    // "burst" allows an overlap while the newest is under 0.2 s old. After 6 steps it is 0.1 s
    // old, so a second one joins.
    EXPECT_EQ(count("burst"), 2); // the newest is young
    World::Steps(18);
    // The newest is now 18 steps or 0.3 s old, so the request is refused. Both still play, since
    // the first has had only 24 of its 30 steps.
    EXPECT_EQ(count("burst"), 2);
    World::Steps(18);
    EXPECT_EQ(count("burst"), 1); // none was left
    // One "burst" is already playing. The first call leaves it alone and the second starts it
    // over, so neither adds another.
    SoundManager::TryPlaySingle("burst");
    SoundManager::TryPlayRestart("burst");
    EXPECT_EQ(Playing(), "burst | wind");
}

TEST_F(SoundManagerTest, MusicOfEachGameMode) {
    LogCapture log;
    SoundManager& sounds = Start();
    sounds.SwapMusicTracks("MATCH3", 0);
    // Music is added behind "wind", so the last loop is the track. The Ref shows whether the same
    // source survives the repeated request.
    const Ref<AudioSource> source = sounds.LoopingAudioSources().back().audioSource;
    sounds.SwapMusicTracks("Match3", 0);
    EXPECT_TRUE(source->IsPlaying()); // and was not begun again
    // Tracks count from 0 and this mode has two, so 2 is out of range: it is logged and the
    // current track plays on.
    sounds.SwapMusicTracks("Match3", 2);
    EXPECT_TRUE(log.Has("[SoundManager] Track Number is greater than number of tracks"));
    EXPECT_EQ(Playing(), "| wind level");
    sounds.SwapMusicTracks("Match3", 1);
    EXPECT_EQ(Playing(), "| wind menu");
    // "menu" plays for two seconds before it is swapped out. On its return below its position is
    // 0, so it doesn't resume where it stopped.
    World::Steps(120);
    sounds.SwapMusicTracks("Match3", 0);
    World::Steps(60);
    sounds.SwapMusicTracks("Match3", 1);
    EXPECT_EQ(sounds.LoopingAudioSources().back().audioSource->Position(), 0) << "begins anew";
    // A mode without tracks ends the music, while "wind", which is no music, stays.
    sounds.SwapMusicTracks("Chess", 0);
    EXPECT_EQ(Playing(), "| wind");
}

TEST_F(SoundManagerTest, FadesOut) {
    SoundManager& sounds = Start();
    sounds.Play("hum");
    sounds.Play("hum");
    const Ref<AudioSource> source = sounds.PlayingAudioSources().front().audioSource;
    sounds.FadeOut("hum", 1);
    // Only the first of the two is faded. It leaves the list at once, though its source is still
    // heard until the fade ends.
    EXPECT_EQ(Playing(), "hum | wind");
    World::Steps(30);
    // Half of the one-second fade has passed, so half the volume is left.
    EXPECT_NEAR(source->Volume(), 0.5f, 0.03f);
    World::Steps(32);
    // When the fade is over its source is destroyed.
    EXPECT_EQ(source, nullptr);
    const Ref<AudioSource> second = sounds.PlayingAudioSources().front().audioSource;
    sounds.FadeOut("hum", 1);
    sounds.Stop("hum"); // a fading one, too
    EXPECT_EQ(second, nullptr);
    // The second fade was cut short by Stop, and these steps run after its source is gone.
    World::Steps(2);
}

TEST_F(SoundManagerTest, ButtonsAndTogglesSound) {
    Assets::AddFile("templates/Widgets.json", R"({ "name": "Widgets", "children": [
        { "name": "Button", "components": { "Button": {}, "ButtonSound": { "soundId": "pop" } } },
        { "name": "Silent", "components": { "Button": {}, "ButtonSound": { "soundId": "pop", "_buttonSFX": "NONE" } } },
        { "name": "Toggle", "components": { "Toggle": {},
            "ToggleSound": { "_selectedSoundId": "burst", "_deselectedSoundId": "single" } } },
        { "name": "Short", "components": { "PlaySFXWhenEnabled": { "_sfxID": "hum" }, "PlaySFXWhenDestroyed": { "_sfxID": "pop" } } }] })");
    Start();
    SceneObject* widgets = Instantiate(*Assets::Template("Widgets"));
    EXPECT_EQ(Playing(), "hum | wind");
    widgets->FindChild("Button")->GetComponent<Button>()->Click();
    widgets->FindChild("Silent")->GetComponent<Button>()->Click();
    Toggle* toggle = widgets->FindChild("Toggle")->GetComponent<Toggle>();
    // Announces a state the toggle already had, which must make no sound: "single" would otherwise
    // come before "burst" in the list below.
    toggle->changed(false); // was off before
    toggle->SetOn(true);
    toggle->SetOn(false);
    widgets->FindChild("Short")->Destroy();
    // No step was taken, so even the short sounds are all still listed, in the order they began.
    // The last "pop" comes from the destroyed "Short" object, whose "hum" plays on without it.
    EXPECT_EQ(Playing(), "hum pop burst single pop | wind");
}
