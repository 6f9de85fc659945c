/*
 * Keeps the chests that can be given as rewards, looks one up by its id and describes the fields
 * they are loaded from. A lookup hands out a clone, and loading checks that no chest is empty.
 */
#include "app/Rewards/ChestRewards.h"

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
    // An unknown id ends like an empty one, with a warning and nullopt, so callers must test the
    // result.
    if (const ChestRewardData* chest = FindBy(chestRewardDataList, &ChestRewardData::Id, id))
        return chest->Clone();
    Log::Warning(Format("Sprite with ID {0} not found.", id));
    return std::nullopt;
}

void ChestRewardsContainer::OnLoaded() {
    // One filled list is enough: a chest with no Rewards but one event reward passes.
    for (const ChestRewardData& chest : chestRewardDataList)
        Require(!chest.Rewards.empty() || !chest.EventRewardParameters.empty(), chest.Id, "it is empty");
}

DESCRIBE(ChestRewardData) {
    Field("Id", &Self::Id);
    Field("Rewards", &Self::Rewards);
    Field("EventRewardParameters", &Self::EventRewardParameters);
}

DESCRIBE(ChestRewardsContainer) {
    Field("chestRewardDataList", &Self::chestRewardDataList);
}

}
