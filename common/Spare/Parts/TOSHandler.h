#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// A screen with the terms of service, on the canvas of its object, that stands until the player has accepted
// them once. The two documents are those that the settings name.
class TOSHandler : public Component {
    DESCRIBED(TOSHandler, Component)
public:
    static constexpr std::string_view ACCEPTED_TOS_KEY = "ACCEPTED_TOS";

    // Shows the screen and answers true while they are not accepted.
    bool RunTOSCheckpoint();
    void AcceptTOS();
    void OpenTOSLink();
    void OpenPPLink();
};

}
