/*
 * Checks the season pass on two levels. Some tests build an organizer straight from a small JSON
 * definition, feed it progress and look at its save record. The others play scripted taps through
 * the dialogs and then compare the player's coins. Organizers with the same event id share one
 * record in the device store, so progress made by one is found by the next that is loaded. Coins
 * are compared as differences, since the player owns some before each check begins.
 */
#include "common/Cloud/Receipt.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/SeasonPass/IdleSkinDataFetcher.h"
#include "common/Events/SeasonPass/PremiumPassIAPShopItem.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Image.h"
#include "tests/app/GameFixture.h"
#include "tests/common/Events/TestEvents.h"

using namespace Snorb;
using Track = SeasonPassEventOrganizer::RewardTrack;

namespace {

// Knows one picture for each way of showing a skin.
class TestSkins : public IdleSkinDataFetcher {
    DESCRIBED(TestSkins, IdleSkinDataFetcher)
public:
    bool HasCloseupIcon(Skin) const override { return true; }
    // The close-up and the full icon are different sprites, so a test can tell from the picture
    // which of the two a view has asked for.
    const Sprite* GetCloseupIcon(Skin) const override { return Assets::Load<Sprite>("UI/Coin"); }
    const Sprite* GetFullIcon(Skin) const override { return Assets::Load<Sprite>("UI/Star"); }
    std::string GetBusinessName(Skin skin) const override { return skin.IdleBusinessName; }
    std::string GetSkinName(Skin skin) const override { return skin.IdleSkinName; }
    int GetSkinPoints(Skin) const override { return 5; }
};

DESCRIBE(TestSkins) {}

// The menu is entered before any test body runs. Tests of the bare record go through Define and
// Load, while tests of the screens use BeginCarnival or AddChangedCarnival and then Play.
class SeasonPassEventTest : public GameFixture {
protected:
    SeasonPassEventTest() { EnterMenu(game); }

    // Step n of either track pays (n + 1) * 100 coins.
    static std::shared_ptr<SeasonPassEventDataAsset>
    Define(std::vector<int> goals, std::vector<int> loopGoals = {}, std::string_view more = "{}") {
        // Fields in more are laid over these defaults, so a test names only what differs, such as
        // another _startingDate.
        Json json = TestEvents::With(
            Json::Parse(
                R"({ "_eventID": "Pass", "_eventGoal": "RedGems", "_startingDate": "01/2026", "_startingTimeUTC": "9:00 AM" })"),
            more);
        // Both step lists are set after the merge, so steps given in more would be replaced by
        // those from goals and loopGoals.
        json.Set("_eventSteps", TestEvents::Steps(goals));
        json.Set("_loopingSteps", TestEvents::Steps(loopGoals));
        const auto definition = std::make_shared<SeasonPassEventDataAsset>();
        FromJson(*definition, json.ToText());
        // SetUp runs last, once the dates and both lists of steps have been read.
        definition->SetUp();
        return definition;
    }

    // On the record that is stored.
    static std::shared_ptr<SeasonPassEventOrganizer>
    Load(const std::shared_ptr<SeasonPassEventDataAsset>& definition) {
        // A new organizer has no progress of its own. Whatever it reports after CreateOrganizer
        // comes from the record stored under the definition's event id, which is how the tests
        // below pass progress from one definition to another.
        const auto pass = std::make_shared<SeasonPassEventOrganizer>();
        pass->CreateOrganizer(definition);
        // No start dialog is played for these organizers, so the run is marked as started by hand.
        pass->Progress().Started = true;
        return pass;
    }

    // In the save record StepGoal holds what has been filled so far and not the target: a step
    // that needs 20 and has received 1 gives 1 here.
    static std::vector<int> Filled(const std::vector<SeasonPassEventStepSaveData>& steps) {
        std::vector<int> filled;
        for (const SeasonPassEventStepSaveData& step : steps) filled.push_back(step.StepGoal);
        return filled;
    }

    // Registers a variant of the Carnival event. The changes are read over a copy of the asset, so
    // fields that they leave out keep the asset's values and the loaded asset itself stays as it
    // was for other tests.
    void AddChangedCarnival(std::string_view changes) {
        *carnival = Assets::Copy(*Assets::Load<SeasonPassEventDataAsset>("Events/Definitions/Carnival"));
        FromJson(**carnival, changes);
        EventManager::Instance()->AddLocalEvent(**carnival);
    }

