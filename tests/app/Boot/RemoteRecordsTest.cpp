/*
 * Checks how records of the remote configuration are taken in. A good record replaces the one
 * before; one with a mistake is refused, leaves the earlier text in force and is logged with its
 * key and the place of the mistake. Names that nothing reads are reported without costing the rest
 * of the record. The last test holds the packaged files to the same check, without applying them.
 */
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Assets/Assets.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using RemoteRecords = GameFixture;

TEST_F(RemoteRecords, OneWithAMistakeStaysAsItWasAndTheLogNamesTheMember) {
    EnterMenu(game);
    // The object stays open until the members are added, so a case can give a member a second
    // time. In event(R"(, "_eventIconKey": "PassIcon")") the key stands there twice, and the later
    // value has to win for the record to be wrong.
    const auto event = [](const std::string& members) {
        return R"({"_eventID": "Own", "_eventDataType": "CollectionEventDataAsset", "_eventGoal": "CompleteLevels",
            "_eventIconKey": "StonesIcon", "_eventDialogKey": "StonesDialog", "_eventSteps": [{"_stepGoal": 2,
            "_stepRewards": [{}]}])" +
               members + "}";
    };
    const auto offer = [](const std::string& members) {
        return R"({"_promoID": "Promo_InitialOffer", "_productID": "promo_initial_offer", "_promoRewards": [{"RewardQuantity": 1}])" +
               members + "}";
    };
    // The text in "may" lacks its closing brace. The first season is closed at once, the second
    // only after the given members. So seasons("") holds two seasons called "May", which is the
    // mistake, while a second "id" of "June" tells them apart.
    const auto seasons = [](const std::string& members) {
        const std::string may = R"({"id": "May", "seasonType": "GleeGang", "startTime": "01.05.2026 00:00:00",
                                    "endTime": "31.05.2026 23:59:59")";
        return R"({"seasons": [)" + may + "}, " + may + members + "}]}";
    };
    const struct {
        // The name the record is applied under, which the error must mention.
        const char* key;
        std::string good, bad;
        // A piece of text the error must hold: mostly a member's name, but the wrong value itself
        // where that is what cannot be resolved, such as "ROKET".
        const char* member;
    } cases[] = {
        {"FeatureToggles", R"({"AdBreak": true})", R"({"AdBreak": "true"})", "AdBreak"},
        {"ContinueOffersConfig", "{}",
         R"({"TopTrack_Spender": [{"PurchaseType": "COINS", "PurchaseCosts": 900}]})", "PurchaseCost"},
        {"ContinueOffersConfig", "{}",
         R"({"BottomTrack_Spender": [[{"PurchaseType": "IAP", "OfferId": "bundle_snak"}]]})", "bundle_snak"},
        {"POPUP_ORDERING_DATA", "{}", R"({"PopupKeysInOrder": ["StoneDialog"]})", "StoneDialog"},
        {"Event_Own", event(""), event(R"(, "_eventIconKey": "PassIcon")"), "_eventIconKey"},
        {"Event_Own", event(""), event(R"(, "_eventDialogKey": "StoneDialog")"), "_eventDialogKey"},
        {"Event_Own", event(""), event(R"(, "_eventTitleText": "Events/title_stone")"), "_eventTitleText"},
        {"Event_Own", event(""), event(R"(, "_endTimeUTC": "01/01/2000 8:00 AM")"), "_endTimeUTC"},
        {"Event_Own", event(""), event(R"(, "_eventSteps": [{"_stepGaol": 2}])"), "_stepGoal"},
        {"Event_Own", event(""),
         event(R"(, "_eventSteps": [{"_stepGoal": 2, "_stepRewards": [{"RewardQuantitty": 100}]}])"),
         "RewardQuantity"},
        {"Event_Own", event(""), event(R"(, "_eventSteps": [{"_stepGoal": 2}])"), "_stepRewards"},
        {"Event_Pass", event(""),
         R"({"_eventID": "Pass", "_eventDataType": "SeasonPassEventDataAsset", "_eventGoal": "CompleteLevels",
             "_eventIconKey": "PassIcon", "_eventDialogKey": "PassDialog", "_premiumPassUnlockDialogKey": "PremiumPass",
             "_rewardClaimDialogKey": "SeasonPassReward", "_eventSteps": [{"_stepGoal": 2, "_stepRewards": [{}]}]})",
         "_vipStepRewards"},
        {"Event_Sale", event(""),
         R"({"_eventID": "Mine", "_eventDataType": "IAPSaleEventDataAsset", "_eventIconKey": "PicnicIcon",
             "_eventDialogKey": "SaleEvent", "_eventSteps": [{"ProductID": "deals_1", "_stepRewards": [{"RewardQuantity": 1}]}]})",
         "ProductID"},
        {"Event_Sale", event(""),
         R"({"_eventID": "Mine", "_eventDataType": "IAPSaleEventDataAsset", "_iapID": "PicnicSale",
             "_eventIconKey": "PicnicIcon", "_eventDialogKey": "SaleEvent",
             "_eventSteps": [{"ProductID": "picnic_one", "_stepRewards": [{"RewardQuantity": 1}]}]})",
         "picnic_one"},
        {"Promo_InitialOffer", offer(""), offer(R"(, "_productID": "promo_initial_ofer")"), "_productID"},
        {"Promo_InitialOffer", offer(""), offer(R"(, "_productID": "coins_2")"), "_productID"},
        {"Promo_InitialOffer", offer(""), offer(R"(, "_expireDuration": "3 days")"), "_expireDuration"},
        {"Promo_InitialOffer", offer(""), offer(R"(, "_promoRewards": [{"RewardQuantity": -5000}])"),
         "RewardQuantity"},
        {"PreReg", "{}", R"({"_startTimeUTC": "2026-01-01"})", "_startTimeUTC"},
        {"PreReg", "{}", R"({"_enabled": true})", "_rewards"},
        {"TimeOfDayAds_1_Morning", "{}", R"({"_rewrad": {"RewardQuantity": 100}})", "_reward"},
        {"TimeOfDayAds_1_Morning", "{}", R"({"_id": "Noon"})", "_id"},
        {"Match3WinStreak", "{}", R"({"rewards": [{"reward_list": ["ROKET"]}]})", "ROKET"},
        {"PreReg", "{}", R"({"_rewards": [{"EventReward": "Custom", "CustomReward": "Snorbels-Misspelt"}]})",
         "Snorbels-Misspelt"},
        {"DailyGoalsConfig", "{}",
         R"({"TaskDataList": [{"TaskDataList": [{"taskType": "CraftNewSize", "stepCount": 1}]}]})",
         "CraftNewSize"},
        {"DailyGoalsConfig", "{}",
         R"({"TaskDataList": [{"TaskDataList": [{"taskType": "BeatLevels", "stepCount": 1,
             "reward": {"RewardType": "Keys", "Amount": 4}}]}]})",
         "reward"},
        {"ForcedUpdateMinVersion", "{}", R"({"IOS": "nine"})", "IOS"},
        {"Snorb-Seasons", seasons(R"(, "id": "June")"), seasons(""), "May"},
        {"Snorb-Seasons", seasons(R"(, "id": "June")"), seasons(R"(, "id": "June", "endTime": "")"),
         "endTime"},
        {"SeasonPassProductId", "season_pass", "coins_1", "coins_1"},
    };
    // For "ForcedUpdateMinVersion", "{}" goes in without a word, {"IOS": "nine"} is then refused
    // twice, GetString still gives "{}", and the log holds one error with both the key and "IOS".
    for (const auto& [key, good, bad, member] : cases) {
        // Hands the record over as text, so a bare product id takes the same way as a JSON object
        // and the stored text can be compared letter for letter.
        const auto bring = [key](const std::string& record) {
            Json members = Json::Object();
            members.Set(key, record);
            RemoteConfiguration::Apply(members);
        };
        // A new capture for each case, so that errors of earlier cases are not counted here.
        LogCapture log;
        bring(good);
        // The message is only put together when the check fails, and then there is a first line
        // for front() to read.
        EXPECT_TRUE(log.Lines().empty()) << key << ": " << log.Lines().front().text;
        // Applied twice, yet just one error is expected below: a record that comes again with the
        // same mistake must not fill the log.
        for (int times = 0; times < 2; times++) bring(bad);
        EXPECT_EQ(RemoteConfigStrings::GetString(key), good) << bad;
        std::string errors;
        for (const LogCapture::Line& line : log.Lines()) {
            // Each error is ended by a line break, so counting the breaks counts the errors. An
            // error whose own text broke into lines would count more than once.
            if (line.level == LogLevel::Error) errors += line.text + "\n";
        }
        EXPECT_EQ(std::ranges::count(errors, '\n'), 1) << errors;
        EXPECT_TRUE(errors.find(key) != errors.npos && errors.find(member) != errors.npos) << bad << errors;
    }
}

