/*
 * Binds the sound table to its content fields. Because of InstantiateDefault, a missing table
 * loads as an empty list, and then every id is simply unknown.
 */
#include "common/Sound/SoundDescriptions.h"

#include "engine/Core/Describe.h"
#include "engine/Sound/AudioClip.h"

namespace Common {

DESCRIBE(SoundInfo) {
    Field<&Self::id>();
    Field<&Self::audioClip>();
    Field<&Self::type>();
    Field<&Self::playAndLoopOnStart>();
    Field<&Self::clipVolume>();
    Field<&Self::hapticType>();
    Field<&Self::hapticClip>();
    Field<&Self::Overlap>();
    Field<&Self::OverlapAmount>();
}

DESCRIBE(SoundDescriptions) {
    Field<&Self::Sounds>();
    InstantiateDefault();
}

}
