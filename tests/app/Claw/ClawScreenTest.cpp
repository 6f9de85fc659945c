/*
 * Plays the claw screen by scripts and checks that pulls, prizes, chests and magnets are neither
 * lost nor doubled. The scripts tap through the dialogs, while the services give the counts and
 * names to compare. Many tests kill the game between two steps, so the next start has only what
 * was stored by then to go on from. Others open a dialog, send a magnet or add a prize from
 * elsewhere while a pull is still under way.
 */
#include "app/Claw/BonusLevelService.h"
#include "common/Posts/PlacementData.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/NextPullServices.h"
#include "player/Claw/PluskModeService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class ClawScreen : public GameFixture {
protected:
    static InventoryService& Inventory() { return Service<InventoryService>(); }
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
    // Looks for the first seed whose first draw from Range(0, 2) is not 0 and makes it the main
    // source. Only that first draw is known, so this belongs right before the pull: a draw in
    // between would use it up.
    static void MakeTheMagnetMiss() {
        uint64_t seed = 1;
        while (RandomSource(seed).Range(0, 2) == 0) seed++;
        Random::SetMain(std::make_shared<RandomSource>(seed));
    }
    // As by a craft, or from another computer.
    static void GetOneBesides(std::string_view prize, CharacterSource source, const char* one,
                              const char* another) {
        // Picks whichever of the two is not the prize. With "Pim" and "Sipsy", a prize of "Pim"
        // brings "Sipsy", and any other prize brings "Pim".
        Inventory().DebugAddPurchasedSnorb(prize == one ? another : one, source, false);
    }
};

class KilledPull : public ClawScreen, public testing::WithParamInterface<const char*> {};

TEST_P(KilledPull, EndsWithTheSameStarsAndPrizeWhichIsIntroduced) {
    Play("player 3\nstars 1\nclaw");
    // The prize is settled before the pull, so its name can be noted now and compared after the
    // restart.
    const std::string prize = Service<NextAreaPullService>().Name();
    Play(GetParam());
    // Parameters that start with a tap have made the pull before the kill, so the restart goes on
    // to the introduction. The one that only waits has not, and must be offered the pull again.
    const bool isPaid = std::string_view(GetParam()).starts_with("tap");
    Play(isPaid ? "kill\nwait NewCharacter/Continue" : "kill\nwait Claw/Pull");
    Play("menu\nexpect Play/Stars 0/2\nwait Prize4/Picture");
    // Every parameter must end with the same totals. A pull paid or granted a second time after
    // the kill would make them 5.
    EXPECT_EQ(Inventory().SpentStars(), 4);
    EXPECT_EQ(Inventory().TotalPrizes(), 4);
    EXPECT_EQ(Inventory().LatestPrizeName(), prize);
}

// The kills follow the pull in its order: before it, early in it, with the capsule out, at the
// introduction, and while the card and then the Snorbel fly.
INSTANTIATE_TEST_SUITE_P(AtEachStep, KilledPull,
                         testing::Values("wait Claw/Pull", "tap Claw/Pull\nsteps 30",
                                         "tap Claw/Pull\nwait Swing/Capsule/Top\nsteps 30",
                                         "tap Claw/Pull\nwait NewCharacter/Continue",
                                         "tap Claw/Pull\ntap NewCharacter/Continue\nwait FlyingCard",
                                         "tap Claw/Pull\ntap NewCharacter/Continue\nwait FlyingSnorbel"));

TEST_F(ClawScreen, AKilledPullsPrizeIsIntroducedAlsoAfterAnotherComputerHasLeftTheArea) {
    Play("player 6\nstars 2\nclaw\ntap Claw/Pull\nwait NewCharacter/Continue");
    const std::string prize = Inventory().LatestPrizeName();
    // After this and the completed area, the prize still to be introduced is neither the latest
    // one nor part of the current area, so the restart cannot find it by either.
    GetOneBesides(prize, CharacterSource::AreaClaw, "Pim", "Sipsy");
    Inventory().CompleteArea();
    Play("kill\nwait NewCharacter/Continue");
    game.Expect("NewCharacter/Info", prize);
}

TEST_F(ClawScreen, AKilledPullsPrizeIsIntroducedWhateverHasComeSince) {
    Play("player 52\nmenu\ntickets 1\ntap LastChanceButton\ntap LastChanceModal/Pull\nsteps 60\nkill\nmenu");
    // The name is noted before another prize of the same source is added behind it in time.
    const std::string prize = Inventory().GetLastChancePrizes().back();
    GetOneBesides(prize, CharacterSource::LastChance, "Wicket", "Driftle");
    Play("tap LastChanceButton\nwait NewCharacter/Continue");
    game.Expect("NewCharacter/Info", prize);
}

