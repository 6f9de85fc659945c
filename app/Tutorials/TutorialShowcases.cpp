#include "app/Debug/MadeUpPlayer.h"
#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialService.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Snorb {

static TutorialService& Tutorials() {
    return Container::App().Get<TutorialService>();
}

// After "menu": from now on the menu's tutorials come when they are due.
static void AllowTutorials() {
    DeviceStore::SetInt(TutorialService::MutedKey, 0);
    Tutorials().OnPageChanged("HomePage");
}

// Taps where the hand of a guide points, or through Pim's words.
static void Obey(Driver& driver) {
    const auto step = [&driver] {
        return driver.Sees("MenuTutorial/Narrative") || driver.Sees("MenuTutorial/Guide");
    };
    driver.Until("the tutorial wants a tap", step);
    driver.Steps(30);
    if (driver.Sees("MenuTutorial/Narrative")) return driver.Touch("MenuTutorial/Narrative/Speaker");
    driver.TapAt(World::Find<TutorialCanvas>()->GuideContainer->Target()->OnScreen().Center());
    driver.Steps(3);
}

JOURNEY_ORDER(tutorials) {
    AllowTutorials();
}
JOURNEY_ORDER(lesson) {
    DeviceStore::SetInt(TutorialService::MutedKey, 0);
    Tutorials().PlayTutorial(words.Rest());
}
JOURNEY_ORDER(obey) {
    for (int left = words.Number(); left > 0; left--) Obey(driver);
}
JOURNEY_ORDER(learnt) {
    const std::string id = words.Rest();
    driver.Until(id + " is complete", [&] { return TutorialService::IsTutorialComplete(id); });
}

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

SHOWCASE(MenuTutorial) {
    EnterMenu(driver, 6);
    AllowTutorials();
    driver.Wait("MenuTutorial/Narrative");
}

}
