#include "match3/EndGame/ContinueData.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(ContinueBoosterInfo) {
    Field("Name", &Self::Name);
    Field("NumKey", &Self::NumKey);
    Field("Amount", &Self::Amount);
}
DESCRIBE(ContinueData) {
    Field("Cost", &Self::Cost);
    Field("BoostersToSpawn", &Self::BoostersToSpawn);
}

}
