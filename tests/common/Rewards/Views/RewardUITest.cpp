/*
 * Runs the flights of coins, stars and boosts to a counter, the animations that collect rewards,
 * and the icons that show them. The fixture builds a screen whose RewardUIManager turns a key and
 * a reward type into a template, and puts what flies under "Flights", where the tests count it.
 * Time passes only through World::Steps, so the expectations between two calls describe one moment
 * of a flight. Callbacks, counters and the store's coin cache must agree at the end, also when the
 * flying objects or their screen are destroyed early.
 */
#include "common/Flights/FlyToTargetUI.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Rewards/RewardsManager.h"
#include "common/Rewards/Views/CoinRewardUIManager.h"
#include "common/Rewards/Views/RewardItemUI.h"
#include "common/Rewards/Views/RewardUIEarnedText.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/Spare/ChestDialog/PageRewardAnimation.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Log.h"
#include "engine/Effects/Effect.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "tests/common/Progression/ProgressionFixture.h"

namespace {

using RewardType = RewardUIManager::RewardType;

// The text is first read into a source object that this function owns, and the caller gets a live
// copy of it. The source is deleted here because nothing else would do so.
SceneObject* Make(const std::string& text) {
    SceneObject* source = ObjectLoader::ReadTemplate(text, "test");
    SceneObject* copy = Instantiate(*source);
    delete source;
    return copy;
}

// The game's own coins, stars and boosts, on a screen with a counter.
class RewardUITest : public ProgressionFixture {
protected:
    RewardUITest() {
        // "empty" has a key but no template, for the case where a manager entry is found and still
        // nothing can fly. POWERUP is left out of the reward types on purpose of the same kind: it
        // has no info to be found.
        screen = Make(R"({ "name": "Screen", "components": { "Canvas": {}, "RewardUIManager": {
            "_keyedCoinManagers": [
                { "Key": "Coins", "ManagerTemplate": "template:Rewards/CoinBurst", "CoinRewardUIInfo": { "Template": "template:Rewards/FlyingCoin", "Destination": "Counter" } },
                { "Key": "", "ManagerTemplate": "template:Rewards/CoinBurst", "CoinRewardUIInfo": { "Template": "template:Rewards/FlyingCoin", "Destination": "Counter" } },
                { "Key": "empty" }],
            "_keyedRewardInfos": [{ "Key": "default", "RewardTypeInfos": [
                { "RewardType": "STAR", "Template": "template:Rewards/FlyingStar", "Destination": "Counter" },
                { "RewardType": "CURRENCY_2", "Template": "template:Rewards/FlyingCash", "Destination": "Counter" },
                { "RewardType": "BOOST", "Template": "template:Rewards/FlyingBoost", "Destination": "Counter" } ] }],
            "_earnedTextTemplate": "template:Rewards/EarnedText", "_defaultCoinParent": "Flights", "_activeFlyingRewardsParent": "Flights" } },
            "children": [{ "name": "Counter", "rect": { "position": [0, 700] } }, { "name": "Flights", "rect": {} }] })");
        flights = screen->GetComponent<RewardUIManager>();
    }
    // Both parents in the manager's setup name "Flights", so its children are the coins and the
    // other rewards alike.
    int InTheAir() const { return screen->FindChild("Flights")->ChildCount(); }

    // Captures from the fixture's construction on, so the log.Has checks search everything logged
    // during the test.
    LogCapture log;
    Ref<SceneObject> screen;
    Ref<RewardUIManager> flights;
};

// A menu that has only counters, which start at 0, and no steps to run.
struct Counters {
    int Coins() const { return menu->GetComponent<CoinsHUDView>()->GetNumCoinsShown(); }
    int Stars() const { return menu->GetComponent<StarsHUDView>()->GetNumStarsShown(); }
    SceneObject* menu = Make(R"({ "name": "Menu", "components": { "CoinsHUDView": {}, "StarsHUDView": {},
        "MainMenuMetaController": { "enabled": false, "_coinsHUDView": ".", "_starsHUDView": "." } } })");
};

