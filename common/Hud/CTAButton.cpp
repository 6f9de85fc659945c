/*
 * Passes callbacks on to a side button's click event, and moves such buttons into the left or
 * right icon column that the event dialog factory owns. Without a wired button the listener calls
 * do nothing.
 */
#include "common/Hud/CTAButton.h"

#include "common/Events/Screens/EventDialogFactory.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void CTAButton::AddOnClickListener(std::function<void()> callback) {
    if (_onClickButton != nullptr) _onClickButton->click.Add(std::move(callback));
}

void CTAButton::RemoveAllListeners() {
    if (_onClickButton != nullptr) _onClickButton->click.Clear();
}

void AllMainMenuCTAs::ShowCTA(CTAButton& button, CTALocation location) {
    EventDialogFactory* factory = EventDialogFactory::Instance();
    // With no side chosen or no factory alive, the button keeps its present parent and scale.
    if (location == CTALocation::NONE || factory == nullptr) return;
    const bool isLeft = location == CTALocation::LEFT;
    button.Owner().SetParent(isLeft ? factory->LeftSideIconsParent() : factory->RightSideIconsParent());
    // Drops whatever scale the button had before the column's icons are scaled again.
    button.Owner().SetLocalScale(1);
    factory->ScaleIcons(isLeft ? IconLocation::LEFT : IconLocation::RIGHT, 0);
}

DESCRIBE(CTAButton) {
    Field<&Self::HeightIndex>();
    Field<&Self::_onClickButton>();
}
DESCRIBE(AllMainMenuCTAs) {}

}
