/*
 * Walks through the screens of a season, which are the claw, the pass, the last chance and the
 * rewards at the end, and checks what they show and offer. Most tests bring a player of level 52
 * into a season by scripted orders, change something through a service or the device store, and
 * then look at the screen again. The last test needs no screen and goes through the data of every
 * season instead.
 */
#include "app/Navigation/NavigationCommands.h"
#include "app/Seasons/Claw/ClawPages.h"
#include "app/Seasons/Claw/GachaOddsCollection.h"
#include "app/Seasons/Pass/SeasonPassTrack.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonDescriptionService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class SeasonScreensTest : public GameFixture {
protected:
    static InventoryService& Inventory() { return Service<InventoryService>(); }
};

TEST_F(SeasonScreensTest, TheLastChanceSaysWhereTicketsStillComeFrom) {
    EnterMenu(game);
    GoToLastChanceClawCommand().Execute();
    game.Expect("LastChanceModal/NoPull/Label", "Earn tickets on the Reward Road!");
    // The claims are written straight into the store, one key for each step. The game has to be
    // restarted to take them in, and with the road used up only the pass is left to name.
    for (int step = 0; step < Service<RewardRoadService>().GetRewardCount(); step++)
        DeviceStore::SetInt(
            Format("{0}-{1}", RewardRoadProgressService::RewardRoadRewardClaimedBaseKey, step), 1);
    Play("restart\nmenu");
    GoToLastChanceClawCommand().Execute();
    game.Expect("LastChanceModal/NoPull/Label", "Tickets come from the Season Pass!");
}

TEST_F(SeasonScreensTest, ButtonsWaitForTheirLevel) {
    // A season is running here, so it is the level of 15 alone that keeps the three buttons away;
    // the other tests use level 52.
    Play("player 15\nseason");
    EXPECT_FALSE(game.Sees("SeasonPassButton") || game.Sees("SeasonButton") || game.Sees("LastChanceButton"));
}

TEST_F(SeasonScreensTest, TheClawOffersNoPullBeforeTheSeasonIsKnown) {
    // Ten tokens are at hand, so a missing pull button can't be due to an empty purse. Waiting
    // only for the top bar catches the game before it knows its season.
    Play("player 52\nseason\ntokens 10\nsteps 2\nrestart\nwait TopBar");
    // Without this precondition the rest would prove nothing, so the test stops here if the season
    // is already known.
    ASSERT_FALSE(SeasonProgressService::ValidSeasonIndexCache());
    World::Find<SeasonCollectionView>()->Open(false);
    game.Steps(30);
    EXPECT_FALSE(game.Sees("SeasonCollectionModal/Pull"));
    Play("wait SeasonCollectionModal/Pull");
}

TEST_F(SeasonScreensTest, TheTrackFillsWithThePoints) {
    Play("player 52\nseason\ntap SeasonPassButton");
    const auto fillOf = [](int step) {
        const SceneObject& fill =
            *World::FindAll<SeasonRewardGroup>()[size_t(step)]->Owner().FindChild("Way/Fill");
        return fill.GetRect()->Size().y;
    };
    // The steps ask for 0, 1, 2, 4 and 6 points.
    const struct {
        int points, step;
        float height;
    } cases[] = {{0, 0, 100}, {0, 1, 0}, {1, 0, 320}, {3, 2, 160}, {3, 3, 0}, {70, 24, 320}};
    // The way is 320 high and fills in proportion between one step and the next. With 3 points,
    // step 2 asks for 2 and step 3 for 4, so half the way is filled: (3 - 2) / (4 - 2) × 320 =
    // 160. Step 0 shows 100 even without points, and the last step, 24, is full at 70.
    for (const auto& [points, step, height] : cases) {
        // The call adds to the balance, so only the difference is passed: going from 1 to 3 points
        // adds 2.
        Inventory().AddSeasonPassCurrency(points - Inventory().SeasonPassCurrency());
        EXPECT_EQ(fillOf(step), height) << points << " points, step " << step;
    }
}

TEST_F(SeasonScreensTest, WhatWasClaimedOnAnotherComputerIsNoLongerOffered) {
    Play("player 52\nseason\ntap SeasonPassButton\nwait SeasonPassModal/Claim");
    DeviceStore::SetInt(InventoryService::SeasonPassRewardKey(0, SeasonPassRewardType::Free, 0), 1);
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // The claim was written behind the game's back. Handing the player's own records back as save
    // data makes the game take it in, as it would with data from elsewhere.
    for (const StorageObjectInfo& record : player.GetStorageObjectInfos(true, false))
        player.UpdateLocalSaveData(record.Key, record.Data, false);
    Play("tap SeasonPassModal/Close\ntap SeasonPassButton\nwait SeasonPassModal/Points\ngone "
         "SeasonPassModal/Claim");
}

