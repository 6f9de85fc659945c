/*
 * Plays one account from several device profiles against the built-in server and checks that
 * gained levels are neither lost nor counted twice. The constructor of CloudSave leaves device and
 * server agreed on level 1; a test then moves the device by Save or TwoRecords::Set, the server by
 * SQL or a run with another profile, and compares both in Expect. Where both sides have moved
 * since the last agreed copy, their gains are added: 1 agreed, 8 on the server and 3 on the device
 * give 1 + 7 + 2 = 10.
 */
#include "tests/server_client/ServerFixture.h"

#include "engine/Core/Random.h"
#include "engine/Input/Input.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/Credentials.h"
#include "engine/UI/MousePointer.h"
#include "server_client/Handler/KnownCopy.h"

#include <filesystem>
#include <regex>

namespace {

// Phone and tablet play one account, which has saved level 1 from the phone.
class CloudSave : public ServerFixture {
protected:
    CloudSave() {
        Start();
        Await(Save(1));
        _deviceId = Auth().GetDeviceId();
    }
    void PrepareTablet() {
        Prepare("tablet");
        // Has to come before Initialize: with the phone's id in its store the tablet signs in to
        // the phone's account and does not open one of its own.
        DeviceStore::SetText(NakamaAuthenticator::DEVICE_ID_KEY, _deviceId);
    }
    void StartTablet() {
        PrepareTablet();
        Await(Handler().Initialize());
    }
    void StartOffline() {
        Prepare();
        Faults().offline = true;
        Await(Handler().Initialize());
        // Otherwise the check could find the server again by itself, and the save under test would
        // not have to reconnect.
        Handler().StopConnectionCheck(nullptr, {}, false);
    }
    // As another device would while this one runs.
    static void OverwriteOnServer(int level) {
        // The count of writes is set to the level too, so a later overwrite with a higher level
        // brings a higher count. Level 5 gets the version other5, which the running game does not
        // know.
        Server().Run("UPDATE objects SET value = json_set(value, '$.level', ?, '$.Writes.other', ?), "
                     "version = ?, updated = ? WHERE key = 'game'",
                     {level, level, "other" + std::to_string(level), Local::Realm::Now()});
    }
    void Expect(int onDevice, int onServer) {
        Steps(1);
        EXPECT_EQ(TwoRecords::Get(), onDevice);
        EXPECT_EQ(LevelOnServer(), onServer);
        EXPECT_TRUE(Data().IsLoaded());
        EXPECT_FALSE(Data().IsSaving());
    }

private:
    std::string _deviceId;
};

struct Mishap {
    const char* name;
    std::function<void(Local::BuiltInServerSettings&)> befall;
    int levelOnServer; // after the save of level 2
};

// The tablet has gained two levels. On the phone more are gained, under these circumstances.
struct Story {
    const char* name;
    int earned;
    double clock = 0; // of the phone, ahead of the true one
    bool isOffline = false;
    int lostAnswers = 0;
    bool isKilled = false;
};

class TwoComputers : public CloudSave, public testing::WithParamInterface<Story> {};

class OneSave : public CloudSave, public testing::WithParamInterface<Mishap> {};

}

TEST_P(OneSave, LosesNothingAndCatchesUp) {
    Faults().only = "/v2/storage";
    GetParam().befall(Faults());
    Pass(60);
    Await(Save(2));
    EXPECT_EQ(TwoRecords::Get(), 2);
    EXPECT_EQ(LevelOnServer(), GetParam().levelOnServer);

    Faults() = {};
    Save(3);
    Steps(60);
    Expect(3, 3);
    StartTablet();
    Expect(3, 3);
}

