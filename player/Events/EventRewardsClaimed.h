#pragma once
#include "engine/Core/Object.h"
#include "player/Events/EventId.h"

namespace Snorb {

struct EventRewardClaimData {
    RECORD(EventRewardClaimData)
    std::string collectionEventId;
    int64_t claimedAt = 0; // Unix seconds
};

struct EventRewardClaimCollection {
    RECORD(EventRewardClaimCollection)
    static constexpr std::string_view Key = "EventRewardClaimCollection";

    std::vector<EventRewardClaimData> eventClaimData;
};

// The events whose leaderboard has paid the player. None pays twice.
class EventRewardsClaimed {
public:
    static bool IsClaimed(const EventId& eventId);
    static void MarkAsClaimed(const EventId& eventId);

    static EventRewardClaimCollection Load(); // empty when it can't be read
    static void Save(const EventRewardClaimCollection& collection);
};

}
