/*
 * Shows rewards as icons and pays them when the player accepts. Setup stores the callback and
 * targets, then spreads the icons over the rows, hidden until the dialog animates them in.
 * Accepting pays under a receipt, raises paid, hides the icons and triggers the exit animation;
 * the teardown destroys the dialog and then calls the callback. The area and chest dialogs differ
 * in where their icons go and in what they pay.
 */
#include "app/Rewards/Dialogs/PayingRewardDialog.h"

#include "app/Rewards/Icons/PKXRewardIcon.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Cloud/Receipt.h"
#include "engine/Animation/Animator.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/LineLayout.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

bool PayingRewardDialog::BeginSetup(EventRewardDialogDone onDoneAction, RewardFlyToInfos rewardFlyToInfos) {
    // The flag is set by the first call, so a later one changes neither callback nor targets, and
    // the SetupDialog methods stop there.
    if (std::exchange(_isSetUp, true)) return false;
    _onDoneAction = std::move(onDoneAction);
    _rewardFlyToInfos = std::move(rewardFlyToInfos);
    return true;
}

SceneObject* PayingRewardDialog::NextRow() {
    for (const HorizontalLayout* row : _rewardRows) {
        // Rows fill in order, counted by their children. With a limit of four, rows holding four
        // and one give the second; once both hold four, the answer is null.
        if (row->Owner().ChildCount() >= _maxIconsPerRow) continue;
        row->Owner().SetActive(true);
        return &row->Owner();
    }
    return nullptr;
}

void PayingRewardDialog::Add(BaseEventRewardIcon* icon) {
    if (icon == nullptr) return Log::Warning(Name() + ": the icon template of a reward is missing.");
    // Icons start hidden, so that ShowRewards can bring them in together later.
    icon->ImmediatelyHideIcon();
    _rewardIcons.push_back(icon);
}

void PayingRewardDialog::OnPopulateAnimateInRewards() {
    ShowRewards();
    AllowRewardClaim();
}

void PayingRewardDialog::ShowRewards() {
    for (BaseEventRewardIcon* icon : _rewardIcons) icon->ShowIcon(false);
}

void PayingRewardDialog::AllowRewardClaim() {
    _eventRewardDialogAnimator->SetTrigger(_allowRewardClaimTrigger);
}

void PayingRewardDialog::AcceptRewards() {
    // This covers an area dialog set up with false, and a chest that holds event rewards alone.
    if (!HasRewardsToPay()) return EventRewardDialog::AcceptRewards();
    if (!BeginAccepting()) return;
    // A gift whose receipt is known is not paid again, but paid is still raised and the dialog
    // still leaves, so the player is not stuck.
    if (!Receipt::IsKnown(gift)) {
        const Receipt receipt(gift);
        Pay();
    }
    paid();
    for (BaseEventRewardIcon* icon : _rewardIcons) icon->HideIcon(true);
    _eventRewardDialogAnimator->SetTrigger(_exitRewardDialogTrigger);
}

// It goes first, so that who is told can open the next one.
void PayingRewardDialog::OnDoneDestroyDialog() {
    // Callback and next type are taken out first, because they are needed after the dialog is
    // destroyed. The exchange also leaves the member empty, so a second call tells nobody.
    const EventRewardDialogDone done = std::exchange(_onDoneAction, {});
    const EventRewardPresentationType next = _nextRewardPresentationType;
    DestroyDialog(true);
    if (done) done(next, {}, EventRewardDialogDoneStatus::NONE);
}

void PayingRewardDialog::CloseDialog() {
    // Must be set before the call below, which reads it and passes it to the callback.
    _nextRewardPresentationType = EventRewardPresentationType::DIALOG_CHEST;
    OnDoneDestroyDialog();
}

// ---- backgrounds and stickers

void AreaRewardDialogController::SetupDialog(EventRewardList eventRewardParameters,
                                             EventRewardDialogDone onDoneAction,
                                             RewardFlyToInfos rewardFlyToInfos, bool swapAreaImageById) {
    if (!BeginSetup(std::move(onDoneAction), std::move(rewardFlyToInfos))) return;
    _isOfArea = swapAreaImageById;
    if (_areaBadge != nullptr) _areaBadge->SetActive(_isOfArea);
    _eventRewardParameters = std::move(eventRewardParameters);
    SetUpRewards();
}

