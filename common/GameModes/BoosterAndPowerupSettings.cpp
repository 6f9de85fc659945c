/*
 * Describes the table's nesting: the settings hold libraries, one for a game mode or variant, and
 * each library holds a list of boosters and one of powerups.
 */
#include "common/GameModes/BoosterAndPowerupSettings.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Common {

// Both lists use this record, so a field added here belongs to boosters and powerups alike.
DESCRIBE(BoosterOrPowerupInfo) {
    Field<&Self::ItemID>();
    Field<&Self::NumKey>();
    Field<&Self::Level>();
    Field<&Self::NumAwardedAfterUnlock>();
    Field<&Self::SkipUnlock>();
    Field<&Self::Texture>();
    Field<&Self::Name>();
    Field<&Self::Description>();
    Field<&Self::BuyDescription>();
    Field<&Self::QuickBuyCost>();
    Field<&Self::QuickBuyAmount>();
}

DESCRIBE(BoosterAndPowerupGameModeLibrary) {
    Field<&Self::GameMode>();
    Field<&Self::Variant>();
    Field<&Self::BoosterLibrary>();
    Field<&Self::PowerupLibrary>();
}

DESCRIBE(BoosterAndPowerupSettings) {
    Field<&Self::BoosterAndPowerupLibraries>();
    InstantiateDefault();
}

}
