#pragma once
#include "engine/Core/Event.h"
#include "player/Inventory/CharacterSource.h"

namespace Snorb {

class NextPullService;

struct MagnetizedPullsChangedArgs {
    int MagnetizedPullCount = 0; // since the last success, with this one
    int MagnetizedPullFails = 0;
    bool MagnetizedPullSuccess = false;
};

using MagnetizedPullsEvent = Event<const MagnetizedPullsChangedArgs&>;

// The magnet's rule, which the three claw machines share: while it is aimed at one of the machine's Snorbels, every
// pull catches that with an even chance, and the last that the handler allows for certain. It has also caught what the
// pull would have brought anyway.
class ClawMagnet {
public:
    // The key is where the pulls since the last success are counted.
    ClawMagnet(CharacterSource source, const char* key, NextPullService& nextPull)
        : _source(source), _key(key), _nextPull(nextPull) {}

    int SpentPulls() const;
    void SetSpentPulls(int pulls);
    // For each paid pull: decides what it brings, and tells of it if it was magnetized. True when the magnet has caught.
    bool ApplyToPull(const MagnetizedPullsEvent& changed);
    // For a machine at rest. Presenting a catch ends its hunt; this ends one whose catch was never presented, and is
    // true then.
    bool EndHuntIfCaught();

private:
    std::string CatchKey() const { return std::string(_key) + "Catch"; }

    CharacterSource _source;
    const char* _key;
    NextPullService& _nextPull;
};

}