TEST_F(ClawScreen, AnAreaKilledAtEveryStepOfItsEndPaysEachChestOnce) {
    Play("player 7\nmenu\ntap Play\nwin\nwait LevelComplete/Continue\nkill\nclaw\npull\nkill\nclaw\ntap "
         "Claw/BonusLevel\nlevel\nkill\nclaw\n"
         "tap Claw/BonusLevel\nwin\nwait LevelComplete/Continue");
    EXPECT_EQ(Service<BonusLevelService>().CurrentBonusLevelReward(),
              Player().GetLevelReward()); // as it says
    // As if the level's coins were worth cash, which joins the chest.
    DeviceStore::SetInt("BonusLevelRewardCurrency", int(CurrencyType::CURRENCY_2));
    DeviceStore::SetInt("BonusLevelRewardAmount", 7);
    // The chest is not claimed before either kill, so it has to be waiting after both.
    Play("steps 1\nkill\nwait RewardChest/Claim\nkill\nwait RewardChest/Claim");
    Service<ClawMachineService>().Refresh(); // enters the state once more
    const int cash = Player().GetNumGreenCash();
    Play("tap RewardChest/Claim\nsteps 2");
    const int withChest = Player().GetNumGreenCash();
    // The chest's own 100 and the 7 from above, paid once although the chest has been brought up
    // several times.
    EXPECT_EQ(withChest, cash + 107);
    // Killed right after the claim: the next thing offered must be the area's reward and not the
    // chest again.
    Play("kill\ntap AreaReward/Claim\nsteps 2");
    // Noted once the area's reward is claimed; the kills that follow must not add to it again.
    const int score = DeviceStore::GetInt("CollectionScore");
    Play("kill\nwait AreaUnlocked/Continue\nkill\ntap AreaUnlocked/Continue\nsteps 2\nkill\nmenu\nexpect "
         "Play Level 9");
    EXPECT_EQ(Player().GetNumGreenCash(), withChest);
    EXPECT_EQ(DeviceStore::GetInt("CollectionScore"), score);
    EXPECT_TRUE(Inventory().OwnedStickers().contains("LuckyClover"));
    EXPECT_EQ(Inventory().AreaIndex(), 1);
    EXPECT_EQ(Inventory().SpentStars(), 8);
    EXPECT_EQ(Inventory().TotalPrizes(), 6);
}

TEST_F(ClawScreen, ABonusLevelThatIsLeftAfterAWonLevelIsOfferedAgain) {
    Play("player 7\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nclaw\npull\ntap "
         "Claw/BonusLevel\nlevel\ntap Hud/Settings\ntap Buttons/Quit\n"
         "tap Leave\nclaw\nwait Claw/BonusLevel");
    // Leaving the bonus level earns no chest, so the claw goes back to offering the level.
    EXPECT_FALSE(game.Sees("RewardChest"));
}

TEST_F(ClawScreen, APrizeWaitsUntilThePlayerHasClosedWhatHeHasOpenedMeanwhile) {
    // The settings are opened while the pull is running, and the 600 steps leave the prize ample
    // time to appear over them if it did not wait.
    Play("player 3\nstars 1\nclaw\ntap Claw/Pull\nsteps 40\ntap TopBar/Settings\nsteps 600");
    EXPECT_FALSE(game.Sees("NewCharacter"));
    Play("tap SettingsDialog/Close\ntap NewCharacter/Continue\nmenu");
}

TEST_F(ClawScreen, APrizeWaitsWhileAMagnetIsSentOut) {
    // The info dialog goes away and comes back while the magnet is sent, a gap in which the prize
    // must not slip in.
    Play("player 8\nstars 9\nclaw\ntap Claw/Pull\nsteps 40\nmeet Dandle\nsteps 300\ntap SnorbelInfo/Magnet\n"
         "gone SnorbelInfo\nwait SnorbelInfo/Close");
    EXPECT_FALSE(game.Sees("NewCharacter"));
    Play("tap SnorbelInfo/Close\ntap NewCharacter/Continue\nwait Claw/Pull");
}

TEST_F(ClawScreen, TheTenthBlueStarPaysForAPullAndPlayComesBack) {
    Play("player 150\nmenu");
    // Brings the stars to 9 whatever the player has: with 3 of them, 6 are added. The win then
    // gives the tenth, and the pull takes the count back to 0.
    PluskModeService::AddBlueStars(9 - PluskModeService::GetNumBlueStars(), "debug");
    const int prizes = Inventory().TotalPrizes();
    Play("tap Play\nwin\ntap LevelComplete/Continue\nclaw\npull\nmenu\nexpect Play/Stars 0/10\ntap "
         "Play\nwait LevelSelect/Start");
    EXPECT_EQ(Inventory().TotalPrizes(), prizes + 1);
}

