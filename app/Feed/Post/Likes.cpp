/*
 * Keeps the list of liked posts on the device and runs the button that shows a like.
 * PlayerFeedService loads the list into memory at construction and writes the whole of it back
 * after each new like. LikeButton knows nothing of that list: Setup hands it the state and an
 * action, and a press runs the action.
 */
#include "app/Feed/Post/Likes.h"

#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

static const Kept<LikedPosts> Liked{PlayerFeedService::LikedPostsKey};

bool LikedPosts::Has(std::string_view postId) const {
    return FindBy(posts, &LikedPost::postId, postId) != nullptr;
}

bool LikedPosts::Add(const FeedPost& post) {
    if (Has(post.Id)) return false;
    posts.push_back({post.Id, Clock::UtcNow().UnixSeconds()});
    return true;
}

void PlayerFeedService::Like(const FeedPost& post) {
    if (!_likedPosts.Add(post))
        return Log::Warning("Post '" + post.Id + "' has already been liked, skipped adding");
    Log::Info("Added '" + post.Id + "' to liked posts");
    Save();
}

void PlayerFeedService::Load() {
    _likedPosts = Liked.Get();
}

void PlayerFeedService::Save() const {
    Liked.Set(_likedPosts);
}

void PlayerFeedService::ClearSaved() const {
    Liked.Delete();
}

void LikeButton::Setup(std::string_view authorId, bool liked, std::function<void()> action) {
    const bool isOwn = ProfileService::IsOwn(authorId);
    _liked = liked;
    _buttonCallBack = std::move(action);
    GetComponent<Button>()->SetInteractable(!isOwn);
    // Ownership is asked first, so the player's own post gets the disabled colour even if it is in
    // the liked list.
    _likeButtonImage->SetColor(isOwn ? _disabledColor : liked ? _likedColor : _normalColor);
}

void LikeButton::OnClick() {
    // The exchange marks the post as liked and answers the old state, so only the first press goes
    // on.
    if (std::exchange(_liked, true)) return Log::Warning("Post already liked!");
    _likeButtonImage->SetColor(_likedColor);
    GetComponent<Animator>()->SetTrigger("Liked");
    // Runs a copy, because the action may lead back to Setup, which replaces _buttonCallBack while
    // it is still running.
    if (const auto action = _buttonCallBack) action();
}

DESCRIBE(LikedPost) {
    Field<&Self::postId>();
    Field<&Self::timestamp>();
}

DESCRIBE(LikedPosts) {
    Field<&Self::posts>();
}

DESCRIBE(LikeButton) {
    Field<&Self::_likeButtonImage>();
    Field<&Self::_normalColor>();
    Field<&Self::_likedColor>();
    Field<&Self::_disabledColor>();
    Operation<&Self::OnClick>();
}

}
