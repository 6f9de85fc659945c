/*
 * Fetches the player's own top posts when their page gains focus, shows them on the panels, and
 * celebrates a best post that has overtaken the remembered one. RefreshPosts asks the server and
 * parses the reply, then SetupPanels adds the latest local post, fills the panels and compares the
 * leader with the stored record. That record is raised silently when the same post gains likes,
 * and otherwise only through the dialog's callback. A dialog that can't be shown leaves the record
 * alone, so the next refresh tries again.
 */
#include "app/Feed/TopPosts/TopPostsContainer.h"

#include "app/Navigation/FeedDialogs.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/UI/Question.h"
#include "player/Features/FeatureLockService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Profile/ProfileService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/SaveProgressionCommand.h"
#include "player/Signals/Signals.h"
#include "player/Tutorials/ITutorials.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

Task<void> TopPostsContainer::RefreshPosts() {
    // Made before the wait and checked straight after it, so that a late reply is dropped before
    // any member is touched.
    const Question asked(*this);
    if (ProfileService::OwnPlayerId().empty()) co_return;
    const auto reply =
        co_await NakamaPlayerFeed::PublicTopPostsAsync(ProfileService::OwnPlayerId(), FetchLimit);
    if (asked.IsOver()) co_return;
    if (!reply) co_return Log::Warning("Failed to fetch history posts");

    PublicTopPostsData top;
    try {
        FromJson(top, reply->Payload);
    } catch (const JsonError& error) {
        co_return Log::Warning(Format("Error while parsing posts from history response: {0}", error.what()));
    }
    // Only the server's list counts here. An empty one shows the call to action and ends the
    // refresh, so the panels are not filled again.
    callToActionContainer->SetActive(top.Posts.empty());
    if (top.Posts.empty()) co_return;
    Log::Info(Format("Fetched '{0}' own top posts", top.Posts.size()));
    SetupPanels(std::move(top.Posts));
}

void TopPostsContainer::SetupPanels(std::vector<FeedPost> posts) {
    if (DailyCoinsService::HasLatestOwnPost()) AddLatestOwnPost(posts);
    // The comparison below goes by the front of the list that Fill hands back, not by the order in
    // which the posts went in.
    posts = TopPostPanel::Fill(topPostPanels, std::move(posts), ProfileDialogContext::MainMenu);
    if (posts.empty()) return;

    // A new best post is remembered when its reward is paid. Until then it is celebrated the next time.
    const FeedPost& best = posts.front();
    const TopPostIDs remembered = CurrentTopPost();
    // A tie is no new best: against 12 remembered likes, a post with 12 stops here and one with 13
    // goes on. Against 0, a post needs at least one like.
    if (best.LikeCount <= remembered.LikeCount) return;
    EqualsIgnoreCase(best.Id, remembered.Id) ? SaveCurrentTopPost(best) : TryShowNewTopPostDialog(best);
}

void TopPostsContainer::AddLatestOwnPost(std::vector<FeedPost>& posts) {
    const std::optional<FeedPost> own = _dailyCoinsService->TryGetLatestOwnPost();
    if (!own) return Log::Warning("No latest local own post added to history");
    // Without this check a post that the server already returned would fill two panels.
    if (FindBy(posts, &FeedPost::Id, own->Id) != nullptr)
        return Log::Info("Skipping inserting latest local own post to history, already returned by backend");
    Log::Info("Inserting latest own post to feed: '" +
              own->GetPlacementData().value_or(PlacementData()).PrintCharacters() + "'");
    posts.insert(posts.begin(), *own);
    // The pointer leads to this function's own copy, which ends with the call.
    _dailyCoinsService->HandleOwnPost(&*own);
}

// The player may have turned the page, or be composing the next post.
bool TopPostsContainer::IsOnShow() const {
    // A missing menu or page counts as not on show, so the dialog waits for another refresh.
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    const auto* page = GetComponentInParent<BasePageController>();
    return menu != nullptr && page != nullptr && page->GetPageName() == menu->GetCurrentPageName();
}

void TopPostsContainer::TryShowNewTopPostDialog(const FeedPost& post) {
    auto* dialogs = FeedDialogs::Instance();
    // Each refusal only logs and saves nothing, which keeps the post eligible for the next
    // refresh.
    if (_tutorials->IsPlayingTutorial()) {
        Log::Info("Unable to show new top post dialog, tutorial is active");
    } else if (FeatureLockService().IsFeatureLocked(Feature::Sizing)) {
        Log::Info("Unable to show new top post dialog, FTUE not complete yet");
    } else if (!PopupManager::Instance()->IsStageFree() || !IsOnShow()) {
        Log::Info("Unable to show new top post dialog, something else is shown already");
    } else if (dialogs != nullptr) {
        // The callback keeps its own copy of the post, because the reference leads into the list
        // of SetupPanels, which is gone once that returns. SaveCurrentTopPost is static, so the
        // callback doesn't need this container to be alive either.
        dialogs->InstantiateNewTopPostDialog(post, [post] { SaveCurrentTopPost(post); });
    }
}

TopPostIDs TopPostsContainer::CurrentTopPost() {
    TopPostIDs current = Kept<TopPostIDs>(CloudProgressionService::CurrentTopPostKey).Get();
    // A negative stored count is raised to 0, so -1 compares like a record without likes.
    current.LikeCount = std::max<int64_t>(current.LikeCount, 0);
    return current;
}

void TopPostsContainer::SaveCurrentTopPost(const FeedPost& post) {
    // The same JSON goes into the progression record and under the device key that CurrentTopPost
    // reads, so the next comparison sees it at once.
    const auto record = ProgressionFactory::Create<TopPostsProgression>();
    record->TopPosts = ToJson(TopPostIDs{post.Id, post.LikeCount});
    DeviceStore::SetText(CloudProgressionService::CurrentTopPostKey, record->TopPosts);
    PKXProgressionHandler::Instance()->Save(record);
}

void TopPostsPageController::OnPageFocus() {
    // The task is not awaited: the signal below may fire while the posts are still on their way.
    topPostsContainer->RefreshPosts();
    _signalBus->TryFire(TopPostPageFocusedSignal());
}

DESCRIBE(TopPostIDs) {
    Field<&Self::Id>();
    Field<&Self::LikeCount>();
}

DESCRIBE(TopPostsContainer) {
    Inject(&Self::_tutorials, &Self::_dailyCoinsService);
    Field<&Self::topPostPanels>();
    Field<&Self::callToActionContainer>();
}

DESCRIBE(TopPostsPageController) {
    Inject(&Self::_signalBus);
    Field<&Self::topPostsContainer>();
}

}
