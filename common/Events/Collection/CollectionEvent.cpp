/*
 * Connects a collection event's definition with its organizer and its record, moving older
 * progress to its present field when a record is read.
 */
#include "common/Events/Collection/CollectionEvent.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Common {

std::shared_ptr<BaseEventOrganizer> CollectionEventDataAsset::NewOrganizer() const {
    return std::make_shared<CollectionEventOrganizer>();
}

bool CollectionEventSaveData::UpgradeSaveData() {
    bool upgraded = false;
    for (CollectionEventStepSaveData& step : EventGoalProgress) {
        // Stops at the first step without an old value, so a record already upgraded is left
        // alone.
        if (step.StepGoals.empty() || step.StepGoals.front().GoalRequirement <= 0) break;
        // An old value of 20 becomes StepGoal 20 and leaves -1 behind, which ends the loop on the
        // next read.
        step.StepGoal = std::exchange(step.StepGoals.front().GoalRequirement, -1);
        upgraded = true;
    }
    if (upgraded) {
        Log::Error(EventLogLine("CollectionEventSaveData", "Save data upgraded, dumping:\n" +
                                                               Engine::ToJson(*this, {.indented = true})));
    }
    return upgraded;
}

void CollectionEvent::OnRecordCreated(const BaseEventDataAsset& eventData) {
    _automaticallyGiveRewards =
        static_cast<const CollectionEventDataAsset&>(eventData).AutomaticallyGiveRewards();
}

void CollectionEvent::OnRecordRead(const BaseEventDataAsset& eventData) {
    // The reward setting is not in the record, so it is copied from the definition after reading
    // too.
    OnRecordCreated(eventData);
    if (_eventProgress.UpgradeSaveData()) Save();
}

DESCRIBE(CollectionEventDataAsset) {
    Field<&Self::_automaticallyGiveRewards>();
    Field<&Self::_eventGoal>();
    Field<&Self::_leaderboardModeEventId>();
}

DESCRIBE(CollectionEventSaveData) {
    Field<&Self::LeaderboardMode>();
    Field<&Self::HasShownTeaserPopup>();
}

}
