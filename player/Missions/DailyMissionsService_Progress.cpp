/*
 * Turns game events, spent money and the stats of played levels into steps of the current
 * missions. Listen ties the handlers to their events. Each handler looks up missions by type
 * through AllOf or FirstOf, and both go through MissionsOfToday, so that a new day is taken up
 * before a step counts. The steps then meet in Increment, which checks the locks, shows the toast
 * and reports a mission that is reached.
 */
#include "common/Progression/InGameStats.h"
#include "engine/App/App.h"
#include "engine/Text/Compare.h"
#include "match3/GameMode/StatDescriptions.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/CharacterResource.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Handler/NakamaDataManager.h"

namespace Snorb {

using enum DailyMissionTaskType;

void DailyMissionsService::Listen() {
    PKXProgressionHandler::OnLevelCleared().Add(*this, [this] {
        // This must run before the steps below are added, and the minus one leaves the present win
        // out. With 3 steps and a streak of 4, 3 is not above 3, and the win makes 4. With 3 steps
        // and a streak of 1, 3 is above 0, so the row is reset and the win makes 1.
        KeepWinsInRow(PKXProgressionHandler::Instance()->GetTotalWinStreak() - 1);
        for (const Type type : {BeatLevels, BeatLevels10, BeatLevelsInRow}) IncrementDailyMission(type);
    });
    PKXProgressionHandler::OnGreenCashChanged().Add(*this, [this](int change) {
        // Only a loss of cash is spending; the sign is turned, so that a change of -30 gives 30
        // steps.
        if (change < 0) IncrementDailyMission(SpendVerozAvoze, -change);
    });
    PKXProgressionHandler::OnBoostUsed().Add(this, &DailyMissionsService::HandleBoosterUsage);
    QuorNakama::NakamaDataManager::OnDataSaved().Add(this, &DailyMissionsService::CountSpentCoins);

    CollectionScoreService::OnCollectionScoreGained().Add(
        *this, [this](int gain) { IncrementDailyMission(EarnSquadPoints, gain); });
    InventoryService::OnSnorbelsAdded().Add(*this, [this](const PrizesChangedArgs& added) {
        // What came from one of these two sources counts for both types, anything else only as
        // collected. An event is one step, however much it adds.
        if (added.CharacterSource == CharacterSource::PermanentStore ||
            added.CharacterSource == CharacterSource::LtsPool)
            IncrementDailyMission(BuyAnySnorbels);
        IncrementDailyMission(CollectAnySnorbels);
    });
    InventoryService::OnAreaChanged().Add(
        *this, [this](const AreaChangedArgs&) { IncrementDailyMission(CompleteArea); });
    App::AtEnd([this] { CountLastLevel(); });
}

// What happens after midnight counts for the new day, also in a level that was begun before.
const DailyMissionsService::Missions& DailyMissionsService::MissionsOfToday() {
    if (!_currentDailyMissionList.empty()) KeepUpWithDay();
    return _currentDailyMissionList;
}

DailyMissionsService::Missions DailyMissionsService::AllOf(Type type) {
    // Works on a copy, so the service's own list keeps its other missions. Callers can also walk
    // the result while a toast or a listener of FirstSetReached runs, whatever becomes of the list
    // meanwhile.
    Missions missions = MissionsOfToday();
    std::erase_if(missions, [type](const auto& mission) { return mission->TaskType() != type; });
    return missions;
}

std::shared_ptr<DailyMission> DailyMissionsService::FirstOf(Type type) {
    const Missions& missions = MissionsOfToday();
    const auto found = std::ranges::find(missions, type, &DailyMission::TaskType);
    return found != missions.end() ? *found : nullptr;
}

// Takes null, so callers can pass on what FirstOf found without a check. The locks are asked
// before IncrementStep, so a locked mission keeps its count. If IncrementStep returns false,
// nothing is shown or sent.
void DailyMissionsService::Increment(const std::shared_ptr<DailyMission>& mission, int increment) {
    if (mission == nullptr || _featureLocks.IsFeatureLocked(Feature::Missions) || !mission->Unlocked() ||
        !mission->IncrementStep(increment))
        return;
    _showToast->Execute(*mission);
    if (!mission->Claimable()) return;
    // Missions already claimed count as well: in a set of 4, 1 claimed and 3 claimable fire the
    // event.
    if (IsInFirstTutorialSet() && TotalClaimableTasks() + TotalCompletedTasks() == TotalTasks())
        FirstSetReached();

    const std::string description = mission->TaskDescription();
    if (description.empty()) return;
    const std::vector<DailyMissionTaskData>& tasks = _dailyMissionTasks.taskDataList;
    // The event carries the task's place in the configured list, counted from 1, so the third task
    // sends 3. The size tells apart tasks that share a type.
    const auto task = std::ranges::find_if(tasks, [&](const DailyMissionTaskData& other) {
        return other.taskType == mission->TaskType() && other.snorbSize == mission->TaskData().snorbSize;
    });
    AnalyticsEventService::SendDailyMissionEvent(
        description, "mainGame", _dailyMissionTasks.TaskListIdentifier, int(task - tasks.begin()) + 1,
        TotalTasks(), QuestProgressionState::Finished);
}

void DailyMissionsService::IncrementDailyMission(Type type) {
    // Without missions yet, the step is put by instead of lost. Only this overload does so; the
    // others find nothing in an empty list and drop theirs.
    if (_currentDailyMissionList.empty()) return _beforeLoading.push_back(type);
    Increment(FirstOf(type), 1);
}

void DailyMissionsService::IncrementDailyMission(Type type, const CharacterResource& character) {
    for (const auto& mission : AllOf(type)) {
        // Returns after the first match, so one character moves one mission, unlike the overload
        // for an id, which moves all that name it.
        if (EqualsIgnoreCase(mission->CharacterName(), character.Name)) return Increment(mission, 1);
    }
}

void DailyMissionsService::IncrementDailyMission(Type type, PlacementType size) {
    for (const auto& mission : AllOf(type)) {
        if (mission->TaskData().snorbSize == size) Increment(mission, 1);
    }
}

void DailyMissionsService::IncrementDailyMission(Type type, std::string_view characterId) {
    for (const auto& mission : AllOf(type)) {
        if (EqualsIgnoreCase(mission->CharacterName(), characterId)) Increment(mission, 1);
    }
}

void DailyMissionsService::IncrementDailyMission(Type type, int increment) {
    for (const auto& mission : AllOf(type)) Increment(mission, increment);
}

void DailyMissionsService::ResetDailyMission(Type type) {
    if (const auto mission = FirstOf(type)) mission->ResetProgress();
}

// ---- what happened in levels

void DailyMissionsService::KeepWinsInRow(int streak) {
    const auto mission = FirstOf(BeatLevelsInRow);
    // Fewer steps than the streak are left alone, since a mission can come in the middle of a row.
    // Only more steps than wins show that the row was broken.
    if (mission != nullptr && mission->CurrentStepCount() > streak) ResetDailyMission(BeatLevelsInRow);
}

void DailyMissionsService::CountLastLevel() {
    using enum DailyMissionPowerupType;
    using Stats = Common::StatDescriptions;
    using Match3Stats = Match3::StatDescriptions;
    StatsCache& stats = InGameStats::Instance()->StatsCache();
    std::map<DailyMissionPowerupType, int> used;
    // The order of this list ties each powerup to its numbered stat: Hammer reads 1, RowSweep 2,
    // ColumnSweep 3 and Shuffle 4. Changing it would credit the wrong powerup.
    for (int number = 1; const DailyMissionPowerupType powerup : {Hammer, RowSweep, ColumnSweep, Shuffle})
        used[powerup] = stats.Take(Stats::Numbered(Stats::NUM_POWERUP, number++));
    HandlePowerupUsageMissions(used);
    const auto count = [&stats](std::string (*keyOf)(PieceType)) {
        std::map<PieceType, int> counts;
        for (const PieceType type : ValuesOf<PieceType>()) {
            // Kinds with no amount stay out of the map; CountPieces reads a missing kind as 0.
            if (const int amount = stats.Take(keyOf(type)); amount > 0) counts[type] = amount;
        }
        return counts;
    };
    HandlePieceMatch(count(&Match3Stats::GetPieceMatchedStat));
    HandlePowerupCreated(count(&Match3Stats::GetPowerupCreatedStat));
}

void DailyMissionsService::HandleBoosterUsage(int boostNumber) {
    // Counted before the number is checked, so an unexpected number still moves this mission, but
    // not the one for a specific boost.
    IncrementDailyMission(Match3UseAnyBoosts);
    if (boostNumber < 1 || boostNumber > 3)
        return Log::Warning(
            Format("DailyMissionService: HandleBoosterUsage called with unexpected booster number: {0}",
                   boostNumber));
    const auto mission = FirstOf(Match3UseSpecificBoosts);
    // The boost's number is compared with the enum's value, so Rocket must stay 1, Bomb 2 and
    // Disco 3.
    if (mission != nullptr && int(mission->TaskData().powerupType) == boostNumber) Increment(mission, 1);
}

void DailyMissionsService::HandlePowerupUsageMissions(const std::map<DailyMissionPowerupType, int>& uses) {
    int total = 0;
    // Whatever stands up to Disco in the enum is a boost and adds nothing: Rocket 2, Hammer 1 and
    // Shuffle 3 make 4. A new powerup must therefore come after Disco.
    for (const auto& [powerup, count] : uses) total += powerup > DailyMissionPowerupType::Disco ? count : 0;
    Increment(FirstOf(Match3UseAnyPowerups), total);

    const auto mission = FirstOf(Match3UseSpecificPowerups);
    if (mission != nullptr && uses.contains(mission->TaskData().powerupType))
        Increment(mission, uses.at(mission->TaskData().powerupType));
}

void DailyMissionsService::CountPieces(Type type, const std::map<PieceType, int>& counts) {
    for (const auto& mission : AllOf(type)) {
        int total = 0;
        // A mission may name several kinds, and their counts are added: 10 of one and 5 of another
        // make 15 steps.
        for (const PieceType piece : mission->TaskData().PieceTypes)
            total += counts.contains(piece) ? counts.at(piece) : 0;
        Increment(mission, total);
    }
}

// What is missing since the last look was spent.
void DailyMissionsService::CountSpentCoins() {
    const int coins = PKXProgressionHandler::Instance()->GetNumCoins();
    // The exchange sets the new mark on each call, also when the coins have grown. With no mark
    // yet, before equals coins and nothing counts. From 500 to 420, 80 steps are counted.
    const int before = std::exchange(_coinsCountCache, coins).value_or(coins);
    if (coins < before) IncrementDailyMission(SpendCoins, before - coins);
}

}
