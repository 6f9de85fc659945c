/*
 * Brings the game to the point where a tutorial runs, one showcase for each tutorial. Most do so
 * by a journey, a string of orders with one to a line, which Play hands to the driver. The others
 * call helpers directly, and then wait for the tutorial or follow it.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Pupil.h"
#include "app/Profile/Kit/ChangeNameDialogController.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"
#include "engine/Scene/World.h"

namespace Snorb {

// The second argument only names the journey; what happens lies wholly in the orders, which are
// taken in their order.
static void Play(Driver& driver, const std::string& orders) {
    Journey(orders, "a tutorial's showcase").Play(driver);
}

SHOWCASE(FirstMoveTutorial) {
    WaitForTutorial(driver);
}

SHOWCASE(GoalsTutorial) {
    FollowTutorial(driver);
}

SHOWCASE(ObstacleTutorial) {
    Play(driver, "player 6\nmenu\ntap Play\ntutorial");
}

SHOWCASE(BoostTutorial) {
    Play(driver, "player 13\nmenu\ntutorials\ntap Play\ntutorial");
}

SHOWCASE(PowerupTutorial) {
    Play(driver, "player 19\nmenu\ntap Play\ntutorial");
}

SHOWCASE(HeroTutorial) {
    Play(driver, "player 22\nmenu\ntutorials\ncarnival\ntap PassStart/Start\ntutorial");
}

// Takes no journey: it loads the tutorial itself and then opens a copy of the dialog's template
// over the menu.
SHOWCASE(KitNameTutorial) {
    EnterMenu(driver);
    TutorialManager::Instance()->Load("ProfileTutorial", true);
    Instantiate(*Assets::Template<ChangeNameDialogController>("Profile/Kit/Name"))
        ->OnOpen(ChangeNameDialogController::ChangeNameDialogContext::SET_NAME, {}, "", false);
    WaitForTutorial(driver);
}

// Ends on a wait for the narrative instead of the tutorial order that the other journeys end with.
SHOWCASE(MenuTutorial) {
    Play(driver, "player 6\nmenu\ntutorials\nwait MenuTutorial/Narrative");
}

}
