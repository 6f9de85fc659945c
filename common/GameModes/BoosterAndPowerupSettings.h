#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// A boost that the player takes into a level, or a powerup that he uses in it. Everybody knows it by its
// number.
struct BoosterOrPowerupInfo {
    RECORD(BoosterOrPowerupInfo)
    std::string ItemID; // its name in analytics
    int NumKey = 0;
    int Level = 0; // from which it is there
    int NumAwardedAfterUnlock = 0;
    bool SkipUnlock = false; // reaching the level is enough: nothing is celebrated
    Ref<Sprite> Texture;
    LocalisedText Name, Description, BuyDescription;
    int QuickBuyCost = 0; // coins
    int QuickBuyAmount = 0;
};

// What a game mode, or a variant of it, offers.
struct BoosterAndPowerupGameModeLibrary {
    RECORD(BoosterAndPowerupGameModeLibrary)
    std::string GameMode, Variant;
    std::vector<BoosterOrPowerupInfo> BoosterLibrary, PowerupLibrary; // number n stands at n - 1
};

// All boosts and powerups: content/tables/BoosterAndPowerupSettings.json. GameModeSettings finds the right
// part.
class BoosterAndPowerupSettings : public DataAsset {
    DESCRIBED(BoosterAndPowerupSettings, DataAsset)
public:
    std::vector<BoosterAndPowerupGameModeLibrary> BoosterAndPowerupLibraries;
};

}
