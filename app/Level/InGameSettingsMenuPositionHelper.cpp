/*
 * Moves the group of buttons to the settings button's position each time the component is enabled.
 */
#include "app/Level/InGameSettingsMenuPositionHelper.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb::Match3Helpers {

void InGameSettingsMenuPositionHelper::OnEnabled() {
    // The search by name runs only while the reference is empty, and a found object is kept for
    // later.
    if (_settingsButton == nullptr) _settingsButton = World::FindObject(SettingsButtonName);
    if (_buttonsParentRect != nullptr && _settingsButton != nullptr)
        _buttonsParentRect->SetPosition(_settingsButton->Position());
}

DESCRIBE(InGameSettingsMenuPositionHelper) {
    Field<&Self::_buttonsParentRect>();
    Field<&Self::_settingsButton>();
}

}
