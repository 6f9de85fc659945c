#pragma once
#include "common/Progression/InGameStats.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/PropertyBasedProgressionHandler.h"
#include "common/Values/Kept.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"
#include "tests/common/Analytics/AnalyticsNotes.h"

#include <gtest/gtest.h>

using namespace Common;

// A store without the game's own decisions.
class PlainProgression : public PropertyBasedProgressionHandler {
    DESCRIBED(PlainProgression, PropertyBasedProgressionHandler)
public:
    void HandleProgression() override {}
    bool WasGameWon() override { return false; }
    bool IsBonusWinStreakLocked(bool) override { return isStreakLocked; }
    bool isStreakLocked = false;

    using PropertyBasedProgressionHandler::Get;
    using PropertyBasedProgressionHandler::GetOrSetLazy;
    using PropertyBasedProgressionHandler::Set;
};

// A player of today with a store, a level's stats, a lives timer and a clock that the test moves.
class ProgressionFixture : public testing::Test {
protected:
    ProgressionFixture() {
        Clock::DriveBySteps(Noon);
        Assets::AddFile("tables/ProgressionSettings.json", "{}");
        Assets::AddFile("tables/GameLevelsConfigDataAsset.json",
                        R"({ "_maxLevel": 5, "_excludedLevelIndices": [2, 3] })");
        Assets::AddFile("tables/BoosterAndPowerupSettings.json", R"({ "BoosterAndPowerupLibraries": [
            { "GameMode": "Match3", "BoosterLibrary": [{ "ItemID": "rocket" }, { "ItemID": "bomb" }] }] })");
        SceneObject* managers = SceneObject::Create("Managers");
        managers->AddComponent<InGameStats>();
        managers->AddComponent<NewLivesTimerManager>();
        store = managers->AddComponent<PlainProgression>();
    }

    // Nobody saw the clock being set: time has gone by, or the game was closed.
    static void SetMinutes(double minutes) {
        Clock::Pass(Noon + TimeSpan::FromMinutes(minutes) - Clock::UtcNow());
    }
    static Common::StatsCache& Stats() { return InGameStats::Instance()->StatsCache(); }

    static inline const DateTime Noon{2025, 6, 3, 12};
    Ref<PlainProgression> store;
    AnalyticsNotes analytics;
};
