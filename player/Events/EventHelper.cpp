/*
 * Finds the current collection event and follows its id to the records that belong to it:
 * organizer, event data, leaderboard mode, leaderboard and prize name. The plain getters answer a
 * failed search with the empty text, and the Try forms turn that into no value, mostly with an
 * error of their own. The leaderboard is reached in two steps, from event id to leaderboard mode
 * id and from there to the mode's record. Nothing is stored here; each call asks the event
 * manager, the progression or the configs again.
 */
#include "player/Events/EventHelper.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "common/Values/Lists.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Events/EventConfigs.h"
#include "player/Features/FeatureLockService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

std::optional<std::string> UnlessEmpty(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

// Passes its argument through, so a lock test can log and return in one expression.
bool WarnIfLocked(bool isLocked) {
    if (isLocked) Log::Warning(EventHelper::LockedMessage);
    return isLocked;
}

void NoteLookUp(std::string_view what, std::string_view idName, std::string_view id) {
    Log::Info(Format("Trying to get cached remote config {0} data for {1} ID '{2}'", what, idName, id));
}

// Returns the null pointer itself, which converts to the different pointer types of the lookups
// that end with it.
std::nullptr_t NoEventData(std::string_view eventID) {
    Log::Error(Format("No remote config event data found for event ID '{0}'", eventID));
    return nullptr;
}

}

std::string EventHelper::CurrentEventId() {
    const auto running = EventManager::Instance()->GetRunningCollectionEventOrganizers();
    // Has to come before the choice below, which takes the front of the list when no event has its
    // icon on the bar.
    if (running.empty()) {
        Log::Warning("Failed to get current event id from event manager");
        return "";
    }
    const auto onBar = std::ranges::find_if(running, [](const CollectionEventOrganizer* event) {
        return event->CollectionEventData().GetIconLocation() == IconLocation::PROGRESSBAR;
    });
    // With two events running and only the second on the bar, the second is chosen; with neither
    // there, the first.
    const std::string& id = (onBar != running.end() ? *onBar : running.front())->EventID();
    if (running.size() > 1) {
        Log::Warning(
            Format("EventManager has multiple ({0}) running events, selected event id '{1}' as current",
                   running.size(), id));
    }
    return id;
}

std::optional<std::string> EventHelper::TryGetCurrentEventId() {
    return UnlessEmpty(CurrentEventId());
}

bool EventHelper::FallBackToCurrentEventId(std::string& eventID, std::string_view widget) {
    // An id that was given is kept without a check that such an event exists. Otherwise the
    // caller's own string is overwritten, and stays empty on failure.
    if (!eventID.empty()) return true;
    eventID = CurrentEventId();
    if (eventID.empty()) {
        Log::Error("Failed to get current event ID");
        return false;
    }
    Log::Warning(Format("Event id was null in {0}, using current event id '{1}'", widget, eventID));
    return true;
}

bool EventHelper::AreEventsLocked() {
    return WarnIfLocked(FeatureLockService().IsFeatureLocked(Feature::Events));
}

bool EventHelper::AreLeaderboardWidgetsLocked() {
    // Locked at 28 completed levels, open at 29. The logged message is the same as for the events
    // feature.
    return WarnIfLocked(PKXProgressionHandler::Instance()->Match3LevelsCompleted() < LeaderboardWidgetsLevel);
}

CollectionEventOrganizer* EventHelper::GetCollectionEventOrganizer(Id eventID) {
    // Searches events of every kind and then narrows to the collection type, so callers have to
    // check for null.
    return As<CollectionEventOrganizer>(EventManager::FindOrganizer(eventID));
}

const CollectionEventDataAsset* EventHelper::TryGetRemoteConfigCollectionEventData(Id eventID) {
    NoteLookUp("event", "event", eventID);
    // Only running events are searched, and the pointer leads into the organizer's own data, so it
    // is no use beyond the organizer's life.
    for (const CollectionEventOrganizer* event :
         EventManager::Instance()->GetRunningCollectionEventOrganizers()) {
        if (event->EventID() == eventID) return &event->CollectionEventData();
    }
    return NoEventData(eventID);
}

