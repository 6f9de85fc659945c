#include "player/Crafting/CraftingSettings.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(CraftingSettings) {
    Field("_charactersNeededToCraft", &Self::_charactersNeededToCraft);
    Field("_firstTimeMediumCraftReward", &Self::_firstTimeMediumCraftReward);
}

}
