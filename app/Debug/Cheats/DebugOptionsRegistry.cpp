/*
 * Starts the debug panel when cheats are on and keeps its list of options in step with the loaded
 * scenes, by listening for the main menu coming and going.
 */
#include "app/Debug/Cheats/DebugOptionsRegistry.h"

#include "app/Debug/MadeUpPlayer.h"
#include "engine/Platform/DebugPanel.h"
#include "engine/Scene/Scenes.h"

namespace Snorb {

void DebugOptionsRegistry::OnCreated() {
    // An existing panel means the start has already been made, and a second one would add the
    // options twice.
    if (Cheats::AreOn() && DebugPanel::Instance() == nullptr) OnStartup();
}

void DebugOptionsRegistry::OnStartup() {
    // The handlers below must outlive the scene in which this object was created.
    Owner().KeepAcrossScenes();
    Instantiate(*_panelTemplate);
    for (const auto& container : GlobalOptions()) DebugOptions::Add(container);
    // Made once and kept, so that Remove gets the same containers that Add got.
    _mainMenuOptions = MainMenuOptions();
    Scenes::SceneLoaded().Add(*this, [this](Scene* scene) {
        if (scene->Name() != MainMenuSceneName) return;
        for (const auto& container : _mainMenuOptions) DebugOptions::Add(container);
    });
    Scenes::SceneUnloaded().Add(*this, [this](Scene* scene) {
        if (scene->Name() != MainMenuSceneName) return;
        for (const auto& container : _mainMenuOptions) DebugOptions::Remove(container);
    });
}

void DebugMenuButton::OpenDebugMenu() {
    if (DebugPanel* panel = DebugPanel::Instance()) panel->Show();
}

DESCRIBE(DebugOptionsRegistry) {
    Field<&Self::_panelTemplate>();
}

DESCRIBE(DebugMenuButton) {
    Operation<&Self::OpenDebugMenu>();
}

SHOWCASE(Cheats) {
    // Must come before the menu, since the registry asks for cheats only when it is created.
    Cheats::TurnOn();
    EnterMenu(driver);
    driver.Tap("DebugPanel/Open");
}

}
