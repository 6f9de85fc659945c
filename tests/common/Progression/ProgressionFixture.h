#pragma once
#include "common/Progression/InGameStats.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/PropertyBasedProgressionHandler.h"
#include "common/Progression/StoredDate.h"
#include "common/Services/IAnalyticsManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"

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

// Remembers what it was told: "+coins 50 =1050 gameplay/level hardCurrency".
class AnalyticsNotes : public IAnalyticsManager {
public:
    AnalyticsNotes() { TakeRole(); }

    std::string Take() { return std::exchange(notes, {}); }
    std::string notes;
    CurrencyChange last;

    void SendEarnVirtualCurrency(const CurrencyChange& change) override { Note('+', change); }
    void SendSpendVirtualCurrency(const CurrencyChange& change) override { Note('-', change); }
    void SendAbTestInfo(std::string_view name, std::string_view group) override {
        notes += Format("test {0} {1};", name, group);
    }
    void SendAbTestExecutionInfo(std::string_view name, std::string_view group) override {
        notes += Format("shown {0} {1};", name, group);
    }
    std::string GetAnalyticNameFromType(std::string_view type) override {
        return "<" + std::string(type) + ">";
    }
    void SendLevelStart(std::string_view, int, int) override {}
    void SendLevelComplete(std::string_view, int) override {}
    void SendLevelLost(std::string_view, int) override {}
    void SendLevelContinueDialogShown(std::string_view, int) override {}
    void SendLevelContinue(std::string_view, int, std::string_view) override {}
    void SendLevelRetry(std::string_view, int) override {}
    void SendLevelExit(std::string_view, int) override {}
    void SendCrashReport(std::string_view, int) override {}

private:
    void Note(char sign, const CurrencyChange& c) {
        last = c;
        notes += Format("{0}{1} {2} ={3} {4}/{5} {6};", sign, c.currencyName, c.amount, c.balance, c.source,
                        c.subsource, c.itemType);
    }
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

    static void SetMinutes(double minutes) { Clock::SetUtcNow(Noon + TimeSpan::FromMinutes(minutes)); }
    static Common::StatsCache& Stats() { return InGameStats::Instance()->StatsCache(); }

    static inline const DateTime Noon{2025, 6, 3, 12};
    Ref<PlainProgression> store;
    AnalyticsNotes analytics;
};
