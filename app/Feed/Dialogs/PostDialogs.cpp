/*
 * Three popups of the feed: an error notice, a view of a single post, and the notice of a new top
 * post with its rewards. The two post dialogs are filled by their own OpenDialog, which keeps the
 * callback until CloseDialog takes it out and runs it. The top post dialog also keeps the post's
 * id, because the rewards are given only on closing.
 */
#include "app/Feed/Dialogs/PostDialogs.h"

#include "app/Feed/PlayerFeedCanvas.h"
#include "app/Feed/Post/PlayerFeedPostElement.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Cloud/Receipt.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

void FeedErrorDialog::OnFrame() {
    // Checked in each frame, so a tutorial that starts while the popup is already open is
    // abandoned too.
    if (IsDialogShowing()) _tutorials->AbandonTutorial();
}

void FeedErrorDialog::CloseDialog() {
    if (PlayerFeedCanvas* feed = PlayerFeedCanvas::Find()) feed->HideFeed();
    BasePopupDialogController::CloseDialog();
}

void SinglePostDialogController::OpenDialog(const FeedPost& post, const std::string& text, Action callback,
                                            SinglePostViewContext context) {
    OpenDialog();
    feedPostElement->SetData(post, true);
    for (Text* likes : likeAmountTexts) likes->SetText(ToText(post.LikeCount, "N0"));
    // Exactly the containers whose context matches are active, so a dialog that is opened again
    // does not keep the parts of an earlier context.
    for (const SinglePostContextContainer& part : postContextContainers)
        part.container->SetActive(part.context == context);
    contextText->SetText(text);
    _callback = std::move(callback);
}

void SinglePostDialogController::CloseDialog() {
    BasePopupDialogController::CloseDialog();
    // The exchange empties _callback before the call, so closing a second time does not run it
    // again.
    if (const Action callback = std::exchange(_callback, {})) callback();
}

void NewTopPostDialogController::OpenDialog(const FeedPost& post, Action callback) {
    OpenDialog();
    likeAmount->SetText(ToText(post.LikeCount, "N0"));
    // Icons left from an earlier opening go first, or they would pile up with the new ones.
    rewardParent->DestroyChildren();
    for (const PKXReward& reward : rewards)
        _rewardIconRegistryService->Create(reward, *rewardParent, true, false);
    feedPostElement->SetData(post, true);
    // PayRewards needs the id when the dialog closes, by which time post may be gone.
    _postId = post.Id;
    _callback = std::move(callback);
}

void NewTopPostDialogController::CloseDialog() {
    // Without this check, a call on a dialog that is not showing would pay the rewards.
    if (!IsDialogShowing()) return;
    PayRewards();
    if (const Action callback = std::exchange(_callback, {})) callback();
    BasePopupDialogController::CloseDialog();
}

void NewTopPostDialogController::PayRewards() {
    // Carries the post's id and lives until the method returns, so it spans the Give calls in the
    // loop.
    const Receipt receipt("TopPost_" + _postId);
    PKXRewardSpawnManager& flights = *PKXRewardSpawnManager::Instance();
    for (const PKXReward& reward : rewards) {
        PKXGiveReward::Give(reward.RewardType, reward.Amount, "playerFeed", "topPost");
        if (reward.RewardType == RewardType::Coins) {
            RewardUIManager::Instance()->ShowCoins(reward.Amount);
        } else {
            // Coins are shown at once, while other rewards are queued here and processed together
            // after the loop.
            flights.QueueRewards(reward.RewardType, reward.Amount, 0.1f);
        }
    }
    flights.ProcessRewards();
}

DESCRIBE(FeedErrorDialog) {
    Inject(&Self::_tutorials);
}

DESCRIBE(SinglePostContextContainer) {
    Field<&Self::context>();
    Field<&Self::container>();
}

DESCRIBE(SinglePostDialogController) {
    Field<&Self::feedPostElement>();
    Field<&Self::contextText>();
    Field<&Self::postContextContainers>();
    Field<&Self::likeAmountTexts>();
}

DESCRIBE(NewTopPostDialogController) {
    Inject(&Self::_rewardIconRegistryService);
    Field<&Self::rewardParent>();
    Field<&Self::feedPostElement>();
    Field<&Self::likeAmount>();
    Field<&Self::rewards>();
}

}
