#include "tools/packer/Score.h"

namespace Packing {

using Engine::Json;
using Engine::JsonError;

namespace {

struct Note {
    int step = 0, length = 1; // in steps
    std::vector<float> pitches;
};

float Number(const Json& json, const char* name, float otherwise) {
    const Json* value = json.Find(name);
    return value != nullptr ? float(value->AsNumber()) : otherwise;
}

// Answers the number of steps.
int ReadNotes(const Json& lines, std::vector<Note>& notes) {
    int step = 0;
    for (const Json& line : lines.Items()) {
        std::string_view rest = line.AsText();
        while (!rest.empty()) {
            const size_t end = std::min(rest.find(' '), rest.size());
            std::string_view word = rest.substr(0, end);
            rest.remove_prefix(std::min(end + 1, rest.size()));
            if (word.empty() || word == "|") continue;
            if (word == "-" && !notes.empty()) notes.back().length++;
            if (word != "-" && word != ".") {
                Note note{step, 1, {}};
                while (!word.empty()) {
                    const size_t plus = std::min(word.find('+'), word.size());
                    const std::optional<float> pitch = Synth::NotePitch(word.substr(0, plus));
                    if (!pitch)
                        throw JsonError("\"" + std::string(word) +
                                            "\" is no note, expected one like \"C5\" or \"F#4\"",
                                        line.Line());
                    note.pitches.push_back(*pitch);
                    word.remove_prefix(std::min(plus + 1, word.size()));
                }
                notes.push_back(std::move(note));
            }
            step++;
        }
    }
    if (step == 0) throw JsonError("a track without notes", lines.Line());
    return step;
}

}

Sound Score::Render(const Json& json) {
    for (const auto& [name, value] : json.Members()) {
        static constexpr std::string_view Known[] = {"tempo",  "beats",       "bars",  "reverb",
                                                     "volume", "instruments", "tracks"};
        if (std::find(std::begin(Known), std::end(Known), name) == std::end(Known)) {
            throw JsonError("unknown member \"" + name + "\" of a score, expected one that Score.h names",
                            value.Line());
        }
    }
    const float tempo = Number(json, "tempo", 90), beats = Number(json, "beats", 4),
                bars = Number(json, "bars", 0);
    if (tempo < 20 || beats < 1 || bars < 1)
        throw JsonError("expected a tempo from 20 on, beats and bars", json.Line());
    const float beat = 60 / tempo;
    std::map<std::string, Recipe> instruments;
    for (const auto& [name, value] : json["instruments"].Members()) instruments[name] = Recipe::Read(value);

    Sound sound;
    const size_t length = size_t(bars * beats * beat * Sound::Rate);
    sound.Resize(length);
    for (const Json& track : json["tracks"].Items()) {
        const auto instrument = instruments.find(track["instrument"].AsText());
        if (instrument == instruments.end()) {
            throw JsonError("the instrument \"" + track["instrument"].AsText() + "\" does not exist",
                            track["instrument"].Line());
        }
        std::vector<Note> notes;
        const int steps = ReadNotes(track["notes"], notes);
        const float step = Number(track, "step", 1), volume = Number(track, "volume", 1),
                    pan = Number(track, "pan", 0);
        if (step <= 0) throw JsonError("expected a step above 0", track["step"].Line());
        const int total = int(std::lround(bars * beats / step));
        for (int first = 0; first < total; first += steps) {
            for (const Note& note : notes) {
                if (first + note.step >= total) break;
                // A played note is never twice the same: first beats a little stronger.
                const bool strong = std::fmod(float(first + note.step) * step, beats) < 0.01f;
                const size_t start = size_t(float(first + note.step) * step * beat * Sound::Rate);
                for (const float pitch : note.pitches) {
                    Synth::AddNote(sound, instrument->second, start, pitch, float(note.length) * step * beat,
                                   volume * (strong ? 1.0f : 0.85f) / std::sqrt(float(note.pitches.size())),
                                   pan);
                }
            }
        }
    }
    if (const float reverb = Number(json, "reverb", 0.2f); reverb > 0) Synth::AddReverb(sound, reverb);
    for (size_t i = length; i < sound.Size(); i++) {
        sound.left[i % length] += sound.left[i];
        sound.right[i % length] += sound.right[i];
    }
    sound.Resize(length);
    sound.Normalise(std::min(1.0f, Number(json, "volume", 0.5f)));
    return sound;
}

}
