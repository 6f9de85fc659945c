/*
 * Brings up the popups of the feed and of profiles. Apart from the error popup, the methods keep
 * one order: get the controller of a template by its path, fill it through its own OpenDialog,
 * then hand it to Report. The error popup carries no data, so it goes through Open with nothing
 * but its path. Callbacks are moved on into the dialog, which runs them when it closes.
 */
#include "app/Feed/Dialogs/FeedInspectDialogController.h"
#include "app/Feed/Dialogs/PostDialogs.h"
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "app/Profile/PlayerProfileDialog.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiatePlayerFeedSearchDialog(const FeedPost& feedPost) {
    auto& dialog = Dialog<FeedInspectDialogController>("Feed/InspectDialog");
    dialog.OpenDialog(feedPost);
    Report(dialog);
}

void PKXInstantiatedPopupDialogController::InstantiateSinglePostDialog(const FeedPost& feedPost,
                                                                       const std::string& text,
                                                                       Action callback,
                                                                       SinglePostViewContext context) {
    auto& dialog = Dialog<SinglePostDialogController>("Feed/SinglePostDialog");
    dialog.OpenDialog(feedPost, text, std::move(callback), context);
    Report(dialog);
}

void PKXInstantiatedPopupDialogController::InstantiateNewTopPostDialog(const FeedPost& feedPost,
                                                                       Action callback) {
    auto& dialog = Dialog<NewTopPostDialogController>("Feed/NewTopPostDialog");
    dialog.OpenDialog(feedPost, std::move(callback));
    Report(dialog);
}

void PKXInstantiatedPopupDialogController::InstantiateFeedErrorDialog() {
    Open("Feed/ErrorDialog");
}

void PKXInstantiatedPopupDialogController::InstantiatePlayerProfileDialog(const std::string& userId) {
    auto& dialog = Dialog<PlayerProfileDialog>("Profile/PlayerDialog");
    dialog.OpenDialog(userId);
    Report(dialog);
}

void PKXInstantiatedPopupDialogController::InstantiateOfficialProfileDialog(const std::string& userId) {
    // Same controller class as the player's profile above; the template path is the only thing
    // that tells the two popups apart.
    auto& dialog = Dialog<PlayerProfileDialog>("Profile/OfficialDialog");
    dialog.OpenDialog(userId);
    Report(dialog);
}

}
