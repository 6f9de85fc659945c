#include "engine/Store/DeviceStore.h"
#include "local/Server/BuiltInServer.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/app/GameFixture.h"
#include "tests/common/Events/TestEvents.h"

using namespace Snorb;

namespace {

class Backup : public GameFixture {
protected:
    void WinOne() { Play("menu\n tap Play\n win\n tap LevelComplete/Continue\n menu"); }
    // Only the device's id is left.
    void Reinstall() {
        game.Until("all is saved", [] { return !CloudServiceHandler::CloudIO()->IsSaving(); });
        DeviceStore::DeleteAll();
        DeviceStore::Close();
        game.Kill();
    }
};

}

TEST_F(Backup, BringsTheProgressBackToAnEmptiedDevice) {
    MakePlayer(1);
    WinOne();
    Reinstall();
    Play("menu\n expect Play Level 3");
    EXPECT_EQ(NakamaHandler::Instance()->DataManager().GetAllKeysToLoad(),
              (std::vector<std::string>{"PROGRESSION", "STATS", "EVENTS"}));
}

TEST_F(Backup, CatchesUpWithWhatWasPlayedOffline) {
    MakePlayer(1);
    WinOne();
    Play(R"(settings {"local": {"server": {"offline": true}}})"
         "\n restart 1h");
    WinOne();
    Play(R"(settings {"local": {"server": {"offline": false}}})"
         "\n restart 1h\n menu");
    Reinstall();
    Play("menu\n expect Play Level 4");
}

TEST_F(Backup, ALoadSendsTheLaterRecordOfAnEventThatIsStillPending) {
    EnterMenu(game);
    EventManager& events = TestEvents::Make(
        {TestEvents::With(TestEvents::Collection("RedGems", {5}), R"({"_requiredLevel": 9999})")});
    Play("menu");
    ASSERT_EQ(events.PendingEventOrganizers().size(), 1u);
    ICloudIOService& cloud = *CloudServiceHandler::CloudIO();
    const auto finish = [&](const Task<void>& task) {
        game.Until("the server has answered", [&] { return !task.IsRunning() && !cloud.IsSaving(); });
    };
    finish(cloud.SaveDataAsync({{"EVENTS", "events", "RedGems", "RedGems_VERSION", "{}"}}, false, true));

    DeviceStore::SetText("LAST_events_RedGems_CLOUD_SAVE_UPDATE_TIME", "2099-01-01 00:00:00Z");
    finish(cloud.LoadDataAsync({"EVENTS"}, false));
    const Json stored =
        Local::BuiltInServer::Running().GetRealm().db.One("SELECT value FROM objects WHERE key = 'RedGems'");
    EXPECT_NE(Json::Parse(stored["value"].AsText()).Find("Started"), nullptr);
}
