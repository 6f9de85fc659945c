#pragma once
#include "common/Namespaces.h"
#include "engine/Journeys/Driver.h"

namespace Snorb {

// Whether a made-up player gets the tutorials of the menu and of its dialogs. Those of the levels come in any case.

// The game is left without any for the menu, also after a driver's restart, and those of the dialogs count as done.
void SpareTutorials();
// From now on they come when they are due. In a journey: "tutorials".
void WantTutorials();
bool WantsTutorials();

void SkipTutorial();             // of a level or a dialog, if one runs
bool IsOverlayTutorialWaiting(); // for the player, not for time or the game
// The stroke of an overlay tutorial's hand, at once; without a hand, a tap on the screen.
void DoAsTheHandShows(Driver& driver);

// What a tutorial of the menu is waiting for.
enum class Lesson { None, Words, Guide, Swipe, Drag, CraftDrag };
Lesson MenuLesson(const Driver& driver);
// Taps through Pim's words, or where the hand of a guide points, at once.
void TapAsTold(Driver& driver);
// The same, when it is asked for. In a journey: "obey N".
void ObeyTutorial(Driver& driver);

}
