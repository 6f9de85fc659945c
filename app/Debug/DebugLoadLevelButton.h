#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Asks the store for a debug level. Only the debug menu has such a button.
class DebugLoadLevelButton : public Component {
    DESCRIBED(DebugLoadLevelButton, Component)
public:
    void LoadDebugLevel();
};

}
