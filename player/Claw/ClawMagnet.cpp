/*
 * Settles how each paid pull ends under the magnet, and stores the name of a catch until a resting
 * step ends its hunt.
 */
#include "player/Claw/ClawMagnet.h"

#include "engine/Core/Random.h"
#include "player/Claw/NextPullServices.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

bool ClawMagnet::ApplyToPull(const MagnetizedPullsEvent& changed) {
    _nextPull.SetBrought("");
    const PKXProgressionHandler& handler = *PKXProgressionHandler::Instance();
    if (!handler.IsMagnetActive(_source)) {
        _nextPull.NormalPull();
        return false;
    }
    const int pulls = SpentPulls() + 1;
    // With a maximum of 3 and 2 pulls spent, pulls is 3, and the catch is certain.
    const bool success = pulls >= handler.MaxMagnetPulls() || Random::Range(0, 2) == 0 ||
                         _nextPull.NameWithoutMagnet() == handler.MagnetizedSnorbName();
    SetSpentPulls(pulls);
    _nextPull.MagnetizedPull(success);
    changed({pulls, pulls - 1, success});
    if (!success) return false;
    SetSpentPulls(0);
    _catch.Set(_nextPull.Name());
    return true;
}

bool ClawMagnet::EndHuntIfCaught() {
    if (!_catch.Has()) return false;
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // Take empties the stored catch in either case, so it can't end a later hunt once the magnet
    // is aimed elsewhere.
    const bool isStillHunted = player.MagnetizedSnorbName() == _catch.Take();
    if (isStillHunted) player.MagnetSuccess();
    return isStillHunted;
}

}
