#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Tells analytics from where in the menu the player goes to where. It is bound to the click of its button.
class MenuButtonAction : public Component {
    DESCRIBED(MenuButtonAction, Component)
public:
    void OnButtonClick();

private:
    static inline AppStatic<std::string> _previousMenuName{[] { return std::string("homeScreen"); }};

    bool _sendAnalyticsOnButtonClick = true;
    std::string _analyticsMenuName;
};

}
