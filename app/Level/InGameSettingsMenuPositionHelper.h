#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb::Match3Helpers {

// Puts the buttons of a level's settings menu where its gear is, whenever the menu is switched on.
class InGameSettingsMenuPositionHelper : public Component {
    DESCRIBED(InGameSettingsMenuPositionHelper, Component)
public:
    static constexpr const char* SettingsButtonName = "Settings";

protected:
    void OnEnabled() override;

private:
    Ref<SceneObject> _buttonsParentRect;
    Ref<SceneObject> _settingsButton; // the one of that name, unless content says which
};

}
