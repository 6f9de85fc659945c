/*
 * Holds the two events through which Play reaches its listeners, and describes the fields of a
 * clip and its pulses.
 */
#include "engine/App/Haptics.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"

namespace Engine {

namespace {

AppStatic<Event<HapticPattern>> patternPlayed;
AppStatic<Event<const HapticClip*>> clipPlayed;

}

Event<HapticPattern>& Haptics::PatternPlayed() {
    return *patternPlayed;
}
Event<const HapticClip*>& Haptics::ClipPlayed() {
    return *clipPlayed;
}

DESCRIBE(HapticClip::Pulse) {
    Field<&Self::seconds>();
    Field<&Self::strength>();
}
DESCRIBE(HapticClip) {
    Field<&Self::pulses>();
}

}