void AreaRewardDialogController::SetUpRewards() {
    using Kinds = EventRewardParameterExtensions;
    _wordsOnPosts->SetActive(std::ranges::any_of(_eventRewardParameters, [](const auto& reward) {
        return Kinds::IsBackgroundReward(reward) || Kinds::IsStickerReward(reward);
    }));
    SceneObject& stage = *_backgroundRewardIcon->Owner().Parent();
    // From here on the stage's active state tells whether the large place is taken, so it has to
    // start switched off, whatever the template says.
    stage.SetActive(false);
    for (const EventRewardParameter& reward : _eventRewardParameters) {
        // Only the first background goes on the stage. Two backgrounds and a sticker give one
        // large icon and two in the rows. When the rows are full, a reward gets no icon, yet Pay
        // still goes through the whole list.
        if (Kinds::IsBackgroundReward(reward) && !stage.ActiveSelf()) {
            stage.SetActive(true);
            _backgroundRewardIcon->SetIcon(reward, false);
            Add(_backgroundRewardIcon);
        } else if (SceneObject* row = NextRow()) {
            BaseEventRewardIcon* icon = _rewardIconRegistryService->Create(reward, *row, true, false);
            const bool isCollected = Kinds::IsStickerReward(reward) || Kinds::IsBackgroundReward(reward) ||
                                     Kinds::IsSnorbelsReward(reward);
            // An icon of another class than PKXRewardIcon is left without the mark.
            if (auto* own = As<PKXRewardIcon>(icon); own != nullptr && isCollected) own->SetAsNew();
            Add(icon);
        }
    }
}

void AreaRewardDialogController::Pay() {
    for (const EventRewardParameter& reward : _eventRewardParameters)
        PKXGiveReward::Give(reward, Source, Subsource);
}

// ---- chests

void RewardChestDialogController::SetupDialog(ChestRewardData rewardData, EventRewardDialogDone onDoneAction,
                                              RewardFlyToInfos rewardFlyToInfos) {
    if (!BeginSetup(std::move(onDoneAction), std::move(rewardFlyToInfos))) return;
    _chest = std::move(rewardData);
    SetUpRewards();
}

void RewardChestDialogController::SetLook(const std::string& picture) {
    _closedChest->GetComponent<Image>()->SetSprite(Assets::Load<Sprite>("Chests/" + picture));
    _openChest->GetComponent<Image>()->SetSprite(Assets::Load<Sprite>("Chests/" + picture + "Open"));
}

void RewardChestDialogController::SetUpRewards() {
    _openChest->SetActive(false);
    _closedChest->SetActive(true);
    // Finds the first green cash, or end() if there is none, and then all rewards go to the rows.
    const auto inChest = std::ranges::find(_chest.Rewards, RewardType::GreenCash, &PKXReward::RewardType);
    for (auto reward = _chest.Rewards.begin(); reward != _chest.Rewards.end(); ++reward) {
        // Iterators are compared, not kinds: of coins and two lots of green cash, the first cash
        // lies in the chest, while the coins and the second cash go to the rows.
        if (SceneObject* parent = reward == inChest ? _cashRewardParent.Get() : NextRow())
            Add(_rewardIconRegistryService->Create(*reward, *parent, true, false));
    }
    // These come after the chest's own rewards, so when room runs out they are the first to go
    // without an icon.
    for (const EventRewardParameter& reward : _chest.EventRewardParameters) {
        if (SceneObject* row = NextRow()) Add(_rewardIconRegistryService->Create(reward, *row, true, false));
    }
}

void RewardChestDialogController::Pay() {
    for (const PKXReward& reward : _chest.Rewards)
        PKXGiveReward::Give(reward.RewardType, reward.Amount, Source, Subsource, true, reward.CustomReward);
}

DESCRIBE(PayingRewardDialog) {
    Inject(&Self::_rewardIconRegistryService);
}
DESCRIBE(AreaRewardDialogController) {
    Field<&Self::_areaBadge>("areaBadge");
    Field<&Self::_wordsOnPosts>("wordsOnPosts");
    Field<&Self::_backgroundRewardIcon>("backgroundRewardIcon");
}
DESCRIBE(RewardChestDialogController) {
    Field<&Self::_openChest>("openChest");
    Field<&Self::_closedChest>("closedChest");
    Field<&Self::_cashRewardParent>("cashRewardParent");
}

}
