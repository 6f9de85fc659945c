/*
 * Describes the asset's two crafting settings by registering both as fields.
 */
#include "player/Crafting/CraftingSettings.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(CraftingSettings) {
    Field<&Self::_charactersNeededToCraft>();
    Field<&Self::_firstTimeMediumCraftReward>();
}

}
