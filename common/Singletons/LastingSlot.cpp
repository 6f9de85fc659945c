/*
 * Instantiates a manager's template. LastingSlot::Get reads its slot right after this call, so the
 * manager must take the slot during it.
 */
#include "common/Singletons/LastingSlot.h"

#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"

namespace Common {

void BringManagers(const char* blueprint) {
    Instantiate(Assets::RequireTemplate(blueprint));
}

}
