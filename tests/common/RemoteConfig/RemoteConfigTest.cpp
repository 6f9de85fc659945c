/*
 * Checks the components that turn the texts of a remote configuration into typed records. Bring
 * applies a configuration and steps the world, after which a component's Config() shows what it
 * made of its own key. Damaged texts are brought as well, to see what is left of the last good
 * record, and the final test compares the packaged files with the types that read them.
 */
#include "common/RemoteConfig/AdbreakRemoteConfig.h"
#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"
#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"
#include "common/RemoteConfig/PromoRemoteConfigs.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "common/Spare/Parts/RemoteConfigData.h"
#include "tests/common/Progression/ProgressionFixture.h"

#include <fstream>
#include <sstream>

namespace {

// Each number makes another configuration of the same texts.
void Bring(int number, const std::map<std::string, std::string>& texts) {
    Json members;
    // Without this member, two calls with equal texts would be the same configuration, and nothing
    // could show that the records are read again.
    members.Set("number", number);
    for (const auto& [key, text] : texts) members.Set(key, text);
    RemoteConfiguration::Apply(members);
    World::Step();
}

template <class T>
T* Make() {
    return SceneObject::Create("remote")->AddComponent<T>();
}

}

TEST(RemoteConfig, SomeRecordsAreReadOnceForEachConfiguration) {
    AnalyticsNotes analytics;
    Make<AdbreakRemoteConfig>();
    Make<ContinuePromoCarouselRemoteConfig>();
    World::Step();
    // Drops the notes made before the first Bring, so that the next Take shows only its own.
    analytics.Take();

    const std::string test = R"({"test_name": "T", "lives_threshold": 3, "win_count_cutoff": 9})";
    const std::map<std::string, std::string> texts = {{"AdbreakRemoteConfig", test},
                                                      {"ContinuePromoCarouselConfig", test}};
    Bring(1, texts);
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config()->win_count_cutoff, 9);
    // The text has no lose_count_cutoff, so the type's own 5 stands.
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config()->lose_count_cutoff, 5);
    EXPECT_EQ(ContinuePromoCarouselRemoteConfig::Instance()->Config()->lives_threshold, 3);
    EXPECT_EQ(analytics.Take(), "test T A;test T A;");
    ContinuePromoCarouselRemoteConfig::Instance()->SendPromoShown();
    EXPECT_EQ(analytics.Take(), "shown T A;");

    // The same configuration again: one of the two reads its record anew and reports the test, the
    // other waits for the next number.
    Bring(1, texts);
    EXPECT_EQ(analytics.Take(), "test T A;");
    Bring(2, texts);
    EXPECT_EQ(analytics.Take(), "test T A;test T A;");
    LogCapture log;
    Bring(3, {{"AdbreakRemoteConfig", "damaged"}});
    EXPECT_EQ(AdbreakRemoteConfig::Instance()->Config()->win_count_cutoff, 9);
}

TEST(RemoteConfig, TheOrderOfPopupsIsTakenOnce) {
    PopupOrderingDataRemoteConfig* order = Make<PopupOrderingDataRemoteConfig>();
    Bring(1, {{"POPUP_ORDERING_DATA", R"({"MinPopupsForCutoff": 7})"}});
    EXPECT_TRUE(order->HasUpdateFromRemote());
    EXPECT_EQ(order->GetConfig()->MinPopupsForCutoff, 7);
    LogCapture log;
    Bring(2, {{"POPUP_ORDERING_DATA", "damaged"}});
    EXPECT_EQ(order->GetConfig()->MinPopupsForCutoff, 7);
}

TEST(RemoteConfig, OffersBringRewards) {
    Make<ContinueOffersRemoteConfig>();
    Bring(1, {{"ContinueOffersConfig",
               R"({"BottomTrack_Spender": [[{"PurchaseType": "ADS", "AdditionalRewards":
        [{"Type": "CoinsReward", "Object": {"Quantity": 5}}]}]]})"}});
    // Refers into the present configuration, so it is checked before the next Bring.
    const OutOfMoves_ConfigurableOffer& offer =
        ContinueOffersRemoteConfig::Instance()->Config()->BottomTrack_Spender.at(0).at(0);
    EXPECT_EQ(offer.PurchaseType, OutOfMoves_ConfigurableOffer::CurrencyType::ADS);
    EXPECT_EQ(offer.AdditionalRewards.at(0)->GetRewardType(), "CoinsReward");

    RemoteConfigData<std::vector<std::shared_ptr<Reward>>> chests("ChestRewards");
    Bring(2, {{"ChestRewards", R"([{"Type": "CoinsReward", "Object": {"Quantity": 5}}])"}});
    chests.LoadFromRemoteConfig();
    EXPECT_EQ(chests.Value()->size(), 1u);
    LogCapture log;
    // Unlike the records above, which keep the last good one, this value ends up empty when its
    // text is damaged.
    Bring(2, {{"ChestRewards", "["}});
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
    // The path is relative, so the test has to run from the directory that holds content. Members
    // of the outermost object are looked up by name, and one without a field of that name fails;
    // nested ones are not looked at.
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
    // No configuration is brought here, so the 4 can only come from the packaged file.
    Make<SuperDiscoBallRemoteConfig>();
    World::Step();
    EXPECT_EQ(SuperDiscoBallRemoteConfig::Instance()->Config()->numWinsNeededToActivate, 4);
}
