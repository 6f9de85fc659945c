#pragma once
#include "common/Namespaces.h"

#include <optional>
#include <string>

namespace Snorb {

enum class EventIdStatus { Invalid = -1, Pending = 0, Running = 1 };
enum class CollectionEventType { None = 0, Green = 1, Propeller = 2, Yellow = 3 };

// All names of one collection event. One that could not be found is none.
struct EventId {
    std::optional<std::string> CollectionEventId, SnorbEventId, LeaderboardModeEventId;
    std::optional<std::string> NakamaLeaderboardId; // without "up" or "down" at its end
    Snorb::CollectionEventType CollectionEventType = Snorb::CollectionEventType::None;
    Snorb::EventIdStatus EventIdStatus = Snorb::EventIdStatus::Invalid;

    std::string ToString() const;
};

// Finds the names that it is not given. Without the collection event's it takes the current event.
class EventIdBuilder {
public:
    EventIdBuilder& WithCollectionEventId(std::string id) {
        return With(_id.CollectionEventId, std::move(id));
    }
    EventIdBuilder& WithSnorbEventId(std::string id) { return With(_id.SnorbEventId, std::move(id)); }
    EventIdBuilder& WithLeaderboardModeEventId(std::string id) {
        return With(_id.LeaderboardModeEventId, std::move(id));
    }
    EventIdBuilder& WithNakamaLeaderboardId(std::string id) {
        return With(_id.NakamaLeaderboardId, std::move(id));
    }
    EventId Build();

    static CollectionEventType ParseCollectionEventType(std::string_view id);

private:
    EventIdBuilder& With(std::optional<std::string>& member, std::string id) {
        member = std::move(id);
        return *this;
    }
    void CompleteRunning(const std::string& eventID);
    void CompletePending(const std::string& eventID);

    EventId _id;
};

}
