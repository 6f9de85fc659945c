/*
 * Keeps the day's share tasks and magnet goal, pays coins for them and stores their progress on
 * the device. A post goes through TryCompleteShareTask, which claims at most one task, unlocks the
 * next and pays through PayGoal, as the magnet does. Changes end in Changed, which saves and then
 * tells the listeners. The constructor and FollowDay start the goals afresh when the kept reset
 * time no longer belongs to today.
 */
#include "player/Missions/DailyCoinsService.h"

#include "common/Posts/FeedPost.h"
#include "common/Time/TimeUtility.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "player/Rewards/CoinsUtility.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

namespace {

using enum DailyTaskStatus;

// The default of -1 marks a device without a save; the constructor takes zero and below as a
// reason to reset.
const Kept<int> ResetTimestamp{"AllTasksResetTimestamp", -1};
const Kept<bool> IsMagnetCompleted{"DailyMagnetCompleted"}, AreAllClaimed{"AllTasksRewardClaimed"};

void AddCoins() {
    CoinsUtility::Add(DailyCoinsService::CoinsPerGoal, "DailyCoinsService");
}

AppStatic<Event<const TasksUpdatedArgs&>> onTasksUpdated;

// Just the first task starts open. The others wait until ClaimAndUnlockNext has claimed the one
// before.
std::vector<ShareTask> InitialShareTasks() {
    return {{0, Unlocked}, {1, Locked}, {2, Locked}};
}

// The magnet needs no entry of its own: index 0 stands for ShareTask1, and DailyMagnet() answers
// true with it.
TasksUpdatedArgs AllTasks() {
    return {{0, 1, 2}};
}

// Counts on the share tasks having consecutive enum values. The magnet is no share task, so
// callers sort it out first.
int IndexOf(DailyTaskType shareTask) {
    return int(shareTask) - int(DailyTaskType::ShareTask1);
}

}

bool TasksUpdatedArgs::WasUpdated(DailyTaskType type) const {
    return type == DailyTaskType::Magnet ? DailyMagnet()
                                         : std::ranges::count(ShareTaskIndices, IndexOf(type)) > 0;
}

DailyCoinsService::DailyCoinsService() : _shareTasks(InitialShareTasks()) {
    if (ResetTimestamp.Get() <= 0) {
        ResetTasks();
        return;
    }
    // Loads into the tasks made by the initializer list, and may still reset them if the saved day
    // is over.
    LoadSave();
    Log::Info(Format("DailyCoins loading save data, daily reset in: {0} ticks = {1}", _allTasksResetTimestamp,
                     NextResetTime()));
}

Event<const TasksUpdatedArgs&>& DailyCoinsService::OnTasksUpdated() {
    return *onTasksUpdated;
}

void DailyCoinsService::Changed(const TasksUpdatedArgs& changes) const {
    // Saved before the event, so a listener that reads the device store finds the new state.
    Save();
    (*onTasksUpdated)(changes);
}

// ---- what the player does

void DailyCoinsService::ClickShareTask(int index) {
    if (!IsValid(index)) return;
    const ShareTask& task = _shareTasks[size_t(index)];
    if (task.Disabled()) return Log::Warning(task.ToString() + " is locked");
    if (task.Status() == PendingRewards) Log::Info(task.ToString() + " reward is still on cooldown");
    // Repeating claims the task again but pays nothing, since PayGoal is not called here. A task
    // on cooldown is merely logged, and the editor opens for it too.
    if (task.Status() == Repeatable) {
        ClaimAndUnlockNext(index);
        Log::Info(task.ToString() + " repeated");
    }
    Changed({.ShareTaskIndices = {index}, .OpenPostEditor = true});
}

int DailyCoinsService::TryCompleteShareTask(const PlacementData& placement) {
    const int characterCount = int(placement.Characters.size());
    Log::Info(Format("Trying to complete share tasks with post containing {0} characters", characterCount));
    TasksUpdatedArgs changes;
    int coins = 0;
    for (int index = 0; index < TotalShareTasks; index++) {
        coins = TryClaimShareTask(index, characterCount);
        // Zero means that this task was not claimed. After a claim the loop must stop, or the next
        // turn would overwrite coins with 0. Example: with task 0 claimed and task 1 open, a post
        // of 3 characters brings 100 coins and reports indices 1 and 2, as task 2 may have been
        // unlocked.
        if (coins == 0) continue;
        changes.ShareTaskIndices.push_back(index);
        if (index + 1 < TotalShareTasks) changes.ShareTaskIndices.push_back(index + 1);
        break;
    }
    // Sent even when nothing was claimed; the list is then empty and the page just redraws.
    Changed(changes);
    return coins;
}

