#pragma once
#include "engine/Core/Event.h"
#include "engine/Time/DateTime.h"
#include "player/Missions/MissionTypes.h"
#include "player/Missions/ShareTask.h"

namespace Common {
struct FeedPost;
struct PlacementData;
}

namespace Snorb {

// Which goals have changed. With none, the page only draws itself anew.
struct TasksUpdatedArgs {
    std::vector<int> ShareTaskIndices;
    bool OpenPostEditor = false;

    static TasksUpdatedArgs RefreshUI() { return {}; }
    // The magnet depends on the first share task.
    bool DailyMagnet() const { return WasUpdated(DailyTaskType::ShareTask1); }
    bool WasUpdated(DailyTaskType type) const;
};

// The four social goals that pay coins once a day: three posts to share, and a Snorbel won with the magnet. They
// begin anew when the game starts or their page shows them on a new day. It also remembers which of the player's new
// posts were shown.
class DailyCoinsService : public Object {
public:
    static constexpr std::array<int, 3> PostCharacterTargets = {1, 3, 9};
    static constexpr int TotalShareTasks = 3, TotalGoals = TotalShareTasks + 1;
    static constexpr int CoinsPerGoal = 100;

    DailyCoinsService();

    static Event<const TasksUpdatedArgs&>& OnTasksUpdated();

    // ---- What the player does

    void ClickShareTask(int index);
    // The server has taken this post. Answers the coins that it brings.
    int TryCompleteShareTask(const PlacementData& placement);
    // A magnet hunt has succeeded.
    void UseMagnet();
    void EnterSnorbHunt();
    // In each frame of their page. A day that is over still pays for the picture that is being made.
    void FollowDay(bool isComposing);
    void CheatSkipShareTaskTimer(int index);

    // ---- How things stand

    std::optional<ShareTask> GetTask(int index) const;
    bool TaskCompleted(int index) const;
    bool TaskCompleted(DailyTaskType type) const;
    bool TaskDisabled(int index) const;
    bool TaskDisabled(DailyTaskType type) const;
    bool FirstShareTaskCompleted() const { return TaskCompleted(0); }
    int CompletedGoals() const;
    // How many Snorbels a post must hold to be paid now. 0: none is.
    int PaidCharacterCount() const;
    int AllTasksResetTimestamp() const;
    bool DayHasEnded() const;
    DateTime NextResetTime() const { return DateTime::FromUnixSeconds(_allTasksResetTimestamp); }

    // ---- The player's newest post stands at the top of a list, once

    static bool HasLatestOwnPost();
    std::optional<FeedPost> TryGetLatestOwnPost() const;
    void HandleOwnPost(const FeedPost* ownPost);

    // ---- The device store

    void ResetTasks();
    void LoadSave();
    void Save() const;
    void ClearSave() const;

private:
    static bool IsValid(int index);
    int TryClaimShareTask(int index, int characterCount);
    void ClaimAndUnlockNext(int index);
    int PayGoal();
    void Changed(const TasksUpdatedArgs& changes) const;

    std::vector<ShareTask> _shareTasks;
    int _allTasksResetTimestamp = 0;
    bool _dailyMagnetCompleted = false, _allTasksRewardClaimed = false;
    std::set<std::string> _ownPostIdsHandled;
};

}
