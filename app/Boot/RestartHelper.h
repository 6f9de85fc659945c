#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class InventoryService;

// The soft restart: the main menu gives way to the title scene for a moment and comes up anew, with whatever
// has changed under it. After a sign-in or sign-out in which the player keeps his game, when he has been away for long,
// and when he has played on elsewhere.
class RestartHelper {
public:
    static constexpr int MainMenuMaxOpenSeconds = 1800; // while he is away

    static std::string TitleScene();
    static std::string MainMenuScene();
    static bool InMainMenu();

    static void MainMenuAwake();
    static bool ShouldForceRestart();
    static bool OnGoingRestart();
    static std::string PrintMainMenuTime(); // for how long it is open, for testers

    // Outside the main menu it only warns.
    static void Restart();
    static void HandleRestart() { OpenMainMenu(); }
    static void DebugRestart();

private:
    static void OpenTitle();
    static void OpenMainMenu();

    static inline AppStatic<std::optional<int>> _mainMenuAwakeTimestamp;
    static inline AppStatic<bool> _isAtTitle;
};

// Stands in the main menu's scene. The menu is built for the player's level and area: once another computer has moved
// him on, it comes up anew as soon as he does nothing else. So it does after a long sleep.
class MainMenuRestart : public Component {
    DESCRIBED(MainMenuRestart, Component)
protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnAppPaused(bool paused) override;

private:
    std::pair<int, int> LevelAndArea() const;

    InventoryService* _inventory = nullptr;
    std::pair<int, int> _builtFor;
    bool _isOutdated = false;
};

// Stands in the title scene, and leads back from there.
class TitleRestart : public Component {
    DESCRIBED(TitleRestart, Component)
protected:
    void OnStarted() override { StartRoutine(GoOn()); }

private:
    static Routine GoOn();
};

}
