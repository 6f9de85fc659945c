/*
 * Brings up the services and the save for a test, and can bring them down and up again in the
 * middle of one. Start does the work in a fixed order: clock and seed, device store, tables,
 * container, and then the Boot/Progress objects with one step of the world. Restart commits the
 * store, shuts the world down and goes through Start again at the same time of day, so that the
 * store is what links the two runs. The static helpers play levels and give characters, and
 * FixedChance takes the luck out of draws.
 */
#pragma once
#include "common/Progression/InGameStats.h"
#include "engine/Container/Installer.h"
#include "engine/Core/Random.h"
#include "engine/Time/Clock.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/engine/Store/ProfileFixture.h"

namespace Snorb {

// The game's services and the player's save, without any screen, on 10 January 2026. There are three small areas of 4,
// 6 and 2 stars, and 13 levels; all other tables are the game's own.
class PlayerFixture : public ProfileFixture {
protected:
    PlayerFixture() { Start(); }
    // Runs before the destructor of ProfileFixture, so the world is down by the time the base
    // class cleans up.
    ~PlayerFixture() override { World::Shutdown(); }

    // As if the game was killed after this frame. What `meanwhile` does happens before the services are made.
    void Restart(const std::function<void()>& meanwhile = {}) {
        // Kept across the shutdown, because the default date of Start would take the clock back to
        // 10 January.
        const DateTime now = Clock::UtcNow();
        DeviceStore::Commit();
        World::Shutdown();
        StartRun();
        Start(now, meanwhile);
    }

    template <class T>
    static T& Service() {
        return Container::App().Get<T>();
    }
    // Looked up at each call: Restart makes a new handler, and a reference kept from before it
    // would point to the old one.
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
    static InventoryService& Inventory() { return Service<InventoryService>(); }
    static ResourceService& Resources() { return Service<ResourceService>(); }

    // What the cloud keeps of him, by the keys.
    using Records = std::map<std::string, std::string>;
    static Records SavedRecords() {
        Records all;
        for (const StorageObjectInfo& object : Player().GetStorageObjectInfos(true, false))
            all[object.Key] = object.Data;
        return all;
    }
    static Json Merge(const std::string& key, const Records& before, const Records& here,
                      const Records& there) {
        // The key must be in all three records, as at() throws for one that is missing.
        return Player().MergeData(key, Json::Parse(before.at(key)), Json::Parse(here.at(key)),
                                  Json::Parse(there.at(key)));
    }

    // A won level brings 10 coins.
    static void PlayLevel(bool isWon = true) {
        Player().PrepareToEnterLevel("Match3", "level");
        StatsCache& stats = InGameStats::Instance()->StatsCache();
        // Without this the results of the level before would be paid once more. A lost level is
        // simply a cache that stays empty.
        stats.Clear();
        if (isWon) {
            stats.Set("NUM_COINS", 10);
            for (const char* key : {"MATCH3_LEVELS_COMPLETED", "NUM_STARS", "NUM_LIVES"}) stats.Set(key, 1);
        }
        Player().HandleProgression();
    }
    static void WinLevels(int count) {
        while (count-- > 0) PlayLevel();
    }
    static void Give(const std::string& name, int copies = 1,
                     PlacementType size = PlacementType::CharacterSmall) {
        while (copies-- > 0)
            Inventory().AddPurchasedSnorb(name, Resources().GetCharacterSource(name), size, "", "", true,
                                          true);
    }

private:
    static void Start(DateTime now = DateTime(2026, 1, 10), const std::function<void()>& meanwhile = {}) {
        Clock::DriveBySteps(now);
        Random::Seed(1);
        EXPECT_TRUE(DeviceStore::Open());
        // Written at each start, since a test may have emptied the store, and before
        // DataCollectionManager is initialized below.
        DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 1);
        Assets::AddFile("tables/ProgressionSettings.json", "{}");
        Assets::AddFile("tables/GameLevelsConfigDataAsset.json", R"({ "_maxLevel": 13 })");
        // "Total Levels" runs on from area to area: 4, 10 and 12 make areas of 4, 10 - 4 = 6 and
        // 12 - 10 = 2 stars.
        Assets::AddFile("tables/GameData/AreaData.json", R"({ "AreaDataList": [
            { "Area": "A", "Pulls": [1, 3], "Total Levels": 4, "New Snorb % Increase": 100, "Guaranteed Total": 5 },
            { "Area": "B", "Pulls": [1, 2, 3], "Total Levels": 10 },
            { "Area": "C", "Pulls": [2], "Total Levels": 12 } ] })");
        // Comes after the fixture's own tables, so that a test can replace them, and before the
        // services are made, so that they start with the replaced ones.
        if (meanwhile) meanwhile();
        DataCollectionManager::Initialize();
        Assets::Template<Installer>("Boot/ProjectContext")->InstallBindings(Container::App());
        Container::App().Build();
        Instantiate(*Assets::Template("Boot/Progress"));
        World::Step();
    }
};

// Always draws the first or the last of what there is to draw.
class FixedChance : public RandomSource {
public:
    static void Use(bool first) { Random::SetMain(std::make_shared<FixedChance>(first)); }
    explicit FixedChance(bool first) : RandomSource(0), _first(first) {}
    // The lowest or the highest number there is, which picks the first or the last candidate. The
    // seed of 0 given to the base class has no effect on it.
    std::uint64_t Next() override { return _first ? 0 : ~std::uint64_t(0); }

private:
    bool _first;
};

}
