#pragma once
#include "common/Namespaces.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Showcase.h"

namespace Snorb {

struct CharacterResource;

// The player of showcases, journeys and tests. In a journey these are the orders "player N", "menu", "level", "move",
// "win" and "lose".

constexpr int SomeWayIn = 52; // levels won: every feature is open

// Before the first step: the profile becomes that of a grown-up who has won so many levels and needs no tutorial.
// No popups come by themselves, unless the order "popups" follows. "child N" is the same under age.
void MakePlayer(int levelsWon);
// Chooses the date of birth of somebody so old, and goes on to the next dialog. In a journey: "age N".
void GiveAge(Driver& driver, int years);
// If a new player is being asked for the age: answers as a grown-up, without a step. Who waits for the menu or a level
// does so by itself.
void PassAgeQuestion();
// Until a menu or a level is there. Orders that change what the player has begin with it, so that they may also stand
// first in a journey.
void WaitForGame(Driver& driver);
// For orders that need one; whoever asks in vain ends the journey.
void RequireLevel();
const CharacterResource& RequireSnorbel(const std::string& name);
// Until the main menu has paid out and stands idle; whatever pops up meanwhile is closed. In a journey: "claw".
void WaitForClaw(Driver& driver);
// Makes the pull that is offered, and collects its prize. In a journey: "pull".
void MakePull(Driver& driver);
// Until the next level can be played: every pull is made, and a full area is left without its bonus level and chests.
void WaitForMenu(Driver& driver);
// MakePlayer, then WaitForMenu.
void EnterMenu(Driver& driver, int levelsWon = SomeWayIn);

// Signs in from the main menu, and waits for it to come up again. In a journey, with the games account: "sign_in".
void SignIn(Driver& driver, std::string_view provider = "Games");
void ChooseAccount(Driver& driver, std::string_view provider = "Games"); // and waits for nothing
// The player's other computer, and back: a game of its own, with the same server. In a journey: "other_computer".
void GoToOtherComputer(Driver& driver);

// Until a level is loaded and takes moves. Where the level select is open, it is started from there.
void WaitForLevel(Driver& driver);
// Until an overlay tutorial waits for the player, whom WaitForLevel would have skip it. In a journey: "tutorial".
void WaitForTutorial(Driver& driver);
// Does what its hand shows, or taps the screen, and waits for the next stage or the end. In a journey: "follow".
void FollowTutorial(Driver& driver);
// Play the running level with a finger until it is decided. The winner is given the moves that he lacks, the
// loser gives away all but his last.
void WinLevel(Driver& driver);
void RunOutOfMoves(Driver& driver); // until he is offered more; in a journey "run_out"
void LoseLevel(Driver& driver);     // and declines them

}
