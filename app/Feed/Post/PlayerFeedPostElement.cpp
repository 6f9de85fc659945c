/*
 * Fills one card of the feed and handles the presses on it. SetData keeps its own copy of the
 * post, decides whether the season pass promotion takes the card, and otherwise passes the parts
 * on to the picture, the author widgets and the like button. Name and avatar arrive through tasks
 * that it does not wait for. A press on the heart runs Like, which gets the like accepted, records
 * it and lets ShowLikes draw the count and the button anew.
 */
#include "app/Feed/Post/PlayerFeedPostElement.h"

#include "app/Feed/PlayerFeedCanvas.h"
#include "app/Feed/Post/Likes.h"
#include "app/Feed/Post/PostAuthor.h"
#include "app/Feed/Post/PostPicture.h"
#include "app/Navigation/FeedDialogs.h"
#include "app/Navigation/NavigationCommands.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Profile/ProfileService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

void PlayerFeedPostDebugUI::Setup(const FeedPost& post) {
    _idText->SetText("Id: " + post.Id);
    _creationTimeText->SetText("Creation time: '" + post.CreateTimeStamp().value_or("") + "'");
    _expiryTimeText->SetText("Expiry time: '" + post.ExpiryTimeStamp().value_or("") + "'");
}

void PlayerFeedPostElement::SetData(const FeedPost& post, bool disableEngagement) {
    _post = post;
    _heartAnimationObject->SetActive(false);
    _newPostIndicator->SetActive(false);
    // Reads the category from _post, so the copy above has to come first.
    const bool isPromo = TakeSeasonPassPromo();
    _postContainer->SetActive(!isPromo);
    if (_seasonPassPromoContainer != nullptr) _seasonPassPromoContainer->SetActive(isPromo);
    if (isPromo) return;

    const size_t items =
        _picture->Show(post.GetPlacementData().value_or(PlacementData()), disableEngagement, post.Id);
    // Read back from the picture after Show, so that an unknown background gives the same plain
    // one here.
    if (_backdropImage != nullptr) _backdropImage->SetSprite(_picture->Background());
    _placedItemsCount->SetArguments({items});
    _seasonNewContainer->SetActive(FeatureFlags::ShowNewSeasonPostsInFeed &&
                                   post.CuratedPostType == CustomCuratedPostType::NewSeasonOnNow);
    if (_postDebugUI != nullptr) _postDebugUI->Setup(post);
    ShowLikes();

    _profileButton->InitializeAvatar(_profileService->GetAvatarByUserId(post.UserId), post.UserId);
    _playerFeedUserName->InitializeUsername(ProfileService::GetName(post.UserId),
                                            ProfileService::IsOwn(post.UserId));
    _verifiedUserIndicator->SetActive(post.UserId == SnorbUser::DefaultCuratedPostUsername);
}

bool PlayerFeedPostElement::TakeSeasonPassPromo() const {
    if (!FeatureFlags::SeasonPassPromoInFeed || _seasonPassPromoContainer == nullptr ||
        *_seasonPassPromoShown)
        return false;
    if (_post.Category != "monetizing" && _post.Category != "random") return false;
    if (!SeasonProgressService::IsPassOffered()) return false;
    // A failed draw is not remembered, so the next post that qualifies draws again. With a chance
    // of 0.5 the first takes the promotion in about half of the runs and the second in about a
    // quarter; from then on the flag refuses the rest.
    return *_seasonPassPromoShown = Random::Value() <= SeasonPassPromoAppearChance;
}

void PlayerFeedPostElement::SetCharacterButtonsActive(bool active) {
    _picture->SetCharacterButtonsActive(active);
}

void PlayerFeedPostElement::ShowLikes() {
    const bool isLiked = _playerFeedService->HasBeenLiked(_post);
    // isLiked counts as 0 or 1, so a post that the player has liked shows at least 1 even if its
    // count still says 0, and a negative count shows as 0 or 1.
    _likeCount->SetText(ToText(std::max<int64_t>(_post.LikeCount, isLiked), "N0"));
    _likeButtonComponent->Setup(_post.UserId, isLiked, [this] { Like(); });
}

// The like counts even when this element is gone, or shows another post, by the time that the server answers.
Task<void> PlayerFeedPostElement::Like() {
    // These locals carry what is needed after the wait, when members can't be read until self has
    // been checked. The copied shared pointer keeps the mission command alive.
    const Ref self(this);
    const FeedPost post = _post;
    PlayerFeedService& likes = *_playerFeedService;
    const auto countForMissions = _dailyMissionLikePostCommand;
    _heartAnimationObject->SetActive(true);

    // Posts of the curated account are accepted without asking the server, so Like can run to its
    // end without a wait.
    bool isTaken = post.UserId == SnorbUser::DefaultCuratedPostUsername;
    if (!isTaken) isTaken = co_await NakamaPlayerFeed::PlayerFeedLikeAsync(post.Id);
    // Asked after the answer, because another element may have recorded the same post meanwhile,
    // and it must count only once for missions and analytics.
    const bool isNew = isTaken && !likes.HasBeenLiked(post);
    if (isNew) {
        likes.Like(post);
        countForMissions->Execute();
        AnalyticsEventService::UpdateFeedPostData(post.Id, "", "");
        AnalyticsEventService::SendFeedActionEvent("feedLikePost", "", "", post.Id);
    }

    // self has to be checked first, because _post is a member.
    if (self == nullptr || _post.Id != post.Id) co_return;
    if (isNew && _post.LikeCount < INT64_MAX) _post.LikeCount++;
    // The heart was shown before the answer. A refused like hides it again, and ShowLikes sets the
    // button up so that it takes another press.
    _heartAnimationObject->SetActive(isTaken);
    ShowLikes();
}

void PlayerFeedPostElement::OpenCharacterList() {
    AnalyticsEventService::UpdateFeedPostData(_post.Id, "", "");
    if (auto* dialogs = FeedDialogs::Instance()) dialogs->InstantiatePlayerFeedSearchDialog(_post);
}

void PlayerFeedPostElement::OpenSeasonPass() {
    PlayerFeedCanvas::Find()->HideFeed();
    GoToSeasonPassCommand().Execute();
}

DESCRIBE(PlayerFeedPostDebugUI) {
    Field<&Self::_idText>();
    Field<&Self::_creationTimeText>();
    Field<&Self::_expiryTimeText>();
}

DESCRIBE(PlayerFeedPostElement) {
    Inject(&Self::_playerFeedService, &Self::_profileService, &Self::_dailyMissionLikePostCommand);
    Field<&Self::_picture>();
    Field<&Self::_backdropImage>();
    Field<&Self::_placedItemsCount>();
    Field<&Self::_likeCount>();
    Field<&Self::_profileButton>();
    Field<&Self::_playerFeedUserName>();
    Field<&Self::_postDebugUI>();
    Field<&Self::_likeButtonComponent>();
    Field<&Self::_verifiedUserIndicator>();
    Field<&Self::_newPostIndicator>();
    Field<&Self::_heartAnimationObject>();
    Field<&Self::_postContainer>();
    Field<&Self::_seasonPassPromoContainer>();
    Field<&Self::_seasonNewContainer>();
    Operation<&Self::OpenCharacterList>();
    Operation<&Self::OpenSeasonPass>();
}

}
