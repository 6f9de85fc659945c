/*
 * Decides which missions can be used at all and names the fields by which they are read.
 * CanBeReached judges a single mission; WhyUnusable applies it to a whole pool and adds the rule
 * against doubles. The rotation's own pools are held to that in OnLoaded, remote ones through
 * RemoteCheck. NeedsPosting and NeedsPostsOfOthers pick out the kinds that depend on the feed.
 */
#include "player/Missions/DailyMissionData.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

bool DailyMissionTaskData::CanBeReached() const {
    using enum DailyMissionTaskType;
    // With a stepCount of 0 the mission would be claimable from the start, as 0 steps are enough.
    if (stepCount < 1) return false;
    switch (taskType) {
    case None:
    case CraftNewSize:
        return false;
    case PiecesMatched:
    case PowerUpsCreated:
        return !PieceTypes.empty();
    case CraftSpecificSize:
    case FindSpecificSizeSnorbels:
    case ShareSpecificSizeSnorbels:
        return snorbSize != PlacementType::None;
    case Match3UseSpecificBoosts:
        // The order of the enum tells boosts from powerups: apart from None, values up to and
        // including Disco are boosts, and those beyond it are powerups.
        return powerupType != DailyMissionPowerupType::None && powerupType <= DailyMissionPowerupType::Disco;
    case Match3UseSpecificPowerups:
        return powerupType > DailyMissionPowerupType::Disco;
    default:
        return true;
    }
}

bool DailyMissionTaskData::NeedsPosting() const {
    using enum DailyMissionTaskType;
    // A kind that needs the feed has to be in this list or in that of NeedsPostsOfOthers, since
    // RollNewTasks goes by the two when it drops what a player without a feed can't do.
    static constexpr DailyMissionTaskType Types[] = {ShareTask1,
                                                     ShareTask2,
                                                     ShareTask3,
                                                     SharePostsInFeed,
                                                     ShareSpecificSizeSnorbels,
                                                     ShareSpecificSnorbels,
                                                     ShareSameSnorbels,
                                                     ShareRandomSnorbels};
    return std::ranges::count(Types, taskType) > 0;
}

bool DailyMissionTaskData::NeedsPostsOfOthers() const {
    using enum DailyMissionTaskType;
    static constexpr DailyMissionTaskType Types[] = {Magnet,
                                                     FindSpecificSnorbels,
                                                     FindSpecificSizeSnorbels,
                                                     FindRandomSnorbels,
                                                     FindAndBuySpecificSnorbels,
                                                     BuyAnySnorbelsFromFeed,
                                                     SpendVerozAvozeInFeed,
                                                     LikePostsInFeed};
    return std::ranges::count(Types, taskType) > 0;
}

std::string DailyMissionTasks::WhyUnusable() const {
    // Two BeatLevels missions without a size clash even when their stepCount differs, while two
    // FindSpecificSizeSnorbels of different sizes can stand together. The first mistake found ends
    // the search, and an empty pool has none.
    std::set<std::pair<DailyMissionTaskType, PlacementType>> kinds;
    for (const DailyMissionTaskData& task : taskDataList) {
        if (!task.CanBeReached())
            return Format("the mission {0} has nothing to reach, or nothing counts it", task.taskType);
        if (!kinds.emplace(task.taskType, task.snorbSize).second)
            return Format("it has two missions {0} of one size", task.taskType);
    }
    return "";
}

static const RemoteCheck<DailyMissionTasks> set{
    [](const DailyMissionTasks& pool) { return pool.WhyUnusable(); }};

void DailyMissionRotation::OnLoaded() {
    const auto check = [this](const DailyMissionTasks& pool) {
        const std::string mistake = pool.WhyUnusable();
        Require(mistake.empty(), pool.TaskListIdentifier, mistake);
    };
    check(tutorialDailyMissions);
    check(tutorialDailyMissions2);
    std::ranges::for_each(taskDataList, check);
}

// The badge is not listed because DailyMission::SetBadge fills it in. Where the name in the data
// differs from the member's it is given as text, as for PieceTypes.
DESCRIBE(DailyMissionTaskData) {
    Field<&Self::taskType>();
    Field<&Self::description>();
    Field<&Self::badgeNumber>();
    Field<&Self::targetCount>();
    Field<&Self::stepCount>();
    Field<&Self::levelRequirement>();
    Field<&Self::snorbSize>();
    Field<&Self::snorbName>();
    Field<&Self::characterSource>();
    Field<&Self::powerupType>();
    Field<&Self::PieceTypes>("pieceTypes");
    Field<&Self::reward>();
}

DESCRIBE(DailyMissionTasks) {
    Field<&Self::TaskListIdentifier>();
    Field<&Self::AllTasksReward>();
    Field<&Self::taskDataList>("TaskDataList");
}

DESCRIBE(DailyMissionRotationData) {
    Field<&Self::TutorialDailyMissions>();
    Field<&Self::TutorialDailyMissions2>();
    Field<&Self::TaskDataList>();
}

DESCRIBE(DailyMissionRotation) {
    Field<&Self::tutorialDailyMissions>();
    Field<&Self::tutorialDailyMissions2>();
    Field<&Self::taskDataList>();
}

DESCRIBE(DailyMissionBadgeData) {
    // These names differ from the members', the last one also in being singular, and have to match
    // the asset as it is written.
    Field<&Self::BadgeAssets>("_badgeAssets");
    Field<&Self::SnorbSizeBadgeAssets>("_snorbSizeBadgeAssets");
    Field<&Self::PowerupBadgeAssets>("_powerupBadgeAssets");
    Field<&Self::PieceTypeBadgeAssets>("_pieceTypeBadgeAsset");
}

}