TEST_F(SeasonScreensTest, AtTheSeasonsEndOnlyWhatIsPaidIsShown) {
    Play("player 52\nseason\npoints 14");
    // The pass is bought while the season still runs; the 31 days that follow carry the game past
    // its end.
    Service<SeasonPassService>().PurchaseSeasonPassVip();
    Play("pass 31d\ntap SeasonPassButton\nwait SeasonRewards/Continue");
    // The rewards are claimed while their screen is already open, so Continue finds nothing left
    // to give and must still lead on to the token conversion.
    Service<SeasonPassService>().ClaimAllUnclaimedRewards(0); // as the player's other computer
    Play("tap SeasonRewards/Continue\ntap TokenConversion/Swap");
}

TEST_F(SeasonScreensTest, WhatThePassGivesToKeepJoinsTheCollection) {
    Play("player 52\nseason\npoints 70");
    // Bought before the claim, so that the paid rewards are among those claimed.
    Service<SeasonPassService>().PurchaseSeasonPassVip();
    Service<SeasonPassService>().ClaimAllUnclaimedRewards(0);
    Play("tap SeasonButton\ntap SeasonCollectionModal/Tabs/Collection\nexpect Board/Progress 4/10");
}

TEST_F(SeasonScreensTest, AMagnetCatchesItsSnorbelByTheFourthPullAndThePageStaysMeanwhile) {
    Play("player 52\nseason\ntokens 200\ntap SeasonButton");
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    player.MagnetizeSnorb("Dottie", CharacterSource::SeasonClaw);
    // How many pulls it takes is left to chance, so the loop ends as soon as the magnet is used
    // up, and at the latest after the maximum number of pulls.
    for (int pull = 0; pull < player.MaxMagnetPulls() && player.IsMagnetActive(CharacterSource::SeasonClaw);
         pull++) {
        // Back is pressed while the pull is under way, and the page must not close on it.
        Play("wait SeasonCollectionModal/MagnetPanel\ntap SeasonCollectionModal/Pull\nkey Back");
        EXPECT_TRUE(World::Find<SeasonCollectionView>()->IsVisible());
        Play("tap NewCharacter/Continue");
    }
    Play("wait SeasonCollectionModal/Pull\ngone SeasonCollectionModal/MagnetPanel");
    EXPECT_EQ(Inventory().GetOwnedCharacterAmount("Dottie", PlacementType::None), 1);
}

TEST_F(SeasonScreensTest, AHuntThatHasRunOutIsNoLongerShownAtTheClaw) {
    Play("player 52\nseason\ntap SeasonButton");
    PKXProgressionHandler::Instance()->MagnetizeSnorb("Dottie", CharacterSource::SeasonClaw);
    // The page stays open while the 12 hours pass, so the panel has to go by itself and not only
    // on the next opening.
    Play("wait SeasonCollectionModal/MagnetPanel\npass 12h\ngone SeasonCollectionModal/MagnetPanel");
}

TEST_F(SeasonScreensTest, ThePremiumSnorbelJoinsTheOddsOnceItIsOwned) {
    // Four snorbels share the odds at 25% each. Once the premium one is owned there are five rows,
    // and each falls to 20%.
    Play("player 52\nseason\ntap SeasonButton\ntap SeasonCollectionModal/ShowOdds\nexpect OddsRow#4 25%\nkey "
         "Back");
    Inventory().DebugAddPurchasedSnorb("Mothilda", CharacterSource::SeasonClaw, true);
    Play("tap SeasonCollectionModal/ShowOdds\nexpect OddsRow#5 Mothilda\nexpect OddsRow#1 20%");
    // Both shares lie exactly between two whole numbers and go to the even one: 1 / 8 is 12.5% and
    // becomes 12, 27 / 200 is 13.5% and becomes 14.
    EXPECT_EQ(GachaOddsCollection::GetNormalizedWeight(1, 8), 12);
    EXPECT_EQ(GachaOddsCollection::GetNormalizedWeight(27, 200), 14);
}

TEST_F(SeasonScreensTest, EveryThemeHasEveryPartAndItsTwoSpecialSnorbels) {
    Play("player 52\nmenu");
    const ResourceService& resources = Service<ResourceService>();
    for (int season = 0; season <= SeasonProgressService::MaxSeasonIndex(); season++) {
        // The pool without either flag is the measure: each flag by itself must add exactly one
        // snorbel in every season.
        const size_t inTheClaw = resources.GetSeasonPrizePool(season, false, false).size();
        EXPECT_EQ(resources.GetSeasonPrizePool(season, true, false).size(), inTheClaw + 1) << season;
        EXPECT_EQ(resources.GetSeasonPrizePool(season, false, true).size(), inTheClaw + 1) << season;
    }
    for (const SeasonArtID part : ValuesOf<SeasonArtID>()) {
        EXPECT_NE(Service<LastChanceDescriptionService>().GetLastChanceArtDescription(part), nullptr);
        for (int season = 0; season <= SeasonProgressService::MaxSeasonIndex(); season++)
            EXPECT_NE(Service<SeasonDescriptionService>().GetSeasonArtDescription(season, part), nullptr);
    }
}

}
