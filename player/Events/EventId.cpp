/*
 * Completes a partly filled EventId from whatever is known of its collection event. Build starts
 * from the given event id or the current one, and ids that were set beforehand steer what is still
 * looked up. A running event is completed through EventHelper, one that isn't running from the
 * pending organizers, and the status records which of these succeeded. The type is read from the
 * id's text, and a level tag is cut from the leaderboard id at the end.
 */
#include "player/Events/EventId.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Events/EventHelper.h"

namespace Snorb {

std::string EventId::ToString() const {
    const auto part = [](std::string_view name, const std::optional<std::string>& id) {
        // An id that isn't set leaves no trace in the text; the later names bring their own comma.
        return id ? Format("{0}='{1}'", name, *id) : "";
    };
    return Format("EventId: [{0}{1}{2}{3}, CollectionEventType='{4}']",
                  part("CollectionEventId", CollectionEventId), part(", SnorbEventId", SnorbEventId),
                  part(", LeaderboardModeEventId", LeaderboardModeEventId),
                  part(", NakamaLeaderboardId", NakamaLeaderboardId), NameOf(CollectionEventType));
}

EventId EventIdBuilder::Build() {
    // Only a missing id falls back to the current event. One that was given is used even if no
    // such event is found.
    if (!_id.CollectionEventId) _id.CollectionEventId = EventHelper::TryGetCurrentEventId();
    if (const std::optional<std::string>& eventID = _id.CollectionEventId) {
        const bool isRunning = EventHelper::GetCollectionEventOrganizer(*eventID) != nullptr;
        // Invalid is provisional here: CompletePending may still raise it to Pending. It isn't
        // tried when the leaderboard mode id was set beforehand, so such an event stays Invalid.
        _id.EventIdStatus = isRunning ? EventIdStatus::Running : EventIdStatus::Invalid;
        if (isRunning) CompleteRunning(*eventID);
        if (!isRunning && !_id.LeaderboardModeEventId) CompletePending(*eventID);
        _id.CollectionEventType = ParseCollectionEventType(*eventID);
    } else {
        Log::Error("Failed to get current collection event ID");
    }
    // Comes last so that it also covers a leaderboard id set by the caller. At most one tag is
    // cut, and an id without either stays whole.
    for (const std::string_view tag : {LevelFormattedEventLeaderboardMode::ABOVE_LEVEL_TAG,
                                       LevelFormattedEventLeaderboardMode::BELOW_LEVEL_TAG}) {
        std::optional<std::string>& board = _id.NakamaLeaderboardId;
        if (!board || !board->ends_with(tag)) continue;
        board->resize(board->size() - tag.size());
        break;
    }
    return _id;
}

void EventIdBuilder::CompleteRunning(const std::string& eventID) {
    if (!_id.SnorbEventId) _id.SnorbEventId = EventHelper::TryGetSnorbEventId(eventID);
    if (!_id.LeaderboardModeEventId)
        _id.LeaderboardModeEventId = EventHelper::TryGetLeaderboardModeEventId(eventID);
    // Without a mode there is no board to look for, and a board already set is kept.
    if (!_id.LeaderboardModeEventId || _id.NakamaLeaderboardId) return;
    // The search goes by the event's id, so the board is that of the event's own mode even if
    // another mode id was set.
    const LeaderboardModeCollectionEventData* mode =
        EventHelper::TryGetRemoteConfigLeaderboardModeData(eventID);
    if (mode == nullptr)
        return Log::Error("No remote config leaderboard data found for collectionEventId '" + eventID + "'");
    _id.NakamaLeaderboardId = mode->LeaderboardID;
}

void EventIdBuilder::CompletePending(const std::string& eventID) {
    const EventManager::Organizers& pending = EventManager::Instance()->PendingEventOrganizers();
    // Pending events are searched by id among all kinds, hence the separate check of the type
    // below.
    const auto found = std::ranges::find(pending, eventID, &BaseEventOrganizer::EventID);
    if (found == pending.end()) return;
    const auto* event = As<CollectionEventOrganizer>(found->get());
    if (event == nullptr)
        return Log::Error("Pending event organizer for collection event ID '" + eventID +
                          "' is not a CollectionEventOrganizer");

    const auto take = [&](std::optional<std::string>& member, std::string id) {
        // Only an id that is really there makes the status Pending. A pending event that has
        // neither a mode id nor a board stays Invalid.
        if (id.empty()) return;
        member = std::move(id);
        _id.EventIdStatus = EventIdStatus::Pending;
    };
    take(_id.LeaderboardModeEventId, event->CollectionEventData().LeaderboardModeEventId());
    // The mode is asked for its board only after this test, since not every event has one.
    if (event->HasLeaderboardMode())
        take(_id.NakamaLeaderboardId, event->LeaderboardMode()->GetLeaderboardID());
}

CollectionEventType EventIdBuilder::ParseCollectionEventType(std::string_view id) {
    // Case doesn't matter and the first match wins, so an id with both green and yellow in it is
    // Green. CollectionEvent_Green_105 gives Green; an id with none of the words gives None and a
    // warning.
    if (ContainsIgnoreCase(id, "green")) return CollectionEventType::Green;
    if (ContainsIgnoreCase(id, "yellow")) return CollectionEventType::Yellow;
    if (ContainsIgnoreCase(id, "propellor") || ContainsIgnoreCase(id, "propeller"))
        return CollectionEventType::Propeller;
    Log::Warning("Failed to parse collection event type from '" + ToLower(id) + "'");
    return CollectionEventType::None;
}

}
