#pragma once
#include "common/Values/Kept.h"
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
    ClawMagnet(CharacterSource source, const Kept<int>& spentPulls, NextPullService& nextPull)
        : _source(source), _spentPulls(spentPulls), _catch(spentPulls.Key() + "Catch"), _nextPull(nextPull) {}

    int SpentPulls() const { return _spentPulls.Get(); } // since the last success
    void SetSpentPulls(int pulls) { _spentPulls.Set(pulls); }
    // For each paid pull: decides what it brings, and tells of it if it was magnetized. True when the magnet has caught.
    bool ApplyToPull(const MagnetizedPullsEvent& changed);
    // For each step in which the claw rests. Presenting a catch ends its hunt; this ends the hunt whose catch was never
    // presented, and is true then. Called only after the presentation, it could end a new hunt for the same Snorbel.
    bool EndHuntIfCaught();

private:
    CharacterSource _source;
    Kept<int> _spentPulls;
    Kept<std::string> _catch;
    NextPullService& _nextPull;
};

}
