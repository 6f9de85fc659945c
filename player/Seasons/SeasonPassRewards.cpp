/*
 * Loads the reward steps of the passes and the prices of the season claw, and holds them to rules
 * that the rest of the season code relies on. Each pass is checked as a whole once it is loaded:
 * both tracks in step with each other, points that rise, and chests that exist. Passes are then
 * found by season id, which is simply their place in the list.
 */
#include "player/Seasons/SeasonPassRewards.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"

namespace Snorb {

std::string SeasonRewardDescription::Label() const {
    return (DisplayMultiplier ? "x" : "") + ToText(EventRewardParameter.RewardQuantity, "N0");
}

std::string SeasonRewardDescription::GetCustomRewardCleanId() const {
    if (IsBackgroundReward() || IsStickerReward())
        return EventRewardParameterExtensions::CleanCustomId(EventRewardParameter);
    return EventRewardParameter.CustomReward;
}

void SeasonPassRewards::OnLoaded() {
    const auto& free = DefaultRewardDescriptions;
    // The loop below reads both tracks with one index, so they must be of one length.
    Require(!free.empty() && free.size() == VipRewardDescriptions.size(), "the tracks",
            "they are not of one length");
    Require(free[0].CurrencyRequired == 0, "step 0", "the intro shows only where it asks for no points");
    for (size_t i = 0; i < free.size(); i++) {
        const std::string row = Format("step {0}", i);
        // For step 0 the first half answers, so that nothing is read before the start of the list.
        // Equal points are refused too: progress between two steps is divided by their difference.
        Require(i == 0 || free[i].CurrencyRequired > free[i - 1].CurrencyRequired, row,
                "it does not lie beyond the one before");
        for (const SeasonRewardDescription* step :
             {&std::as_const(free[i]), &std::as_const(VipRewardDescriptions[i])}) {
            // Steps are looked up by number, and points are asked of the free track alone, so a
            // premium step that differed would be shown or claimed at the wrong price.
            Require(step->Id == int(i) && step->CurrencyRequired == free[i].CurrencyRequired, row,
                    "its id is its place, and both tracks ask for the same points");
            if (!step->IsChestReward()) continue;
            const std::string chest =
                EventRewardParameterExtensions::CleanCustomId(step->EventRewardParameter);
            // Found here, a misspelt chest stops at loading and not when a player claims the step.
            Require(FindBy(SeasonPassChests, &ChestRewardData::Id, chest) != nullptr, row,
                    "there is no chest " + chest);
        }
    }
}

const SeasonPassRewards* SeasonPassRewardDataContainer::GetSeasonPassRewards(int seasonId) const {
    // The test for negative ids comes before the cast, which would turn them into huge indexes.
    if (seasonId >= 0 && seasonId < SeasonPassRewardConfigCount()) return rewards[size_t(seasonId)];
    Log::Error("Cannot find season pass rewards: " + ToText(seasonId));
    return nullptr;
}

void SeasonClawBalanceDataContainer::OnLoaded() {
    Require(!SeasonClawBalanceData.empty(), "SeasonClawBalanceData", "there is no price");
    int spin = 0;
    // The counter rises with each row, so the spins must run 1, 2, 3 without gap or repeat: after
    // 1, a row for spin 3 is refused because 2 is expected.
    for (const auto& row : SeasonClawBalanceData)
        Require(row.spin == ++spin && row.cost >= 1, Format("spin {0}", row.spin),
                "spins count from 1, and none is free");
}

DESCRIBE(SeasonRewardDescription) {
    Field<&Self::Id>();
    Field<&Self::RewardSprite>();
    Field<&Self::DisplayMultiplier>();
    Field<&Self::CurrencyRequired>();
    Field<&Self::EventRewardParameter>();
}

DESCRIBE(SeasonPassRewards) {
    Field<&Self::DefaultRewardDescriptions>();
    Field<&Self::VipRewardDescriptions>();
    Field<&Self::BonusChestRewards>();
    Field<&Self::SeasonPassChests>();
}

DESCRIBE(SeasonPassRewardDataContainer) {
    Field<&Self::rewards>();
}

DESCRIBE(SeasonClawBalanceData) {
    Field<&Self::spin>("Spin");
    Field<&Self::cost>("Cost");
}

DESCRIBE(SeasonClawBalanceDataContainer) {
    Field<&Self::SeasonClawBalanceData>();
}

}