    static int Coins() { return ProgressionHandler::Instance()->GetNumCoins(); }
    // The run is begun through its dialog first and the progress is sent afterwards, so callers
    // find a started pass with the menu open.
    void BeginCarnival(int progress) {
        Play(Format("carnival\ntap PassStart/Start\nmenu\ncarnival {0}\nmenu", progress));
    }

    static inline AppStatic<std::shared_ptr<SeasonPassEventDataAsset>> carnival; // to the end of the app
};

TEST_F(SeasonPassEventTest, ProgressSpillsOverIntoTheLoop) {
    // In the third case 9 and 25 make 34. One fills the only step and 33 go round the loop of two
    // tens: three rewards are earned, 3 are left over, and the index stands at 1 because the third
    // reward ended on the first loop step. Without loop steps the surplus is dropped, and in the
    // last case goals of zero or less count as 1.
    const struct {
        std::vector<int> goals, loopGoals, amounts, filled, loopFilled;
        int loopRewards, loopIndex;
    } cases[] = {
        {{10, 20}, {10}, {9, 2}, {10, 1}, {0}, 0, 0}, {{10, 20}, {10}, {35}, {10, 20}, {5}, 0, 0},
        {{1}, {10, 10}, {9, 25}, {1}, {10, 3}, 3, 1}, {{1}, {5}, {13}, {1}, {2}, 2, 0},
        {{1, 1}, {}, {5, 5}, {1, 1}, {}, 0, 0},       {{0}, {0, -3}, {4}, {1}, {1, 0}, 3, 1},
    };
    for (const auto& given : cases) {
        // All cases use the same event id, so without this each would go on from the record of the
        // case before.
        DeviceStore::Delete("Pass");
        const auto pass = Load(Define(given.goals, given.loopGoals));
        // The amounts are added one by one, because a step left at 9 of 10 has to take 1 from the
        // next 2 and pass the other 1 on.
        for (const int amount : given.amounts) pass->AddProgress(amount);
        EXPECT_EQ(Filled(pass->Progress().EventGoalProgress), given.filled);
        EXPECT_EQ(Filled(pass->Progress().LoopingGoalProgress), given.loopFilled);
        EXPECT_EQ(pass->Progress().LoopRewardsToClaim, given.loopRewards);
        EXPECT_EQ(pass->Progress().LoopIndex, given.loopIndex);
    }
}

TEST_F(SeasonPassEventTest, ALevelCountsByItsDifficultyAndTheDoubling) {
    // The level brings 12 gems. With the global multipliers, which apply unless the definition
    // turns them off, they count as 48, and without them as 24, so a factor of two remains that
    // does not depend on that switch.
    const EventLastGameProgressData level{"", {{{"RedGems", ""}, 0, 12, "medium", true}}};
    EXPECT_EQ(Load(Define({1}))->CalcLastGameProgressForGoal(level), 48);
    EXPECT_EQ(Load(Define({1}, {}, R"({ "_useGlobalEventMultipliers": false })"))
                  ->CalcLastGameProgressForGoal(level),
              24);
}

TEST_F(SeasonPassEventTest, AStepIsPaidOnceAndTheLoopOnlyToPremiumPlayers) {
    const auto pass = Load(Define({1}, {1, 1}));
    // One of the 4 fills the step and the other 3 finish the loop goals of 1 three times, in the
    // order first, second, first.
    pass->AddProgress(4);
    const int before = Coins();
    // The second claim of the same step must add nothing, and neither must CollectAllRewards,
    // which also leaves the loop unpaid while the pass is not premium. Hence 100 in all.
    for (int claim = 0; claim < 2; claim++)
        pass->CollectRewardStep(Track::STANDARD, 0, EventRewardPresentationType::IMMEDIATE,
                                ChestRewardType::None);
    pass->CollectAllRewards();
    EXPECT_EQ(Coins() - before, 100);

    pass->OnIAPSuccess("seasonpass", true);
    // The three waiting loop rewards are shown as one sum: 100 for the first loop step, 200 for
    // the second and 100 for the first again.
    EXPECT_EQ(pass->GetAllLoopRewards().at(0).RewardQuantity, 400);
    std::set<std::string> gifts; // each goes by a name of its own
    const ListenerId listener = Receipt::OnPaid().Add([&](const std::string& gift) { gifts.insert(gift); });
    pass->CollectAllLoopRewards();
    Receipt::OnPaid().Remove(listener);
    // Although shown as one sum, the loop rewards are paid as three separate gifts. If two shared
    // a name, the set would hold fewer.
    EXPECT_EQ(gifts.size(), 3u);
    EXPECT_EQ(Coins() - before, 100 + 100 + 200 + 100);
    EXPECT_EQ(pass->Progress().TotalLoopProgress, 0);
}

TEST_F(SeasonPassEventTest, TheRecordFollowsAChangedDefinition) {
    // Across four steps of 100 the 240 lie as 100, 100, 40 and 0. Over steps of 50 the same total
    // is dealt out anew as four full steps and 40 in the fifth.
    Load(Define({100, 100, 100, 100}, {5, 5}))->AddProgress(240);
    EXPECT_EQ(Filled(Load(Define({50, 50, 50, 50, 50, 50}, {5, 5, 5}))->Progress().EventGoalProgress),
              (std::vector{50, 50, 50, 50, 40, 0}));
    // Steps once reached stay reached even when they grow dearer: dealing out 240 again would fill
    // just one step of 150, yet all three are full. The record also keeps its six entries, though
    // only three steps are defined.
    EXPECT_EQ(Filled(Load(Define({150, 150, 150}))->Progress().EventGoalProgress),
              (std::vector{150, 150, 150, 0, 0, 0}));
    // With a single step defined, the index of the last completed step has to stay within the
    // definition, so it is 0.
    EXPECT_EQ(Load(Define({10}))->Progress().LastCompletedStepIndex, 0);
}

TEST_F(SeasonPassEventTest, ABoughtPassKeepsWhatItHasReachedThoughItsMonthIsCorrected) {
    const auto bought = Load(Define({10, 10}));
    bought->Progress().IsVipActive = true;
    bought->AddProgress(10);
    // The months lie on either side of the one in which the pass was bought, so a start moved
    // backward and one moved forward are both tried against the same record.
    for (const char* month : {"12/2025", "02/2026"}) {
        const auto pass = Load(Define({10, 10}, {}, Format(R"({{ "_startingDate": "{0}" }})", month)));
        EXPECT_TRUE(pass->Progress().IsVipActive) << month;
        EXPECT_EQ(pass->GetCurrentStepIndex(), 1) << month;
    }
}

TEST_F(SeasonPassEventTest, AStepThatTwoComputersHaveFilledTogetherIsReached) {
    // The stored index says that only the first step is complete, but the second holds 12 of 10.
    // Loading has to go by what the steps contain, so the current step becomes the third, index 2.
    DeviceStore::SetText("Pass", R"({ "Started": true, "LastCompletedStepIndex": 0,
        "EventGoalProgress": [{ "StepGoal": 10 }, { "StepGoal": 12 }] })");
    EXPECT_EQ(Load(Define({10, 10, 10}))->GetCurrentStepIndex(), 2);
}

