/*
 * Two showcases: one taps through the cheat buttons of a running level, the other starts the
 * narrative manager over the menu and waits for its Hello.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Assets/Assets.h"
#include "engine/Input/Input.h"
#include "engine/Platform/DebugOptions.h"

namespace Snorb {

SHOWCASE(LevelCheats) {
    Cheats::TurnOn();
    MakePlayer(0);
    WaitForLevel(driver);
    for (const char* button : {"Toggle", "Levels", "Board", "Input"})
        driver.Tap(std::string("LevelDebug/") + button);
}

SHOWCASE(Narrative) {
    EnterMenu(driver);
    Instantiate(*Assets::Template("Narrative/Manager"));
    driver.Press(Key::Space);
    driver.Wait("Hello");
}

}
