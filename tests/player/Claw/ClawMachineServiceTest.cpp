/*
 * Drives the claw machine from won levels to claimed prizes and checks that its state survives
 * restarts and changes made elsewhere. Levels bring stars, ComeHome lets the machine notice them,
 * and a pull then runs through StarAnimationsComplete, Pull, PickPrize, ClawRaised and ClaimPrize
 * in that order. The helpers bundle these steps, so a test can stop between two of them and
 * restart. Other tests cover the magnet that steers a catch, the stars that pay for pulls after
 * the last area, and bonus levels.
 */
#include "player/Claw/ClawMachineService.h"
#include "app/Claw/BonusLevelService.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Posts/PlacementData.h"
#include "player/Claw/NewMagnetRegenerationManager.h"
#include "player/Claw/NextPullServices.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/PrizeService.h"
#include "player/Claw/ProgressService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Missions/DailyCoinsService.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;
using enum ClawMachineState;

namespace {

class ClawMachineServiceTest : public PlayerFixture {
protected:
    static ClawMachineService& Claw() { return Service<ClawMachineService>(); }

    // Plays the return to the menu. The stars are refreshed while the event score still counts as
    // not updated, and the machine moves on only after the flag is set and the animations are
    // complete; RefreshStars alone leaves it Disabled.
    static void ComeHome() {
        ClawMachineService::SetEventScoreUpdated(false);
        Claw().RefreshStars();
        ClawMachineService::SetEventScoreUpdated(true);
        Claw().AnimationsComplete();
    }
    static void Pay() {
        Claw().StarAnimationsComplete();
        Claw().Pull();
    }
    // Expects the StarAnimations state. Afterwards the machine is back there if the stars pay for
    // another pull, which is what the loop in PlayAllAreas relies on.
    static void PullOnce() {
        Pay();
        Claw().PickPrize();
        Claw().ClawRaised();
        Claw().ClaimPrize();
    }
    // Up to the end of the last area, which stays open.
    static void PlayAllAreas() {
        // Twelve stars are exactly the price of all areas: 4 for the first, 6 for the second and 2
        // for the third, six prizes in total.
        WinLevels(12);
        ComeHome();
        while (Claw().State() == StarAnimations) {
            PullOnce();
            if (Claw().State() == AreaComplete && Inventory().AreaIndex() < 2) Claw().CompleteArea();
        }
    }
};

}

TEST_F(ClawMachineServiceTest, TheStarBudget) {
    // The stars are the total ever won, areaStars what earlier areas left over: 9 stars less the 4
    // of the first area leave 5 in the second. maxPull includes pulls already made. With 3 stars
    // and one pull done, 2 are left while the next costs 3, so it stays 1 and the machine is
    // Disabled.
    const struct {
        int stars, area, pulls;
        int areaStars, maxPull, nextCost;
        ClawMachineState state;
    } cases[] = {
        {0, 0, 0, 0, 0, 1, Disabled},       {1, 0, 0, 1, 1, 1, StarAnimations},
        {3, 0, 1, 3, 1, 3, Disabled},       {9, 0, 2, 9, 2, 3, AreaComplete},
        {9, 1, 1, 5, 2, 2, StarAnimations}, {12, 2, 1, 2, 1, 2, AreaComplete},
        {12, 3, 0, 0, 0, 0, EndlessMode},
    };
    for (const auto& c : cases) {
        Restart([&c] {
            DeviceStore::SetInt("NUM_STARS", c.stars);
            DeviceStore::SetInt("ClawMachineAreaIndex", c.area);
            DeviceStore::SetInt("ClawMachineAreaPulls", c.pulls);
            // As many prizes as pulls, so no paid pull is left waiting for its prize.
            DeviceStore::SetInt("ClawMachineAreaPrizes", c.pulls);
        });
        ComeHome();
        SCOPED_TRACE(Claw().OneLineToString());
        EXPECT_EQ(Service<ProgressService>().CurrentAreaTotalStars(), c.areaStars);
        EXPECT_EQ(Claw().MaxPull(), c.maxPull);
        EXPECT_EQ(Claw().StarsForNextPull(), c.nextCost);
        EXPECT_EQ(Claw().State(), c.state);
    }
}