// One save makes no more than four requests: after one loss a repeat brings level 2 over, after
// four the server stays at 1. With a lost answer the write has been carried out and only the game
// does not know, so the server has 2 in both cases.
INSTANTIATE_TEST_SUITE_P(
    CloudSave, OneSave,
    testing::Values(Mishap{"Nothing", [](auto&) {}, 2},
                    Mishap{"OneLostRequest", [](auto& faults) { faults.loseRequests = 1; }, 2},
                    Mishap{"AllRequestsLost", [](auto& faults) { faults.loseRequests = 4; }, 1},
                    Mishap{"OneLostAnswer", [](auto& faults) { faults.loseAnswers = 1; }, 2},
                    Mishap{"AllAnswersLost", [](auto& faults) { faults.loseAnswers = 4; }, 2},
                    Mishap{"Hangs", [](auto& faults) { faults.hangs = true; }, 1},
                    Mishap{"Offline", [](auto& faults) { faults.only = "", faults.offline = true; }, 1}),
    [](const auto& info) { return info.param.name; });

TEST_F(CloudSave, AFreshAccountTakesNothingAndMayOnlyCreate) {
    Prepare("stranger");
    TwoRecords::Set(7);
    Await(Handler().Initialize());
    // The star lets the first write create the record but not overwrite one. The -1 below means
    // that the server has none.
    EXPECT_EQ(DeviceStore::GetText("game_VERSION"), "*");
    Expect(7, -1);
}

TEST_P(TwoComputers, KeepWhatBothHaveEarned) {
    const Story& story = GetParam();
    StartTablet();
    TwoRecords::Set(3);
    Steps(10);

    Prepare();
    Pass(story.clock);
    Faults().offline = story.isOffline;
    Await(Handler().Initialize());
    Faults().only = "/v2/storage";
    Faults().loseAnswers = story.lostAnswers;
    TwoRecords::Set(TwoRecords::Get() + story.earned);
    Steps(story.isKilled ? 0.2 : 10);
    Pass(-story.clock);

    Faults() = {};
    Start();
    Steps(10);
    // Online the phone goes from 3 to 7 directly. Offline it goes from 1 to 5 beside the tablet's
    // 3, and the merge gives 1 + 2 + 4 = 7.
    Expect(3 + story.earned, 3 + story.earned);
    StartTablet();
    Expect(3 + story.earned, 3 + story.earned);
}

constexpr double Day = 24 * 3600;
// Where nothing is earned, the phone holds an old level 1, which a clock ahead can make look
// newest. It must yield to the tablet's 3, so time can't decide between the copies.
INSTANTIATE_TEST_SUITE_P(
    CloudSave, TwoComputers,
    testing::Values(Story{"Online", 4}, Story{.name = "Offline", .earned = 4, .isOffline = true},
                    Story{.name = "NothingNewOffline", .earned = 0, .isOffline = true},
                    Story{.name = "NothingNewAndAClockAhead", .earned = 0, .clock = Day, .isOffline = true},
                    Story{.name = "ClockAhead", .earned = 4, .clock = Day, .isOffline = true},
                    Story{.name = "ClockBehind", .earned = 4, .clock = -Day, .isOffline = true},
                    Story{.name = "AnswerLost", .earned = 4, .lostAnswers = 1000},
                    Story{.name = "AnswerLostAndKilled", .earned = 4, .lostAnswers = 1000, .isKilled = true},
                    Story{.name = "Killed", .earned = 4, .isKilled = true}),
    [](const auto& info) { return info.param.name; });

// Another computer goes on from a write that this one never heard of.
TEST_F(CloudSave, AWriteWithoutAnAnswerIsKnownUnderAnothersChanges) {
    Faults().only = "/v2/storage";
    Faults().loseAnswers = 1000;
    TwoRecords::Set(5);
    while (LevelOnServer() != 5) Steps(0.1);
    StartTablet();
    Faults() = {};
    Steps(10);
    TwoRecords::Set(7);
    Steps(10);
    // Not recognising its own 5 beneath the tablet's 7, the phone would add 4 levels of its own
    // and 6 of another's to 1 and get 11.
    Start();
    Expect(7, 7);
}

