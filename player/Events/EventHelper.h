#pragma once
#include "common/Namespaces.h"

#include <optional>
#include <string>

namespace Common {
class BaseEvent;
class CollectionEventDataAsset;
class CollectionEventOrganizer;
struct LeaderboardModeCollectionEventData;
}

namespace Snorb {

// The current event is the running collection event whose icon is the menu's bar, or else the first that runs. These
// find it, and what belongs to it, by its id. What they can't find they log, and answer with none or the empty text.
class EventHelper {
public:
    using Id = std::string_view;

    static constexpr int LeaderboardWidgetsLevel = 29;
    static constexpr const char* LockedMessage =
        "Failed to get collection event ID, feature 'EVENTS' is locked";

    static std::string CurrentEventId();
    static std::optional<std::string> TryGetCurrentEventId();
    // For a widget that may have been given none: it takes the current event's. False when it is still empty.
    static bool FallBackToCurrentEventId(std::string& eventID, std::string_view widget);
    // Each logs a lock.
    static bool AreEventsLocked();
    static bool AreLeaderboardWidgetsLocked();

    static CollectionEventOrganizer* GetCollectionEventOrganizer(Id eventID);                 // logs nothing
    static const CollectionEventDataAsset* TryGetRemoteConfigCollectionEventData(Id eventID); // while it runs
    static BaseEvent* TryGetRemoteConfigEventData(Id eventID);

    static std::string GetLeaderboardModeEventId(Id eventID);
    static std::optional<std::string> TryGetLeaderboardModeEventId(Id eventID);
    static const LeaderboardModeCollectionEventData* TryGetRemoteConfigLeaderboardModeData(Id eventID);
    // Without the ending that tells which of its boards the player is on.
    static std::string GetLeaderboardId(Id eventID);
    static std::optional<std::string> TryGetLeaderboardId(Id eventID);

    // The ids of events that run once end in a number.
    static bool IsRepeatingEvent(Id collectionEventId);
    static std::string GetSnorbEventId(Id collectionEventId);
    static std::optional<std::string> TryGetSnorbEventId(Id collectionEventId);
};

}