TEST_F(ClawMachineServiceTest, APullTakesItsStepsInOrderAndOnlyOnce) {
    std::string steps;
    const ListenerId listener = ClawMachineService::OnStateChanged().Add(
        [&steps](const StateChangeArgs& args) { steps += ToText(args.NewState) + " "; });
    WinLevels(4);
    Claw().RefreshStars();
    EXPECT_EQ(Claw().State(), Disabled); // the menu is not done yet
    ComeHome();
    // Read before the pull is paid for, to show that the prize announced is the one handed out.
    const std::string promised = Service<PrizeService>().LatestPrize()->Name;
    for (const auto step :
         {&ClawMachineService::StarAnimationsComplete, &ClawMachineService::Pull,
          &ClawMachineService::PickPrize, &ClawMachineService::ClawRaised, &ClawMachineService::ClaimPrize}) {
        // Each step is called twice, with an untimely CompleteArea before it. The repeats must
        // change nothing, or the list of states would grow. Its first entry comes from ComeHome,
        // its last from the 3 stars left, which just pay for the second pull.
        Claw().CompleteArea();
        (Claw().*step)();
        (Claw().*step)();
    }
    EXPECT_EQ(steps, "StarAnimations PendingPull ClawMovingDown PrizePicked PendingPrize StarAnimations ");
    EXPECT_EQ(Inventory().AllCharactersNames(), std::vector{promised});
    EXPECT_EQ(Service<CollectionScoreService>().CollectionScore(), 10);
    EXPECT_EQ(Service<ProgressService>().UnusedStars(), 3);
    // The listener refers to a local string, so it has to go before the test returns.
    ClawMachineService::OnStateChanged().Remove(listener);
}

TEST_F(ClawMachineServiceTest, DoesNotWaitForAPullThatWasMadeOnAnotherComputer) {
    WinLevels(1);
    ComeHome();
    Claw().StarAnimationsComplete();
    World::Step();
    EXPECT_EQ(Claw().State(), PendingPull);
    // Pull and prize are both counted as if they had come in from elsewhere. The star is then
    // spent, and the next step must give up PendingPull instead of waiting for a player.
    Inventory().SetAreaPulls(1);
    Inventory().SetAreaPrizes(1);
    World::Step();
    EXPECT_EQ(Claw().State(), Disabled);
}

TEST_F(ClawMachineServiceTest, DoesNotLeaveTheAreaAfterOneThatWasLeftOnAnotherComputer) {
    WinLevels(4);
    ComeHome();
    while (Claw().State() == StarAnimations) PullOnce();
    ASSERT_EQ(Claw().State(), AreaComplete);
    // The area moves on under a machine that still shows AreaComplete. After a step, CompleteArea
    // must not advance a second time, to 2.
    Inventory().SetAreaIndex(1);
    Inventory().InitArea();
    World::Step();
    Claw().CompleteArea();
    EXPECT_EQ(Inventory().AreaIndex(), 1);
}

// The parameter tells whether the claw had already gripped when the game was killed.
class KilledCatch : public ClawMachineServiceTest, public testing::WithParamInterface<bool> {};

TEST_P(KilledCatch, IsHandedOutOnceEndsTheHuntAndCountsForTheDay) {
    WinLevels(1);
    ComeHome();
    PlacementData post;
    post.Characters.resize(1);
    Service<DailyCoinsService>().TryCompleteShareTask(post); // which opens the magnet's goal
    Player().MagnetizeSnorb("Zeppel", CharacterSource::AreaClaw);
    // Makes the chance come out in the magnet's favour, so the catch is Zeppel in both variants.
    FixedChance::Use(true);
    Pay();
    const bool isGripped = GetParam();
    if (isGripped) Claw().PickPrize();
    World::Step();
    // The prize is booked at the grip: 0 prizes before PickPrize, 1 after it. The magnet stays
    // active in both cases until the restart.
    EXPECT_EQ(Inventory().TotalPrizes(), isGripped);
    EXPECT_TRUE(Player().IsMagnetActive(CharacterSource::AreaClaw));
    Restart();
    // The first restart finishes the interrupted pull; the second shows that it is not handed out
    // again.
    Restart();
    EXPECT_EQ(Inventory().AllCharactersNames(), std::vector<std::string>{"Zeppel"});
    EXPECT_FALSE(Player().IsMagnetActive(CharacterSource::AreaClaw));
    EXPECT_TRUE(Service<DailyCoinsService>().TaskCompleted(DailyTaskType::Magnet));
}

INSTANTIATE_TEST_SUITE_P(BeforeAndAfterTheGrip, KilledCatch, testing::Bool());

TEST_F(ClawMachineServiceTest, AMagnetHasCaughtAlsoWhatComesByItself) {
    WinLevels(1);
    ComeHome();
    const NextAreaPullService& next = Service<NextAreaPullService>();
    // The magnet is set on the very Snorb that is next anyway, and the chance is made to fail. The
    // catch still has to count as the magnet's.
    Player().MagnetizeSnorb(next.Name(), CharacterSource::AreaClaw);
    FixedChance::Use(false);
    Pay();
    EXPECT_TRUE(next.OverridenByMagnet());
}