// The server is slow to write: the game is about to make the next one when it is carried out.
TEST_F(CloudSave, AWriteThatArrivesLateIsStillItsOwn) {
    Faults().only = "/v2/storage";
    Faults().loseRequests = 4;
    Pass(60);
    Await(Save(5));
    const std::string late = DeviceStore::GetText("game_VERSION_SENT");
    // Puts the game one write further, so the late copy is no longer the last it prepared. Taken
    // for another's, its 4 levels would be added to the 6 gained here and give 11.
    KnownCopy(*records.GetSingleStorageObjectInfo("game")).PrepareWrite(R"({"level":6})");
    Server().Run("UPDATE objects SET value = ?, version = 'late' WHERE key = 'game'", {late});
    TwoRecords::Set(7);
    Steps(10);
    Expect(7, 7);
}

TEST_F(CloudSave, WhoeverComesBackToAnOpenGameHearsWhatAnotherHasSaved) {
    const auto touch = [] {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::FeedTouch(0, phase, Input::Nowhere);
            Steps(1);
        }
    };
    touch();
    OverwriteOnServer(5);
    Steps(60);
    touch();
    Expect(5, 5);

    OverwriteOnServer(7);
    Steps(60);
    // The player's return falls into the outage, and no further touch follows. The game has to ask
    // again by itself once the server is back.
    Faults().offline = true;
    touch();
    Faults().offline = false;
    Steps(20);
    Expect(7, 7);

    OverwriteOnServer(8);
    Steps(60);
    MousePointer::PointAt(Vector2(540, 960));
    Steps(1);
    Expect(8, 8);
}

TEST_F(CloudSave, OfflineProgressGoesUpWithTheNextStart) {
    StartOffline();
    Await(Save(5));
    Start();
    Expect(5, 5);
}

TEST_F(CloudSave, AWriteWhoseAnswerTheGameDidNotLiveToSeeIsNotTakenForAnotherDevices) {
    Faults().only = "/v2/storage";
    Faults().loseAnswers = 4;
    Pass(60);
    Save(2);
    while (LevelOnServer() != 2) Steps(1);
    // Level 2 has arrived unknown to the game. Taken for another's gain it would count again: 1 +
    // 1 + 2 = 4.
    TwoRecords::Set(3);
    Start();
    Expect(3, 3);
}

// Then the disk may lack the log of changes, which a kill would leave there.
TEST_F(CloudSave, TheServerHearsNothingThatAPowerCutCouldTakeFromTheDevice) {
    TwoRecords::Set(2);
    Await(DeviceStore::Secure());
    Save(2);
    while (LevelOnServer() != 2) Steps(1);
    const std::string phone = Profile::Folder(), left = phone + "/../left";
    std::filesystem::copy(phone, left, std::filesystem::copy_options::recursive);
    // Level 2 was put on disk by Secure; at stake is the note of the sent write, which must be in
    // the store file before the server hears of it. Were it lost with the log, the server's 2
    // would pass for another's: 1 + 1 + 1 = 3.
    ASSERT_TRUE(std::filesystem::remove(left + "/store.db-wal"));
    Start("left");
    Expect(2, 2);
}

// As by the deletion of the account.
TEST_F(CloudSave, ASaveThatWaitsForTheDiskEndsWithItsOwner) {
    Save(2);
    while (!KnownCopy::HasUnansweredWrite(*records.GetSingleStorageObjectInfo("game"))) Steps(0.02);
    // The write is noted before it is sent, and the loop stops in between. Destroying the scene
    // here has to keep the request from going out.
    Scenes::DestroyEverything();
    Steps(5);
    const Json saved = Server().One("SELECT value FROM objects WHERE key = 'game'");
    EXPECT_EQ(Json::Parse(saved["value"].AsText())["level"].AsInteger(), 1);
}

// The queued 2 and 3 date from before the merge and would replace 10 by less. The later 9 is
// written though it is lower, since levels can also be spent.
TEST_F(CloudSave, AConflictDropsTheQueueAndAddsWhatIsNewHere) {
    OverwriteOnServer(8);
    Save(2);
    Save(3);
    Expect(10, 10);
    Await(Save(9));
    Expect(9, 9);
}

