/*
 * Looks up the chest for a key and the special view for a kind of reward, both from lists held in
 * described fields. Either search goes from the front, so the first of two matching entries wins,
 * and either answers null when nothing fits. The count label on the chest itself is optional.
 */
#include "common/Spare/ChestDialog/ChestAnimation.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

void ChestAnimation::ShowCount(int count) {
    if (_countTextParent == nullptr) return;
    _countTextParent->SetActive(true);
    _countText->SetText(ToText(count));
}

void ChestAnimation::HideCount() {
    if (_countTextParent != nullptr) _countTextParent->SetActive(false);
}

const ChestAnimation* AllChestAnimations::GetTemplate(std::string_view key) const {
    const auto found = std::ranges::find(_descriptions, key, &ChestAnimationDescription::Key);
    if (found != _descriptions.end()) return found->Template;
    Log::Error(Format("Can't find chest for key: {0}", key));
    return nullptr;
}

const ChestCustomRewardView* ChestGameSettings::GetCustomRewardView(const Reward& reward) const {
    for (const ChestCustomRewardViewData& data : _customRewardViews) {
        // An entry without a reward is skipped. A match whose view is unset gives null, which
        // HasCustomRewardView reports as no view.
        if (data.RewardType != nullptr && data.RewardType->GetRewardType() == reward.GetRewardType())
            return data.View;
    }
    return nullptr;
}

DESCRIBE(ChestAnimation) {
    Field<&Self::_countText>();
    Field<&Self::_countTextParent>();
}
DESCRIBE(ChestAnimationDescription) {
    Field<&Self::Key>();
    Field<&Self::Template>();
}
DESCRIBE(AllChestAnimations) {
    Field<&Self::_descriptions>();
}
DESCRIBE(ChestAnimationsManager) {
    Field<&Self::_allChestAnimations>();
}
DESCRIBE(ChestCustomRewardView) {}
DESCRIBE(ChestCustomRewardViewData) {
    Field<&Self::RewardType>();
    Field<&Self::View>();
}
DESCRIBE(ChestGameSettings) {
    Field<&Self::_customRewardViews>();
}

}
