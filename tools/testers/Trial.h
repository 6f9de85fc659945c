#pragma once
#include "tools/testers/Meddler.h"
#include "tools/testers/Stage.h"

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
    // Of the tour that follows.
    enum class Length {
        Short,  // the menu, its pages and the start of a level
        Social, // also posts, and tends the account
        Long,   // also loses the level, spends, comes back when the events and the season are over, and wins
    };
    Stage stage = Stage::Settled;
    Place place = Place::Key;
    Harm harm = Harm::Missing;
    std::vector<std::string> names;
    Length length = Length::Short;
    uint64_t seed = 1;

    // "Settled Key Huge NUM_COINS"
    std::string Title() const;
};

// Shows that the game starts and goes on, whatever is damaged. Each of these runs the app by itself. The folder holds a
// profile for each stage, which is never changed once it is made.
namespace Trial {

// Unless it is there.
void MakeProfile(const std::string& folder, Stage stage);
// Each thing of every stage with each harm that changes it, and the shortest tour that meets it.
std::vector<Damage> AllDamage(const std::string& folder);
// Tours a damaged copy of the profile, and answers what went wrong: a standstill, or exceptions that nobody caught.
// Errors in the log are what damage is to be answered with.
std::vector<std::string> Run(const std::string& folder, const Damage& damage);

}

}
