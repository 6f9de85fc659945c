/*
 * Opens a player's public profile in stages: first who the player is, then the top posts and the
 * points. Each wait is followed by a check of a Question, so an answer that comes too late changes
 * nothing. The dialog is shown once name and avatar are set, and the rest is filled in afterwards.
 * FeedDialogs chooses between two templates for the same class.
 */
#include "app/Profile/PlayerProfileDialog.h"

#include "app/Feed/TopPosts/TopPostsContainer.h"
#include "app/Navigation/FeedDialogs.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Profile/ProfileService.h"
#include "server_client/Calls/NakamaPlayerFeed.h"
#include "server_client/Calls/NakamaPublicPlayerProfile.h"

namespace Snorb {

Task<void> PublicTopPostsContainer::Setup(std::string userId) {
    const Question asked(*this);
    // Takes away the posts of the player shown before, so a failure below leaves empty panels and
    // not somebody else's posts.
    ClearPanels();
    if (userId == SnorbUser::DefaultCuratedPostUsername)
        co_return Log::Warning("Detected curated post user id 'Snorbels Match' skipped top posts setup");
    const auto reply = co_await NakamaPlayerFeed::PublicTopPostsAsync(userId, TopPostsContainer::FetchLimit);
    if (asked.IsOver()) co_return;
    if (!reply) co_return Log::Error("Failed to get top posts for user " + userId + "'");

    PublicTopPostsData top;
    // A reply can arrive and still not parse; the error is logged here and does not leave the
    // coroutine.
    try {
        FromJson(top, reply->Payload);
    } catch (const JsonError& error) {
        co_return Log::Error(Format("Failed to get top posts for user {0}: {1}", userId, error.what()));
    }
    Log::Info(top.Posts.empty() ? "Received zero top posts"
                                : Format("Fetched '{0}' top posts", top.Posts.size()));
    SetupPanels(std::move(top.Posts));
}

void PublicTopPostsContainer::SetupPanels(std::vector<FeedPost> feedPosts) {
    TopPostPanel::Fill(_topPostPanels, std::move(feedPosts), ProfileDialogContext::PlayerFeed);
}

Task<void> PlayerProfileDialog::OpenDialog(std::string userId) {
    const Question who(*this, Question::Opens);
    // Emptied first, so the last player's points do not stand beside the new name.
    if (_squadPoints != nullptr) _squadPoints->SetText("");
    const std::optional<SnorbUser> user = co_await ProfileService::GetPlayerData(userId);
    if (who.IsOver()) co_return;
    if (!user) {
        Log::Warning("Failed to open profile dialog: Player data is null for user ID " + userId);
        co_return CloseDialog();
    }

    _playerName->SetText(user->Name());
    const Ref<Sprite> avatar = _profileService->GetAvatar(*user);
    // A user whose avatar cannot be found gets the one that belongs to a blank SnorbUser.
    _avatarImage->SetSprite(avatar != nullptr ? avatar : _profileService->GetAvatar(SnorbUser()));
    OpenDialog();
    // Not awaited, so the points need not wait for the posts.
    if (_topPostsContainer != nullptr) _topPostsContainer->Setup(userId);

    if (_squadPoints == nullptr) co_return;
    // The player's own points come from the score service, so no public profile is requested.
    if (ProfileService::IsOwn(userId))
        co_return _squadPoints->SetText(ToText(_collectionScoreService->CollectionScore(), "N0"));
    const Question asked(*this);
    const std::optional<PublicProfile> profile = co_await NakamaPublicPlayerProfile::GetProfile(userId);
    // A profile that could not be fetched reads as 0 points.
    if (!asked.IsOver()) _squadPoints->SetText(ToText(profile ? profile->SquadPoints : 0, "N0"));
}

void FeedDialogs::InstantiatePlayerProfileDialog(const std::string& userId) {
    if (userId.empty()) return Log::Warning("Failed to open profile dialog: User ID is null");
    Dialog<PlayerProfileDialog>("Profile/PlayerDialog").OpenDialog(userId);
}

void FeedDialogs::InstantiateOfficialProfileDialog(const std::string& userId) {
    Dialog<PlayerProfileDialog>("Profile/OfficialDialog").OpenDialog(userId);
}

DESCRIBE(PublicTopPostsContainer) {
    Field<&Self::_topPostPanels>();
}

DESCRIBE(PlayerProfileDialog) {
    Inject(&Self::_profileService, &Self::_collectionScoreService);
    Field<&Self::_avatarImage>();
    Field<&Self::_playerName>();
    Field<&Self::_squadPoints>();
    Field<&Self::_topPostsContainer>();
}

}
