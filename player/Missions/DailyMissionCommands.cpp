/*
 * Turns what the player has done into calls of IncrementDailyMission on the service. Likes,
 * magnets and won levels each pass on one fixed kind of mission, while finding a Snorbel or
 * posting may count for several. For a post, Execute first counts the kinds that need no look at
 * which Snorbels are in it, then has Count hold it against each mission of the current list.
 */
#include "player/Missions/DailyMissionCommands.h"

#include "common/Posts/PlacementData.h"
#include "engine/Text/Compare.h"
#include "player/Missions/DailyMissionsService.h"

namespace Snorb {

using enum DailyMissionTaskType;

void DailyMissionLikePostCommand::Execute() {
    _missions.IncrementDailyMission(LikePostsInFeed);
}

void DailyMissionMagnetCommand::Execute() {
    _missions.IncrementDailyMission(Magnet);
}

void DailyMissionLevelClearedCommand::Execute() {
    _missions.IncrementDailyMission(BeatLevels);
}

void DailyMissionSnorbelFoundCommand::Execute(const CharacterResource& character) {
    _missions.IncrementDailyMission(FindSpecificSnorbels, character);
}

void DailyMissionSnorbelFoundCommand::Execute(const CharacterResource& character, PlacementType size) {
    // The shorter overload counts the specific find, so a caller that knows the size calls this
    // one alone; calling both would report that find twice.
    Execute(character);
    _missions.IncrementDailyMission(FindSpecificSizeSnorbels, size);
    _missions.IncrementDailyMission(FindRandomSnorbels, character);
}

void DailyMissionPostOnFeedCommand::Execute(const PlacementData& post) {
    const DailyMissionsService::Missions missions = _missions.GetCurrentMissionList();
    const auto shareTask = std::ranges::find_if(missions, [&](const auto& mission) {
        // The number of Snorbels has to match exactly: a post with 3 fits a mission with
        // targetCount 3, not one with 2. The range relies on the three kinds staying together in
        // the enum.
        return mission->TaskType() >= ShareTask1 && mission->TaskType() <= ShareTask3 &&
               mission->TaskData().targetCount == int(post.Characters.size());
    });
    if (shareTask != missions.end()) _missions.IncrementDailyMission((*shareTask)->TaskType());
    _missions.IncrementDailyMission(SharePostsInFeed);
    for (const auto& mission : missions) Count(*mission, post);
}

void DailyMissionPostOnFeedCommand::Count(const DailyMission& mission, const PlacementData& post) {
    const DailyMissionTaskType type = mission.TaskType();
    const PlacementType size = mission.TaskData().snorbSize;
    // A targetCount of 0 is taken as 1; otherwise a post without the Snorbel would do, as 0 >= 0
    // holds.
    const int target = std::max(mission.TaskData().targetCount, 1);
    const auto hasSize = [size](const PlacedCharacter& placed) {
        return size == PlacementType::None || placed.Type == size;
    };

    if (type == ShareSpecificSizeSnorbels) {
        if (size != PlacementType::None && std::ranges::count_if(post.Characters, hasSize) >= target)
            _missions.IncrementDailyMission(type, size);
    } else if (type == ShareSpecificSnorbels || type == ShareRandomSnorbels) {
        const auto isMeant = [&](const PlacedCharacter& placed) {
            return hasSize(placed) && EqualsIgnoreCase(placed.Id, mission.CharacterName());
        };
        if (std::ranges::count_if(post.Characters, isMeant) >= target)
            _missions.IncrementDailyMission(type, size);
    } else if (type == ShareSameSnorbels) {
        // Each copy from the target on is a step.
        std::map<std::pair<std::string, PlacementType>, int> copies;
        // With a target of 2, three copies of one Snorbel in one size make two steps, at the
        // second and the third. Another size has a count of its own, even where the mission leaves
        // the size open.
        for (const PlacedCharacter& placed : post.Characters) {
            if (hasSize(placed) && ++copies[{ToLower(placed.Id), placed.Type}] >= target)
                _missions.IncrementDailyMission(type, size);
        }
    }
}

}
