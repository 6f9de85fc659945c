/*
 * Wins levels, empties the device's store, kills the game and checks that the next start gets the
 * progress back from the server, also when part of it was won offline.
 */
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
        // Deleting before everything is saved could lose the last win for good, as the server
        // would not have it yet.
        game.Until("all is saved", [] { return NakamaHandler::Instance()->DataManager().IsAllSaved(); });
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
              (std::vector<std::string>{"PROGRESSION", "EVENTS"}));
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
    // Each win moves the player on by one level, so 4 shows only if the offline win reached the
    // server as well as the first.
    Play("menu\n expect Play Level 4");
}