TEST_F(SeasonPassEventTest, ARunIsACalendarMonth) {
    const auto once = Define({1}, {}, R"({ "_startingDate": "03/2025" })");
    // The run starts on 1 March at 9:00 and ends one second before the same hour on 1 April, so it
    // never overlaps a following run.
    EXPECT_EQ(once->GetCurrentEndTime(), DateTime(2025, 4, 1, 8, 59, 59));
    const auto monthly =
        Define({1}, {}, R"({ "_startingDate": "03/2025", "_repeatMonthlyIndefinitely": true })");
    // A pass that repeats reports the run of the current month on the game's clock, here January
    // 2026, and not the month in which it first began.
    EXPECT_EQ(monthly->GetCurrentStartTime(), DateTime(2026, 1, 1, 9));
    EXPECT_TRUE(Assets::Load<SeasonPassSkinnableSpritesDictionary>("Events/SeasonPassSprites")
                    ->Validate()
                    .starts_with("Dictionaries are valid"));
}

TEST_F(SeasonPassEventTest, AWonLevelFillsAStepWhosePrizesAreClaimedOnBothTracks) {
    BeginCarnival(0);
    Play("tap Play\nlevel\nwin\ntap LevelComplete/Continue\nmenu\ntap PassIcon");
    // Taken after the level is won, so that coins from the win itself are not counted among the
    // 500 that the two tracks pay.
    const int before = Coins();
    Play("scroll PassDialog/Track PassStep0/Free/Claim0\ntap PassStep0/Free/Claim0\ntap "
         "PassDialog/Activate\ntap PremiumPass/Buy\ntap "
         "PurchaseSheet/Confirm\ntap PurchaseComplete/OK\n"
         "tap PremiumPass/Continue\ntap PassStep0/Premium/Claim\nwait PassStep0/Premium/Done\ntap "
         "PassDialog/Close\nmenu");
    EXPECT_EQ(Coins() - before, 500);
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumLives(), 8);
}

