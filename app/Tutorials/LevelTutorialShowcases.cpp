/*
 * Drives the game to the point where a tutorial appears, then waits for it or follows it.
 */
#include "app/Debug/MadeUpPlayer.h"

namespace Snorb {

SHOWCASE(FirstMoveTutorial) {
    WaitForTutorial(driver);
}

SHOWCASE(GoalsTutorial) {
    FollowTutorial(driver);
}

SHOWCASE(ObstacleTutorial) {
    EnterMenu(driver, 6);
    driver.Tap("Play");
    WaitForTutorial(driver);
}

}