TEST_F(RemoteRecords, WhatNobodyReadsIsNamedAndPassedOver) {
    EnterMenu(game);
    *remoteConfigurationSource = "remote.json";
    LogCapture log;
    RemoteConfiguration::Apply(
        Json::Parse(R"({"FeatureTogles": {}, "FeatureToggles": {"AdBreak": true, "AdBreaks": true}})"));
    // An ASSERT, because both lines are read by index below. The unknown record must come first,
    // the unknown member second.
    ASSERT_EQ(log.Lines().size(), 2u);
    EXPECT_EQ(log.Lines()[0].level, LogLevel::Error) << "others are shown only to those who ask for them";
    EXPECT_NE(log.Lines()[0].text.find("FeatureTogles"), std::string::npos);
    EXPECT_NE(log.Lines()[1].text.find("AdBreaks"), std::string::npos);
    // The record is taken in with its unknown member still in the text, unlike one whose known
    // member has a wrong value.
    EXPECT_NE(RemoteConfigStrings::GetString("FeatureToggles").find("AdBreaks"), std::string::npos);
}

TEST_F(RemoteRecords, ThePackagedOnesAreGood) {
    EnterMenu(game);
    for (const std::string& file : Assets::Names("remote/")) {
        // "remote/" is 7 characters long and ".json" 5, together 12. Of the 26 in
        // "remote/FeatureToggles.json" this leaves the 14 of "FeatureToggles".
        const std::string key = file.substr(7, file.size() - 12);
        const RemoteRecordBase* record = RemoteRecordBase::Of(key);
        // A packaged file whose name belongs to no record stops the test here, before the pointer
        // is used.
        ASSERT_NE(record, nullptr) << key;
        // A wrong value shows as an exception, while an unknown member goes to the callback. The
        // callback notes a failure without throwing, so it does not itself end the check.
        EXPECT_NO_THROW(record->Check(Json::Parse(*Assets::Text(file)), [&](const JsonError& unknown) {
            ADD_FAILURE() << key << ": " << unknown.what();
        })) << key;
    }
}
