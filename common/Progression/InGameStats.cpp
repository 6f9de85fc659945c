#include "common/Progression/InGameStats.h"

#include "engine/Core/Describe.h"

namespace Common {

void InGameStats::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

DESCRIBE(InGameStats) {}

}
