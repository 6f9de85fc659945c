/*
 * Checks who is asked for his age, what the answer leads to and who is spared the question, and at
 * the end how versions are compared. Most tests play scripts with restarts or kills, and plant
 * what an earlier session would have left directly in DeviceStore. Such entries belong to the open
 * drawer, so a test that needs a fresh account opens another one first. The outcome is read from
 * the data collection setting, the cloud handler, the server's tables or the account in use.
 */
#include "app/Boot/InitializeCheckVersion.h"
#include "app/Consent/StartupDialogs.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Dropdown.h"
#include "local/Server/BuiltInServer.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Consent/LocaleUtility.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/app/GameFixture.h"

#include <fstream>

using namespace Snorb;
using Consent = GameFixture;

TEST_F(Consent, TheBirthdayItselfCounts) {
    const DateTime today(2026, 6, 15, 12), nextYear(2027, 1, 1);
    Clock::SetUtcNow(today);
    const SceneObject& question = game.Wait("AgeQuestion");
    game.Steps(60);
    // The limit depends on the locale, so the rows count back from it and hold wherever the test
    // runs.
    const int age = LocaleUtility::GetAgeGateForCurrentLocale();
    const struct {
        int day, month, yearsAgo;
        bool isDate, isOldEnough;
        DateTime answeredAt;
    } cases[] = {{15, 6, age, true, true, today}, {16, 6, age, true, false, today},
                 {0, 6, age, true, true, today},  {31, 2, 40, true, true, today},
                 {1, 0, 40, false, false, today}, {1, 7, 0, false, false, today},
                 {1, 1, -1, false, false, today}, {1, 1, age - 1, true, true, nextYear}};
    for (const auto& [day, month, yearsAgo, isDate, isOldEnough, answeredAt] : cases) {
        Clock::SetUtcNow(answeredAt);
        // Entry 0 of a list means that nothing is chosen. This year is therefore entry 1, and -1
        // years ago gives 0.
        for (const auto& [list, index] :
             {std::pair("Panel/Day", day), {"Panel/Month", month}, {"Panel/Year", yearsAgo + 1}})
            question.FindChild(list)->GetComponent<Dropdown>()->SetValue(index);
        EXPECT_EQ(game.CanTap("AgeQuestion/Continue"), isDate) << day << "." << month;
        EXPECT_EQ(question.GetComponent<AgeVerificationDialogController>()->IsOverAgeRequirement(),
                  isOldEnough)
            << day << "." << month;
    }
}

TEST_F(Consent, AChildPlaysWithoutAnAccountAlsoAfterTheFirstLevel) {
    Play("age 8\n tap Privacy/Continue\n tap PurchaseNotice/Continue\n win\n tap LevelComplete/Continue\n "
         "menu\n restart\n menu");
    EXPECT_TRUE(DataCollectionManager::IsDataCollectionDisabled());
    EXPECT_EQ(CloudServiceHandler::Instance(), nullptr);
    Local::Realm& server = Local::BuiltInServer::Running().GetRealm();
    // The server has counted one child in spite of the restart, and yet it holds no identity for
    // him.
    EXPECT_EQ(server.Counter("under age"), 1);
    EXPECT_TRUE(server.db.All("SELECT 1 FROM identities").empty());
}

TEST_F(Consent, AGrownUpIsSignedInUntilAChildAnswers) {
    // The day is left open, which the question accepts as long as month and year are given.
    Play("tap AgeQuestion/Month\n tap =March\n tap AgeQuestion/Year\n scroll =2025 =2000\n tap =2000\n"
         "tap AgeQuestion/Continue\n tap Privacy/Continue\n level");
    EXPECT_FALSE(NakamaHandler::Instance()->GetUserId().empty());
    // The same device now gets a child's answer, and the handler that had a user id a moment ago
    // must be gone.
    Play("restart\n age 8\n tap Privacy/Continue\n tap PurchaseNotice/Continue\n level");
    EXPECT_TRUE(DataCollectionManager::IsDataCollectionDisabled());
    EXPECT_EQ(CloudServiceHandler::Instance(), nullptr);
}

TEST_F(Consent, ANewAccountIsAskedHoweverEarlyItsFirstStartEnds) {
    for (int steps = 1; steps < 8; steps++) {
        // Each round gets a drawer of its own, so an answer or a trace from the round before
        // cannot decide this one.
        DeviceStore::OpenDrawer(Format("child{0}", steps));
        DeviceStore::SetInt("ACCOUNT_NEWS", int(AuthTypes::GOOGLE));
        DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 1);
        // The first start is cut off after one to seven steps. Wherever that falls, the next start
        // must still ask.
        Play(Format("restart\n steps {0}\n kill\n wait AgeQuestion", steps));
    }
}

// His levels may have been won on his other computer since.
TEST_F(Consent, WhoComesBackToAnAccountIsNotAskedAgain) {
    // The second round plants the same entry but answers nothing, so the Hud has to come without a
    // question.
    for (const char* start :
         {"age 30\n tap Privacy/Continue\n lose\n tap TryAgain/Close\n menu", "wait Hud"}) {
        DeviceStore::SetInt("ACCOUNT_NEWS", int(AuthTypes::GOOGLE));
        Play(Format("restart\n {0}", start));
    }
}

// What is offered to those who sign in depends on the operator and the server. His way back does not.
TEST_F(Consent, AChildWhoCameByASignInLeavesAlsoWhereNobodyCanSignIn) {
    EnterMenu(game, 5);
    const std::string home = DeviceStore::Account(), file = std::string(profile.Folder()) + "/remote.json";
    DeviceStore::OpenDrawer("child");
    MakePlayer(3);
    DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 0);
    // The stream ends with this statement, so the file is complete before the restart reads it.
    std::ofstream(file) << R"({"FeatureToggles": {"AdBreak": true}})";
    // The server named here is not expected to answer, so the way out must work without it.
    // Doubled braces come out of Format as single ones.
    game.AddSettings(
        Format(R"({{"remoteConfiguration": "{0}", "server": {{"host": "127.0.0.1", "port": 9}}}})", file));
    Play("restart\n menu\n tap TopBar/Settings\n tap SettingsDialog/SaveProgress\n tap Question/Confirm\n "
         "wait SignedOut\n gone SignedOut\n menu");
    EXPECT_EQ(DeviceStore::Account(), home);
}

TEST_F(Consent, AnOldHandIsNotAsked) {
    MakePlayer(3);
    // With the key gone, the levels already won have to settle the matter, without an answer from
    // the player.
    DeviceStore::Delete(DataCollectionManager::DataCollectionKey);
    game.Until("it is settled", DataCollectionManager::IsDataCollectionEnabled);
}

TEST(CheckVersion, ComparesPiecesAsNumbers) {
    LogCapture log;
    const struct {
        const char *current, *minimum;
        // As text 1.10 would come before 1.9, as numbers it does not. Missing pieces count as 0,
        // so 2 equals 2.0.0 and 2.0 is older than 2.0.1. An empty or unreadable minimum makes
        // nobody too old.
        bool isOlder;
    } cases[] = {{"1.10", "1.9", false}, {"2.0", "2.0.1", true}, {"2.0.0", "2.0", false},
                 {"2", "2.0.0", false},  {"1.9.9", "2", true},   {"1.0", "", false},
                 {"1.0", "2.x", false}};
    for (const auto& [current, minimum, isOlder] : cases)
        EXPECT_EQ(InitializeCheckVersion::IsVersionLessThan(current, minimum), isOlder)
            << current << " " << minimum;
}
