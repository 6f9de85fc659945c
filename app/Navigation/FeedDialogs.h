/*
 * Lets other features open the dialogs for posts, feed errors and player profiles. Posts are
 * passed by reference, profiles by user id. Where an opener takes an Action, it is the caller's
 * own.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Common {
struct FeedPost;
}

namespace Snorb {

enum class SinglePostViewContext;

// The dialogs of posts and of the players who wrote them.
class FeedDialogs : public DialogsOf<FeedDialogs> {
public:
    void InstantiatePlayerFeedSearchDialog(const FeedPost& feedPost);
    void InstantiateSinglePostDialog(const FeedPost& feedPost, const std::string& text, Action callback,
                                     SinglePostViewContext context);
    void InstantiateNewTopPostDialog(const FeedPost& feedPost, Action callback);
    void InstantiateFeedErrorDialog();
    void InstantiatePlayerProfileDialog(const std::string& userId);
    void InstantiateOfficialProfileDialog(const std::string& userId);
};

}
