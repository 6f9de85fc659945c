#pragma once
#include "app/Debug/Damage/Meddler.h"

namespace Snorb {

// One harm, done to some things of one place.
struct Damage {
    enum class Place {
        Key,        // of the device store
        Remote,     // a record of the remote configuration
        Cloud,      // the server's copy of a record, as "collection/key"
        CloudAlone, // the same, for a device that has lost its own
        Answer,     // of the server: see Meddler
    };
    Place place = Place::Key;
    Harm harm = Harm::Missing;
    std::vector<std::string> names;
    uint64_t seed = 1;

    // "Key Huge NUM_COINS"
    std::string Title() const;
};

// Shows that the game starts and goes on, whatever is damaged. Each of these runs the app by itself.
namespace Trial {

// Plays a profile that has something of everything: a season, events, missions, a post, a purchase.
void MakeProfile(const std::string& folder);
// Each thing of that profile with each harm that changes it.
std::vector<Damage> AllDamage(const std::string& profile);

enum class Length {
    Short, // the menu, its pages and the start of a level
    Long,  // also loses it, spends, comes back when the events and the season are over, and wins
};
// Tours a damaged copy of the profile, and answers what went wrong: a standstill, or exceptions that nobody caught.
// Errors in the log are what damage is to be answered with.
std::vector<std::string> Run(const std::string& profile, const Damage& damage, Length length);

}

}
