#include "app/Navigation/FeedDialogs.h"

#include "app/Feed/Dialogs/FeedInspectDialogController.h"
#include "app/Feed/Dialogs/PostDialogs.h"

namespace Snorb {

void FeedDialogs::InstantiatePlayerFeedSearchDialog(const FeedPost& feedPost) {
    auto& dialog = Dialog<FeedInspectDialogController>("Feed/InspectDialog");
    dialog.OpenDialog(feedPost);
    Report(dialog);
}

void FeedDialogs::InstantiateSinglePostDialog(const FeedPost& feedPost, const std::string& text,
                                              Action callback, SinglePostViewContext context) {
    auto& dialog = Dialog<SinglePostDialogController>("Feed/SinglePostDialog");
    dialog.OpenDialog(feedPost, text, std::move(callback), context);
    Report(dialog);
}

void FeedDialogs::InstantiateNewTopPostDialog(const FeedPost& feedPost, Action callback) {
    auto& dialog = Dialog<NewTopPostDialogController>("Feed/NewTopPostDialog");
    dialog.OpenDialog(feedPost, std::move(callback));
    Report(dialog);
}

void FeedDialogs::InstantiateFeedErrorDialog() {
    Open("Feed/ErrorDialog");
}

}
