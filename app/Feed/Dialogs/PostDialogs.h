#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Posts/FeedPost.h"
#include "player/Rewards/PKXReward.h"

namespace Engine {
class Text;
}

namespace Snorb {

class PlayerFeedPostElement;
class RewardIconRegistryService;
class ITutorials;

// The feed could not be loaded. No tutorial may cover it, and closing it leaves the feed.
class FeedErrorDialog : public BasePopupDialogController {
    DESCRIBED(FeedErrorDialog, BasePopupDialogController)
public:
    void CloseDialog() override;

protected:
    void OnFrame() override;

private:
    ITutorials* _tutorials = nullptr;
};

enum class SinglePostViewContext { None = 0, NewPost = 1, TopPost = 2 };

struct SinglePostContextContainer {
    RECORD(SinglePostContextContainer)
    SinglePostViewContext context = SinglePostViewContext::None;
    Ref<SceneObject> container;
};

// One post at its full size, under a title.
class SinglePostDialogController : public BasePopupDialogController {
    DESCRIBED(SinglePostDialogController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    void OpenDialog(const FeedPost& post, const std::string& text, Action callback,
                    SinglePostViewContext context);
    void CloseDialog() override;

private:
    Ref<PlayerFeedPostElement> feedPostElement;
    Ref<Text> contextText;
    std::vector<SinglePostContextContainer> postContextContainers;
    std::vector<Ref<Text>> likeAmountTexts;

    Action _callback;
};

// A post of the player's has overtaken his best one. The rewards are paid when it closes.
class NewTopPostDialogController : public BasePopupDialogController {
    DESCRIBED(NewTopPostDialogController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    void OpenDialog(const FeedPost& post, Action callback);
    void CloseDialog() override;

private:
    void PayRewards();

    Ref<SceneObject> rewardParent;
    Ref<PlayerFeedPostElement> feedPostElement;
    Ref<Text> likeAmount;
    std::vector<PKXReward> rewards;
    std::string _postId;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;

    Action _callback;
};

}