int DailyCoinsService::TryClaimShareTask(int index, int characterCount) {
    const ShareTask& task = _shareTasks[size_t(index)];
    if (task.Status() != Unlocked) return 0;
    const int target = PostCharacterTargets[size_t(index)];
    // The count must match exactly: for a target of 3, neither 2 nor 4 characters will do.
    if (characterCount != target) {
        Log::Warning(Format("Post containing {0} characters doesn't fulfil task index {1}, expected {2}",
                            characterCount, index, target));
        return 0;
    }
    // Claimed before PayGoal, which counts the completed goals and has to find this one among
    // them.
    ClaimAndUnlockNext(index);
    Log::Info(task.ToString() + " reward claimed");
    return PayGoal();
}

void DailyCoinsService::ClaimAndUnlockNext(int index) {
    _shareTasks[size_t(index)].Claim();
    const size_t next = size_t(index) + 1;
    // A next task that is already past Locked keeps its status, which matters when an earlier task
    // is repeated.
    if (next < _shareTasks.size() && _shareTasks[next].Status() == Locked) _shareTasks[next].Unlock();
}

void DailyCoinsService::UseMagnet() {
    if (!FirstShareTaskCompleted()) return Log::Warning("Daily Magnet locked, first ShareTask not completed");
    // The exchange sets the flag before PayGoal counts it, and lets later hunts of the same day
    // pay nothing.
    if (!std::exchange(_dailyMagnetCompleted, true)) PayGoal();
    Log::Warning("Daily Magnet not implemented yet");
    Changed(AllTasks());
}

// The last goal of the day pays twice.
int DailyCoinsService::PayGoal() {
    AddCoins();
    // With four goals at 100 coins, the first three bring 100 each and the last 200, so a full day
    // is worth 500.
    if (CompletedGoals() < TotalGoals) return CoinsPerGoal;
    // Set together with the bonus and cleared by ResetTasks, so the bonus is paid once between
    // resets.
    if (std::exchange(_allTasksRewardClaimed, true)) {
        Log::Warning("All tasks reward already claimed");
        return CoinsPerGoal;
    }
    AddCoins();
    Log::Info("All daily tasks reward claimed");
    return 2 * CoinsPerGoal;
}

void DailyCoinsService::EnterSnorbHunt() {
    Changed(AllTasks());
}

void DailyCoinsService::FollowDay(bool isComposing) {
    // While a picture is being made and a share task is open, the reset waits. With no open task,
    // composing doesn't hold it back.
    if (DayHasEnded() && !(isComposing && PaidCharacterCount() > 0)) ResetTasks();
}

void DailyCoinsService::CheatSkipShareTaskTimer(int index) {
    if (IsValid(index) && _shareTasks[size_t(index)].CheatSkipTimer()) Changed({{index}});
}

// ---- how things stand

bool DailyCoinsService::IsValid(int index) {
    const bool isValid = index >= 0 && index < TotalShareTasks;
    if (!isValid) Log::Warning(Format("Invalid ShareTask index {0}", index));
    return isValid;
}

std::optional<ShareTask> DailyCoinsService::GetTask(int index) const {
    // Hands out a copy, so changing it leaves the service's own task as it was.
    return IsValid(index) ? std::optional(_shareTasks[size_t(index)]) : std::nullopt;
}

bool DailyCoinsService::TaskCompleted(int index) const {
    return IsValid(index) && _shareTasks[size_t(index)].Completed();
}

bool DailyCoinsService::TaskCompleted(DailyTaskType type) const {
    return type == DailyTaskType::Magnet ? _dailyMagnetCompleted : TaskCompleted(IndexOf(type));
}

bool DailyCoinsService::TaskDisabled(int index) const {
    // An index out of range counts as disabled, while TaskCompleted answers false for it.
    return !IsValid(index) || _shareTasks[size_t(index)].Disabled();
}

bool DailyCoinsService::TaskDisabled(DailyTaskType type) const {
    return type == DailyTaskType::Magnet ? !FirstShareTaskCompleted() : TaskDisabled(IndexOf(type));
}

