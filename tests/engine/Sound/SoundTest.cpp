/*
 * Tests sound at three levels: sources that keep time by the world's steps even without a device,
 * clips read from wave files, and the mixer that turns voices into samples. Sounds of one constant
 * height stand in for real ones, so a single sample tells how loud the mix is. The last tests open
 * an output through SDL, choosing its driver by an environment variable that has to be set before
 * the call.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "engine/Sound/AudioSource.h"
#include "engine/Sound/Mixer.h"
#include "engine/Sound/SoundOutput.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// A file as the packer writes it, of one height all over.
std::string Wav(double seconds, int16_t height = 8000, uint32_t rate = AudioClip::Rate) {
    // Two samples a frame, one for each channel. The count follows the engine's own rate whatever
    // the header is told, so another rate changes just the header.
    const std::vector<int16_t> samples(size_t(seconds * AudioClip::Rate) * 2, height);
    const uint32_t size = uint32_t(samples.size() * 2);
    // Takes the low bytes first, as the format wants them, which relies on a little-endian
    // machine.
    const auto number = [](uint32_t value, int bytes) {
        return std::string(reinterpret_cast<char*>(&value), size_t(bytes));
    };
    // The first size counts what follows it: 4 bytes for the form, 24 for the format chunk, 8 for
    // the head of the data, thus 36 and the samples. A frame takes 4 bytes, hence rate * 4 bytes a
    // second.
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(2, 2) +
           number(rate, 4) + number(rate * 4, 4) + number(4, 2) + number(16, 2) + "data" + number(size, 4) +
           std::string(reinterpret_cast<const char*>(samples.data()), size);
}

AudioClip* Clip(double seconds) {
    Assets::AddFile("sounds/test.wav", Wav(seconds));
    return Assets::Load<AudioClip>("sounds/test");
}

AudioSource* Source(double seconds) {
    AudioSource* source = SceneObject::Create("sound_test")->AddComponent<AudioSource>();
    source->SetClip(Clip(seconds));
    return source;
}

// How many steps it goes on playing.
int StepsPlayed(const AudioSource& source) {
    int steps = 0;
    // The limit ends the loop for a source that would play on for ever.
    for (; source.IsPlaying() && steps < 1000; steps++) World::Step();
    return steps;
}

AudioClip::Samples Flat(int16_t height, size_t frames = 44100) {
    // Samples and the span over them share one owner. The pointer returned aims at the span but
    // keeps both alive, so the span can't outlive its memory.
    const auto sound = std::make_shared<std::pair<std::vector<int16_t>, std::span<const int16_t>>>();
    sound->first.assign(frames * 2, height);
    sound->second = sound->first;
    return {sound, &sound->second};
}

std::vector<int16_t> Mixed(Mixer& mixer, size_t frames) {
    // Left and right alternate, so frame n begins at index 2n.
    std::vector<int16_t> out(frames * 2);
    mixer.Mix(out.data(), frames);
    return out;
}

}

TEST(AudioSource, EndsOnGameTimeWithoutAnyDevice) {
    // Half a second is 30 steps. A delay of 0.25 adds 15, a start at 0.25 takes 15 away, and
    // double pitch halves the time.
    const struct {
        const char* name;
        double delay, position;
        float pitch;
        int steps;
    } cases[] = {{"plain", 0, 0, 1, 30},
                 {"delayed", 0.25, 0, 1, 45},
                 {"from the middle", 0, 0.25, 1, 15},
                 {"an octave up", 0, 0, 2, 15}};
    for (const auto& c : cases) {
        AudioSource* source = Source(0.5);
        source->SetPitch(c.pitch);
        source->SetPosition(c.position);
        source->Play(c.delay);
        EXPECT_NEAR(StepsPlayed(*source), c.steps, 1) << c.name;
        EXPECT_EQ(source->Position(), 0) << c.name;
        // Delay and starting position count for one playing, while the pitch stays: the second
        // time takes 30 steps, or 15 an octave up.
        source->Play();
        EXPECT_NEAR(StepsPlayed(*source), 30 / c.pitch, 1) << c.name << ", again";
    }
}

TEST(AudioSource, ChangesWhileItPlays) {
    AudioSource* source = Source(1);
    source->SetLoop(true);
    source->Play();
    // 75 steps are 1.25 seconds, which is once round the loop and 0.25 on.
    World::Steps(75);
    EXPECT_NEAR(source->Position(), 0.25, 0.001);
    // A new pitch must not move the position, only the pace from here on: 15 steps now cover half
    // a second of sound.
    source->SetPitch(2);
    EXPECT_NEAR(source->Position(), 0.25, 0.001);
    World::Steps(15);
    EXPECT_NEAR(source->Position(), 0.75, 0.001);
    source->SetLoop(false);
    // A quarter is left, which takes 7.5 steps at double pitch.
    EXPECT_NEAR(StepsPlayed(*source), 8, 1);

    source->Play();
    source->Owner().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    LogCapture log;
    source->Play();
    EXPECT_EQ(log.Count("A sound can't play while it is switched off: sound_test"), 1);
}

TEST(AudioSource, ContentNamesItsClip) {
    Clip(0.5);
    Assets::AddFile(
        "templates/Bell.json",
        R"({ "name": "Bell", "components": { "AudioSource": { "clip": "sounds/test", "volume": 0.4 } } })");
    AudioSource* bell = Instantiate(*Assets::Template<AudioSource>("Bell"));
    bell->Play();
    EXPECT_TRUE(bell->IsPlaying());
    EXPECT_EQ(bell->Volume(), 0.4f);
}

TEST(AudioClip, ADamagedFileIsReportedAndSilent) {
    Assets::AddFile("sounds/slow.wav", Wav(1, 0, 22050));
    // 30 bytes end in the middle of the header, before any samples.
    Assets::AddFile("sounds/cut.wav", Wav(1).substr(0, 30));
    LogCapture log;
    for (const char* path : {"sounds/slow", "sounds/cut"}) {
        AudioSource* source = SceneObject::Create("sound")->AddComponent<AudioSource>();
        source->SetClip(Assets::Load<AudioClip>(path));
        source->Play();
        EXPECT_FALSE(source->IsPlaying());
        EXPECT_TRUE(log.Has(std::string(path) +
                            ".wav: expected a sound of 16 bits, 2 channels and 44100 samples a second"));
    }
    // Unlike a damaged file, a missing one gives no clip.
    EXPECT_EQ(Assets::Load<AudioClip>("sounds/missing"), nullptr);
}

TEST(AudioClip, ATuneStaysWholeWhileItsMemoryIsGivenBack) {
    // Holds on to the samples alone, while the steps give the engine time to release memory. They
    // must still match the end of the file afterwards.
    const AudioClip::Samples samples = Assets::Load<AudioClip>("music/menu")->GetSamples();
    World::Steps(400);
    const std::string_view heard(reinterpret_cast<const char*>(samples->data()), samples->size_bytes());
    EXPECT_GT(heard.size(), 1000000u);
    EXPECT_TRUE(Assets::Text("music/menu.wav")->ends_with(heard));
}

TEST(Mixer, ManyEqualSoundsStayOneSound) {
    Mixer mixer;
    const AudioClip::Samples samples = Flat(1000);
    // Forty equal sounds begun together must come out a little louder than one, not forty times as
    // loud.
    for (int i = 0; i < 40; i++) mixer.Play(samples, {});
    const int16_t together = Mixed(mixer, 100)[150];
    EXPECT_GT(together, 1000);
    EXPECT_LT(together, 1700);
    Mixed(mixer, 4410);
    mixer.Play(samples, {}); // a tenth of a second later it is a sound of its own
    EXPECT_NEAR(Mixed(mixer, 100)[150], together + 1000, 20);
}

TEST(Mixer, NeverClipsAndTurnsDownWhatStaysLoud) {
    Mixer mixer;
    // Added up plainly these would come to 354000, far over the 32767 that a sample can hold. The
    // mix must be held down from its first sample on, and get quieter still as the loudness lasts.
    for (int i = 0; i < 12; i++) mixer.Play(Flat(i % 2 == 0 ? 30000 : 29000), {}); // each a clip of its own
    const std::vector<int16_t> out = Mixed(mixer, 200);
    EXPECT_EQ(std::count_if(out.begin(), out.end(), [](int16_t s) { return s < 10000 || s > 32000; }), 0);
    EXPECT_LT(Mixed(mixer, 40000).back(), 20000) << "after a moment";
}

TEST(Mixer, DelaysStopsAndFadesWithoutAClick) {
    Mixer mixer;
    // A delay of 0.01 seconds is 441 frames, so frame 440 is still silent and 441 has the full
    // height.
    const Mixer::VoiceId id = mixer.Play(Flat(10000), {}, 0, 0.01);
    std::vector<int16_t> out = Mixed(mixer, 500);
    EXPECT_EQ(out[2 * 440], 0);
    EXPECT_NEAR(out[2 * 441], 10000, 1);
    // The change is spread over the following samples: the first is still near the old height, the
    // last has reached the new one. Stopping fades out in the same way.
    mixer.Change(id, {.volume = 0.5f});
    out = Mixed(mixer, 500);
    EXPECT_NEAR(out[0], 10000, 100);
    EXPECT_NEAR(out.back(), 5000, 1);
    mixer.Stop(id);
    out = Mixed(mixer, 500);
    EXPECT_NEAR(out[0], 5000, 100);
    EXPECT_EQ(out.back(), 0);
}

// The device that writes nowhere is enough to run the real thread.
TEST(SoundOutput, PlaysOnADevice) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    EXPECT_EQ(SoundOutput::GetMixer(), nullptr);
    ASSERT_TRUE(SoundOutput::Open());
    AudioSource* source = Source(0.1);
    source->Play();
    source->SetVolume(0.5f);
    World::Steps(10);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    // Destroyed while it plays, with the output still open.
    source->Owner().Destroy();
}

TEST(SoundOutput, AMissingDeviceIsNoError) {
    setenv("SDL_AUDIODRIVER", "nonsense", 1);
    LogCapture log;
    EXPECT_FALSE(SoundOutput::Open());
    ASSERT_EQ(log.Lines().size(), 1u);
    // A machine without sound is an ordinary case, so this is logged as information, not as an
    // error.
    EXPECT_EQ(log.Lines()[0].level, LogLevel::Info);
    // The environment belongs to the whole process and would otherwise affect whatever opens an
    // output later.
    unsetenv("SDL_AUDIODRIVER");
}