std::shared_ptr<CoinsReward> Coins(int quantity) {
    auto reward = std::make_shared<CoinsReward>();
    reward->Quantity = quantity;
    return reward;
}

}

TEST_F(RewardUITest, CoinsBringTheirShares) {
    struct {
        int amount;
        // Each digit is the share of one of ten coins. 47 / 10 is 4 with 7 left over, so seven
        // coins bring 5 and three bring 4: 35 + 12 = 47. With 3, seven coins bring nothing, and
        // with 0 all ten still fly and the burst still completes.
        const char* shares;
    } cases[] = {{47, "5555555444"}, {3, "1110000000"}, {0, "0000000000"}};
    for (const auto& test : cases) {
        std::string shares;
        int completed = 0;
        // The manager's key is "Coins", so keys are found without regard to case.
        flights->SpawnCoinReward("COINS", test.amount,
                                 {.onCoinCollect = [&](int share) { shares += std::to_string(share); },
                                  .onComplete = [&] { completed++; },
                                  .showText = true});
        World::Steps(60);
        // onComplete waits for the whole burst and must come once, not once for each coin.
        EXPECT_EQ(completed, 0);
        World::Steps(120); // also without a main menu
        EXPECT_EQ(shares, test.shares);
        EXPECT_EQ(completed, 1);
        EXPECT_EQ(InTheAir(), 0);
    }
}

TEST_F(RewardUITest, ABurstEndsWhateverBecomesOfItsCoins) {
    int paid = 0, completed = 0;
    flights->SpawnCoinReward(
        "coins", 50,
        {.onCoinCollect = [&](int share) { paid += share; }, .onComplete = [&] { completed++; }});
    World::Steps(70);
    // The coins vanish in mid-air, but their shares are still paid: the player must not lose money
    // because an object was destroyed.
    for (const FlyToTargetUI* coin : World::FindAll<FlyToTargetUI>()) coin->Owner().Destroy();
    World::Steps(2);
    EXPECT_EQ(paid, 50);
    EXPECT_EQ(completed, 1);

    flights->SpawnCoinReward(
        "coins", 47,
        {.onCoinCollect = [&](int share) { paid += share; }, .onComplete = [&] { completed++; }});
    World::Steps(70);
    // This takes away the parent with everything below it. The second burst still pays its 47, so
    // the total is 50 + 47 = 97.
    screen->FindChild("Flights")->Destroy();
    World::Steps(2);
    EXPECT_EQ(paid, 97);
    EXPECT_EQ(completed, 2);
}

TEST_F(RewardUITest, KeysDecideWhatFlies) {
    // Each refusal returns null and leaves "Flights" empty. Callers therefore have to check the
    // result before they use it.
    EXPECT_EQ(flights->SpawnCoinReward("unknown", 5, {}), nullptr);
    EXPECT_TRUE(log.Has("No coin manager found for key unknown"));
    EXPECT_TRUE(log.Has("No info for reward of coin with key unknown found"));
    EXPECT_EQ(flights->SpawnCoinReward("empty", 5, {}), nullptr);
    // Coins are split into shares and have a manager of their own, so SpawnReward turns them down
    // even under a known key.
    EXPECT_EQ(flights->SpawnReward("default", RewardType::COIN, 5, {}), nullptr);
    EXPECT_TRUE(log.Has("Called SpawnReward for rewardType Coin. Please call SpawnCoinReward instead"));
    EXPECT_EQ(flights->SpawnReward("default", RewardType::POWERUP, 5, {}), nullptr);
    EXPECT_TRUE(log.Has("No info for reward of POWERUP found"));
    EXPECT_EQ(InTheAir(), 0);

    Counters counters;
    int arrived = 0;
    EXPECT_NE(flights->SpawnReward("Default", RewardType::STAR, 3, {.onComplete = [&] { arrived++; }}),
              nullptr);
    // Null is no failure here: this reward shows its amount as an earned text, and its onComplete
    // still counts among the three arrivals below.
    EXPECT_EQ(flights->SpawnReward("default", RewardType::CURRENCY_2, 40, {.onComplete = [&] { arrived++; }}),
              nullptr);
    EXPECT_EQ(World::Find<RewardUIEarnedText>()->GetComponentInChildren<Text>()->GetText(), "+40");
    // numKey picks the picture of the boost; 2 gives the bomb.
    const RewardItemUI* boost = flights->SpawnReward("default", RewardType::BOOST, 1,
                                                     {.numKey = 2, .onComplete = [&] { arrived++; }});
    EXPECT_EQ(boost->GetComponentInChildren<Image>()->GetSprite()->name, "Pieces/Bomb");
    // The star and the boost are on their way, yet the answer is false until the coin burst below
    // joins them.
    EXPECT_FALSE(flights->HasActiveRewards()); // that asks for coins, too
    flights->SpawnCoinReward("coins", 5, {});
    EXPECT_TRUE(flights->HasActiveRewards());
    World::Steps(200);
    EXPECT_EQ(arrived, 3);
    // The star reward had an amount of 3, and the counter rises by that amount, not by one for the
    // single star that flew.
    EXPECT_EQ(counters.Stars(), 3);
    EXPECT_FALSE(flights->HasActiveRewards());
    EXPECT_EQ(InTheAir(), 0);
}

