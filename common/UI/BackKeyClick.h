#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// The back key clicks the button on the same object wherever a finger could: what lies under a dialog or is
// switched off stays as it is.
class BackKeyClick : public Component {
    DESCRIBED(BackKeyClick, Component)
protected:
    void OnFrame() override;
};

}
