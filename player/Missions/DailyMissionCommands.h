#pragma once
#include "common/Posts/PlacementType.h"
#include "player/Signals/Command.h"

namespace Common {
struct PlacementData;
}

namespace Snorb {

struct CharacterResource;
class DailyMission;
class DailyMissionsService;

// What screens report when the player has done something that a mission may count.

template <class... Values>
class DailyMissionCommand : public Command<Values...> {
public:
    explicit DailyMissionCommand(DailyMissionsService& missions) : _missions(missions) {}

protected:
    DailyMissionsService& _missions;
};

class DailyMissionLikePostCommand : public DailyMissionCommand<> {
public:
    using DailyMissionCommand::DailyMissionCommand;
    void Execute() override;
};

// A magnet hunt has begun.
class DailyMissionMagnetCommand : public DailyMissionCommand<> {
public:
    using DailyMissionCommand::DailyMissionCommand;
    void Execute() override;
};

// The service hears of won levels by itself; this is for whoever counts one besides.
class DailyMissionLevelClearedCommand : public DailyMissionCommand<> {
public:
    using DailyMissionCommand::DailyMissionCommand;
    void Execute() override;
};

// A Snorbel's card was opened from a post.
class DailyMissionSnorbelFoundCommand : public DailyMissionCommand<const CharacterResource&> {
public:
    using DailyMissionCommand::DailyMissionCommand;
    void Execute(const CharacterResource& character) override;
    void Execute(const CharacterResource& character, PlacementType size);
};

// The server has taken a post.
class DailyMissionPostOnFeedCommand : public DailyMissionCommand<const PlacementData&> {
public:
    using DailyMissionCommand::DailyMissionCommand;
    void Execute(const PlacementData& post) override;

private:
    void Count(const DailyMission& mission, const PlacementData& post);
};

}