TEST_F(ClawMachineServiceTest, WhatIsBoughtOrCraftedDoesNotChangeThePrizesInTheMachine) {
    WinLevels(1);
    ComeHome();
    PullOnce();
    const std::string pulled = Inventory().LatestPrizeName();
    // Takes the pulled Snorb out of the inventory and adds another, so the two no longer agree.
    // After a restart the prize at index 0 must still be the one pulled.
    Inventory().RemoveSnorb(pulled, CharacterSource::AreaClaw, PlacementType::CharacterSmall);
    Give("Zeppel");
    Restart();
    EXPECT_EQ(Service<PrizeService>().GetByAreaPrizeIndex(0)->Name, pulled);
}

TEST_F(ClawMachineServiceTest, TheLastAreaMustBeCompletedLikeAnyOther) {
    PlayAllAreas();
    Restart();
    ComeHome();
    ASSERT_EQ(Claw().State(), AreaComplete);
    Claw().CompleteArea();
    EXPECT_EQ(Claw().State(), EndlessMode);
    Restart();
    EXPECT_EQ(Claw().State(), EndlessMode);
    EXPECT_EQ(Inventory().TotalPrizes(), 6);
    EXPECT_EQ(Service<ProgressService>().UnusedStars(), 0);
}

TEST_F(ClawMachineServiceTest, TenBlueStarsPayAPullAfterTheLastArea) {
    PlayAllAreas();
    Claw().CompleteArea();
    // Nine stars are one short of a pull. Eleven more make 20, which pay for exactly two and leave
    // 0 unused; with the six from the areas that makes 8 prizes.
    WinLevels(9);
    ComeHome();
    EXPECT_EQ(Claw().State(), EndlessMode);
    WinLevels(11);
    ComeHome();
    PullOnce();
    EXPECT_EQ(Service<PrizeService>().LatestPrize()->Name, Inventory().LatestPrizeName());
    Pay();
    // The second pull is paid for but not picked. After the restart it comes back as PendingPrize,
    // so the ten stars are not lost.
    Restart();
    ComeHome();
    EXPECT_EQ(Claw().State(), PendingPrize);
    Claw().ClaimPrize();
    EXPECT_EQ(Claw().State(), EndlessMode);
    EXPECT_EQ(Inventory().TotalPrizes(), 8);
    EXPECT_EQ(Service<PluskModeService>().UnusedStars(), 0);
}

TEST_F(ClawMachineServiceTest, AWonBonusLevelCountsAtOnceAndBringsNoStar) {
    BonusLevelService& bonus = Service<BonusLevelService>();
    GameModeRuntimeManager::Instance().GameModeVariant = "Bonus";
    PlayLevel(false);
    bonus.UpdateBonusLevelStatus();
    // A lost level leaves -1, which means none is completed; after the win the value is 0. The win
    // is read after a restart without another status update, so it must have been saved by itself.
    EXPECT_EQ(bonus.BonusLevelCompleted(), -1);
    PlayLevel();
    Restart();
    EXPECT_EQ(Service<BonusLevelService>().BonusLevelCompleted(), 0);
    EXPECT_EQ(Player().GetNumCoins(), 1010);
    EXPECT_EQ(Player().GetProfileStatValue(ProfileStatType::LEVELS_WON), 1);
    EXPECT_EQ(Player().Match3LevelsCompleted() + Player().GetNumStars() + Player().GetNumGreenCash(), 0);
}

TEST_F(ClawMachineServiceTest, AMagnetHoldsUntilTheNextOneIsDue) {
    Player().MagnetizeSnorb("Zeppel", CharacterSource::AreaClaw);
    Player().MagnetizeSnorb("Wicket", CharacterSource::LastChance); // there is no second one
    // 719 minutes is one minute short of twelve hours, and the magnet must still hold, but for its
    // own claw only.
    Restart([] { Clock::Advance(719 * 60); });
    EXPECT_EQ(Player().MagnetizedSnorbName(), "Zeppel");
    EXPECT_TRUE(Player().IsMagnetActive(CharacterSource::AreaClaw));
    EXPECT_FALSE(Player().IsMagnetActive(CharacterSource::SeasonClaw));
    EXPECT_EQ(Player().GetNumMagnets(), 0);
    Clock::Advance(3 * 24 * 3600);
    World::Step();
    EXPECT_FALSE(Player().IsMagnetActive(CharacterSource::AreaClaw));
    EXPECT_EQ(NewMagnetRegenerationManager::Instance()->MagnetsState(), (MagnetsTimerState{1, 1}));
}
