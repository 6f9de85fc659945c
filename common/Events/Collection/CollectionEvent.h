#pragma once
#include "common/Events/Collection/StepGoalEvent.h"

namespace Common {

// The player collects one kind of thing in won levels. A leaderboard may follow the last step.
class CollectionEventDataAsset : public StepGoalEventDataAsset {
    DESCRIBED(CollectionEventDataAsset, StepGoalEventDataAsset)

public:
    CollectionEventDataAsset() { _gameMode = EventGameModeTypes::Match3; }

    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    std::string EventGoal() const override { return _eventGoal; }
    std::optional<std::string> GoalInLevels() const override { return _eventGoal; }
    std::string LeaderboardModeEventId() const override { return _leaderboardModeEventId; }
    // Else completed steps wait for the player's claim, or for the event's end.
    bool AutomaticallyGiveRewards() const { return _automaticallyGiveRewards; }

private:
    bool _automaticallyGiveRewards = true;
    std::string _eventGoal, _leaderboardModeEventId;
};

struct CollectionEventSaveData : StepGoalEventSaveData {
    RECORD(CollectionEventSaveData, StepGoalEventSaveData)
    bool LeaderboardMode = false; // the steps are done, and the leaderboard has begun
    bool HasShownTeaserPopup = false;

    // Moves the progress of an older record to where it is kept now; false when there was none.
    bool UpgradeSaveData();

    bool operator==(const CollectionEventSaveData&) const = default;
};

class CollectionEvent : public StepGoalEvent<CollectionEventSaveData> {
public:
    bool AutomaticallyGiveRewards() const override { return _automaticallyGiveRewards; }
    CollectionEventSaveData& CollectionEventProgress() { return _eventProgress; }

protected:
    void OnRecordCreated(const BaseEventDataAsset& eventData) override;
    void OnRecordRead(const BaseEventDataAsset& eventData) override;

private:
    bool _automaticallyGiveRewards = true;
};

}
