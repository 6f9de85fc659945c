#pragma once
#include "common/Namespaces.h"
#include "engine/Platform/DebugOptions.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// With --cheats it brings up the debug panel and hands it the game's options: some for the whole run, the others while
// the main menu is loaded.
class DebugOptionsRegistry : public Component {
    DESCRIBED(DebugOptionsRegistry, Component)
public:
    using Containers = std::vector<std::shared_ptr<OptionContainer>>;
    static constexpr std::string_view MainMenuSceneName = "MainMenuScene";

protected:
    void OnCreated() override;

private:
    static Containers GlobalOptions();
    static Containers MainMenuOptions();
    void OnStartup();

    Ref<SceneObject> _panelTemplate;
    Containers _mainMenuOptions;
};

class DebugMenuButton : public Component {
    DESCRIBED(DebugMenuButton, Component)
public:
    void OpenDebugMenu();
};

}
