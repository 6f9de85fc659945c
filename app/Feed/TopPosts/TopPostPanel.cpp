/*
 * Shares out posts among a set of panels and opens the pressed one in a dialog. Fill picks and
 * orders the posts, then gives each panel a Setup or a Clear; from then on the stored _feedPost
 * decides how OwnPost and ViewPost behave.
 */
#include "app/Feed/TopPosts/TopPostPanel.h"

#include "app/Feed/Dialogs/PostDialogs.h"
#include "app/Feed/Post/PostPicture.h"
#include "app/Navigation/FeedDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

std::vector<FeedPost> TopPostPanel::Fill(const std::vector<Ref<TopPostPanel>>& panels,
                                         std::vector<FeedPost> posts, ProfileDialogContext context) {
    // Posts without valid placement go first, so that they take no panel from others. Equal likes
    // keep their incoming order. For two panels, likes of 3, 9 and 5 leave 9 and 5.
    std::erase_if(posts, [](const FeedPost& post) { return !post.ValidPlacementData(); });
    std::ranges::stable_sort(posts, std::greater(), &FeedPost::LikeCount);
    posts.resize(std::min(posts.size(), panels.size()));
    // Goes through all panels, not just the filled ones, so that one left over drops its earlier
    // post.
    for (size_t index = 0; index < panels.size(); index++)
        index < posts.size() ? panels[index]->Setup(posts[index], context) : panels[index]->Clear();
    return posts;
}

void TopPostPanel::Setup(const FeedPost& post, ProfileDialogContext context) {
    Log::Info("Setting up top post panel content from post id: " + post.Id);
    _profileDialogContext = context;
    _feedPost = post;
    noPostContainer->SetActive(false);
    interactionsContainer->SetActive(true);
    viewPostButton->SetActive(true);
    _picture->Show(post.GetPlacementData().value_or(PlacementData()));
    likesLabel->SetText(ToText(post.LikeCount, "N0"));
}

void TopPostPanel::Clear() {
    // With no post kept, OwnPost answers false and ViewPost does nothing.
    _feedPost.reset();
    noPostContainer->SetActive(true);
    interactionsContainer->SetActive(false);
    viewPostButton->SetActive(false);
}

bool TopPostPanel::OwnPost() const {
    return _feedPost && ProfileService::IsOwn(_feedPost->UserId);
}

void TopPostPanel::ViewPost() {
    if (!_feedPost) return;
    // From the player feed any post opens, from the main menu just the player's own; otherwise the
    // press is only logged.
    if (_profileDialogContext == ProfileDialogContext::PlayerFeed ||
        (_profileDialogContext == ProfileDialogContext::MainMenu && OwnPost()))
        return ShowTopPostPopUpDialog();
    Log::Warning(Format("Skip showing top post dialog, context: '{0}', id: '{1}'", _profileDialogContext,
                        _feedPost->Id));
}

void TopPostPanel::ShowTopPostPopUpDialog() {
    // Needs a stored post, which ViewPost checks beforehand. Without a FeedDialogs instance
    // nothing happens.
    if (auto* dialogs = FeedDialogs::Instance())
        dialogs->InstantiateSinglePostDialog(*_feedPost, LocalisedText("Feed", "top_post").Text(), {},
                                             SinglePostViewContext::TopPost);
}

DESCRIBE(TopPostPanel) {
    Field<&Self::_picture>();
    Field<&Self::likesLabel>();
    Field<&Self::interactionsContainer>();
    Field<&Self::noPostContainer>();
    Field<&Self::viewPostButton>();
    Operation<&Self::ViewPost>();
}

}
