/*
 * Shows and hides the feed screen in two ways: for good, which clears the posts and refreshes the
 * top posts, or aside, which keeps them for a return. Every switch goes through SetShown, which
 * keeps canvas and page in step.
 */
#include "app/Feed/PlayerFeedCanvas.h"

#include "app/Feed/PlayerFeedPostList.h"
#include "app/Feed/TopPosts/TopPostsContainer.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

PlayerFeedCanvas* PlayerFeedCanvas::Find() {
    return World::Find<PlayerFeedCanvas>(true);
}

void PlayerFeedCanvas::ShowFeed(std::string_view source, bool newPost) {
    if (newPost) playerFeedPostList->ShowNewPostIndicator();
    SetShown(true);
    AnalyticsEventService::SendFeedActionEvent("feedOpen", source);
}

void PlayerFeedCanvas::HideFeed() {
    // A feed that stepped aside is invisible but still holds posts, so the count is checked too.
    if (!IsFeedVisible() && playerFeedPostList->Count() == 0) return;
    SetShown(false);
    playerFeedPostList->ClearPosts();
    topPostsContainer->RefreshPosts();
}

void PlayerFeedCanvas::HideFeedWithoutUpdate() {
    if (!IsFeedVisible()) return;
    SetShown(false);
    // SetShown clears this flag, so it has to be set afterwards.
    _isAside = true;
}

void PlayerFeedCanvas::ShowFeedWithoutUpdate() {
    if (_isAside) SetShown(true);
}

bool PlayerFeedCanvas::IsFeedVisible() const {
    return GetComponent<Canvas>()->IsEnabled();
}

void PlayerFeedCanvas::SetShown(bool shown) {
    if (IsFeedVisible() != shown) ScreenFader::Dissolve();
    _isAside = false;
    GetComponent<Canvas>()->SetEnabled(shown);
    playerFeedPage->SetActive(shown);
}

DESCRIBE(PlayerFeedCanvas) {
    Field<&Self::playerFeedPage>();
    Field<&Self::playerFeedPostList>();
    Field<&Self::topPostsContainer>();
    Operation<&Self::HideFeed>();
}

}
