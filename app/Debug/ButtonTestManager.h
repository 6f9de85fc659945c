#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Shows in the log that a button under trial does call somebody.
class ButtonTestManager : public Component {
    DESCRIBED(ButtonTestManager, Component)
public:
    void TestButton();
};

}
