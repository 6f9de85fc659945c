/*
 * Describes the fields of the feature lock table and its rows to the engine; the locking rules are
 * applied elsewhere.
 */
#include "player/Features/FeatureLockConfiguration.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(FeatureLockDefinition) {
    Field<&Self::FeatureName>();
    Field<&Self::Match3LevelsCompleted>();
    Field<&Self::LockInOfflineMode>();
    Field<&Self::LockWithoutConnection>();
}

DESCRIBE(FeatureLockConfiguration) {
    Field<&Self::LockDefinitions>();
}

}
