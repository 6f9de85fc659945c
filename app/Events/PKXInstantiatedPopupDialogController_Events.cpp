/*
 * Opens the leaderboard dialogs of an event by building a dialog key, having the factory create
 * the dialog under it, and reporting the result to the controller. Where no dialog comes back,
 * nothing is reported.
 */
#include "app/Events/LeaderboardScoreHelper.h"
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "engine/Core/Describe.h"

namespace Snorb {

namespace {

// Each opening has a copy of its own, which goes when it closes.
BaseEventDialog* OpenEventDialog(const std::string& key, const std::string& eventID) {
    // Null when there is no factory, so both callers test the result before they report it.
    EventDialogFactory* factory = EventDialogFactory::Instance();
    return factory != nullptr ? factory->CreateEventDialog(key, eventID, nullptr, false) : nullptr;
}

}

void PKXInstantiatedPopupDialogController::InstantiateEventLeaderboardDialog(const EventId& eventId) {
    const LeaderboardDialogId kind =
        LeaderboardScoreHelper::CollectionEventTypeToDialog(eventId.CollectionEventType);
    // A type without a dialog of its own falls back to the key "EventLeaderboard"; otherwise the
    // kind's name takes the place of "Event".
    const std::string key =
        std::string(kind != LeaderboardDialogId::None ? NameOf(kind) : "Event") + "Leaderboard";
    if (BaseEventDialog* dialog = OpenEventDialog(key, eventId.CollectionEventId.value_or("")))
        Report(*dialog);
}

void PKXInstantiatedPopupDialogController::InstantiateOneTimeLeaderboardRewardsDialog(
    const std::string& collectionEventId) {
    if (BaseEventDialog* dialog = OpenEventDialog("EventLeaderboardRewards", collectionEventId))
        Report(*dialog);
}

}