TEST_F(RewardUITest, CollectedCoinsCountAsUnderWayUntilTheyArrive) {
    // The manager's default set lists the "Coins" object, whose animation takes CoinsReward only.
    // A LivesReward therefore has no animation, and running its icon only logs an error.
    SceneObject* manager = Make(
        R"({ "name": "Animations", "components": { "PageRewardAnimationsManager": { "_defaultAnimations": "Set" } }, "children": [
        { "name": "Set", "components": { "PageRewardAnimations": { "_animations": ["Coins"] } } },
        { "name": "Coins", "components": { "CoinRewardAnimation": { "_rewardTypes": ["CoinsReward"] } } }] })");
    const PageRewardAnimationsManager& animations = *manager->GetComponent<PageRewardAnimationsManager>();
    RewardIcon* coins = Instantiate(*Assets::Template<RewardIcon>("Rewards/CoinsRewardIcon"));
    RewardIcon* lives = Instantiate(*Assets::Template<RewardIcon>("Rewards/LivesRewardIcon"));
    coins->Init(Coins(100));
    lives->Init(std::make_shared<LivesReward>());
    EXPECT_FALSE(animations.HasRewardAnimation(*lives));
    animations.Run(*lives);
    // Either way of writing the qualified class name will do.
    EXPECT_TRUE(log.Has("Can't find reward animation for: Common::LivesReward") ||
                log.Has("Can't find reward animation for: Common.LivesReward"));

    Counters counters;
    // The store gets its 100 coins at once, from 1000 to 1100. The animation then only brings the
    // counter up to date and pays nothing itself.
    store->AddCoins("", 100, "");
    animations.Run(*coins);
    // The cache holds the coins that the store already has but the counter doesn't show yet.
    EXPECT_EQ(store->GetCoinsCacheValue(), 100);
    World::Steps(80);
    EXPECT_GT(counters.Coins(), 1000);
    // Each arrival moves its share from the cache to the counter, so the two always add up to 1100
    // in this flight: with 1040 shown, 60 would be left.
    EXPECT_EQ(store->GetCoinsCacheValue(), 1100 - counters.Coins());
    World::Steps(120);
    EXPECT_EQ(counters.Coins(), 1100);
    EXPECT_EQ(store->GetCoinsCacheValue(), 0);
    // Each run works on a copy of the template and has to remove that copy when it is done.
    EXPECT_EQ(World::FindAll<CoinRewardAnimation>().size(), 1u); // the template in the scene

    animations.Run(*coins);
    World::Steps(5);
    screen->Destroy(); // the player leaves
    // No step follows, so the cache must be cleared during the destruction itself. Otherwise the
    // abandoned 100 coins would count as under way for good.
    for (const CoinRewardAnimation* run : World::FindAll<CoinRewardAnimation>()) run->Owner().Destroy();
    EXPECT_EQ(store->GetCoinsCacheValue(), 0);
}

