#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
}

namespace Common {

// Names the parts of the template Dialogs/Dialog, so that the controller beside it need not.
class DialogFrame : public Component {
    DESCRIBED(DialogFrame, Component)
public:
    Ref<Button> closeButton;
    Ref<Button> dim;
    bool closesOnDim = true; // off where closing costs the player something
};

}
