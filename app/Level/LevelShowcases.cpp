#include "app/Debug/MadeUpPlayer.h"

namespace Snorb {

SHOWCASE(Level) {
    MakePlayer(0);
    WaitForLevel(driver);
}

SHOWCASE(LevelComplete) {
    MakePlayer(0);
    WinLevel(driver);
    driver.Wait("LevelComplete/Continue");
}

SHOWCASE(TryAgain) {
    MakePlayer(0);
    LoseLevel(driver);
    driver.Wait("TryAgain/Close");
}

}