int DailyCoinsService::CompletedGoals() const {
    return int(std::ranges::count_if(_shareTasks, &ShareTask::Completed)) + _dailyMagnetCompleted;
}

int DailyCoinsService::PaidCharacterCount() const {
    // The first open task decides. With task 0 claimed and task 1 open, the answer is 3.
    const auto open = std::ranges::find(_shareTasks, Unlocked, &ShareTask::Status);
    return open != _shareTasks.end() ? PostCharacterTargets[size_t(open - _shareTasks.begin())] : 0;
}

int DailyCoinsService::AllTasksResetTimestamp() const {
    // A kept time beyond the end of today is cut down to it.
    return std::min(_allTasksResetTimestamp, TimeUtility::TimestampEndOfDay());
}

bool DailyCoinsService::DayHasEnded() const {
    return !Waits::IsEndOfToday(_allTasksResetTimestamp);
}

// ---- the player's newest post

bool DailyCoinsService::HasLatestOwnPost() {
    return QuorNakama::NakamaPlayerFeed::LatestOwnPostResponse().has_value();
}

std::optional<FeedPost> DailyCoinsService::TryGetLatestOwnPost() const {
    const std::optional<CreatePostResponsePayload> reply =
        HasLatestOwnPost() ? QuorNakama::NakamaPlayerFeed::LatestOwnPostPayload() : std::nullopt;
    if (!reply || !reply->Post) return std::nullopt;
    const FeedPost& post = *reply->Post;
    // This method doesn't mark the post itself. Until HandleOwnPost is called with it, the same
    // post is offered again.
    if (_ownPostIdsHandled.contains(post.Id)) {
        Log::Info("Skipping already handled own post id '" + post.Id + "'");
        return std::nullopt;
    }
    if (post.ValidPlacementData()) return post;
    Log::Warning("Skipped latest own post id '" + post.Id + "', contains invalid placement data");
    return std::nullopt;
}

void DailyCoinsService::HandleOwnPost(const FeedPost* ownPost) {
    if (ownPost == nullptr) return Log::Warning("HandleOwnPost: ownPost is null");
    // Kept in memory alone: Save doesn't write these ids, and ResetTasks leaves them in place.
    _ownPostIdsHandled.insert(ownPost->Id);
    Log::Info("Handled own post id '" + ownPost->Id + "'");
}

// ---- the device store

void DailyCoinsService::ResetTasks() {
    _allTasksResetTimestamp = TimeUtility::TimestampEndOfDay();
    Log::Info(Format("Daily reset init: int seconds '{0}'", _allTasksResetTimestamp));
    _shareTasks = InitialShareTasks();
    // The bonus flag has to fall with the goals, or the new day's last goal would pay single.
    _dailyMagnetCompleted = _allTasksRewardClaimed = false;
    Log::Info(Format("Initialized new DailyCoins, daily reset in: {0} ticks = {1}", _allTasksResetTimestamp,
                     NextResetTime()));
    Changed(TasksUpdatedArgs::RefreshUI());
}

void DailyCoinsService::LoadSave() {
    _allTasksResetTimestamp = ResetTimestamp.Get();
    if (_allTasksResetTimestamp < 1) {
        Log::Warning("Loaded DailyCoins save file not initialized, resetting tasks");
        return ResetTasks();
    }
    // Needs the reset time read above. The goals of a past day are dropped unread, and ResetTasks
    // saves over them and sends its own event.
    if (DayHasEnded()) {
        Log::Info("Loaded DailyCoins save file day has ended, resetting tasks");
        return ResetTasks();
    }
    _dailyMagnetCompleted = IsMagnetCompleted.Get();
    _allTasksRewardClaimed = AreAllClaimed.Get();
    for (ShareTask& task : _shareTasks) task.Load();
    (*onTasksUpdated)(TasksUpdatedArgs::RefreshUI());
}

void DailyCoinsService::Save() const {
    ResetTimestamp.Set(_allTasksResetTimestamp);
    IsMagnetCompleted.Set(_dailyMagnetCompleted);
    AreAllClaimed.Set(_allTasksRewardClaimed);
    for (const ShareTask& task : _shareTasks) task.Save();
}

// Clears the store but not the goals in memory, so the next Changed writes them back.
void DailyCoinsService::ClearSave() const {
    ResetTimestamp.Delete();
    IsMagnetCompleted.Delete();
    AreAllClaimed.Delete();
    for (const ShareTask& task : _shareTasks) task.ClearSave();
}

}