BaseEvent* EventHelper::TryGetRemoteConfigEventData(Id eventID) {
    NoteLookUp("event", "event", eventID);
    const BaseEventOrganizer* event = EventManager::FindOrganizer(eventID);
    // Unlike the lookup above, this takes any kind of event that the manager finds.
    return event != nullptr ? &event->BaseEventInstance() : NoEventData(eventID);
}

std::string EventHelper::GetLeaderboardModeEventId(Id eventID) {
    if (const CollectionEventOrganizer* event = GetCollectionEventOrganizer(eventID))
        return event->CollectionEventData().LeaderboardModeEventId();
    Log::Error(Format("Failed to get collection event organizer for event id '{0}'", eventID));
    return "";
}

std::optional<std::string> EventHelper::TryGetLeaderboardModeEventId(Id eventID) {
    // When the organizer is missing, the getter has already logged an error and a second one
    // follows here.
    std::string modeId = GetLeaderboardModeEventId(eventID);
    if (!modeId.empty()) return modeId;
    Log::Error(Format("Failed to get leaderboard mode event ID for collection event ID '{0}'", eventID));
    return std::nullopt;
}

const LeaderboardModeCollectionEventData* EventHelper::TryGetRemoteConfigLeaderboardModeData(Id eventID) {
    NoteLookUp("leaderboard", "event", eventID);
    // No mode id and an empty one are treated alike, so the search below isn't made with an empty
    // key.
    const std::string modeId = TryGetLeaderboardModeEventId(eventID).value_or("");
    if (modeId.empty()) return nullptr;
    NoteLookUp("leaderboard", "leaderboard mode", modeId);
    // For a calendar run such as CollectionEvent_Green_105 this finds the mode record that the
    // calendar wrote beside it, whose leaderboard is green_105.
    const LeaderboardModeCollectionEventData* mode =
        FindBy(EventManager::Instance()->EventLeaderboardDatas(),
               &LeaderboardModeCollectionEventData::EventID, modeId);
    if (mode == nullptr)
        Log::Error(
            Format("No remote config leaderboard data found for event ID '{0}', leaderboard mode ID '{1}'",
                   eventID, modeId));
    return mode;
}

std::string EventHelper::GetLeaderboardId(Id eventID) {
    if (const LeaderboardModeCollectionEventData* mode = TryGetRemoteConfigLeaderboardModeData(eventID))
        return mode->LeaderboardID;
    Log::Warning(Format("Failed to get leaderboard id for event id '{0}'", eventID));
    return "";
}

std::optional<std::string> EventHelper::TryGetLeaderboardId(Id eventID) {
    const std::string id = GetLeaderboardId(eventID);
    // An id with this prefix is refused as the name of a mode rather than of a board; green_105
    // passes. An empty id lacks the prefix too, and becomes no value without a further error.
    if (!id.starts_with("LeaderboardMode_")) return UnlessEmpty(id);
    Log::Error(Format("Leaderboard ID '{0}' is not a valid Nakama leaderboard ID", id));
    return std::nullopt;
}

bool EventHelper::IsRepeatingEvent(Id collectionEventId) {
    // Only the last character counts: CollectionEvent_Green_105 ends in a digit and runs once,
    // CollectionEvent_Green repeats. An empty id counts as repeating, and testing that first keeps
    // back() from being called on it.
    return collectionEventId.empty() || collectionEventId.back() < '0' || collectionEventId.back() > '9';
}

std::string EventHelper::GetSnorbEventId(Id collectionEventId) {
    // The name is returned as a copy, so it outlasts the next refill of the configs.
    if (const SnorbEventRemoteConfig* event = EventConfigs::GetRemoteConfigs().FindRun(collectionEventId))
        return event->snorbEventId;
    Log::Warning(Format("No SnorbEvent id found for collection event id '{0}'", collectionEventId));
    return "";
}

std::optional<std::string> EventHelper::TryGetSnorbEventId(Id collectionEventId) {
    const std::string id = GetSnorbEventId(collectionEventId);
    if (id.empty())
        Log::Error(Format("Snorb event ID '{0}' is not a valid Snorb event id", collectionEventId));
    return UnlessEmpty(id);
}

}
