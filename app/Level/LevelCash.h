#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// A won level pays as much cash as coins, and its counter says so. A bonus level pays none.
class LevelCash : public Component {
    DESCRIBED(LevelCash, Component)
protected:
    void OnStarted() override;
};

}
