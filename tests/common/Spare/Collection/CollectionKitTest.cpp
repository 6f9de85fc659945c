/*
 * Drives the collection, gacha and chest screens inside a running game and checks coins, ownership
 * and purchase counts afterwards. A test gets going either through Enter, which brings up the menu
 * and installs the keepsakes, or by opening a showcase by name. Play then runs a script of
 * newline-separated taps, waits and expectations. The results are read from shared singletons such
 * as AllCollectionsManager and ProgressionHandler, so each expected number depends on the steps
 * taken before it in the same test.
 */
#include "app/Debug/KitExample/Keepsakes.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Spare/ChestDialog/RewardListDialog.h"
#include "common/Spare/Collection/AllCollectionsManager.h"
#include "common/Spare/Collection/CollectionCards.h"
#include "common/Spare/Collection/KitProbes.h"
#include "common/Spare/Gacha/GachaManager.h"
#include "common/Spare/Gacha/GachaReward.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Describe.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Screen.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class CollectionKit : public GameFixture {
protected:
    // The menu comes up before the keepsakes are installed, the same order that the restart in the
    // first test repeats.
    void Enter() {
        EnterMenu(game);
        KeepsakeManager::Install();
    }
    // The id must name a child of "keepsakes". GetCollection returns null for a path that leads
    // nowhere, and the result is dereferenced here unchecked.
    static Collection& Find(const char* id) {
        return *AllCollectionsManager::Instance()->GetCollection({{"keepsakes", id}});
    }
    static int Coins() { return ProgressionHandler::Instance()->GetNumCoins(); }
    // The reward carries nothing but its name. Owned() on a fresh one still reports earlier
    // purchases, so ownership is not kept in the object.
    static std::shared_ptr<KeepsakeReward> Keepsake(const char* name) {
        const auto keepsake = std::make_shared<KeepsakeReward>();
        keepsake->Name = name;
        return keepsake;
    }
};

TEST_F(CollectionKit, BuildsItsTreeAndCoversEachItemWithSources) {
    Enter();
    AllCollectionsManager& all = *AllCollectionsManager::Instance();
    EXPECT_EQ(all.GetAllItems().size(), 9u);
    // An empty path, a path that starts at a child instead of its parent, and a path that goes one
    // step beyond "meadow" all end in null.
    for (const CollectionDescription& nowhere :
         {CollectionDescription{}, {{"meadow"}}, {{"keepsakes", "meadow", "x"}}})
        EXPECT_EQ(all.GetCollection(nowhere), nullptr);

    const CollectionItem item = *all.GetCollectionItem(*Keepsake("Bumbold"));
    std::string sources;
    for (const RewardSourcePtr& source : item.GetRewardSources())
        sources += Format("{0} {1}; ", source->CountAvailable, source->GetName());
    EXPECT_EQ(sources, "1 Picnic basket; 2 Collections; ");
    // The collection source offers two of the three copies, so the third purchase through it is
    // refused and the count stays at 2.
    for (int i = 0; i < 3; i++) item.Purchase("", "", CollectionRewardSource::SOURCE);
    EXPECT_EQ(Keepsake("Bumbold")->Owned(), 2) << "the third is the basket's";

    // The purchase limit must still count as reached after the restart, so the counts have to
    // outlive the running game. The keepsakes are installed anew before they are looked up.
    game.Restart();
    WaitForMenu(game);
    KeepsakeManager::Install();
    EXPECT_TRUE(Find("meadow").GetItems()[1].WasPurchasedMaxTimes(CollectionRewardSource::SOURCE));

    // The message is announced before Initialize meets a configured key that has no collection.
    // That key is left out and the list ends up empty.
    game.Allow("Can't load collection: gone");
    RemoteConfiguration::Apply(Json::Parse(R"({ "AllCollectionKeys": { "CollectionKeys": ["gone"] } })"));
    AllCollectionsManager::Instance()->Initialize();
    EXPECT_TRUE(AllCollectionsManager::Instance()->GetCollections().empty());
    RemoteConfiguration::Apply(Json::Parse("{}"));
    AllCollectionsManager::Instance()->Initialize();
    EXPECT_TRUE(AllGachaBoxes::Instance()->GetGachaBox("Picnic")->RollRewards().empty())
        << "its pools count as empty";
}

TEST_F(CollectionKit, ItemsAreBoughtAndTheCompletionIsPaidOnce) {
    Showcase::Find("KitCollection")->Open(game);
    // Brings the balance to exactly 210 from any start: with 1000 coins, for example, it adds
    // -790. The two purchases then cost 200 together and leave 10.
    ProgressionHandler::Instance()->AddCoins("test", 10 - Coins() + 200, "test");
    Play("expect KitCollection/Completion 3 / 5\ntap KitCollection/Buy\ntap KitCollection/Buy");
    EXPECT_EQ(Coins(), 10);
    // The reference is taken before the tap so that the button can be clicked once more directly.
    // The balance goes from 10 to 510 a single time, so the second click pays nothing.
    SceneObject& claim = game.Wait("KitCollection/Claim");
    game.Tap("KitCollection/Claim");
    claim.GetComponent<Button>()->Click();
    EXPECT_EQ(Coins(), 510);
    game.Gone("KitCollection/Claim");
}

