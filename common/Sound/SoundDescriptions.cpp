#include "common/Sound/SoundDescriptions.h"

#include "engine/Core/Describe.h"
#include "engine/Sound/AudioClip.h"

namespace Common {

DESCRIBE(SoundInfo) {
    Field("id", &Self::id);
    Field("audioClip", &Self::audioClip);
    Field("type", &Self::type);
    Field("playAndLoopOnStart", &Self::playAndLoopOnStart);
    Field("clipVolume", &Self::clipVolume);
    Field("hapticType", &Self::hapticType);
    Field("hapticClip", &Self::hapticClip);
    Field("Overlap", &Self::Overlap);
    Field("OverlapAmount", &Self::OverlapAmount);
}

DESCRIBE(SoundDescriptions) {
    Field("Sounds", &Self::Sounds);
    InstantiateDefault();
}

}
