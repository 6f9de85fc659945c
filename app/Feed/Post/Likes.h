#pragma once
#include "common/Posts/FeedPost.h"
#include "engine/Scene/Component.h"
#include "player/Save/ClearAction.h"

namespace Engine {
class Image;
}

namespace Snorb {

struct LikedPost {
    RECORD(LikedPost)
    std::string postId;
    int timestamp = 0;
};

struct LikedPosts {
    RECORD(LikedPosts)
    std::vector<LikedPost> posts;

    bool Has(std::string_view postId) const;
    // False for one that is there already.
    bool Add(const FeedPost& post);
};

// Remembers on the device which posts the player has liked.
class PlayerFeedService {
public:
    static constexpr const char* LikedPostsKey = "LikedPosts";

    PlayerFeedService() { Load(); }

    const std::vector<LikedPost>& Likes() const { return _likedPosts.posts; }
    bool HasBeenLiked(const FeedPost& post) const { return _likedPosts.Has(post.Id); }
    void Like(const FeedPost& post);

    void Load();
    void Save() const;
    void ClearSaved() const;

private:
    LikedPosts _likedPosts;
    ClearAction _onStoreCleared{[this] { _likedPosts = {}; }};
};

// The heart of a post. It shows a like at once and takes no other press until it is set up again.
class LikeButton : public Component {
    DESCRIBED(LikeButton, Component)
public:
    // The player's own posts can't be liked.
    void Setup(std::string_view authorId, bool liked, std::function<void()> action);

private:
    void OnClick();

    Ref<Image> _likeButtonImage;
    Color _normalColor, _likedColor{1, 0, 0, 1}, _disabledColor{0.5f, 0.5f, 0.5f, 0.5f};

    std::function<void()> _buttonCallBack;
    bool _liked = false;
};

}
