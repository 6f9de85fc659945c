/*
 * Checks what rewards do when they are granted, compared, stored and read from tables. Make and
 * Infinite build small rewards and Grant purchases them with fixed arguments, so the tests can
 * look at the store's balances and at the last analytics event. The stored form is a class name
 * beside an object of fields, and both the ProgressionHandler round trip and the asset tables
 * depend on that name to make the right subclass again.
 */
#include "common/Json/SubclassConverter.h"
#include "common/Rewards/ChestReward.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "tests/common/Progression/ProgressionFixture.h"

namespace {

template <class T>
std::shared_ptr<T> Make(int quantity) {
    auto reward = std::make_shared<T>();
    reward->Quantity = quantity;
    return reward;
}

std::shared_ptr<InfiniteLivesReward> Infinite(int hour, int minute, int second) {
    auto reward = std::make_shared<InfiniteLivesReward>();
    reward->TimeSpan.Hour = hour;
    reward->TimeSpan.Minute = minute;
    reward->TimeSpan.Second = second;
    return reward;
}

// Coins report these details with "TESTING," in front, while lives report empty details.
bool Grant(const Reward& reward) {
    return reward.Purchase("shop", "pack", "item", 2, "details", "t1");
}

class RewardTable : public DataAsset {
    DESCRIBED(RewardTable, DataAsset)
public:
    std::vector<std::shared_ptr<Reward>> rewards;
};
DESCRIBE(RewardTable) {
    Field<&Self::rewards>();
}

using Rewards = ProgressionFixture;

}

TEST_F(Rewards, GrantThemselves) {
    EXPECT_TRUE(Grant(*Make<CoinsReward>(250)));
    EXPECT_EQ(store->GetNumCoins(), 1250);
    EXPECT_EQ(analytics.last.details, "TESTING,details");
    EXPECT_TRUE(Grant(*Make<LivesReward>(3)));
    // Lives stood at 5 before, just as coins stood at 1000, so each balance shows exactly one
    // grant.
    EXPECT_EQ(store->GetNumLives(), 8);
    EXPECT_EQ(analytics.last.source + "/" + analytics.last.subsource + "/" + analytics.last.details,
              "shop/pack/");
    EXPECT_TRUE(Grant(*Infinite(1, 30, 30)));
    // The amount is in whole minutes: 1 h 30 min 30 s gives 60 + 30 = 90, and the seconds are
    // dropped.
    EXPECT_EQ(analytics.last.amount, 90);
    EXPECT_TRUE(NewLivesTimerManager::Instance()->LivesState().InfiniteLivesRunning);
}

TEST_F(Rewards, AChestIsGrantedWholeOrNotAtAll) {
    EXPECT_TRUE(Grant(ChestReward({Make<CoinsReward>(10), Make<CoinsReward>(20)})));
    EXPECT_EQ(store->GetNumCoins(), 1030);
    LogCapture log;
    // The coins come first in the chest, yet the balance stays at 1030, so a part that can't be
    // granted must be found before the first one is paid out.
    EXPECT_FALSE(Grant(ChestReward({Make<CoinsReward>(10), Make<ExtraMaxLivesReward>(1)})));
    EXPECT_FALSE(Grant(ChestReward()));
    EXPECT_EQ(store->GetNumCoins(), 1030);
    EXPECT_FALSE(Grant(*Make<ExtraMaxLivesReward>(1)));
    EXPECT_TRUE(log.Has("ExtraMaxLivesReward Purchase is not implemented"));
}

TEST(Reward, IsTheSameOnlyInKindAndParts) {
    const auto coins = Make<CoinsReward>(10);
    EXPECT_TRUE(coins->SameAs(*Make<CoinsReward>(10)));
    EXPECT_FALSE(coins->SameAs(*Make<ExtraMaxLivesReward>(10)));
    EXPECT_FALSE(Make<LivesReward>(3)->SameAs(*Make<LivesReward>(4)));
    // The parts are compared field by field, not as a duration: one hour and sixty minutes last
    // equally long but differ.
    EXPECT_FALSE(Infinite(1, 0, 0)->SameAs(*Infinite(0, 60, 0)));
    const ChestReward chest;
    // A chest is not the same even as itself, so SameAs can't be used to find a chest again.
    EXPECT_FALSE(chest.SameAs(chest));
    EXPECT_EQ(Infinite(0, 60, 59)->GetEventRewardParameter()->RewardQuantity, 60);
}

TEST(Reward, IsStoredWithTheNameOfItsClass) {
    ChestReward chest({Make<CoinsReward>(1)});
    chest.ChestType = ChestType::TIER_2;
    EXPECT_EQ(chest.GetDisplayKey(), "chest_tier_2");
    std::vector<std::shared_ptr<Reward>> rewards{Make<CoinsReward>(250), Infinite(1, 2, 3),
                                                 std::make_shared<ChestReward>(chest)};
    const std::string json = ProgressionHandler::ToJson(rewards);
    // The chest's coins are not written, only its type and name. Both sides are parsed first, so
    // the layout of the text doesn't matter.
    EXPECT_EQ(Json::Parse(json), Json::Parse(R"([
        {"Type": "CoinsReward", "Object": {"Quantity": 250}},
        {"Type": "InfiniteLivesReward", "Object": {"TimeSpan": {"Hour": 1, "Minute": 2, "Second": 3}}},
        {"Type": "ChestReward", "Object": {"ChestType": 2, "ChestName": ""}}])"));
    const auto read = ProgressionHandler::FromJson<std::vector<std::shared_ptr<Reward>>>(json);
    ASSERT_EQ(read.size(), 3u);
    EXPECT_TRUE(read[0]->SameAs(*rewards[0]));
    EXPECT_TRUE(read[1]->SameAs(*rewards[1]));
    // The chest comes back without its parts, and an empty chest can't be purchased.
    EXPECT_FALSE(read[2]->CanPurchase());
}

TEST(Reward, StandsInTables) {
    Assets::AddFile("tables/Some.json", R"({"rewards": [{"Type": "LivesReward", "Object": {"Quantity": 2}},
        {"Type": "ChestReward", "Object": {"_rewards": [{"Type": "CoinsReward", "Object": {"Quantity": 5}}]}}]})");
    const RewardTable* table = Assets::Load<RewardTable>("Some");
    ASSERT_NE(table, nullptr);
    EXPECT_TRUE(table->rewards[0]->SameAs(*Make<LivesReward>(2)));
    // The cast is unchecked and relies on "Type" having chosen ChestReward. Unlike the stored form
    // above, a table does give a chest its parts, through "_rewards".
    EXPECT_EQ(static_cast<const ChestReward&>(*table->rewards[1]).GetRewards().size(), 1u);

    LogCapture log;
    // Component is no kind of reward, so the whole table fails to load instead of getting a null
    // entry. The message mentions ChestReward, one of the names that would do.
    Assets::AddFile("tables/Bad.json", R"({"rewards": [{"Type": "Component"}]})");
    EXPECT_EQ(Assets::Load<RewardTable>("Bad"), nullptr);
    EXPECT_NE(log.Lines().at(0).text.find("ChestReward"), std::string::npos);
}