TEST_F(CollectionKit, MilestonesAreClaimedInOrderOnACardThatGrows) {
    Showcase::Find("KitNestedCollection")->Open(game);
    EXPECT_EQ(ExpandableCollectionCardDisplay::CurrentlyExpanded()->Owner().GetRect()->Size().y, 220 + 552);
    game.Expect("Goal", "UNLOCK 2 ITEMS");
    EXPECT_FALSE(game.Sees("Goal/Claim"));
    const int before = Coins();
    // Two items meet the goal. From 1000 coins, buying them leaves 800 and claiming the goal makes
    // it 950. The coins are already counted while KitRewards still waits for its own claim.
    Play("tap Buy\ntap Buy\ntap Goal/Claim\nwait KitRewards");
    EXPECT_EQ(Coins(), before - 200 + 150);
    // The claim moves the collection on to its next milestone, which cannot be claimed yet.
    EXPECT_EQ(Find("tea").GetConfig()->GetCurrentMilestone()->UnlockType, UnlockType::MAX_OUT);
    EXPECT_FALSE(Find("tea").CanClaimRewards());
    Play("tap KitRewards/Claim\ngone KitRewards");
}

TEST_F(CollectionKit, AnUpgradeIsBoughtThroughItsDialogs) {
    Showcase::Find("KitItemInfo")->Open(game);
    Play("expect WhereToFind 2 / 3 from Collections\ntap KeepsakeInfo/Buy\ntap KitWhereToGet/Buy\ngone "
         "KitWhereToGet");
    EXPECT_EQ(Keepsake("Bumbold")->Owned(), 2);

    // The tooltip hides without being tapped, somewhere between 110 and 130 steps after it was
    // shown.
    CollectionItemTooltip::Instance()->Show(*World::Find<CollectionItemIcon>());
    game.Steps(110);
    EXPECT_TRUE(CollectionItemTooltip::Instance()->IsShowing());
    game.Steps(20);
    EXPECT_FALSE(CollectionItemTooltip::Instance()->IsShowing());
}

TEST_F(CollectionKit, ThePageSwitchesItsPartsAndACollectionMayBringItsOwnDialog) {
    Showcase::Find("KitPage")->Open(game);
    // Cards and help replace each other, hence the waits for one part to be gone. "Top shelf"
    // opens KeepsakeShelf in place of the usual KitNested.
    Play("tap ShowHelp\nwait ShowHelp/On\nwait Help/About\ngone KitPage/Cards\ntap ShowCards\ngone "
         "Help/About\n"
         "tap \"Cards/=Top shelf\"\nwait KeepsakeShelf/Locked#2\ngone KeepsakeShelf/Buy#2\ngone KitNested");
    const Collection& shelf = *AllCollectionsManager::Instance()->GetCollection("shelf");
    EXPECT_EQ(shelf.GetItems()[0].GetRewardSources()[0]->GetTooltip(), "Unlock in level 90");
    // A reward that no collection holds gives an empty result, so callers must test it before
    // dereferencing.
    EXPECT_FALSE(AllCollectionsManager::Instance()->GetCollectionItem(*Keepsake("Zeppel")));

    // The safe area is set before KitNested opens, so the dialog is laid out with it.
    Screen::SetSafeArea({0, 0, 1, 0.9f});
    Play("tap KeepsakeShelf/Close\ntap Cards/=Keepsakes");
    EXPECT_NEAR(game.Wait("KitNested/TopBand").GetRect()->Size().y, 192, 1);
    Play("tap Cards/=Meadow");
    // The section marks the collection as seen, but the mark is read back from CollectionManager,
    // not from the dialog.
    World::Find<CollectionDialog>()->GetComponentInChildren<CollectionSection>()->SetCollectionSeen();
    EXPECT_TRUE(CollectionManager::Instance()->WasSeen(Find("meadow")));
}

TEST_F(CollectionKit, AClaimedRewardFliesToItsPlaceAndLeavesNothingBehind) {
    Enter();
    CollectionManager::Instance()->ShowRewardDialog(Keepsake("Pim"));
    // The last wait covers the flying icon too: it has to vanish on arrival, while one
    // FlyToDestRewardAnimation stays in the world.
    Play("tap KitRewards/Claim\nwait Flying/KeepsakeRewardIcon\ngone KitRewards\ngone KeepsakeRewardIcon");
    EXPECT_EQ(World::FindAll<FlyToDestRewardAnimation>().size(), 1u);
}

TEST_F(CollectionKit, ClaimedCoinsAndFreeLivesFlyToTheirCounters) {
    Enter();
    const auto coins = std::make_shared<CoinsReward>();
    coins->Quantity = 250;
    const auto lives = std::make_shared<InfiniteLivesReward>();
    lives->TimeSpan.Minute = 30;
    // Both rewards are granted before the dialog is shown, so claiming there only starts the
    // flights. The counter is read after 60 further steps, when the coins have been added to its
    // display.
    coins->Purchase("", "", "", 0, "", "");
    lives->Purchase("", "", "", 0, "", "");
    CollectionManager::Instance()->ShowRewardDialog({coins, lives});
    Play("tap KitRewards/Claim\nwait ItemsStart/InfiniteLives\nwait FlyingCoin1\ngone KitRewards\n"
         "gone ItemsStart/InfiniteLives\ngone CoinBurst\nsteps 60\nexpect Bar/Coins 1,250");
    EXPECT_EQ(ProgressionHandler::Instance()->GetCoinsCacheValue(), 0);
    EXPECT_EQ(World::FindAll<InfiniteLivesRewardAnimation>().size(), 1u);
}

