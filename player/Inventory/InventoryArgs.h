#pragma once
#include "player/Inventory/CharacterSource.h"

#include <string>
#include <vector>

// What the inventory, the claw services and the save model tell their listeners.
namespace Snorb {

struct AreaChangedArgs {
    int AreaIndex = 0;
};

struct IntValueChangedArgs {
    int CurrentAmount = 0;
};

struct MagnetActivatedArgs {
    std::string CharacterName;
    Snorb::CharacterSource CharacterSource = Snorb::CharacterSource::All;
};

struct MagnetsChangedArgs {
    int CurrentAmount = 0, MaxAmount = 0;
};

struct NextAreaPullUpdatedArgs {
    Snorb::AreaPullType AreaPullType = Snorb::AreaPullType::Normal;
};

struct PrizesChangedArgs {
    int Prizes = 0; // had from that source so far
    Snorb::CharacterSource CharacterSource = Snorb::CharacterSource::All;
};

struct WishlistChangedArgs {
    std::vector<std::string> WishlistedCharacterNames;
};

}
