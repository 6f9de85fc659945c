/*
 * Holds the steps of the road and the milestones that point to them, checks both tables on loading
 * and answers lookups. A step has no id of its own: its place in the list is its id, so moving a
 * row changes what an id means. OnLoaded checks what the lookups and the services above build on,
 * rising scores and milestones that agree with their step. GetReward goes through GetRewardChest
 * for the bounds and then picks the rewards for this player.
 */
#include "player/RewardRoad/RewardRoadData.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

bool RewardRoadStepData::IsSpecialReward() const {
    return EqualsIgnoreCase(RewardType, "SPECIAL");
}

const RewardRoadStepData* RewardRoadDataContainer::GetRewardChest(int id) const {
    // Any int may be passed: a negative id, or one at or past the count, gives null. The pointer
    // leads into the list itself and holds only while that is unchanged.
    return id >= 0 && id < GetRewardCount() ? &_rewardRoadStepDataList[size_t(id)] : nullptr;
}

std::optional<RewardRoadRewardDescription> RewardRoadDataContainer::GetReward(int rewardId) const {
    const RewardRoadStepData* step = GetRewardChest(rewardId);
    if (step == nullptr) return std::nullopt;
    // The choice of rewards is made at each call and copied, so the same step can show other
    // rewards once the player's data collection setting has changed.
    return RewardRoadRewardDescription{
        rewardId, step->TotalCrowns, step->IsSpecialReward(),
        EventRewardParameterExtensions::ForThisPlayer(step->EventRewardParameters, step->WithoutFeed)};
}

int RewardRoadDataContainer::GetRewardRoadMilestoneSquadPointsRequired(std::string_view milestoneId) const {
    if (const auto* row = FindBy(_rewardRoadUnlockDataList, &RewardRoadUnlockData::MilestoneId, milestoneId))
        return row->SquadPointsRequired;
    Log::Warning(Format("No squad points required found for milestone ID: {0}", milestoneId));
    return 0;
}

int RewardRoadDataContainer::GetRewardRoadMilestoneIndex(std::string_view milestoneId) const {
    if (const auto* row = FindBy(_rewardRoadUnlockDataList, &RewardRoadUnlockData::MilestoneId, milestoneId))
        return row->MilestoneIndex;
    Log::Warning(Format("No milestone index found for milestone ID: {0}", milestoneId));
    return -1;
}

void RewardRoadDataContainer::OnLoaded() {
    // Starting at -1 lets the first step lie at 0. After that the scores must rise strictly: 0,
    // 100, 100 fails at the third step.
    int before = -1;
    for (const RewardRoadStepData& step : _rewardRoadStepDataList) {
        const std::string row = Format("the step at {0}", step.TotalCrowns);
        // The exchange yields the previous score and stores this one, so the comparison also moves
        // the loop on.
        Require(step.TotalCrowns > std::exchange(before, step.TotalCrowns), row,
                "it does not lie beyond the one before");
        Require(!step.EventRewardParameters.empty(), row, "it has no reward");
        Require(EventRewardParameterExtensions::SuitsAChild(step.EventRewardParameters, step.WithoutFeed),
                row, "it has nothing for a child");
        // Both lists are checked, because either can be the one that is paid.
        for (const auto* rewards : {&step.EventRewardParameters, &step.WithoutFeed}) {
            for (const EventRewardParameter& reward : *rewards) {
                const bool isMoney = reward.EventReward == EventRewardType::Coins ||
                                     reward.EventReward == EventRewardType::GreenCash;
                // 300 coins pass and 250 fail; other kinds may have any quantity.
                Require(!isMoney || reward.RewardQuantity % 100 == 0, row,
                        "coins and cash fly in whole hundreds");
            }
        }
    }
    for (const RewardRoadUnlockData& unlock : _rewardRoadUnlockDataList) {
        // The milestone repeats its step's score, and the two must match. With steps at 0, 100 and
        // 250, index 2 has to require 250, and index 3 fails because it finds no step.
        const RewardRoadStepData* step = GetRewardChest(unlock.MilestoneIndex);
        Require(step != nullptr && step->TotalCrowns == unlock.SquadPointsRequired, unlock.MilestoneId,
                "no step has its index and its points");
    }
}

DESCRIBE(RewardRoadStepData) {
    Field<&Self::TotalCrowns>("Total Crowns");
    Field<&Self::RewardType>("Reward Type");
    Field<&Self::EventRewardParameters>();
    Field<&Self::WithoutFeed>();
}

DESCRIBE(RewardRoadUnlockData) {
    Field<&Self::MilestoneId>("_milestoneId");
    Field<&Self::MilestoneIndex>("_milestoneIndex");
    Field<&Self::SquadPointsRequired>("_squadPointsRequired");
}

DESCRIBE(RewardRoadDataContainer) {
    Field<&Self::_rewardRoadStepDataList>();
    Field<&Self::_rewardRoadUnlockDataList>();
}

}
