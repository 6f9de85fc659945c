#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Core/Event.h"
#include "player/Missions/DailyMission.h"
#include "player/Signals/Command.h"

namespace Snorb {

struct CharacterResource;
class FeatureLockService;
class InventoryService;

// Owns the player's current missions. A new player works through two sets that never run out; after them each day, in
// UTC, brings the set of its weekday. It listens to the game from the start, and turns what happens into progress.
//
// How it does that stands in DailyMissionsService_Progress.cpp.
class DailyMissionsService : public Object {
public:
    using Type = DailyMissionTaskType;
    using Missions = std::vector<std::shared_ptr<DailyMission>>;

    static constexpr size_t MaxMissions = 12;
    // Who has won more levels than these when missions first come skips that set.
    static constexpr int TutorialSet1MaxLevel = 12, TutorialSet2MaxLevel = 32;

    DailyMissionsService(const DailyMissionRotation& rotation, SignalBus& signals, ResourceService& resources,
                         FeatureLockService& featureLocks, InventoryService& inventory,
                         std::shared_ptr<Command<const DailyMission&>> showToast);

    // At the start, when the save and the remote configuration are there.
    void InitializeService();
    // The missions were rolled or loaded.
    Event<> DailyTasksChanged;
    // A new player's two sets: all of the first can be claimed; the second has come; both are done.
    Event<> FirstSetReached, SecondSetBegun, TutorialSetsDone;

    // ---- How things stand

    const Missions& GetCurrentMissionList() const { return _currentDailyMissionList; }
    const EventRewardParameter& GetAllDailyMissionsClearedReward() const {
        return _dailyMissionTasks.AllTasksReward;
    }
    int TotalTasks() const;
    int TotalCompletedTasks() const;
    int TotalClaimableTasks() const; // reached and not claimed

    static bool IsInFirstTutorialSet();
    static bool TutorialDailyMissionsCompleted(); // both sets
    // -1 during the first two sets.
    int AllTasksResetTimestamp() const;
    bool DayHasEnded() const;
    static int GetDailyTasksIndex(); // Monday is 0

    static bool AreNewMissionsAvailable();
    static void ClearNewMissionsFlag();

    // ---- From one set to the next

    // True when all are claimed. The set's reward is then paid, once, and flies from its picture; one of the first two sets
    // gives way to the next.
    bool CheckForTotalDailyCompletion(const SceneObject* picture = nullptr);
    void DailyMissionEndTimeReached();
    void KeepUpWithDay();
    void ResetTasks();
    void DebugCompleteAllTasks() {}

    // ---- Progress. Nothing counts while missions are locked.

    // One step for the first of the type; for the first that names the character.
    void IncrementDailyMission(Type type);
    void IncrementDailyMission(Type type, const CharacterResource& character);
    // For all of the type: those that name the size or the character, or whatever they name.
    void IncrementDailyMission(Type type, PlacementType size);
    void IncrementDailyMission(Type type, std::string_view characterId);
    void IncrementDailyMission(Type type, int increment);
    void ResetDailyMission(Type type);

    // What the player has spent since the last time. The first visit to the home page begins it.
    void CountSpentCoins();
    // What happened in levels. A row of wins begins again with each level that was lost or left, which has ended his
    // streak; who goes on when the moves have run out, and wins, has lost none.
    void KeepWinsInRow(int streak);
    void CountLastLevel(); // by its stats, once: as the menu opens, or the player leaves
    void HandleBoosterUsage(int boostNumber);
    void HandlePowerupUsageMissions(const std::map<DailyMissionPowerupType, int>& uses);
    void HandlePieceMatch(const std::map<PieceType, int>& counts) {
        CountPieces(Type::PiecesMatched, counts);
    }
    void HandlePowerupCreated(const std::map<PieceType, int>& counts) {
        CountPieces(Type::PowerUpsCreated, counts);
    }

private:
    static void ValidateTutorialSetProgress();
    const DailyMissionTasks& SetOfTheMoment() const;
    bool LoadSave();
    void RollNewTasks();
    void AddMission(const DailyMissionTaskData& task);
    void Save() const;
    void FinishTutorialSet();

    void Listen();
    const Missions& MissionsOfToday();
    Missions AllOf(Type type);
    std::shared_ptr<DailyMission> FirstOf(Type type);
    void Increment(const std::shared_ptr<DailyMission>& mission, int increment);
    void CountPieces(Type type, const std::map<PieceType, int>& counts);

    DailyMissionRotationData _dailyMissionTasksRotation;
    SignalBus& _signals;
    ResourceService& _resources;
    FeatureLockService& _featureLocks;
    InventoryService& _inventory;
    std::shared_ptr<Command<const DailyMission&>> _showToast;

    DailyMissionTasks _dailyMissionTasks; // the current set
    Missions _currentDailyMissionList;
    int _allTasksResetTimestamp = 0;
    std::optional<int> _coinsCountCache;
    std::vector<Type> _beforeLoading; // such as a prize that was paid when the game ended
};

class InitializeDailyMissions : public InitializationModule {
    DESCRIBED(InitializeDailyMissions, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
