/*
 * Registers the fields of the two records with the engine's descriptions, and holds no logic.
 */
#include "match3/EndGame/ContinueData.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(ContinueBoosterInfo) {
    Field<&Self::Name>();
    Field<&Self::NumKey>();
    Field<&Self::Amount>();
}
DESCRIBE(ContinueData) {
    Field<&Self::Cost>();
    Field<&Self::BoostersToSpawn>();
}

}
