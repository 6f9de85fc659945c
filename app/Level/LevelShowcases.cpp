/*
 * Showcases for the dialogs around a level: winning, losing, continuing, and running out of lives,
 * stars or content. Some play a level to its end and meet the dialog there, others open it from
 * the menu. State that selects a variant is put in place before the step that brings up the
 * dialog.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/MenuDialogs.h"
#include "common/Dialogs/ProgressDialogs.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Spare/Parts/WinStreakOverviewDialogController.h"
#include "engine/Assets/Assets.h"
#include "engine/Store/DeviceStore.h"
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"
#include "match3/GameMode/GameModeMatch3.h"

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

SHOWCASE(ContinueFree) {
    MakePlayer(0);
    RunOutOfMoves(driver);
    driver.Tap("FreeOffer/Word");
}

SHOWCASE(ContinueOffers) {
    MakePlayer(0);
    // ContinueFree leaves this key alone and taps the free offer. Here it is stored before the
    // moves run out, to get the dialog with its offers instead.
    DeviceStore::SetInt(ShowContinueDialogEndGameState::FreeContinuesKey, 1);
    WaitForLevel(driver);
    // The count belongs to the running game mode, so it can be set only once the level is there,
    // and it must be set before the moves run out.
    GameModeMatch3::Instance()->RetryCount = 2;
    RunOutOfMoves(driver);
}

SHOWCASE(ContinuePlain) {
    MakePlayer(0);
    DeviceStore::SetInt(ShowContinueDialogEndGameState::FreeContinuesKey, 1);
    WaitForLevel(driver);
    // The remote offers are switched off before the moves run out, so that the dialog comes up
    // without them.
    RemoteConfiguration::Apply(Json::Parse(R"({ "ContinueOffersConfig": { "Active": false } })"));
    RunOutOfMoves(driver);
}

SHOWCASE(OutOfLivesInLevel) {
    MakePlayer(0);
    LoseLevel(driver);
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Adding the negative of the current number leaves none: 4 lives change by -4. Try Again then
    // can't enter a level and leads to the lives.
    player.UpdateLives(-player.GetNumLives(), "debug");
    player.SpendCoins("debug", 400, "debug");
    driver.Tap("TryAgain/TryAgain");
}

SHOWCASE(FullLives) {
    EnterMenu(driver);
    driver.Tap("LevelPanel/Lives");
}

SHOWCASE(OutOfStars) {
    EnterMenu(driver);
    Instantiate(*Assets::Template<OutOfStarsDialogController>("Dialogs/OutOfStars"))->OpenDialog();
}

SHOWCASE(EndOfContent) {
    EnterMenu(driver);
    MenuDialogs::Instance()->InstantiateEndOfContentDialog();
}

SHOWCASE(WinStreakOverview) {
    EnterMenu(driver);
    // The current streaks get 3 and the best gets 12, so the two can be told apart on screen.
    for (const auto key :
         {Common::StatDescriptions::BONUS_WIN_STREAK, Common::StatDescriptions::TOTAL_WIN_STREAK})
        DeviceStore::SetInt(key, 3);
    ProgressionHandler::Instance()->SetProfileStatValue(ProfileStatType::BEST_WIN_STREAK, 12);
    Instantiate(*Assets::Template<WinStreakOverviewDialogController>("WinStreak/Overview"))->OpenDialog();
}

SHOWCASE(TryAgain) {
    MakePlayer(0);
    LoseLevel(driver);
    driver.Wait("TryAgain/Close");
}

}