TEST_F(SeasonPassEventTest, TheNextPassWaitsUntilWhatIsLeftWasClaimedOrHasWaitedLongEnough) {
    BeginCarnival(1);
    const int before = Coins();
    // The first run is settled by hand: its 100 coins come through ClaimAll, and only then can the
    // next pass be started and given progress.
    Play("pass 31d\nmenu\nwait PassIcon/Ended\ntap PassIcon\ntap PassDialog/ClaimAll\ntap "
         "PassRewards/Claim\ntap PassStart/Start\nmenu\ncarnival 1\nmenu");
    EXPECT_EQ(Coins() - before, 100);
    // This time nothing is claimed. After 34 days the remaining 100 arrive without a tap on any
    // claim button, and the new pass stands at its first step.
    Play("pass 34d");
    Play("menu\nmenu");
    EXPECT_EQ(Coins() - before, 200);
    EXPECT_EQ(SeasonPassEventOrganizer::First()->GetCurrentStepIndex(), 0);
}

TEST_F(SeasonPassEventTest, APremiumPassThatIsApprovedAfterTheLastRunBringsWhatWasReached) {
    AddChangedCarnival(R"({ "_repeatMonthlyIndefinitely": false })");
    // The approval is put off by 3000000 seconds, a little under 35 days. After the 31 days played
    // here it is still pending, so ClaimAll settles the ended run without the premium track and
    // the icon goes away.
    Play(R"(tap PassStart/Start
menu
carnival 1
menu
settings {"local": {"store": {"outcome": "Defer", "deferredSeconds": 3000000}}}
tap PassIcon
tap PassDialog/Activate
tap PremiumPass/Buy
tap PurchaseSheet/Confirm
tap PurchaseDeferred/OK
menu
carnival 15
menu
pass 31d
menu
tap PassIcon
tap PassDialog/ClaimAll
tap PassRewards/Claim
gone PassIcon)");
    // The ordinary rewards are already in this number. The 5 further days make 36, which is past
    // the approval, so the 1600 are what the purchase brings afterwards.
    const int before = Coins();
    Play("pass 5d\ntap PurchaseComplete/OK\nmenu");
    EXPECT_EQ(Coins() - before, 1600);
}

TEST_F(SeasonPassEventTest, WhoBuysThePassOfAnOperatorsOwnEventHasIt) {
    // Only the event id differs from Carnival, so the purchase must find its pass without relying
    // on that one id.
    AddChangedCarnival(R"({ "_eventID": "Fair" })");
    Play(R"(tap PassStart/Start
menu
tap PassIcon
tap PassDialog/Activate
tap PremiumPass/Buy
tap PurchaseSheet/Confirm
tap PurchaseComplete/OK
tap PremiumPass/Continue
wait PassDialog/Active)");
}

TEST_F(SeasonPassEventTest, ClosingTheEndingDialogLetsTheNextPassBegin) {
    AddChangedCarnival(R"({ "_seasonCollectionConversionDialogKey": "PassReminder" })");
    Play("tap PassStart/Start\nmenu\npass 31d\nmenu\nmenu");
    // Stops the test here if no pass is running, because the next line follows the pointer.
    ASSERT_NE(SeasonPassEventOrganizer::First(), nullptr);
    EXPECT_EQ(SeasonPassEventOrganizer::First()->StartTime(), DateTime(2026, 2, 1));
}

