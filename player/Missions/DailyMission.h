#pragma once
#include "player/Missions/DailyMissionData.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class ResourceService;

// The names are stored. A mission is Locked until it is claimed, or Available where it was loaded with its count reached.
enum class DailyMissionStatus { Locked, Available, Claimed };

// One of the day's missions: how far the player has come with it, kept in the device store, and its reward. Every
// change is told with a DailyMissionUpdatedSignal. It lives while its set is the current one.
class DailyMission : public std::enable_shared_from_this<DailyMission> {
public:
    DailyMission(DailyMissionTaskData taskData, SignalBus& signals, const ResourceService& resources);

    const DailyMissionTaskData& TaskData() const { return _taskData; } // a copy, with its badge
    DailyMissionTaskType TaskType() const { return _taskData.taskType; }
    DailyMissionStatus Status() const { return _status; }
    int CurrentStepCount() const { return _currentStepCount; }
    const std::string& CharacterName() const { return _characterName; }
    std::string TaskDescription() const;

    // The player has won enough levels for it to count.
    bool Unlocked() const;
    // Its count is reached, claimed or not.
    bool Claimable() const { return _currentStepCount >= _taskData.stepCount; }
    bool Completed() const { return _status == DailyMissionStatus::Claimed && Claimable(); }
    bool Disabled() const { return _status == DailyMissionStatus::Locked; }

    // False when nothing was added.
    bool IncrementStep(int increment);
    // One that has reached its count keeps it.
    void ResetProgress();
    // False, and nothing is paid, before it has reached its count and after it was claimed.
    bool Claim();

    void Save() const;
    void Load();

private:
    std::string ChooseCharacter() const;
    void SetBadge();
    void SetSteps(int steps);
    void Changed();
    std::string Key(std::string_view name) const;

    DailyMissionTaskData _taskData;
    SignalBus& _signals;
    const ResourceService& _resources;
    DailyMissionStatus _status = DailyMissionStatus::Locked;
    int _currentStepCount = 0;
    std::string _characterName;
};

}