TEST_F(RewardUITest, LivesThatHaveNoFlightAreCollectedAtOnce) {
    // The first part of each pair names both the icon's template and the animation's component:
    // "Lives" gives LivesRewardIcon and LivesRewardAnimation.
    const std::pair<std::string, std::shared_ptr<Reward>> cases[] = {
        {"Lives", std::make_shared<LivesReward>()},
        {"InfiniteLives", std::make_shared<InfiniteLivesReward>()}};
    for (const auto& [kind, reward] : cases) {
        RewardIcon* icon = Instantiate(*Assets::Template<RewardIcon>("Rewards/" + kind + "RewardIcon"));
        icon->Init(reward);
        // The run destroys its own object when it completes, so it is held by a Ref, which then
        // compares equal to null. A plain pointer would dangle.
        const Ref<PageRewardAnimation> run =
            Make(R"({ "name": "Run", "components": { ")" + kind + R"(RewardAnimation": {} } })")
                ->GetComponent<PageRewardAnimation>();
        std::vector<const Reward*> collected;
        run->completed.Add([&collected](const Reward* given) { collected.push_back(given); });
        run->Run(*icon);
        // No step was taken since Run, so completed was raised inside the call, once, and with the
        // very reward that the icon was given.
        EXPECT_EQ(collected, std::vector<const Reward*>{reward.get()}) << kind;
        EXPECT_TRUE(run == nullptr) << kind;
    }
}

TEST_F(RewardUITest, IconsAreMadeForExactlyTheirClass) {
    SceneObject* object = Make(
        R"({ "name": "Rewards", "components": { "RewardsManager": { "_rewardIcons": "RewardIcons", "_chestIcons": "ChestIcons" } } })");
    const RewardsManager& rewards = *object->GetComponent<RewardsManager>();
    RewardIcon* icon = rewards.CreateRewardIcon(Coins(25));
    ASSERT_NE(icon, nullptr);
    EXPECT_EQ(icon->Owner().FindChild("Face/Amount")->GetComponent<Text>()->GetText(), "25");
    struct RareCoins : CoinsReward {
        // RareCoins is a CoinsReward to C++ but reports another type. It gets no icon, so the
        // lookup goes by GetType and doesn't fall back to a base class.
        const Type& GetType() const override { return QuantityReward::StaticType; }
    };
    EXPECT_EQ(rewards.CreateRewardIcon(std::make_shared<RareCoins>()), nullptr);
    EXPECT_TRUE(log.Has("Cannot find reward icon for: Unknown"));
    // A missing reward is logged and answered with null, like an unknown one.
    EXPECT_EQ(rewards.CreateRewardIcon(nullptr), nullptr);
    EXPECT_TRUE(log.Has("No reward in reward group"));
    EXPECT_NE(rewards.CreateChestIcon(ChestType::TIER_2), nullptr);
    EXPECT_EQ(rewards.CreateChestIcon(ChestType::NONE), nullptr);
    EXPECT_TRUE(log.Has("Cannot find chest icon for: NONE"));

    icon->SetSize({50, 50});
    icon->SetParent(*screen->FindChild("Counter"));
    // SetParent fits the icon to its new parent, so a size set before it, here 50 by 50, is lost.
    EXPECT_EQ(icon->Owner().GetRect()->Size(), screen->FindChild("Counter")->GetRect()->Size());
    // Both kinds include the sparkles. The second call must reuse or replace those of the first,
    // or they would pile up under "Sparkles".
    icon->ShowIcon(false, RewardIcon::SparkleType::SPARKLE);
    icon->ShowIcon(false, RewardIcon::SparkleType::GLOW_AND_SPARKLE);
    EXPECT_EQ(icon->Owner().FindChild("Sparkles")->ChildCount(), 1);
    World::Steps(40);
    EXPECT_TRUE(icon->Owner().FindChild("Glow")->ActiveSelf());
    icon->HideIcon(false);
    // The glow is checked only after steps have passed, both for showing and for hiding.
    World::Steps(2);
    EXPECT_FALSE(icon->Owner().FindChild("Glow")->ActiveSelf());
}