TEST_F(SeasonPassEventTest, WhatAnEndingDialogConvertsIsShownAsCash) {
    BeginCarnival(0);
    SeasonPassEventOrganizer::First()->ShowSeasonCollectionConversionRewardDialog(70);
    // The dialog is queued rather than opened by the call, so it must not exist until the script
    // lets the menu go on.
    EXPECT_EQ(World::FindObject("RewardDialog"), nullptr) << "it waits for its turn among the popups";
    Play("expect RewardDialog/Rows *70\ntap RewardDialog/Claim\ngone RewardDialog\nmenu");
}

TEST_F(SeasonPassEventTest, SkinsLookAtEachOther) {
    // The fetcher is put into the scene before the event is added, so it is there when the start
    // dialog asks for pictures.
    SceneObject::Create("Skins")->AddComponent<TestSkins>();
    AddChangedCarnival(R"({ "_idleSkins": [{ "FullIconDirection": "RIGHT",
        "SkinLocations": ["STARTING_DIALOG_LEFT", "STARTING_DIALOG_RIGHT", "STARTING_DIALOG_CENTER"] }] })");
    Play("wait PassStart/Three/Middle/Picture\ngone PassStart/Two");
    // The picture is drawn facing right. On the left and in the middle it keeps a scale of 1,
    // while on the right it is mirrored with -1 so that it looks inward.
    for (const auto& [place, facing] : {std::pair("Left", 1.f), {"Middle", 1.f}, {"Right", -1.f}}) {
        const SceneObject& picture = *World::FindObject(Format("Three/{0}/Picture", place));
        EXPECT_EQ(picture.LocalScale().x, facing) << place;
        EXPECT_EQ(picture.GetComponent<Image>()->GetSprite(), Assets::Load<Sprite>("UI/Star"));
    }
}

TEST_F(SeasonPassEventTest, TheTileShowsAPremiumSkin) {
    // The skin is offered on the premium track only, so a tile that looked at the free rewards
    // alone would find just coins.
    AddChangedCarnival(
        R"({ "_idleSkinTiles": [{ "TileLocation": "SHOP_RIGHT" }], "_eventSteps": [{ "_stepGoal": 1,
        "_stepRewards": [{ "EventReward": "Coins" }], "_vipStepRewards": [{ "EventReward": "IdleSkin" }] }] })");
    Play("tap PassStart/Start\nmenu");
    const SceneObject& item = *Instantiate(*Assets::Template("Events/SeasonPass/ShopItem"),
                                           {.parent = World::FindObject("TopBar")});
    EXPECT_NE(item.GetComponentInChildren<BaseEventRewardIcon>(), nullptr);
}

TEST_F(SeasonPassEventTest, TheReminderComesOnceAndLeadsToTheOffer) {
    BeginCarnival(35);
    // The first tap on the icon brings the reminder, whose second Continue opens the premium
    // offer. After closing everything, the same tap is given 60 steps in which the reminder must
    // stay away.
    Play("tap PassIcon\nexpect PassReminder/First What a climb*\ntap PassReminder/Continue\n"
         "tap PassReminder/Continue\ntap PremiumPass/Close\ntap PassDialog/Close\nmenu\ntap PassIcon\nsteps "
         "60");
    EXPECT_FALSE(game.Sees("PassReminder"));
}

TEST_F(SeasonPassEventTest, TheShopItemSellsWhileThereIsSomethingToSell) {
    auto& item =
        *Instantiate(*Assets::Template("Events/SeasonPass/ShopItem"), {.parent = World::FindObject("TopBar")})
             ->GetComponent<PremiumPassIAPShopItem>();
    // The item sells only between the start of a run and the purchase: it is inactive before a
    // pass is running, active once one is, and inactive again when the pass has been bought.
    EXPECT_FALSE(item.IsProductActive());
    BeginCarnival(0);
    EXPECT_TRUE(item.IsProductActive());
    // The item is switched on by hand so that the script can tap its Buy button.
    item.Owner().SetActive(true);
    Play("tap PremiumPassItem/Buy\ntap PremiumPass/Buy\ntap PurchaseSheet/Confirm\ntap "
         "PurchaseComplete/OK\ntap PremiumPass/Continue");
    EXPECT_FALSE(item.IsProductActive());
}

}
