#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Stands in the main menu, and tells once of the powerup that comes with the next level.
class PowerupAnnouncer : public Component {
    DESCRIBED(PowerupAnnouncer, Component)
protected:
    void OnStarted() override { StartRoutine(Announce()); }

private:
    Routine Announce();
};

}
