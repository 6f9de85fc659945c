/*
 * Opens the feed's dialogs by their asset path, and hands the post and any callback on to the
 * controller found there.
 */
#include "app/Navigation/FeedDialogs.h"

#include "app/Feed/Dialogs/FeedInspectDialogController.h"
#include "app/Feed/Dialogs/PostDialogs.h"

namespace Snorb {

void FeedDialogs::InstantiatePlayerFeedSearchDialog(const FeedPost& feedPost) {
    Dialog<FeedInspectDialogController>("Feed/InspectDialog").OpenDialog(feedPost);
}

void FeedDialogs::InstantiateSinglePostDialog(const FeedPost& feedPost, const std::string& text,
                                              Action callback, SinglePostViewContext context) {
    // The callback is moved on, so it belongs to the dialog from here. The error dialog below
    // needs no data and is opened by path alone.
    Dialog<SinglePostDialogController>("Feed/SinglePostDialog")
        .OpenDialog(feedPost, text, std::move(callback), context);
}

void FeedDialogs::InstantiateNewTopPostDialog(const FeedPost& feedPost, Action callback) {
    Dialog<NewTopPostDialogController>("Feed/NewTopPostDialog").OpenDialog(feedPost, std::move(callback));
}

void FeedDialogs::InstantiateFeedErrorDialog() {
    Open("Feed/ErrorDialog");
}

}
