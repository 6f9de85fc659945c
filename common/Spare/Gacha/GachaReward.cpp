/*
 * Grants a box by rolling it and purchasing each prize under the source of the box's own grant,
 * and shows the box's icon.
 */
#include "common/Spare/Gacha/GachaReward.h"

#include "common/Spare/Gacha/GachaManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"

namespace Common {

std::optional<GachaBox> GachaReward::GetGachaBox() const {
    return AllGachaBoxes::Exists() ? AllGachaBoxes::Instance()->GetGachaBox(GachaBoxName) : std::nullopt;
}

void GachaReward::GrantTo(ProgressionHandler&, const Grant& grant) const {
    // Needs a known box, which CanPurchase checks. The loop walks a local copy, as a prize that
    // grants this same reward again would replace RolledRewards meanwhile.
    const std::vector<RewardPtr> rolled = RolledRewards = GetGachaBox()->RollRewards();
    for (const RewardPtr& reward : rolled) reward->Purchase(grant.source, grant.subsource, "", 0, "", "");
}

void GachaRewardIcon::InitInternal(const Common::Reward& reward) {
    const std::optional<GachaBox> box = static_cast<const GachaReward&>(reward).GetGachaBox();
    // Without a box or an icon the image keeps its sprite.
    if (const Sprite* icon = box ? box->GetBoxIcon() : nullptr) _image->SetSprite(icon);
}

DESCRIBE(GachaReward) {
    Field<&Self::GachaBoxName>();
    Field<&Self::RolledRewards>();
}
DESCRIBE(GachaRewardIcon) {
    Field<&Self::_image>();
}

}
