#include "app/Debug/Cheats/EventOptions.h"

#include "app/Events/PKXEventProgressBar.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/TextUtility.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventConfigs.h"

namespace Snorb {

namespace {

constexpr const char* EventButtonParentName = "EventProgressBarParent";

std::vector<CollectionEventOrganizer*> Running() {
    return EventManager::Instance()->GetRunningCollectionEventOrganizers();
}

CollectionEventOrganizer* Current() {
    const auto running = Running();
    return running.empty() ? nullptr : running.front();
}

template <class Items, class Print>
std::string List(const Items& items, const Print& print) {
    std::vector<std::string> texts;
    for (const auto& item : items) texts.push_back(print(item));
    return TextUtility::Join(texts, ", ");
}

template <class Organizers>
std::string Schedule(const Organizers& organizers) {
    return List(organizers, [](const auto& organizer) {
        const BaseEventDataAsset& event = organizer->BaseEventData();
        return Format("{0} ({1} - {2})", event.EventID(), event.GetCurrentStartTimeString(),
                      event.GetCurrentEndTimeString());
    });
}

int CurrentStep(const CollectionEventOrganizer& event) {
    return std::clamp(event.GetCurrentEventStepIndex(), 0, event.GetFinalEventStepIndex());
}

void AddCollectionEventProgress(CollectionEventOrganizer& event, int amount) {
    if (amount <= 0) return;
    const std::string eventId = event.EventID();
    EventBonusHelper::Apply(eventId, amount);
    EventManager::Instance()->RunEventUpdates();

    const SceneObject* parent = World::FindObject(EventButtonParentName);
    if (parent == nullptr)
        Log::Error(Format("Failed to find event progress bar parent '{0}'", EventButtonParentName));
    auto* bar = parent != nullptr ? parent->GetComponentInChildren<PKXEventProgressBar>() : nullptr;
    if (bar == nullptr)
        return Log::Error("Failed to find event progress bar instance, cannot update progress bar");
    bar->UpdateProgress(eventId, std::nullopt);
    event.UpdateEventProgress_Manual();
}

void CompleteOneCollectionEventStep() {
    CollectionEventOrganizer* event = Current();
    if (event == nullptr) return;
    const int step = CurrentStep(*event);
    AddCollectionEventProgress(*event, event->Step(step).StepGoal - event->StepProgress(step));
}

void FinishCollectionEvent() {
    CollectionEventOrganizer* event = Current();
    if (event == nullptr) return;
    const int missing =
        event->GetTotalCumulativeStepProgressRequired() - event->StepGoalProgress().TotalProgress();
    AddCollectionEventProgress(*event, missing - EventOptions::CollectionEventFinishOffset);
}

void PrintLastGame() {
    const auto* progress = EventManager::Instance()->LastGameProgressDataInstance();
    if (progress == nullptr) return Log::Error("Last game progress data is null");
    Log::Info("Last game progress data: " + ProgressionHandler::ToJson(*progress));
}

}

EventOptions::EventOptions() : OptionContainer("Event") {
    const auto verbose = [this](const char* label, std::string (*print)()) {
        Value(label, [print] { return VerboseDataPrint ? print() : "Verbose print disabled"; });
    };
    const auto count = [this](const char* label, size_t (*of)(const EventManager&)) {
        Number(label, [of] { return int(of(*EventManager::Instance())); });
    };
    Value("Current collection event id", [] { return Current() != nullptr ? Current()->EventID() : "null"; });
    Value("Current leaderboardMode id", [] {
        const std::string id =
            Current() != nullptr ? Current()->CollectionEventData().LeaderboardModeEventId() : "";
        return id.empty() ? "null" : id;
    });
    Value("Running event ids", [] { return Schedule(Running()); });
    verbose("Pending event ids", &PendingEvents);
    verbose("RemoteConfig leaderboard mode data", &LeaderboardModeData);
    verbose("RemoteConfig SnorbEvent data", &SnorbEventData);
    count("RunningOrganizers",
          [](const EventManager& events) { return events.RunningEventOrganizers().size(); });
    count("PendingOrganizers",
          [](const EventManager& events) { return events.PendingEventOrganizers().size(); });
    count("RunCount",
          [](const EventManager& events) { return events.EventRunCount().EventRunCounts.size(); });
    Action("PrintLastGame", &PrintLastGame);
    Action("Complete collection event step", &CompleteOneCollectionEventStep);
    Action("Almost finish collection event", &FinishCollectionEvent);
}

std::string EventOptions::PendingEvents() {
    return Schedule(EventManager::Instance()->PendingEventOrganizers());
}

std::string EventOptions::LeaderboardModeData() {
    return List(EventManager::Instance()->EventLeaderboardDatas(),
                [](const auto& mode) { return mode.EventID + " " + mode.LeaderboardID; });
}

std::string EventOptions::SnorbEventData() {
    return List(EventConfigs::GetRemoteConfigs().events, [](const auto& event) {
        return event.snorbEventId + " " + TextUtility::Join(event.collectionEventIds, ", ");
    });
}

}
