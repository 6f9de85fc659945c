#include "common/RemoteConfig/AdbreakRemoteConfig.h"
#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"
#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"
#include "common/RemoteConfig/PromoRemoteConfigs.h"
#include "common/RemoteConfig/RemoteConfigData.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "common/Services/IRemoteConfiguration.h"
#include "tests/common/Progression/ProgressionFixture.h"

#include <fstream>
#include <sstream>

namespace {

class Remote : public IRemoteConfiguration {
public:
    Remote() { TakeRole(); }
    std::optional<std::string> AssignmentHash() override { return hash; }
    std::optional<std::string> GetString(std::string_view key) override {
        reads++;
        const auto found = texts.find(key);
        return found != texts.end() ? std::optional(found->second) : std::nullopt;
    }
    void Bring(std::string newHash, std::map<std::string, std::string, std::less<>> newTexts) {
        hash = std::move(newHash);
        texts = std::move(newTexts);
        reads = 0;
        RemoteConfigComponent::MarkAllForRefresh();
        World::Step();
    }
    std::optional<std::string> hash;
    std::map<std::string, std::string, std::less<>> texts;
    int reads = 0;
};

template <class T>
T* Make() {
    return SceneObject::Create("remote")->AddComponent<T>();
}

}

TEST(RemoteConfig, SomeRecordsAreReadOnceForEachConfiguration) {
    Remote remote;
    AnalyticsNotes analytics;
    Make<AdbreakRemoteConfig>();
    Make<ContinuePromoCarouselRemoteConfig>();
    World::Step();
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config(), nullptr);

    const std::string test = R"({"test_name": "T", "lives_threshold": 3, "win_count_cutoff": 9})";
    remote.Bring("1", {{"AdbreakRemoteConfig", test}, {"ContinuePromoCarouselConfig", test}});
    EXPECT_EQ(remote.reads, 2);
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config()->win_count_cutoff, 9);
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config()->lose_count_cutoff, 5);
    EXPECT_EQ(ContinuePromoCarouselRemoteConfig::Instance()->Config()->lives_threshold, 3);
    EXPECT_EQ(analytics.Take(), "test T A;test T A;");
    ContinuePromoCarouselRemoteConfig::Instance()->SendPromoShown();
    EXPECT_EQ(analytics.Take(), "shown T A;");

    remote.Bring("1", {});
    EXPECT_EQ(remote.reads, 1);
    EXPECT_EQ(ContinuePromoCarouselRemoteConfig::Instance()->Config(), nullptr);
    remote.Bring("2", {});
    EXPECT_EQ(remote.reads, 2);
    EXPECT_NE(AdbreakRemoteConfig::Instance()->Config(), nullptr);
    LogCapture log;
    remote.Bring("3", {{"AdbreakRemoteConfig", "damaged"}});
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config(), nullptr);
}

TEST(RemoteConfig, TheOrderOfPopupsIsTakenOnce) {
    Remote remote;
    PopupOrderingDataRemoteConfig* order = Make<PopupOrderingDataRemoteConfig>();
    remote.Bring("1", {{"POPUP_ORDERING_DATA", R"({"PopupKeysInOrder": ["a", "b"]})"}});
    EXPECT_TRUE(order->HasUpdateFromRemote());
    EXPECT_EQ(order->GetConfig()->PopupKeysInOrder.size(), 2u);
    LogCapture log;
    remote.Bring("2", {{"POPUP_ORDERING_DATA", "damaged"}});
    EXPECT_FALSE(order->HasUpdateFromRemote());
    EXPECT_NE(order->GetConfig(), nullptr);
}

TEST(RemoteConfig, OffersBringRewards) {
    Remote remote;
    Make<ContinueOffersRemoteConfig>();
    remote.Bring("1", {{"ContinueOffersConfig",
                        R"({"BottomTrack_Spender": [[{"PurchaseType": "ADS", "AdditionalRewards":
        [{"Type": "CoinsReward", "Object": {"Quantity": 5}}]}]]})"}});
    const OutOfMoves_ConfigurableOffer& offer =
        ContinueOffersRemoteConfig::Instance()->Config()->BottomTrack_Spender.at(0).at(0);
    EXPECT_EQ(offer.PurchaseType, OutOfMoves_ConfigurableOffer::CurrencyType::ADS);
    EXPECT_EQ(offer.AdditionalRewards.at(0)->GetRewardType(), "CoinsReward");

    RemoteConfigData<std::vector<std::shared_ptr<Reward>>> chests("ChestRewards");
    remote.texts["ChestRewards"] = R"([{"Type": "CoinsReward", "Object": {"Quantity": 5}}])";
    chests.LoadFromRemoteConfig();
    EXPECT_EQ(chests.Value()->size(), 1u);
    LogCapture log;
    remote.texts["ChestRewards"] = "[";
    chests.LoadFromRemoteConfig();
    EXPECT_FALSE(chests.Value());
}

TEST(RemoteConfig, ThePackagedRecordsAreGood) {
    const std::pair<const char*, const Type*> records[] = {
        {"AdbreakRemoteConfig", &AdbreakConfig::StaticType},
        {"ContinueOffersConfig", &ContinueOffersConfig::StaticType},
        {"ContinuePromoCarouselConfig", &PromoCarouselConfig::StaticType},
        {"OutOfLivesPromoCarouselConfig", &PromoCarouselConfig::StaticType},
        {"PromoShopConfig", &PromoShopConfig::StaticType},
        {"SuperDiscoBallConfig", &SuperDiscoBallConfig::StaticType},
    };
    for (const auto& [key, type] : records) {
        std::stringstream text;
        text << std::ifstream(Format("content/remote/{0}.json", key)).rdbuf();
        const Json json = Json::Parse(text.str());
        for (const auto& [name, value] : json.Members()) {
            EXPECT_NE(type->FindField(name), nullptr) << key << ": " << name;
        }
    }
    // And they stand in while there is no service.
    Assets::AddFile("remote/SuperDiscoBallConfig.json", R"({"numWinsNeededToActivate": 4})");
    Make<SuperDiscoBallRemoteConfig>();
    World::Step();
    EXPECT_EQ(SuperDiscoBallRemoteConfig::Instance()->Config()->numWinsNeededToActivate, 4);
}
