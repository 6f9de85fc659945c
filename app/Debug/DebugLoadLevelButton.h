#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Notes the wish for a debug level, which nothing reads.
class DebugLoadLevelButton : public Component {
    DESCRIBED(DebugLoadLevelButton, Component)
public:
    void LoadDebugLevel();
};

}
