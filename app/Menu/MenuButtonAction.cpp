/*
 * Reports a click as a step from the menu name last stored to this button's own.
 */
#include "app/Menu/MenuButtonAction.h"

#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

void MenuButtonAction::OnButtonClick() {
    // The shared name moves on even if sending is off, so the next event starts from the right
    // menu.
    const std::string previous = std::exchange(*_previousMenuName, _analyticsMenuName);
    if (previous != _analyticsMenuName && _sendAnalyticsOnButtonClick)
        AnalyticsEventService::SendMenuButtonEvent(previous, _analyticsMenuName);
}

DESCRIBE(MenuButtonAction) {
    Field<&Self::_sendAnalyticsOnButtonClick>();
    Field<&Self::_analyticsMenuName>();
    Operation<&Self::OnButtonClick>();
}

}
