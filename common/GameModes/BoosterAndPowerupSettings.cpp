#include "common/GameModes/BoosterAndPowerupSettings.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Common {

DESCRIBE(BoosterOrPowerupInfo) {
    Field("ItemID", &Self::ItemID);
    Field("NumKey", &Self::NumKey);
    Field("Level", &Self::Level);
    Field("NumAwardedAfterUnlock", &Self::NumAwardedAfterUnlock);
    Field("SkipUnlock", &Self::SkipUnlock);
    Field("Texture", &Self::Texture);
    Field("Name", &Self::Name);
    Field("Description", &Self::Description);
    Field("BuyDescription", &Self::BuyDescription);
    Field("QuickBuyCost", &Self::QuickBuyCost);
    Field("QuickBuyAmount", &Self::QuickBuyAmount);
}

DESCRIBE(BoosterAndPowerupGameModeLibrary) {
    Field("GameMode", &Self::GameMode);
    Field("Variant", &Self::Variant);
    Field("BoosterLibrary", &Self::BoosterLibrary);
    Field("PowerupLibrary", &Self::PowerupLibrary);
}

DESCRIBE(BoosterAndPowerupSettings) {
    Field("BoosterAndPowerupLibraries", &Self::BoosterAndPowerupLibraries);
    InstantiateDefault();
}

}
