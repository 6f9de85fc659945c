/*
 * Keeps the current set of daily missions: picks it, stores it, loads it again, and replaces it
 * when a tutorial set is finished or a day is over. Two tutorial sets come first and last until
 * they are completed; after them the weekday chooses the pool. InitializeService goes on with the
 * stored set through LoadSave or starts afresh through ResetTasks. SetOfTheMoment and DayHasEnded
 * read the count of completed tutorial sets from the device store, so it has to be right before a
 * set is loaded or rolled.
 */
#include "player/Missions/DailyMissionsService.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Rewards/RewardFlights.h"
#include "player/Save/PKXProgressionHandler.h"

#include <numeric>

namespace Snorb {

namespace {

const RemoteRecord<DailyMissionRotationData> remoteRotation{"DailyGoalsConfig"};

const Kept<int> ResetTimestamp{"AllDailyMissionTasksResetTimestamp", -1};
const Kept<std::vector<DailyMissionTaskType>> CurrentMissions{"CurrentMissions"};
// IsSetRewardPaid counts by being there, whatever its value, so for a new set it is deleted and
// not set to false.
const Kept<bool> IsSetRewardPaid{"AllDailyMissionsRewardPaid"}, AreMissionsNew{"NewMissionsAvailable"};
// These two count the first two sets.
const Kept<int> TutorialSetsCompleted{"TutorialDailyMissionsCompleted"};
const Kept<int> TutorialSetsStarted{"TutorialDailyMissionsStarted"};

void SetTutorialSetsCompleted(int sets) {
    TutorialSetsCompleted.Set(sets);
    TutorialSetsStarted.Set(std::min(sets + 1, 2));
}

// So many of the indices below the count, in their order.
std::vector<size_t> PickRandomTasksInOrder(size_t count, size_t maxCount) {
    std::vector<size_t> indices(count);
    std::iota(indices.begin(), indices.end(), 0);
    if (count <= maxCount) return indices;
    // For 3 of 5, a shuffle to 3, 0, 4, 1, 2 keeps 3, 0, 4 and sorts them to 0, 3, 4. LoadSave
    // rebuilds the list in the pool's order, so without the sort the missions could change places
    // after a restart.
    Random::Shuffle(indices);
    indices.resize(maxCount);
    std::ranges::sort(indices);
    return indices;
}

bool NeedsFeed(const DailyMissionTaskData& task) {
    return task.NeedsPosting() || task.NeedsPostsOfOthers();
}

}

DailyMissionsService::DailyMissionsService(const DailyMissionRotation& rotation, SignalBus& signals,
                                           ResourceService& resources, FeatureLockService& featureLocks,
                                           InventoryService& inventory,
                                           std::shared_ptr<Command<const DailyMission&>> showToast)
    : _dailyMissionTasksRotation{rotation.tutorialDailyMissions, rotation.tutorialDailyMissions2,
                                 rotation.taskDataList},
      _signals(signals), _resources(resources), _featureLocks(featureLocks), _inventory(inventory),
      _showToast(std::move(showToast)) {
    Listen();
}

void DailyMissionsService::InitializeService() {
    const DailyMissionRotationData remote = remoteRotation.Get();
    DailyMissionRotationData& inForce = _dailyMissionTasksRotation;
    // Each part is replaced only by one that has something in it, so a remote rotation without
    // tutorial missions leaves the built-in ones. The weekday pools are replaced as a whole, not
    // day by day.
    if (!remote.TutorialDailyMissions.taskDataList.empty())
        inForce.TutorialDailyMissions = remote.TutorialDailyMissions;
    if (!remote.TutorialDailyMissions2.taskDataList.empty())
        inForce.TutorialDailyMissions2 = remote.TutorialDailyMissions2;
    if (!remote.TaskDataList.empty()) inForce.TaskDataList = remote.TaskDataList;
    ValidateTutorialSetProgress();
    if (!LoadSave()) ResetTasks();
    // Counted last, once there are missions to take the steps. The exchange empties the list, so a
    // second call doesn't count them again.
    for (const Type type : std::exchange(_beforeLoading, {})) IncrementDailyMission(type);
}

void DailyMissionsService::ValidateTutorialSetProgress() {
    if (TutorialSetsStarted.Has()) return;
    const int levels = PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    // Each limit passed adds 1, so a player beyond both has 2 sets done and goes straight to the
    // weekday pools; max keeps a higher stored count. Writing the started count here makes this a
    // one-time step.
    SetTutorialSetsCompleted(std::max(TutorialSetsCompleted.Get(),
                                      (levels > TutorialSet1MaxLevel) + (levels > TutorialSet2MaxLevel)));
}

const DailyMissionTasks& DailyMissionsService::SetOfTheMoment() const {
    const DailyMissionRotationData& rotation = _dailyMissionTasksRotation;
    if (TutorialSetsCompleted.Get() == 0) return rotation.TutorialDailyMissions;
    if (TutorialSetsCompleted.Get() == 1) return rotation.TutorialDailyMissions2;
    // With only five pools, Saturday and Sunday (5 and 6) both use index 4. At least one pool has
    // to be there.
    return rotation.TaskDataList[std::min(size_t(GetDailyTasksIndex()), rotation.TaskDataList.size() - 1)];
}

// ---- how things stand

int DailyMissionsService::TotalTasks() const {
    return int(_currentDailyMissionList.size());
}

int DailyMissionsService::TotalCompletedTasks() const {
    return int(std::ranges::count_if(_currentDailyMissionList, &DailyMission::Completed));
}

int DailyMissionsService::TotalClaimableTasks() const {
    // Claimable holds for claimed missions too: with 3 reached and 1 of them claimed, 2 are left.
    return int(std::ranges::count_if(_currentDailyMissionList, &DailyMission::Claimable)) -
           TotalCompletedTasks();
}

bool DailyMissionsService::IsInFirstTutorialSet() {
    return TutorialSetsCompleted.Get() == 0;
}

bool DailyMissionsService::TutorialDailyMissionsCompleted() {
    return TutorialSetsCompleted.Get() > 1;
}

int DailyMissionsService::AllTasksResetTimestamp() const {
    // -1 stands for no end, as tutorial sets don't run out with the day.
    if (!TutorialDailyMissionsCompleted()) return -1;
    return std::min(_allTasksResetTimestamp, TimeUtility::TimestampEndOfDay());
}

bool DailyMissionsService::DayHasEnded() const {
    return TutorialDailyMissionsCompleted() && !Waits::IsEndOfToday(_allTasksResetTimestamp);
}

int DailyMissionsService::GetDailyTasksIndex() {
    // The pools begin with Monday while the week here begins with Sunday as 0: Monday gives (1 +
    // 6) % 7 = 0, and Sunday gives 6.
    return (int(Clock::UtcNow().GetDayOfWeek()) + 6) % 7;
}

bool DailyMissionsService::AreNewMissionsAvailable() {
    return AreMissionsNew.Get();
}

void DailyMissionsService::ClearNewMissionsFlag() {
    AreMissionsNew.Set(false);
}

// ---- from one set to the next

bool DailyMissionsService::CheckForTotalDailyCompletion(const SceneObject* picture) {
    if (TotalTasks() == 0 || TotalCompletedTasks() < TotalTasks()) return false;
    if (IsSetRewardPaid.Has()) return true;
    // Marked before paying, so a call made while the reward is given doesn't pay again.
    IsSetRewardPaid.Set(true);
    // A copy, because FinishTutorialSet overwrites _dailyMissionTasks through ResetTasks before
    // the reward flies.
    const EventRewardParameter reward = _dailyMissionTasks.AllTasksReward;
    PKXGiveReward::Give(reward, "goal", "missionsCompleted");
    if (!TutorialDailyMissionsCompleted()) FinishTutorialSet(); // the next set may move the picture
    if (auto* flights = RewardFlights::Instance())
        flights->Fly(reward, picture != nullptr ? std::optional(picture->Position()) : std::nullopt);
    return true;
}

void DailyMissionsService::FinishTutorialSet() {
    // Taken before ResetTasks empties the list. The completed count also goes up before that call,
    // so that SetOfTheMoment returns the next set.
    const int finishedTasks = TotalTasks();
    SetTutorialSetsCompleted(TutorialSetsCompleted.Get() + 1);
    ResetTasks();
    if (TutorialDailyMissionsCompleted()) {
        TutorialSetsDone();
        AnalyticsEventService::SendDailyMissionActionEvent("dailyGoalsCompleted", ToText(finishedTasks),
                                                           _dailyMissionTasks.TaskListIdentifier);
    } else {
        SecondSetBegun();
        AnalyticsEventService::SendDailyMissionActionEvent("tutorialComplete");
    }
}

void DailyMissionsService::DailyMissionEndTimeReached() {
    if (!TutorialDailyMissionsCompleted()) return;
    Log::Info("Daily Missions end time reached, resetting tasks");
    // LoadSave refuses a set whose day is over; one that still belongs to today is read back with
    // its progress.
    if (!LoadSave()) ResetTasks();
}

void DailyMissionsService::ResetTasks() {
    _currentDailyMissionList.clear();
    // Has to come before RollNewTasks, which may already store steps for the new missions under
    // such keys.
    for (const std::string& key : DeviceStore::KeysLike("DailyMission-*")) DeviceStore::Delete(key);
    IsSetRewardPaid.Delete();
    _dailyMissionTasks = SetOfTheMoment();
    _allTasksResetTimestamp = TimeUtility::TimestampEndOfDay();
    Log::Info(Format("Daily reset init: int seconds '{0}'", _allTasksResetTimestamp));

    RollNewTasks();
    Log::Info(Format("Initialized new Daily Missions, daily reset at: {0} = {1}", _allTasksResetTimestamp,
                     DateTime::FromUnixSeconds(_allTasksResetTimestamp)));
    AreMissionsNew.Set(true);
    Save();
    DailyTasksChanged();
}

void DailyMissionsService::KeepUpWithDay() {
    if (DayHasEnded()) DailyMissionEndTimeReached();
}

void DailyMissionsService::RollNewTasks() {
    // A copy, so the pool keeps what is dropped here. Dropping before picking lets other missions
    // take the free places.
    std::vector<DailyMissionTaskData> tasks = _dailyMissionTasks.taskDataList;
    // A child has no feed.
    if (DataCollectionManager::IsDataCollectionDisabled()) std::erase_if(tasks, NeedsFeed);
    for (const size_t index : PickRandomTasksInOrder(tasks.size(), MaxMissions)) AddMission(tasks[index]);
    // An area that the player has left behind counts as done.
    for (const auto& mission : AllOf(Type::CompleteArea)) {
        // With a targetCount of 3, an AreaIndex of 4 counts and one of 3 doesn't.
        if (mission->TaskData().targetCount < _inventory.AreaIndex())
            IncrementDailyMission(Type::CompleteArea);
    }
}

void DailyMissionsService::AddMission(const DailyMissionTaskData& task) {
    // DailyMission calls shared_from_this, which throws unless a shared_ptr owns the object.
    _currentDailyMissionList.push_back(std::make_shared<DailyMission>(task, _signals, _resources));
}

// ---- the device store

// False where there is nothing to go on with.
bool DailyMissionsService::LoadSave() {
    _allTasksResetTimestamp = ResetTimestamp.Get();
    if (!CurrentMissions.Has()) {
        Log::Warning("Loaded Daily Missions save file not initialized, resetting tasks");
        return false;
    }
    if (DayHasEnded()) {
        Log::Info("Loaded Daily Missions save file day has ended, resetting tasks");
        return false;
    }

    // What the set no longer holds is dropped.
    _dailyMissionTasks = SetOfTheMoment();
    _currentDailyMissionList.clear();
    std::vector<Type> saved = CurrentMissions.Get();
    for (const DailyMissionTaskData& task : _dailyMissionTasks.taskDataList) {
        const auto found = std::ranges::find(saved, task.taskType);
        if (found == saved.end()) continue;
        // Used up one by one, so a kind that was saved once brings back one mission, even if the
        // pool has it in several sizes.
        saved.erase(found);
        AddMission(task);
        // A new mission starts with no steps and a freshly chosen character; Load puts the stored
        // ones in their place.
        _currentDailyMissionList.back()->Load();
    }
    // The pool may have changed so far that none of the saved kinds is left; the callers then roll
    // a new set.
    if (_currentDailyMissionList.empty()) return false;
    Log::Info(Format("Daily Missions loading save data, daily reset at: {0} = {1}", AllTasksResetTimestamp(),
                     DateTime::FromUnixSeconds(_allTasksResetTimestamp)));
    DailyTasksChanged();
    return true;
}

void DailyMissionsService::Save() const {
    std::vector<Type> types;
    for (const auto& mission : _currentDailyMissionList) {
        types.push_back(mission->TaskType());
        mission->Save();
    }
    CurrentMissions.Set(types);
    // During the tutorial sets this stores -1; the first weekday set gets a stamp of its own in
    // ResetTasks.
    ResetTimestamp.Set(AllTasksResetTimestamp());
}

Task<InitializationModule::Result> InitializeDailyMissions::InitializeInternal() {
    // Nothing is awaited, so by the time Initialized is returned the service has loaded or rolled
    // its set.
    Container::App().Get<DailyMissionsService>().InitializeService();
    co_return Result::Initialized;
}

DESCRIBE(InitializeDailyMissions) {}

}
