#pragma once
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// The three ways in which a level plays its sounds. Without a sound manager it is silent.
struct Sfx {
    static void Play(std::string_view id);
    static void Single(std::string_view id);  // not while it sounds already
    static void Restart(std::string_view id); // from its begin
};

}
