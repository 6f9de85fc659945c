/*
 * Turns a release of the pointer over a link in a text into a click on the button with the same
 * index.
 */
#include "common/Spare/Parts/UILinkClick.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void UILinkClick::OnPointerUp(PointerEvent& event) {
    const int link = GetComponent<Text>()->LinkAt(PointerEvents::ToWorld(Owner(), event.position));
    Log::Info(Format("[UI] Link {0} on {1} clicked", link, Name()));
    // A release beside the links gives a negative index, and a text may have more links than there
    // are buttons. Both end here, after the log line.
    if (link < 0 || link >= int(_onClickEvents.size())) return;
    if (Button* action = _onClickEvents[size_t(link)]) action->Click();
}

DESCRIBE(UILinkClick) {
    Field<&Self::_onClickEvents>();
}

}
