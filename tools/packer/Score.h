#pragma once
#include "tools/packer/Synth.h"

namespace Packing {

// A piece of music that repeats without a seam: what still sounds at its end is laid over its beginning. It is played
// by the recorded instruments of content/instruments, as people would: no two notes come equally exact or strong.
//   "tempo": beats a minute    "beats": a bar's beats, default 4    "swing": how late the second half of a beat comes
//   "volume": the loudest sample, 0 to 1    "reverb": 0 to 1
//   "parts": { "verse": 8, ... }, their bars    "form": "verse verse bridge", the order in which they are played
//   "words": { "Am": "A3+C4+E4", ... }, what the notes may say for short
//   "tracks": [{ "instrument": "Marimba", "volume": 0.5, "pan": -0.2, "step": 0.5, "ring": 2,
//                "notes": { "verse": ["C4 . E4+G4 - | Am . E4! .", ...], ... } }]
// Notes follow each other every "step" beats: "." is a rest, "-" holds the note before it, "+" joins a chord, "!" is an
// accent, "?" a soft note, "|" is only for the eye. A note sounds for "ring" beats at least. Notes may be for several parts
// ("verse coda") and start again where they are shorter; a track rests in the parts that it does not name.
class Score {
public:
    // The sound font is a file. Throws JsonError with the line of what is wrong.
    static Sound Render(const Engine::Json& json, const std::string& soundFont);
};

}
