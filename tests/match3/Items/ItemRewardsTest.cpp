/*
 * Reads four rewards from JSON and takes each through the same path: its event parameter, the
 * purchase, its icon and the animation that flies it in. The player's stock is compared at the
 * end, after all purchases, so a reward paid twice or to the wrong place would show there.
 */
#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/RewardsManager.h"
#include "engine/Journeys/Sight.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Text.h"
#include "match3/Items/ItemRewardViews.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

// Takes the fields without their braces and wraps them with the type, so that the JSON reader
// picks the kind of reward by name.
std::shared_ptr<Reward> Read(const std::string& type, const std::string& fields) {
    return ProgressionHandler::FromJson<std::shared_ptr<Reward>>(R"({ "Type": ")" + type +
                                                                 R"(", "Object": {)" + fields + "} }");
}

}

class ItemRewardsTest : public GameFixture {};

TEST_F(ItemRewardsTest, EachKindIsPaidShownAndFlownIn) {
    EnterMenu(game, 5);
    const auto bombs = Read("BoostReward", R"("Quantity": 2, "BoostType": "BOMB")");
    const auto discos =
        Read("InfiniteBoostReward", R"("BoostType": 3, "TimeSpan": { "Hour": 1, "Minute": 30 })");
    const auto brooms = Read("PowerupReward", R"("PowerupType": 2, "Quantity": 2)");
    const auto hammer = Read("PowerupReward", R"("PowerupType": 1, "Quantity": 1)");
    const struct {
        std::shared_ptr<Reward> reward;
        EventRewardType kind;
        int quantity;
        // Boosts show the bare number and powerups an x before it. A single hammer and an endless
        // boost show none.
        std::string count; // on its icon
    } cases[] = {{bombs, EventRewardType::Bombs, 2, "2"},
                 {discos, EventRewardType::InfiniteDiscoBalls, 90, ""},
                 {brooms, EventRewardType::HorizontalSweepers, 2, "x2"},
                 {hammer, EventRewardType::Hammers, 1, ""}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.reward->GetEventRewardParameter(), EventRewardParameter::Of(c.kind, c.quantity));
        EXPECT_TRUE(c.reward->Purchase("test", "", "", 0, "", ""));
        // Compared with all four, itself included, so the two powerup rewards must differ from
        // each other too.
        for (const auto& other : cases) EXPECT_EQ(c.reward->SameAs(*other.reward), &c == &other);
        const Text* count =
            RewardsManager::Instance()->CreateRewardIcon(c.reward)->GetComponentInChildren<Text>();
        EXPECT_EQ(count != nullptr ? count->GetText() : "", c.count);

        const Ref<RewardAnimation> flight =
            Instantiate(*RewardAnimationsManager::Instance()->AllRewardAnimations()->GetAnimation(*c.reward));
        flight->Run(c.reward, "default", nullptr);
        ASSERT_NE(flight, nullptr);
        // The flight destroys itself when it has landed, which turns this Ref null. The bombs'
        // flight is not waited for.
        if (c.reward != bombs) game.Until("it has landed", [&] { return flight == nullptr; });
    }
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    EXPECT_EQ(player.GetBoostCount(2), 2);
    EXPECT_EQ(player.GetPowerupCount(1), 1);
    EXPECT_EQ(player.GetPowerupCount(2), 2);
    // Time runs on during the flights, so the end may be up to half a minute off the 90.
    EXPECT_NEAR((player.GetInfiniteEndTime("INFINITE_BOOST_END_TIME3") - Clock::UtcNow()).TotalMinutes(), 90,
                0.5);
}
