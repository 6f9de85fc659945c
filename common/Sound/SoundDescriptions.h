#pragma once
#include "common/Namespaces.h"
#include "engine/App/Haptics.h"

namespace Engine {
class AudioClip;
}

namespace Common {

enum class SoundType { SoundEffect, Music };

// What belongs to one id: its clip, what is felt with it, and how often it may sound at a time.
struct SoundInfo {
    RECORD(SoundInfo)
    enum class OverlapType {
        OVERLAP,
        DONT_OVERLAP,
        OVERLAP_WITH_DELAY, // only while the newest one is younger than OverlapAmount
    };

    std::string id;
    Ref<AudioClip> audioClip;
    SoundType type = SoundType::SoundEffect;
    bool playAndLoopOnStart = false;
    float clipVolume = 1;
    HapticPattern hapticType = HapticPattern::None;
    Ref<HapticClip> hapticClip; // where there is no hapticType
    OverlapType Overlap = OverlapType::OVERLAP;
    float OverlapAmount = 0; // seconds
};

// All sounds of the game: content/tables/SoundDescriptions.json. The first of an id counts.
class SoundDescriptions : public DataAsset {
    DESCRIBED(SoundDescriptions, DataAsset)
public:
    std::vector<SoundInfo> Sounds;
};

}
