/*
 * Plays the game by scripted orders while its save is damaged, its disk is full or its stored
 * counts are negative. The tests check what the player is told, that the notice goes away when it
 * should, and that progress is still there afterwards.
 */
#include "engine/Store/DeviceStore.h"
#include "player/Claw/PluskModeService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Store/BadDisk.h"

#include <filesystem>

using namespace Engine;

using SaveNoticesTest = GameFixture;

TEST_F(SaveNoticesTest, ADamagedSaveKeepsTheLevelsWonAndIsToldOnce) {
    Play("allow The device store is damaged\nplayer 4\nmenu");
    DeviceStore::Close();
    // The store is closed before its file is cut short, so that the damage is done to a file that
    // is not in use.
    std::filesystem::resize_file(profile.Folder() + "/store.db", 5000);
    Play("restart\nwait SaveRestored\nkill"); // before the player has read it
    Play("tap SaveRestored/Confirm\nmenu\nexpect Play Level 5\nrestart\nmenu\ngone SaveRestored");
}

TEST_F(SaveNoticesTest, AFullDiskIsToldUntilThereIsRoomAgain) {
    Play("allow cannot be written\nplayer 4\nmenu");
    {
        const BadDisk disk({.writeError = ENOSPC});
        DeviceStore::SetInt("probe", 1);
        Play("expect NotSaved/Detail The disk is full*");
    }
    // The kill comes after the notice has gone, so the value read below has to have reached the
    // disk once there was room.
    Play("gone NotSaved\nkill");
    EXPECT_EQ(DeviceStore::GetInt("probe"), 1);
}

// Some disks, once they are full, end a game that touches memory mapped onto one of their files.
TEST_F(SaveNoticesTest, NoMemoryIsMappedOntoTheProfile) {
    Play("player 4\nmenu");
    ASSERT_TRUE(std::filesystem::exists(profile.Folder() + "/server.db"));
    // SQLite keeps the shared memory of its write-ahead log in a file with this ending, so its
    // absence shows that none is mapped.
    for (const auto& entry : std::filesystem::directory_iterator(profile.Folder()))
        EXPECT_NE(entry.path().extension(), ".db-shm") << entry.path();
}

TEST_F(SaveNoticesTest, NegativeCountsDoNotStopThePlayer) {
    const char* const keys[] = {"Match3LevelsCompleted", "NUM_COINS",      "NUM_STARS",
                                "NUM_GREEN_CASH",        "NUM_BLUE_STARS", "NUM_WISHLIST_SLOTS"};
    Play("allow was kept aside\nplayer 4\nmenu");
    for (const char* key : keys) DeviceStore::SetInt(key, -7);
    Play("restart\nwin\ntap LevelComplete/Continue\nmenu\nexpect Play Level 2");
    // These are read only when they are needed.
    EXPECT_EQ(Snorb::PluskModeService::GetNumBlueStars(), 0);
    EXPECT_GE(Snorb::PKXProgressionHandler::Instance()->GetNumWishlistSlots(), 0);
    // The odd value is set aside when its key is read, so this check has to follow the two reads
    // above.
    for (const char* key : keys) EXPECT_EQ(DeviceStore::GetInt(std::string(key) + ".damaged"), -7) << key;
}
