/*
 * Renders a score as sound with FluidSynth. ReadForm lays the parts one after the other in beats;
 * then each track gets a channel, Players chooses its instrument, and Performance turns its notes
 * into starts and ends counted in samples. The events of all tracks are gathered in one list
 * before Players sorts and renders them, since the synthesizer can only go forward in time. Chance
 * comes from a generator with a fixed start, so that the same score gives the same events.
 */
#include "tools/packer/Score.h"

#include "engine/Core/Math.h"

#include <fluidsynth.h>
#include <random>

namespace Packing {

using Engine::Json;
using Engine::JsonError;

namespace {

constexpr double Sloppiness = 0.006; // seconds that a player comes early or late
constexpr double Strum = 0.011;      // seconds between the notes of a chord
constexpr int SwellBars = 4;

struct Event {
    size_t time;                // in samples
    int channel, key, strength; // strength 0: the end of a note
};

// More than one key makes a chord. The keys are MIDI numbers, and the step counts from the start
// of the track's pattern, not of the piece.
struct Note {
    int step = 0, length = 1; // in steps
    double accent = 1;
    std::vector<int> keys;
};

float Number(const Json& json, const char* name, float otherwise) {
    const Json* value = json.Find(name);
    return value != nullptr ? float(value->AsNumber()) : otherwise;
}

// Number answers its default for a missing member, so a misspelt one would go unnoticed without
// this.
void Refuse(const Json& json, std::initializer_list<std::string_view> known, const char* what) {
    for (const auto& [name, value] : json.Members()) {
        if (std::find(known.begin(), known.end(), name) != known.end()) continue;
        throw JsonError("unknown member \"" + name + "\" of a " + what + ", expected one that Score.h names",
                        value.Line());
    }
}

// Leaves out empty words, so several blanks in a row count as one.
std::vector<std::string> Split(std::string_view text, char between) {
    std::vector<std::string> words;
    while (!text.empty()) {
        const size_t end = std::min(text.find(between), text.size());
        if (end > 0) words.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

// Answers the number of steps.
int ReadNotes(const Json& lines, const Json* words, std::vector<Note>& notes) {
    // "C5 - . | E5+G5!" gives C5 at step 0 with length 2, a rest, and a chord at step 3 with
    // accent 1.25; the answer is 4. The bar line takes no step, and a "-" before the first note
    // only counts as one.
    int step = 0;
    for (const Json& line : lines.Items()) {
        for (std::string word : Split(line.AsText(), ' ')) {
            if (word == "|") continue;
            step++;
            if (word == ".") continue;
            if (word == "-") {
                if (!notes.empty()) notes.back().length++;
                continue;
            }
            Note note{step - 1};
            if (word.ends_with('!') || word.ends_with('?')) {
                note.accent = word.back() == '!' ? 1.25 : 0.7;
                word.pop_back();
            }
            // The accent is cut off before the lookup, so a word of the score can be accented like
            // a note. Its meaning may be a chord, which is split below.
            if (const Json* meaning = words != nullptr ? words->Find(word) : nullptr)
                word = meaning->AsText();
            for (const std::string& name : Split(word, '+')) {
                const std::optional<float> pitch = Synth::NotePitch(name);
                if (!pitch)
                    throw JsonError("\"" + name + "\" is no note, expected one like \"C5\" or \"F#4\"",
                                    line.Line());
                // 440 Hz is key 69 and an octave is twelve keys, so 880 Hz gives 69 + 12 = 81.
                // Rounding takes up the small error of the logarithm.
                note.keys.push_back(int(std::lround(69 + 12 * std::log2(*pitch / 440))));
            }
            notes.push_back(std::move(note));
        }
    }
    if (step == 0) throw JsonError("expected notes", lines.Line());
    return step;
}

// The orchestra: one channel for each track.
class Players {
public:
    Players(const std::string& soundFont, int channels, float reverb) {
        fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
        fluid_settings_setnum(_settings.get(), "synth.sample-rate", Sound::Rate);
        // FluidSynth wants a multiple of 16, so this rounds up: 5 tracks get 16 channels, 17 get
        // 32.
        fluid_settings_setint(_settings.get(), "synth.midi-channels", (channels + 15) / 16 * 16);
        fluid_settings_setint(_settings.get(), "synth.polyphony", 1024);
        fluid_settings_setint(_settings.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(_settings.get(), "synth.chorus.active", 0);
        fluid_settings_setnum(_settings.get(), "synth.gain", 0.5);
        _synth.reset(new_fluid_synth(_settings.get()));
        _font = fluid_synth_sfload(_synth.get(), soundFont.c_str(), 0);
        if (_font < 0) throw std::runtime_error("cannot read the instruments " + soundFont);
        fluid_synth_set_interp_method(_synth.get(), -1, FLUID_INTERP_7THORDER);
        fluid_synth_set_reverb_group_roomsize(_synth.get(), -1, 0.55);
        fluid_synth_set_reverb_group_damp(_synth.get(), -1, 0.35);
        fluid_synth_set_reverb_group_width(_synth.get(), -1, 0.9);
        fluid_synth_set_reverb_group_level(_synth.get(), -1, reverb);
    }

    void Seat(int channel, const Json& track) {
        const std::string& name = track["instrument"].AsText();
        fluid_sfont_t* font = fluid_synth_get_sfont_by_id(_synth.get(), _font);
        // FluidSynth has no lookup by name, so the presets are walked through; the names passed on
        // the way serve the message if none fits.
        fluid_sfont_iteration_start(font);
        fluid_preset_t* preset = fluid_sfont_iteration_next(font);
        std::string all;
        while (preset != nullptr && fluid_preset_get_name(preset) != name) {
            all += (all.empty() ? "" : ", ") + std::string(fluid_preset_get_name(preset));
            preset = fluid_sfont_iteration_next(font);
        }
        if (preset == nullptr)
            throw JsonError("there is no instrument \"" + name + "\", expected one of " + all,
                            track["instrument"].Line());
        fluid_synth_program_select(_synth.get(), channel, _font, fluid_preset_get_banknum(preset),
                                   fluid_preset_get_num(preset));
        // MIDI controls run from 0 to 127. Loudness goes with the square of control 7, hence the
        // root: volume 0.25 becomes 64, about half the range. Control 10 is the pan, where -1, 0
        // and 1 become 1, 64 and 127, and 91 is the share sent to the reverb.
        const auto set = [&](int control, double value) {
            fluid_synth_cc(_synth.get(), channel, control, std::clamp(int(std::lround(value)), 0, 127));
        };
        set(7, 127 * std::sqrt(Number(track, "volume", 1)));
        set(10, 64 + 63 * Number(track, "pan", 0));
        set(91, 127);
    }

    void Play(std::vector<Event>& events, Sound& sound) {
        // The tracks were added one after the other, so their times are mixed. A stable sort keeps
        // events of the same time in the order in which they were added.
        std::stable_sort(events.begin(), events.end(),
                         [](const Event& a, const Event& b) { return a.time < b.time; });
        size_t at = 0;
        // A note that is struck again rings on past the end of the first.
        std::map<std::pair<int, int>, int> sounding;
        // Renders from where the last call stopped. Events of the same time render nothing in
        // between, and the end of the sound is the limit for late ones.
        const auto play = [&](size_t until) {
            until = std::min(until, sound.Size());
            if (until <= at) return;
            fluid_synth_write_float(_synth.get(), int(until - at), sound.left.data(), int(at), 1,
                                    sound.right.data(), int(at), 1);
            at = until;
        };
        for (const Event& event : events) {
            play(event.time);
            int& count = sounding[{event.channel, event.key}];
            count += event.strength > 0 ? 1 : -1;
            if (event.strength > 0)
                fluid_synth_noteon(_synth.get(), event.channel, event.key, event.strength);
            else if (count == 0)
                fluid_synth_noteoff(_synth.get(), event.channel, event.key);
        }
        play(sound.Size());
    }

private:
    // Declared before _synth, so that it is destroyed after it: the synthesizer needs its settings
    // until it is deleted.
    std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> _settings{new_fluid_settings(),
                                                                                  delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> _synth{nullptr, delete_fluid_synth};
    int _font = -1;
};

struct Part {
    std::string name;
    double begin, length; // in beats
};

// With 4 beats, "A A B" with A of 4 bars and B of 2 begins at 0, 16 and 32 and ends at 40.
std::vector<Part> ReadForm(const Json& json, double beats) {
    std::vector<Part> form;
    double end = 0;
    for (const std::string& name : Split(json["form"].AsText(), ' ')) {
        const Json* bars = json["parts"].Find(name);
        if (bars == nullptr) throw JsonError("there is no part \"" + name + "\"", json["form"].Line());
        form.push_back({name, end, bars->AsNumber() * beats});
        end += form.back().length;
    }
    if (end <= 0) throw JsonError("expected a form with parts", json.Line());
    return form;
}

// The tracks as people play them: the first beat of a bar is heard, phrases swell, and nothing comes quite exactly.
class Performance {
public:
    Performance(double tempo, double beats, double swing) : _tempo(tempo), _beats(beats), _swing(swing) {}

    void Play(int channel, const Json& track, const Json& score, const std::vector<Part>& form) {
        const double step = Number(track, "step", 1), ring = Number(track, "ring", 0);
        if (step <= 0) throw JsonError("expected a step above 0", track["step"].Line());
        std::map<std::string, std::pair<std::vector<Note>, int>> parts;
        for (const auto& [names, lines] : track["notes"].Members()) {
            // One set of lines can serve several parts: under "A B" it is read for both.
            for (const std::string& name : Split(names, ' ')) {
                if (score["parts"].Find(name) == nullptr)
                    throw JsonError("there is no part \"" + name + "\"", lines.Line());
                parts[name].second = ReadNotes(lines, score.Find("words"), parts[name].first);
            }
        }
        for (const Part& part : form) {
            const auto& [notes, steps] = parts[part.name];
            // A pattern shorter than its part is repeated: 8 steps of 0.5 beats fill 4, so in a
            // part of 16 it starts at 0, 4, 8 and 12. A part without notes has 0 steps and stays
            // silent. The 0.01 keeps rounding errors from adding a round at the very end.
            for (double first = 0; steps > 0 && first < part.length - 0.01; first += steps * step) {
                for (const Note& note : notes) {
                    const double inPart = first + note.step * step;
                    // Cuts a pattern that is longer than what is left. Notes stand in the order of
                    // their steps, so the later ones can be left out too.
                    if (inPart > part.length - 0.01) break;
                    Strike(channel, note, part.begin + inPart, std::max(note.length * step * 0.96, ring));
                }
            }
        }
    }

    std::vector<Event> events;

private:
    void Strike(int channel, const Note& note, double beat, double length) {
        // The 0.01 lets a beat that rounding put just below a bar line count as the first of its
        // bar. With 4 beats, beat 4 weighs 1.07, beat 5 weighs 1 and beat 5.5 weighs 0.9.
        const double inBar = std::fmod(beat + 0.01, _beats), phrase = std::fmod(beat, _beats * SwellBars);
        const double weight = inBar < 0.1 ? 1.07 : std::fmod(inBar, 1) < 0.1 ? 1 : 0.9;
        // Rises from 0.93 at the start of four bars to 1.07 in their middle and falls back.
        const double swell = 0.93 + 0.14 * std::sin(Engine::Pi * phrase / (_beats * SwellBars));
        // Drawn once for the whole chord, at most 0.012 s either way, so its notes keep their
        // distance from each other.
        const double late = Sloppiness * 2 * Chance();
        for (size_t i = 0; i < note.keys.size(); i++) {
            const double strength = 84 * note.accent * weight * swell * (1 + 0.14 * Chance());
            // The third note of a chord starts 0.022 s after the first, but they end together. The
            // limit of 0 matters at the start of the piece, where a negative time would not fit
            // into size_t.
            const double from = std::max(0.0, Seconds(beat) + late + Strum * double(i));
            const double until = std::max(from + 0.05, Seconds(beat + length) + late);
            const int key = note.keys[i];
            // At least 1, because strength 0 would be read as an end. The loudest case comes to
            // about 137 and is cut to 127.
            events.push_back({size_t(from * Sound::Rate), channel, key, std::clamp(int(strength), 1, 127)});
            events.push_back({size_t(until * Sound::Rate), channel, key, 0});
        }
    }

    // The second half of each beat comes late, and what lies between is stretched.
    double Seconds(double beat) const {
        // With swing 0.2, half is 0.6: at tempo 60, beat 2.25 falls at 2.3 s and beat 2.5 at 2.6
        // s. The small addition makes a beat just below 3 count as 3.
        const double whole = std::floor(beat + 1e-6), part = beat - whole, half = 0.5 + _swing / 2;
        return (whole + (part < 0.5 ? part * 2 * half : half + (part - 0.5) * 2 * (1 - half))) * 60 / _tempo;
    }

    double Chance() { // -1 to 1, mostly near 0
        constexpr double Half = double(std::minstd_rand::max()) / 2;
        const double first = double(_random()) / Half - 1, second = double(_random()) / Half - 1;
        return (first + second) / 2;
    }

    const double _tempo, _beats, _swing;
    // Not seeded from outside, so runs repeat exactly. The tracks draw from it in turn, so a note
    // added to one shifts the chances of those that follow.
    std::minstd_rand _random;
};

}

Sound Score::Render(const Json& json, const std::string& soundFont) {
    Refuse(json, {"tempo", "beats", "swing", "volume", "reverb", "parts", "form", "words", "tracks"},
           "score");
    const double tempo = Number(json, "tempo", 90), beats = Number(json, "beats", 4),
                 swing = Number(json, "swing", 0);
    if (tempo < 20 || beats < 1) throw JsonError("expected a tempo from 20 on, and beats", json.Line());

    const std::vector<Part> form = ReadForm(json, beats);
    const auto& tracks = json["tracks"].Items();
    Players players(soundFont, int(tracks.size()), Number(json, "reverb", 0.3f));
    Performance performance(tempo, beats, swing);
    for (int channel = 0; channel < int(tracks.size()); channel++) {
        const Json& track = tracks[size_t(channel)];
        Refuse(track, {"instrument", "volume", "pan", "step", "ring", "notes"}, "track");
        players.Seat(channel, track);
        performance.Play(channel, track, json, form);
    }

    Sound sound;
    const double end = form.back().begin + form.back().length;
    const size_t length = size_t(end * 60 / tempo * Sound::Rate), tail = 5 * Sound::Rate;
    // The extra five seconds hold what still rings after the last beat; Fold is then given the
    // length of the form alone.
    sound.Resize(length + tail);
    players.Play(performance.events, sound);
    sound.Fold(length);
    sound.Normalise(std::min(1.0f, Number(json, "volume", 0.5f)));
    return sound;
}

}
