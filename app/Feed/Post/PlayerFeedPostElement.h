#pragma once
#include "app/Feed/Swiping/SocialSwipeFeedList.h"
#include "common/Posts/FeedPost.h"
#include "engine/Tasks/Task.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class DailyMissionLikePostCommand;
class LikeButton;
class PlayerFeedProfileButton;
class PlayerFeedService;
class PlayerFeedUserNameText;
class PostPicture;
class ProfileService;

// A post's id and times, for testers.
class PlayerFeedPostDebugUI : public Component {
    DESCRIBED(PlayerFeedPostDebugUI, Component)
public:
    void Setup(const FeedPost& post);

private:
    Ref<Text> _idText, _creationTimeText, _expiryTimeText;
};

// One post with its author and its likes. Once in a run an invitation to the season pass may stand in its place.
// Templates: Feed/Post (the card alone) and Feed/Element (a screen of the feed).
class PlayerFeedPostElement : public SocialSwipeFeedElement<FeedPost> {
    DESCRIBED(PlayerFeedPostElement, Component)
public:
    static constexpr float SeasonPassPromoAppearChance = 0.5f;

    void SetData(const FeedPost& post) override { SetData(post, false); }
    // Without engagement no Snorbel holds out coins.
    void SetData(const FeedPost& post, bool disableEngagement);
    const std::string& PostId() const { return _post.Id; }
    void SetCharacterButtonsActive(bool active);
    void SetNewPostIndicatorActive(bool active) { _newPostIndicator->SetActive(active); }

private:
    bool TakeSeasonPassPromo() const;
    void ShowLikes();
    Task<void> Like();
    void OpenCharacterList();
    void OpenSeasonPass();

    static inline AppStatic<bool> _seasonPassPromoShown;

    Ref<PostPicture> _picture;
    Ref<Image> _backdropImage; // in the feed only, as the promotion is
    Ref<Text> _placedItemsCount, _likeCount;
    Ref<PlayerFeedProfileButton> _profileButton;
    Ref<PlayerFeedUserNameText> _playerFeedUserName;
    Ref<PlayerFeedPostDebugUI> _postDebugUI;
    Ref<LikeButton> _likeButtonComponent;
    Ref<SceneObject> _verifiedUserIndicator, _newPostIndicator, _heartAnimationObject;
    Ref<SceneObject> _postContainer, _seasonPassPromoContainer, _seasonNewContainer;

    PlayerFeedService* _playerFeedService = nullptr;
    ProfileService* _profileService = nullptr;
    std::shared_ptr<DailyMissionLikePostCommand> _dailyMissionLikePostCommand;

    FeedPost _post;
};

}
