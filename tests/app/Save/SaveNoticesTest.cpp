#include "engine/Store/DeviceStore.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Store/BadDisk.h"

#include <filesystem>

using namespace Engine;

using SaveNoticesTest = GameFixture;

TEST_F(SaveNoticesTest, ADamagedSaveKeepsTheLevelsWonAndIsToldOnce) {
    Play("allow The device store is damaged\nplayer 4\nmenu");
    DeviceStore::Close();
    std::filesystem::resize_file(profile.Folder() + "/store.db", 5000);
    Play("restart\ntap SaveRestored/Confirm\nmenu\nexpect Play Level 5\nrestart\nmenu\ngone SaveRestored");
}

TEST_F(SaveNoticesTest, AFullDiskIsToldUntilThereIsRoomAgain) {
    Play("allow cannot be written\nplayer 4\nmenu");
    {
        const BadDisk disk({.writeError = ENOSPC});
        DeviceStore::SetInt("probe", 1);
        Play("expect NotSaved/Detail The disk is full*");
    }
    Play("gone NotSaved\nkill");
    EXPECT_EQ(DeviceStore::GetInt("probe"), 1);
}

TEST_F(SaveNoticesTest, NegativeCountsDoNotStopThePlayer) {
    const char* const keys[] = {"Match3LevelsCompleted", "NUM_COINS", "NUM_STARS"};
    Play("allow was kept aside\nplayer 4\nmenu");
    for (const char* key : keys) DeviceStore::SetInt(key, -7);
    Play("restart\nwin\ntap LevelComplete/Continue\nmenu\nexpect Play Level 2");
    for (const char* key : keys) EXPECT_EQ(DeviceStore::GetInt(std::string(key) + ".damaged"), -7) << key;
}
