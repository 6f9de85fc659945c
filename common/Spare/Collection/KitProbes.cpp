/*
 * Runs single pieces of the reward, collection and gacha code on demand, each on the values held
 * in its own fields. DebugAddReward and DebugTestChestDialog call Purchase on their reward, while
 * the others show, roll or convert.
 */
#include "common/Spare/Collection/KitProbes.h"

#include "common/Spare/ChestDialog/ChestRewardDialog.h"
#include "common/Spare/Collection/MilestoneViews.h"
#include "common/Spare/Gacha/GachaManager.h"
#include "engine/Core/Describe.h"

namespace Common {

// The dialog gets its reward before it opens, so that opening can already rely on it.
static void Present(const RewardDialog& source, const RewardPtr& reward) {
    RewardDialog* dialog = Instantiate(source);
    dialog->Initialize(reward);
    dialog->OpenDialog();
}

void DebugAddReward::Run() {
    _reward->Purchase("", "", "", 0, "", "");
}

void DebugShowCollection::Run() {
    // The result is dropped and nothing is compared, so this exercises the two conversions and no
    // more.
    ProgressionHandler::FromJson<std::shared_ptr<CollectionConfig>>(ProgressionHandler::ToJson(_config));
}

void DebugTestSpeechBubble::Run() {
    _bubble->Show(_rewards);
}

void DebugTestGacha::Run() {
    // A name that matches no box leaves the rewards of the last roll in place.
    if (const std::optional<GachaBox> box = AllGachaBoxes::Instance()->GetGachaBox(_gachaName))
        _rewards = box->RollRewards();
}

void DebugTestChestDialog::Run() {
    // The result isn't looked at, so the dialog opens either way.
    _reward->Purchase("", "", "", 0, "", "");
    Present(*_dialogTemplate, _reward);
}

void DebugShowRewardDialog::Run() {
    // Testing Exists first lets a scene without the dialog set end in the same error as a reward
    // without a dialog.
    const RewardDialog* source =
        AllRewardDialogs::Exists() ? AllRewardDialogs::Instance()->GetRewardDialog(*Reward) : nullptr;
    if (source == nullptr) return Log::Error("Can't find dialog for: " + Reward->GetName());
    Present(*source, Reward);
}

void DebusSerializeReward::Run() {
    const std::string json = ProgressionHandler::ToJson(Reward);
    Log::Info("Json is: " + json);
    ProgressionHandler::FromJson<RewardPtr>(json);
}

DESCRIBE(DebugAddReward) {
    Field<&Self::_reward>();
}
DESCRIBE(DebugShowCollection) {
    Field<&Self::_config>();
}
DESCRIBE(DebugTestSpeechBubble) {
    Field<&Self::_rewards>();
    Field<&Self::_bubble>();
}
DESCRIBE(DebugTestGacha) {
    Field<&Self::_gachaName>();
}
DESCRIBE(DebugTestChestDialog) {
    Field<&Self::_dialogTemplate>();
    Field<&Self::_reward>();
}
DESCRIBE(DebugTestGachaDialog) {}
DESCRIBE(DebugShowRewardDialog) {
    Field<&Self::Reward>();
}
DESCRIBE(DebusSerializeReward) {
    Field<&Self::Reward>();
}

}