TEST_F(CollectionKit, ABoxDrawsByWeightAndIgnoresTheLimits) {
    Enter();
    const GachaBox box = *AllGachaBoxes::Instance()->GetGachaBox("Picnic");
    int fromTea = 0;
    // HasItem adds 1 for each prize from "tea". Three draws in four should come from there, so 300
    // of 400. The standard deviation is about 8.7, which makes the margin of 35 roughly four of
    // them.
    for (int i = 0; i < 400; i++) fromTea += Find("tea").HasItem(*box.Config.Slots[0].RollReward(box, false));
    EXPECT_NEAR(fromTea, 300, 35);
    const CollectionItem limited = Find("meadow").GetItems()[1];
    // Rolling records the purchase by itself. The limited item was drawn more than once even
    // though HasRewardLeft now says that none is left.
    EXPECT_GT(limited.GetPurchaseCount(GachaRewardSource::SOURCE), 1);
    EXPECT_FALSE(box.HasRewardLeft(limited));

    // These slots are built with an end-of-content behaviour alone, so the roll returns what that
    // behaviour gives: its single reward, or null.
    const auto consolation = std::make_shared<SingleRewardGachaEndOfContent>();
    consolation->Reward = Keepsake("Pim");
    EXPECT_EQ(GachaSlot{consolation}.RollReward(box, true), consolation->Reward);
    EXPECT_EQ(GachaSlot{std::make_shared<NoRewardEndOfContentBehavior>()}.RollReward(box, true), nullptr);

    GachaManager::Instance()->IncrementRewardCount(Keepsake("Pim"), "Picnic");
    // Loading again must give back the 1 just counted, so the increment has to be stored at once,
    // and loading must not add to what is in memory.
    GachaManager::Instance()->Load();
    EXPECT_EQ(GachaManager::Instance()->GetRewardCount(Keepsake("Pim"), "Picnic"), 1);
    EXPECT_EQ(AllChests::Instance()->GetChestConfig("Pocket")->Rewards.size(), 1u);
}

TEST_F(CollectionKit, ABoxRevealsItsPrizesOneByOneAndSumsThemUp) {
    Showcase::Find("KitGachaBox")->Open(game);
    Play("expect Count 2\ntap Open\ntap Reveal\ntap Reveal\nwait Summary\nwait KeepsakeRewardIcon#2\ntap "
         "Done\ngone KitGachaBox");
}

TEST_F(CollectionKit, AChestShowsItsRewardsTogether) {
    Showcase::Find("KitChest")->Open(game);
    Play("expect KitChest 250\ntap Done\ngone KitChest");
}

TEST_F(CollectionKit, ItsProbesRun) {
    Enter();
    Instantiate(Assets::RequireTemplate("Examples/KitProbes"));
    const int before = Coins();
    // RequestRun only asks for a run, so the effects are checked after two steps.
    for (DebugRunnable* probe : World::FindAll<DebugRunnable>()) probe->RequestRun();
    game.Steps(2);
    EXPECT_EQ(Coins(), before + 5);
    EXPECT_EQ(World::Find<DebugTestGacha>()->Rewards().size(), 2u);
    EXPECT_TRUE(game.Sees("Bubble/Plus") && game.Sees("KitGachaBox") && game.Sees("KitChest"));
    game.Gone("Bubble/Plus");
}

TEST(CollectionDefinition, ItsConfigurationSurvivesBeingWrittenAndRead) {
    // ReadTemplate hands over an object that the caller must delete, hence the unique_ptr.
    const std::unique_ptr<SceneObject> object(ObjectLoader::ReadTemplate(
        R"({ "name": "Shelf", "components": { "CollectionDefinition": { "_key": "shelf", "_config": {
            "Items": [{ "Reward": { "Type": "KeepsakeReward", "Object": { "Name": "Pim" } } }] } } } })",
        "test"));
    const CollectionDefinition& definition = *object->GetComponent<CollectionDefinition>();
    EXPECT_TRUE(definition.IsForCollection("shelf"));
    EXPECT_FALSE(definition.IsForCollection("Shelf"));

    const std::string text = SerializeCollectionJson::ToJson(definition.Config());
    const auto read = SerializeCollectionJson::FromJson<std::shared_ptr<SingleCollectionConfig>>(text);
    // These two stop the test on failure, because the last check dereferences the result and its
    // first item.
    ASSERT_NE(read, nullptr);
    ASSERT_EQ(read->GetTotalCount(), 1);
    EXPECT_EQ(As<KeepsakeReward>(read->Items[0].Reward.get())->Name, "Pim");
}
