#pragma once
#include "common/Events/Collection/CollectionEvent.h"
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "common/Events/RemoteEventRemoteConfig.h"
#include "player/Events/EventConfigs.h"

namespace Snorb {

class EventLeaderboardRewards;
class ResourceService;

// One of the collection events that take turns.
struct CollectionEventTheme {
    RECORD(CollectionEventTheme)
    // "Green": the runs' ids are made of it, and it names their prizes in EventLeaderboardRewards.
    std::string name;
    Ref<CollectionEventDataAsset> definition;
    LeaderboardModeCollectionEventData leaderboard; // without ids and without prizes
};

// A collection event every week, for ever. Claims and leaderboards go by an event's id, so each run is an event of
// its own: "CollectionEvent_Green_105". The events that keep their id repeat by their own definitions.
class EventCalendar : public Component, public IEventCalendar {
    DESCRIBED(EventCalendar, Component)

public:
    static const EventCalendar* Current() { return dynamic_cast<const EventCalendar*>(Instance()); }

    std::string Hash() override;
    std::vector<std::pair<std::string, std::string>> TextsByKey() override;
    std::vector<SnorbEventRemoteConfig> SnorbEvents() const;

protected:
    void OnCreated() override { TakeRole(); }
    void OnDestroyed() override { LeaveRole(); }

private:
    struct Run {
        int week;
        const CollectionEventTheme* theme;
        std::string IdOf(std::string_view kind) const;
    };

    DateTime StartOf(int run) const;
    int CurrentRun() const;
    // This week's, the next, those of the last weeks, whose prize the player's other computer may have left, and earlier
    // ones that he has not seen to their end. A week keeps the theme that he has begun: a new one changes the turns.
    std::vector<Run> Runs() const;
    // The Snorbel that this run's leaderboard pays, as the season in which the run begins has it. A child has none.
    std::string TrophyOf(int run) const;

    std::string _firstStartUTC;
    int _hoursOfARun = 156;
    std::vector<CollectionEventTheme> _themes;
    Ref<EventLeaderboardRewards> _leaderboardRewards;
    ResourceService* _resourceService = nullptr;
};

}