TEST_F(ClawScreen, AMagnetMissesUntilItCatchesAndEachPrizeIsShownOnce) {
    Play("player 8\nstars 9\nclaw\npull\nmeet Dandle\ntap SnorbelInfo/Magnet\n"
         "wait Claw/MagnetPanel\ntap SnorbelInfo/Close\nsteps 30\nkey Back\ntap Tabs/Home");
    Service<DailyCoinsService>().TryCompleteShareTask({.Characters = {{}}}); // opens the magnet's goal
    int misses = 0;
    // The step after each round adds 1 for a miss and 0 for the catch, so the count holds misses
    // alone.
    for (bool isCaught = false; !isCaught; misses += !isCaught) {
        // Also keeps the loop from running on. With a maximum of 3, a third miss would fail here
        // at the start of the fourth round.
        ASSERT_LT(misses, Player().MaxMagnetPulls());
        game.Wait("Claw/Pull");
        // Only the first pull is made to miss, which the check for at least one miss relies on;
        // the later ones are left to chance.
        if (misses == 0) MakeTheMagnetMiss();
        Service<ClawMachineService>().Pull();
        game.Wait("NewCharacter/Continue");
        isCaught = game.Sees("NewCharacter/Words/Magnet");
        if (isCaught) game.Expect("NewCharacter/Info", "Dandle");
        // The dialog is held while the magnet's event is raised by hand. One built anew would
        // leave this reference empty.
        const Ref<SceneObject> dialog = World::FindObject("Dialogs/NewCharacterClone");
        PKXProgressionHandler::OnMagnetAmountChanged()({0, 1});
        EXPECT_NE(dialog, nullptr) << "it was presented anew";
        Play("tap NewCharacter/Continue\nwait Claw/Pull");
        EXPECT_EQ(game.Sees("Claw/MagnetPanel"), !isCaught);
    }
    EXPECT_GT(misses, 0);
    EXPECT_EQ(Inventory().LatestPrizeName(), "Dandle");
    // One prize came before the magnet and one is the catch. With a single miss that makes 1 + 1 +
    // 1 = 3.
    EXPECT_EQ(Inventory().AreaPrizes(), misses + 2);
    // The share goal that was completed by hand and the magnet's own.
    EXPECT_EQ(Service<DailyCoinsService>().CompletedGoals(), 2);
}

// Hunted is what comes anyway, so that the magnet catches.
TEST_F(ClawScreen, ACatchThatIsBeingShownEndsNoLaterHuntForTheSameSnorbel) {
    // Hunts the prize that is due, catches it and, with its dialog still open, moves the clock on
    // by 13 hours and starts a second hunt for the same one. Closing the old dialog must leave
    // that second hunt active.
    const auto expectIt = [&](const NextPullService& next, CharacterSource source, const std::string& pull) {
        const std::string hunted = next.Name();
        Player().MagnetizeSnorb(hunted, source);
        Play(pull + "\nwait NewCharacter/Words/Magnet\npass 13h\nsteps 2");
        Player().MagnetizeSnorb(hunted, source); // as on another computer
        Play("tap NewCharacter/Continue\nsteps 300");
        EXPECT_TRUE(Player().IsMagnetActive(source)) << NameOf(source);
    };
    Play("player 52\nstars 4\nclaw");
    expectIt(Service<NextAreaPullService>(), CharacterSource::AreaClaw, "tap Claw/Pull");
    Play("menu\npass 13h\nsteps 2\ntickets 1\ntap LastChanceButton");
    expectIt(Service<NextLastChancePullService>(), CharacterSource::LastChance, "tap LastChanceModal/Pull");
}

TEST_F(ClawScreen, TheOtherPagesWaitUntilAnOfferedPullIsMade) {
    Play("player 3\nstars 1\nclaw");
    EXPECT_FALSE(game.CanTap("Tabs/Collection"));
    Play("pull\ntap Tabs/Collection\nwait Index/Count");
}

TEST_F(ClawScreen, APullComesBeforeTheNextLevelHoweverQuickThePlayerIs) {
    Play("player 41\nmenu\ntap Play\nbe_done");
    game.Until("the pull is offered", [&] {
        // This stands inside the condition, so it is checked each time the wait looks and not just
        // once the pull shows.
        EXPECT_FALSE(game.CanTap("LevelPanel/Play"));
        return game.Sees("Claw/Pull");
    });
}

TEST_F(ClawScreen, TheOtherPagesAreOpenIfThePullIsMadeElsewhereBeforeItIsOffered) {
    Play("player 41\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nwait Play/Stars\nsteps 30");
    // The case means something only while the pull is due but not yet offered.
    ASSERT_TRUE(Service<ClawMachineService>().IsPullComing());
    // Counts one more pull and then sets the prizes to the same number, so that no pull is left
    // half done.
    Inventory().SetAreaPulls(Inventory().AreaPulls() + 1);
    Inventory().SetAreaPrizes(Inventory().AreaPulls());
    Play("menu\ntap Tabs/Collection\nwait Index/Count");
}

}
