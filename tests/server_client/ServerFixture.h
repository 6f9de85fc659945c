/*
 * Lets a test start, end and restart the game on several devices, each with a folder of its own,
 * while one database file serves them all. Prepare ends the running game, opens the device's
 * store, creates the handler and subscribes the test's records; Start also signs in. End notes the
 * time, and the next Prepare goes on from there. Tasks move on as the world is stepped, so tests
 * wait for them through Await.
 */
#pragma once
#include "app/Boot/Server/NakamaSnorbKey.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Time/Clock.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/BuiltInServerSettings.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"

#include <gtest/gtest.h>

using namespace QuorNakama;
using OnlineState = CloudServiceHandler::OnlineState;

// A stored value comes back reordered and respaced. False where either text is no JSON.
inline bool IsSameValue(std::string_view a, std::string_view b) {
    const Json value = Wire::ParseOrNull(a);
    // Without the check for null, two unreadable texts would count as equal.
    return !value.IsNull() && Wire::Sorted(value) == Wire::Sorted(Wire::ParseOrNull(b));
}

// An owner of two records in the device store, "game" and "extra". Each is one number.
class TwoRecords : public ICloudIOServiceSubscriber {
public:
    // While set, whatever the server sends is refused with an exception.
    bool cannotTake = false;

    static int Get(const std::string& key = "game") { return DeviceStore::GetInt(key); }
    static void Set(int level, const std::string& key = "game") { DeviceStore::SetInt(key, level); }

    std::string GetSubscriberKey() override { return "progression"; }
    std::string GetVersionKey(const std::string& key) override { return key + "_VERSION"; }
    // Reads the number at the moment of the call. For level 3 the value is {"level":3,"a":[1,2]}.
    std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string& key,
                                                                bool = false) override {
        return StorageObjectInfo{"PROGRESSION", "records", key, GetVersionKey(key),
                                 R"({"level":)" + std::to_string(Get(key)) + R"(,"a":[1,2]})"};
    }
    std::vector<StorageObjectInfo> GetStorageObjectInfos(bool = true, bool = false) override {
        return {*GetSingleStorageObjectInfo("game"), *GetSingleStorageObjectInfo("extra")};
    }
    Task<void> SaveSingleDataToRemote(std::string key, bool reload, bool ignoreVersion, bool) override {
        return CloudServiceHandler::CloudIO()->SaveDataAsync({*GetSingleStorageObjectInfo(key)}, reload,
                                                             ignoreVersion);
    }
    void UpdateLocalSaveData(const std::string& key, const std::string& json, bool) override {
        if (cannotTake) throw std::runtime_error("It can't be taken.");
        // The array beside the level is not kept, as it is the same in each object built above.
        Set(int(Json::Parse(json)["level"].AsInteger()), key);
    }
    // A plain comparison of the texts would see a difference wherever the server has respaced a
    // value.
    bool CompareData(const std::string&, const std::string& a, const std::string& b) override {
        return IsSameValue(a, b);
    }
};

// The handler and its services on any number of devices, one at a time, which share a built-in server.
class ServerFixture : public testing::Test {
protected:
    // Ends the game while the records and the scratch folder still exist; members are destroyed
    // after this body.
    ~ServerFixture() override { End(); }

    // The game is started on that device, a minute after the last one has ended. It has not connected yet.
    void Prepare(const std::string& device = "phone") {
        End();
        // The first start is thus at 12:01 on January 1, 2026.
        Clock::DriveBySteps(_now.AddMinutes(1));
        // The store is opened only once the folder is set, and End does nothing unless both
        // succeeded.
        _isRunning = Profile::SetFolder(_folder.Folder() + "/" + device) && DeviceStore::Open();
        // The file lies beside the devices' folders, so a new device finds the accounts and
        // objects of the others.
        Faults().file = _folder.Folder() + "/server.db";
        Instantiate(*Assets::Template("Boot/Progress"));
        Instantiate(*Assets::Template("Boot/NakamaHandler"));
        // Must follow the creation of the handler, through which Data() is reached.
        Data().SubscribeToIO(records);
    }
    void Start(const std::string& device = "phone") {
        Prepare(device);
        Await(Handler().Initialize());
    }

    template <class T>
    static T Await(const Task<T>& task) {
        // Gives up after 100,000 steps, nearly 28 minutes of play. Result then throws what the
        // task failed with, which tests of refusals rely on.
        for (int step = 0; task.IsRunning() && step < 100'000; step++) World::Step();
        return task.Result();
    }
    // Plays through the time at 60 steps a second, whereas Pass moves the clock without a step.
    // Pass also takes negative seconds.
    static void Steps(double seconds) { World::Steps(int(seconds * 60)); }
    static void Pass(double seconds) { Clock::SetUtcNow(Clock::UtcNow().AddSeconds(seconds)); }

    static NakamaHandler& Handler() { return *NakamaHandler::Instance(); }
    static NakamaDataManager& Data() { return Handler().DataManager(); }
    static NakamaAuthenticator& Auth() { return Handler().Authenticator(); }
    static Local::BuiltInServerSettings& Faults() { return *Local::builtInServerSettings; }
    static Local::Database& Server() { return Local::BuiltInServer::Running().GetRealm().db; }

    static Task<void> Save(int level) {
        TwoRecords::Set(level);
        return Data().SaveDataBySubscriberKeysAsync({"Progression"}, true, false, false);
    }
    // Of the account that is signed in; -1 where the server holds none.
    static int LevelOnServer(const std::string& key = "game") {
        // Asks the database directly, so a test sees what has reached the server and not what the
        // client believes.
        const Json row = Server().One("SELECT value FROM objects WHERE user_id = ? AND key = ?",
                                      {Handler().Connection().Session->UserId(), key});
        return row.IsNull() ? -1 : int(Json::Parse(row["value"].AsText())["level"].AsInteger());
    }
    bool Logged(std::string_view part) const {
        return std::ranges::any_of(log.Lines(),
                                   [&](const auto& line) { return line.text.find(part) != line.text.npos; });
    }

    void End() {
        // A second End does nothing, so a test may end the game itself before the destructor does.
        if (!std::exchange(_isRunning, false)) return;
        _now = Clock::UtcNow();
        DeviceStore::Close();
        World::Shutdown();
    }

    LogCapture log;
    TwoRecords records;

private:
    ScratchProfile _folder;
    DateTime _now{2026, 1, 1, 12, 0, 0};
    bool _isRunning = false;
};
