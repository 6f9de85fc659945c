#include "common/Hud/CTAButton.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Button.h"

namespace Common {

void CTAButton::AddOnClickListener(std::function<void()> callback) {
    if (_onClickButton != nullptr) _onClickButton->click.Add(std::move(callback));
}

void CTAButton::RemoveAllListeners() {
    if (_onClickButton != nullptr) _onClickButton->click.Clear();
}

void AllMainMenuCTAs::ShowCTA(CTAButton& button, CTALocation location) {
    if (location == CTALocation::NONE) return;
    // TODO(EventDialogFactory): put button.Owner() under the factory's left or right icon column at scale 1, then ScaleIcons(location, 0)
}

DESCRIBE(CTAButton) {
    Field("HeightIndex", &Self::HeightIndex);
    Field("_onClickButton", &Self::_onClickButton);
}
DESCRIBE(AllMainMenuCTAs) {}

}