TEST_F(CloudSave, AClosingGameAlsoSendsWhatAnotherComputerHasForestalled) {
    OverwriteOnServer(8);
    TwoRecords::Set(3);
    int steps = 0;
    for (; Data().IsStillSaving() && steps < 900; steps++) World::Step();
    EXPECT_EQ(LevelOnServer(), 10);
    EXPECT_LT(steps, 30);
}

TEST_F(CloudSave, AServerThatTakesNothingIsAskedLessAndLess) {
    const auto refuse = [](int level) {
        Faults().only = "/v2/storage";
        Faults().loseRequests = 10'000;
        TwoRecords::Set(level);
        Steps(600);
        // What is missing from the 10,000 is the number of requests. Fewer than 150 in 600 seconds
        // means more than 4 seconds between them on average, so the pauses must grow.
        EXPECT_LT(10'000 - Faults().loseRequests, 150);
        EXPECT_EQ(Handler().OnlineStatus(), OnlineState::ONLINE);
        Faults() = {};
    };
    refuse(2);
    Steps(65);
    Expect(2, 2);
    TwoRecords::Set(3);
    Steps(4);
    Expect(3, 3);

    refuse(4);
    TwoRecords::Set(5, "extra");
    Await(Data().SaveDataByKeysAsync({{"progression", {"extra"}}}, true, false, true));
    Steps(4);
    Expect(4, 4);

    refuse(6);
    OverwriteOnServer(15);
    MousePointer::PointAt(Vector2(540, 960)); // the player is back
    Steps(4);
    // Agreed is 4, the device has 6 and the server 15: 4 + 2 + 11 = 17.
    Expect(17, 17);
}

TEST_F(CloudSave, AClosingGameDoesNotPressAServerThatTakesNothing) {
    Faults().only = "/v2/storage";
    Faults().failAnswers = 1000;
    TwoRecords::Set(3);
    for (int step = 0; Data().IsStillSaving() && step < 900; step++) World::Step();
    // More than 20 tries show that the closing game does not give up at once, fewer than 40 that
    // it does not ask in each of up to 900 steps.
    EXPECT_GT(1000 - Faults().failAnswers, 20);
    EXPECT_LT(1000 - Faults().failAnswers, 40);
}

// That two copies look alike does not make one of them our own.
TEST_F(CloudSave, WhatBothHaveEarnedAlikeCountsTwice) {
    OverwriteOnServer(3);
    Save(3);
    Expect(5, 5);
}

// Both sign with the same name, and have made as many writes.
TEST_F(CloudSave, ACopiedProfileIsAnotherComputer) {
    const std::string phone = Profile::Folder(), copy = phone + "/../copy";
    Start();
    Steps(10);
    End();
    std::filesystem::copy(phone, copy, std::filesystem::copy_options::recursive);
    Start();
    Faults().only = "/v2/storage";
    Faults().loseRequests = 1000;
    TwoRecords::Set(5);
    Steps(10);
    Faults() = {};
    // The phone's 5 never arrived and the copy's 2 does, both as the next write under one name.
    // The phone must not take it for its own: 1 + 4 + 1 = 6.
    Start("copy");
    TwoRecords::Set(2);
    Steps(10);
    Start();
    Expect(6, 6);
}

TEST_F(CloudSave, AServerThatHasGoneBackTakesNothingBack) {
    const auto exchange = [](const char* order) { Server().Run(order); };
    Await(Save(9));
    exchange("CREATE TABLE backup AS SELECT * FROM objects");
    Await(Save(20));
    Await(Save(4)); // the others were spent
    // The restored record says 9. At first nobody has used it, and the phone's later 4 replaces
    // it. In the second round the tablet has gone on from 9 to 10, and that stands against the
    // phone's 4.
    for (const bool hasGoneOn : {false, true}) {
        exchange("DELETE FROM objects");
        exchange("INSERT INTO objects SELECT * FROM backup");
        if (hasGoneOn) {
            StartTablet(); // it knows nothing of what came since
            TwoRecords::Set(10);
            Steps(10);
        }
        Start();
        Steps(10);
        Expect(hasGoneOn ? 10 : 4, hasGoneOn ? 10 : 4);
    }
}

// Each write had a count and a random number.
TEST_F(CloudSave, WhatAnEarlierVersionHasStoredIsRead) {
    // Turns "Writes":{"ab":3 into "Writes":{"ab":3,"ab.drawn":[5,9], where $& is the whole match
    // and $1 the name. The pattern needs the delimiter re because it contains a closing
    // parenthesis followed by a quote, which would end a plain raw string.
    const auto mark = [](const std::string& copy) {
        return std::regex_replace(copy, std::regex(R"re("Writes":\{"(\w+)":\d+)re"),
                                  R"($&,"$1.drawn":[5,9])");
    };
    const std::string copy = mark(DeviceStore::GetText("game_VERSION_AGREED"));
    DeviceStore::SetText("game_VERSION_AGREED", copy);
    Server().Run("UPDATE objects SET value = ? WHERE key = 'game'", {copy});
    StartTablet();
    Await(Save(5));
    Start();
    Await(Save(7));
    Expect(7, 7);
}

TEST_F(CloudSave, ADamagedNumberOfWritesHealsWithTheNext) {
    const std::string own = "$.Writes." + DeviceId::Alias();
    // This is the largest signed 64-bit number, so counting one further would overflow. The next
    // write has to bring it back into the range checked below.
    Server().Run("UPDATE objects SET value = json_set(value, ?, 9223372036854775807), version = 'damaged' "
                 "WHERE key = 'game'",
                 {own});
    Start();
    Await(Save(5));
    Expect(5, 5);
    EXPECT_EQ(
        Server().One(
            "SELECT json_extract(value, ?) BETWEEN 1 AND 2147483647 AS heals FROM objects WHERE key = 'game'",
            {own})["heals"],
        Json(1));
}

TEST_F(CloudSave, WhatARecordDoesNotSayIsKept) {
    const auto there = [] {
        return Json::Parse(Server().One("SELECT value FROM objects WHERE key = 'game'")["value"].AsText());
    };
    Await(Save(7));
    // The description serves as the version too, so each case reaches the game as a record it has
    // not read before. A missing level does not mean level 0: the device keeps its 7.
    for (const auto& [what, value, isAside] :
         {std::tuple{"a later game knows more", R"({"level":7,"a":[1,2],"gems":3})", false},
          {"a member is missing", R"({"a":[1,2],"gems":3})", false},
          {"all are", R"({"Writes":{"somebody":9}})", true},
          {"it can't be unpacked", R"({"Packed":"AAAA"})", true}}) {
        SCOPED_TRACE(what);
        Server().Run("UPDATE objects SET value = ?, version = ? WHERE key = 'game'", {value, what});
        Start();
        Steps(10);
        Expect(7, 7);
        Await(Save(7));
        // Members unknown to this game return to the server with the next write. A record with
        // nothing usable is replaced, and its text is kept on the device.
        EXPECT_EQ(there()["gems"], isAside ? Json() : Json(3));
        EXPECT_EQ(IsSameValue(DeviceStore::GetText("game.damaged"), value), isAside);
        const std::string settled = there().ToText();
        Steps(30);
        EXPECT_EQ(there().ToText(), settled); // and it is not written without end
        DeviceStore::Delete("game.damaged");
    }
}

// The save reconnects, and with that loads. What it had gathered before is then out of date.
TEST_F(CloudSave, ASaveThatReconnectsKeepsBothProgresses) {
    StartOffline();
    OverwriteOnServer(8);
    Faults().offline = false;
    // A save that wrote the 2 it had gathered before the load would wipe out the server's 8. The
    // merge gives 1 + 7 + 1 = 9.
    Await(Save(2));
    Steps(5);
    Expect(9, 9);

    StartOffline();
    Server().Run("UPDATE objects SET version = 'yet another' WHERE key = 'game'");
    Await(Save(20));
    Faults().offline = false;
    Await(Save(21));
    Expect(21, 21);
}

TEST_F(CloudSave, ADeviceThatKnowsNothingOfTheServersCopyTakesNothingAway) {
    for (const char* known : {"game_VERSION", "game_VERSION_AGREED"}) DeviceStore::Delete(known);
    // Without an agreed copy there is no base to count from, so 0 must not be read as a level
    // spent.
    TwoRecords::Set(0);
    Start();
    Expect(1, 1);
}

TEST_F(CloudSave, AnObjectThatTheServerHasLostIsSavedAnew) {
    Server().Run("DELETE FROM objects WHERE key = 'game'");
    Await(Save(2));
    Expect(2, 2);
}

TEST_F(CloudSave, ARefusedValueIsNotTakenForSaved) {
    RandomSource chance(1);
    std::string noise(600'000, ' ');
    for (char& letter : noise) letter = char('A' + chance.Range(0, 58)); // no packing makes it small enough
    // The range includes the backslash, which would begin an escape in the JSON text. The quote
    // lies below 'A' and can't occur.
    std::erase(noise, '\\');
    for (const std::string& data : {std::string("[1]"), R"({"x":")" + noise + R"("})"}) {
        StorageObjectInfo info = *records.GetSingleStorageObjectInfo("game");
        info.Data = data;
        Pass(60);
        Await(Data().SaveDataAsync({info}, true, false));
        EXPECT_EQ(Await(Data().CheckSaveStatusFromFailure({info})),
                  NakamaDataManager::SaveCheckStatusCode::NONE);
        EXPECT_TRUE(Logged(Format("does not take the record records,game of {0} bytes", data.size())));
    }
    Expect(1, 1);
}

// Another computer has saved meanwhile, and the connection is gone again before the game can read that.
TEST_F(CloudSave, ARefusalThatCouldNotBeLookedIntoIsNoReasonToStopSaving) {
    OverwriteOnServer(5);
    Faults().only = "/v2/storage";
    TwoRecords::Set(3);
    while (!Logged("version check failed")) Steps(0.02);
    // The short steps above catch the moment after the refusal and before the reading that would
    // explain it. That reading now hangs, so the game learns nothing of the 5 and must still
    // arrive at 1 + 4 + 2 = 7 later.
    Faults().hangs = true;
    while (!Logged("when checking save from failure")) Steps(1);
    Faults() = {};
    Steps(30);
    Expect(7, 7);
}

TEST_F(CloudSave, ACopyThatCouldNotBeTakenIsPulledAgain) {
    OverwriteOnServer(8);
    records.cannotTake = true;
    Start();
    EXPECT_EQ(Handler().OnlineStatus(), OnlineState::OFFLINE);
    records.cannotTake = false;
    // The 8 must still be new to this start. Had the first one noted its version without taking
    // the contents, nothing would be pulled here.
    Start();
    Expect(8, 8);
}

TEST_F(CloudSave, AFullQueueDropsItsOldest) {
    Server().Run("CREATE TEMP TABLE written (value)");
    Server().Run(
        "CREATE TEMP TRIGGER note AFTER UPDATE ON objects BEGIN INSERT INTO written VALUES (new.value); END");
    // The first save, of level 2, is under way while the others queue up. There is room for 12, so
    // 3 is dropped: 2 and 4 to 15 make 13 writes, the second of them with level 4.
    for (int level = 2; level <= 15; level++) Save(level);
    Expect(15, 15);
    const std::vector<Json> written = Server().All("SELECT value ->> 'level' AS level FROM written");
    ASSERT_EQ(written.size(), 13u);
    EXPECT_EQ(written[1]["level"], Json(4));
}

TEST_F(CloudSave, ASignInRefusesNewSavesButNotQueuedOnes) {
    Save(2);
    Save(3);
    Auth().SetAuthStatus(AuthStatus::LOGGING);
    Save(4);
    Expect(4, 3);
}

TEST_F(CloudSave, AQueueThatIsRefusedDoesNotStandStill) {
    for (int level = 2; level <= 4; level++) Save(level);
    // The running save still brings level 2 over, while 3 and 4 are refused. Each refusal has to
    // lead on to the next in the queue, or IsSaving would stay true.
    Auth().SetAuthStatus(AuthStatus::DELETING);
    Expect(4, 2);
}

TEST_F(CloudSave, CancellingEmptiesTheQueue) {
    Faults().hangs = true;
    const Task<void> running = Save(2);
    Save(3);
    Data().CancelSaveTasks();
    Expect(3, 1);
    EXPECT_TRUE(running.IsCompleted());
}

TEST_F(CloudSave, EachRequestSavesWhatItNames) {
    int raised = 0;
    NakamaDataManager::OnDataSaved().Add([&] { raised++; });
    TwoRecords::Set(2);
    TwoRecords::Set(2, "extra");
    Await(Data().SaveDataByRewardType({EventRewardParameter()}, true, false, true));
    Await(Data().SaveDataBySubscriberKeysAsync({"NOBODY"}, true, false, true));
    EXPECT_EQ(LevelOnServer("extra"), 0);
    Await(Data().SaveDataByKeysAsync({{"progression", {"extra", "extra"}}}, true, false, true));
    EXPECT_EQ(LevelOnServer("extra"), 2);
    EXPECT_EQ(LevelOnServer(), 1);
    Await(Data().SaveAllDataAsync(true, false));
    EXPECT_EQ(LevelOnServer(), 2);
    EXPECT_EQ(raised, 1);
}

TEST_F(CloudSave, WhatAnotherComputerHasWrittenSinceIsNotDeletedUnread) {
    OverwriteOnServer(9);
    EXPECT_EQ(Await(Data().DeleteDataAsync(records.GetStorageObjectInfos(), {})),
              ICloudIOService::DeleteStatus::NOT_FOUND);
    EXPECT_EQ(LevelOnServer(), 9);
    EXPECT_EQ(LevelOnServer("extra"), -1);
}

TEST_F(CloudSave, WhatComesFromAnotherComputerDuringADeletionStaysKnown) {
    OverwriteOnServer(9);
    const Task<ICloudIOService::DeleteStatus> deletion =
        Data().DeleteDataAsync(records.GetStorageObjectInfos(), {});
    KnownCopy game(*records.GetSingleStorageObjectInfo("game"));
    // The deletion is already under way when the other computer's copy is agreed on. Its end must
    // not reset the version to the star, as it does for a record it has deleted.
    game.Agree("other9", R"({"level":9})");
    Await(deletion);
    EXPECT_EQ(game.Version(), "other9");
    EXPECT_EQ(LevelOnServer(), 9);
}

TEST_F(CloudSave, OneMissingObjectDoesNotSaveTheOthersFromDeletion) {
    using Status = ICloudIOService::DeleteStatus;
    Faults().offline = true;
    EXPECT_EQ(Await(Data().DeleteDataAsync(records.GetStorageObjectInfos(), {})), Status::FAIL);
    EXPECT_TRUE(DeviceStore::Has("game_VERSION"));
    Faults().offline = false;
    Server().Run("DELETE FROM objects WHERE key = 'game'");
    EXPECT_EQ(Await(Data().DeleteDataAsync(records.GetStorageObjectInfos(), {})), Status::NOT_FOUND);
    // The result speaks of the missing game alone. The other record is deleted all the same, and
    // its star allows a new one to be created.
    EXPECT_EQ(LevelOnServer("extra"), -1);
    EXPECT_EQ(DeviceStore::GetText("extra_VERSION"), "*");
}
