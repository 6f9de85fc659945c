/*
 * Finds a chest by its id and hands out a copy whose event rewards are already those for this
 * player, so callers have no choice to make.
 */
#include "player/Rewards/ChestRewards.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

namespace Snorb {

std::optional<ChestRewardData> ChestRewardsContainer::GetRewardChest(std::string_view id) const {
    if (id.empty()) {
        Log::Warning("Can't fetch a sprite with a null value.");
        return std::nullopt;
    }
    if (const ChestRewardData* found = FindBy(chestRewardDataList, &ChestRewardData::Id, id)) {
        // Only the copy is altered: the table keeps both lists, as the choice may fall differently
        // at a later call.
        ChestRewardData chest = found->Clone();
        chest.EventRewardParameters =
            EventRewardParameterExtensions::ForThisPlayer(found->EventRewardParameters, found->WithoutFeed);
        return chest;
    }
    Log::Warning(Format("Sprite with ID {0} not found.", id));
    return std::nullopt;
}

void ChestRewardsContainer::OnLoaded() {
    for (const ChestRewardData& chest : chestRewardDataList) {
        // One of the two lists is enough, but WithoutFeed alone is not.
        Require(!chest.Rewards.empty() || !chest.EventRewardParameters.empty(), chest.Id, "it is empty");
        // A chest with nothing but Rewards passes, since an empty list holds nothing unsuitable.
        Require(EventRewardParameterExtensions::SuitsAChild(chest.EventRewardParameters, chest.WithoutFeed),
                chest.Id, "it has nothing for a child");
    }
}

DESCRIBE(ChestRewardData) {
    Field<&Self::Id>();
    Field<&Self::Rewards>();
    Field<&Self::EventRewardParameters>();
    Field<&Self::WithoutFeed>();
}

DESCRIBE(ChestRewardsContainer) {
    Field<&Self::chestRewardDataList>();
}

}
