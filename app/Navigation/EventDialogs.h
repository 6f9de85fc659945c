/*
 * Lets other code open an event's leaderboard and the rewards of a one-time leaderboard.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

struct EventId;

class EventDialogs : public DialogsOf<EventDialogs> {
public:
    void InstantiateEventLeaderboardDialog(const EventId& eventId);
    void InstantiateOneTimeLeaderboardRewardsDialog(const std::string& collectionEventId);
};

}
