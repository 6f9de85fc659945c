#pragma once
#include "tools/packer/Synth.h"

namespace Packing {

// A piece of music that repeats without a seam: what still sounds at its end is laid over its beginning.
//   "tempo": beats a minute    "beats": a bar's beats, default 4    "bars": the length    "reverb", "volume"
//   "instruments": { "keys": a recipe, ... }
//   "tracks": [{ "instrument": "keys", "volume": 0.5, "pan": -0.2, "step": 0.5, "notes": ["C4 . E4+G4 -",
//   ...] }]
// Notes follow each other every "step" beats: "." is a rest, "-" holds the note before it, "+" joins a chord,
// "|" is only for the eye. A track that is shorter than the piece starts again.
class Score {
public:
    // Throws JsonError with the line of what is wrong.
    static Sound Render(const Engine::Json& json);
};

}
