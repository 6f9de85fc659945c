/*
 * Turns a short reward text into a change of a level's event progress. setReward writes the text
 * to Stored and parses it into the bonus in memory, which calculateReward then applies. After a
 * restart, State reads the stored text again on first use. What saveGameProgress notes about the
 * level is held in memory only and is not stored.
 */
#include "common/Events/Collection/EventProgressAdReward.h"

#include "common/Events/EventManager.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Core/AppStatic.h"
#include "engine/Text/Numbers.h"

namespace Common {

namespace {

const Kept<std::string> Stored{"EventProgressAdReward"};
AppStatic<std::optional<EventProgressAdReward::Bonus>> current;

void Read(EventProgressAdReward::Bonus& bonus, std::string rewardString) {
    bonus.bonusType = EventProgressAdReward::parseRewardType(rewardString);
    bonus.bonusAmount = EventProgressAdReward::parseRewardAmount(rewardString);
    // Moved last, since both parsers above still have to look at the text.
    bonus.rewardString = std::move(rewardString);
}

}

EventProgressAdReward::Bonus& EventProgressAdReward::State() {
    if (!*current) Read(current->emplace(), Stored.Get());
    return **current;
}

EventProgressAdReward::BonusType EventProgressAdReward::parseRewardType(std::string_view rewardString) {
    if (rewardString.starts_with('+')) return BonusType::ADD;
    return rewardString.starts_with('X') || rewardString.starts_with('x') ? BonusType::MULTIPLY
                                                                          : BonusType::NONE;
}

int EventProgressAdReward::parseRewardAmount(std::string_view rewardString) {
    // "X3" gives MULTIPLY and 3, so a base of 10 becomes 30; "+5" makes it 15. A text with neither
    // mark gives NONE and 0, and calculateReward returns the base unchanged.
    return parseRewardType(rewardString) == BonusType::NONE
               ? 0
               : ParseNumber<int>(rewardString.substr(1)).value_or(0);
}

void EventProgressAdReward::setReward(std::string rewardString) {
    Stored.Set(rewardString);
    // Only the text, type and amount are replaced; baseReward and is2XMultiplierActive stay as
    // they were.
    Read(State(), std::move(rewardString));
}

void EventProgressAdReward::reset() {
    // The stored text goes too, or the next start would read it back. In memory an empty Bonus is
    // left, so State doesn't look into the store again.
    Stored.Delete();
    *current = Bonus();
}

int EventProgressAdReward::calculateReward(int baseReward) {
    const Bonus& bonus = State();
    switch (bonus.bonusType) {
    case BonusType::ADD:
        return SaturatedSum(baseReward, bonus.bonusAmount);
    case BonusType::MULTIPLY:
        return SaturatedProduct(baseReward, bonus.bonusAmount);
    default:
        return baseReward;
    }
}

std::optional<EventLastGameProgressData> EventProgressAdReward::getLastGameProgress() {
    return EventManager::Instance()->GetLastLevelEventProgress();
}

void EventProgressAdReward::saveGameProgress() {
    const std::optional<EventLastGameProgressData> level = getLastGameProgress();
    if (!level || level->LastGameProgress.empty()) return;
    State().baseReward = level->LastGameProgress.front().LastGameGoalCount;
    State().is2XMultiplierActive = level->LastGameProgress.front().Is2XMultiplierActive;
}

}
