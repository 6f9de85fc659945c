#include "common/Events/Collection/EventProgressAdReward.h"

#include "common/Events/EventManager.h"
#include "common/Events/EventStore.h"
#include "common/Values/Sums.h"
#include "engine/Core/AppStatic.h"
#include "engine/Text/Numbers.h"

namespace Common {

namespace {
AppStatic<EventProgressAdReward::Bonus> bonus;
}

EventProgressAdReward::Bonus& EventProgressAdReward::State() {
    return *bonus;
}

EventProgressAdReward::BonusType EventProgressAdReward::parseRewardType(std::string_view rewardString) {
    if (rewardString.starts_with('+')) return BonusType::ADD;
    return rewardString.starts_with('X') || rewardString.starts_with('x') ? BonusType::MULTIPLY
                                                                          : BonusType::NONE;
}

int EventProgressAdReward::parseRewardAmount(std::string_view rewardString) {
    return parseRewardType(rewardString) == BonusType::NONE
               ? 0
               : ParseNumber<int>(rewardString.substr(1)).value_or(0);
}

void EventProgressAdReward::setReward(std::string rewardString) {
    bonus->bonusType = parseRewardType(rewardString);
    bonus->bonusAmount = parseRewardAmount(rewardString);
    bonus->rewardString = std::move(rewardString);
}

int EventProgressAdReward::calculateReward(int baseReward) {
    switch (bonus->bonusType) {
    case BonusType::ADD:
        return SaturatedSum(baseReward, bonus->bonusAmount);
    case BonusType::MULTIPLY:
        return SaturatedProduct(baseReward, bonus->bonusAmount);
    default:
        return baseReward;
    }
}

std::optional<EventLastGameProgressData> EventProgressAdReward::getLastGameProgress() {
    return LoadEventRecord<EventLastGameProgressData>(EventManager::LAST_GAME_EVENT_PROGRESS);
}

void EventProgressAdReward::saveGameProgress() {
    const std::optional<EventLastGameProgressData> level = getLastGameProgress();
    if (!level || level->LastGameProgress.empty()) return;
    bonus->baseReward = level->LastGameProgress.front().LastGameGoalCount;
    bonus->is2XMultiplierActive = level->LastGameProgress.front().Is2XMultiplierActive;
}

}
