#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Event.h"

#include <vector>

namespace Engine {

// A vibration of one's own: strengths from 0 to 1, each for some seconds.
class HapticClip : public DataAsset {
    DESCRIBED(HapticClip, DataAsset)
public:
    struct Pulse {
        RECORD(Pulse)
        float seconds = 0.1f, strength = 1;
    };
    std::vector<Pulse> pulses;
};

// What the device knows to do by itself. The numbers stand in content.
enum class HapticPattern {
    None = -1,
    Selection,
    Success,
    Warning,
    Failure,
    Light,
    Medium,
    Heavy,
    Rigid,
    SoftImpact
};

// The device's vibration. The game asks here; whoever runs it on a device that can vibrate listens. On others
// nothing is felt, and nothing else changes.
class Haptics {
public:
    static void Play(HapticPattern pattern) {
        if (pattern != HapticPattern::None) PatternPlayed()(pattern);
    }
    static void Play(const HapticClip& clip) { ClipPlayed()(&clip); }

    static Event<HapticPattern>& PatternPlayed();
    static Event<const HapticClip*>& ClipPlayed();
};

}
