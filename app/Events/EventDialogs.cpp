/*
 * Opens leaderboard dialogs for events by building a key and handing it to the EventDialogFactory.
 * Both entry points check the event first, and an unsuitable one is logged as an error and opens
 * nothing.
 */
#include "app/Navigation/EventDialogs.h"

#include "common/Events/Screens/EventDialogFactory.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Events/EventHelper.h"
#include "player/Events/LeaderboardScoreHelper.h"

namespace Snorb {

namespace {

// Each opening has a copy of its own, which goes when it closes.
void OpenEventDialog(const std::string& key, const std::string& eventID) {
    // While there is no factory, the request is dropped without a log entry.
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateEventDialog(key, eventID, nullptr, false);
}

}

void EventDialogs::InstantiateEventLeaderboardDialog(const EventId& eventId) {
    const std::string id = eventId.CollectionEventId.value_or("");
    // Without a type there is no leaderboard to choose. The id may be empty here, as it is only
    // used for the message.
    if (eventId.CollectionEventType == CollectionEventType::None)
        return Log::Error("Failed to instantiate event leaderboard dialog, collection event type is None for "
                          "collection event ID: " +
                          id);
    const LeaderboardDialogId kind =
        LeaderboardScoreHelper::CollectionEventTypeToDialog(eventId.CollectionEventType);
    Log::Info(Format("Instantiating event leaderboard dialog with id: {0}", kind));
    // The key is the name of the kind followed by "Leaderboard", so the factory must know a dialog
    // under exactly that name.
    OpenEventDialog(Format("{0}Leaderboard", kind), id);
}

void EventDialogs::InstantiateOneTimeLeaderboardRewardsDialog(const std::string& collectionEventId) {
    if (EventHelper::IsRepeatingEvent(collectionEventId))
        return Log::Error("Failed to open leaderboard rewards dialog for repeating event '" +
                          collectionEventId + "'");
    // Only the existence of a matching snorb event is tested; the dialog is opened with the
    // collection event's own id.
    if (!EventHelper::TryGetSnorbEventId(collectionEventId))
        return Log::Error(
            "Failed to open leaderboard rewards dialog, no snorb event id found for collection event id '" +
            collectionEventId + "'");
    OpenEventDialog("EventLeaderboardRewards", collectionEventId);
}

}
