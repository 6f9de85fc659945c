#include "common/Progression/InGameStats.h"

#include "common/Progression/LevelTally.h"
#include "engine/Core/Describe.h"

namespace Common {

void InGameStats::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void InGameStats::Count(std::string_view stat, int amount) {
    if (InGameStats* stats = Instance()) stats->StatsCache().Increment(stat, amount);
    LevelTally::Add(stat, amount);
}

DESCRIBE(InGameStats) {}

}
