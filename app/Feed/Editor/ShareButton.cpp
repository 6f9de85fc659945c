/*
 * Sends the composed picture to the server and deals with the answer, which may come after the
 * editor has been closed. Share copies what it needs before it waits, remembers picture and expiry
 * for a repeated attempt, and afterwards touches the button's own members only while its Question
 * is not over. A created post then counts for missions and coins whether or not the editor is
 * still there; leading the player to the feed depends on it.
 */
#include "app/Feed/Editor/ShareButton.h"

#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Feed/Editor/PostEditorCollection.h"
#include "app/Feed/PlayerFeedCanvas.h"
#include "app/Feed/PlayerFeedRewardManager.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Toasts/ToastService.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Text/Compare.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Rewards/RewardFlights.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

namespace {

// A missing reply, unreadable JSON, an answer without a post and a post with invalid placement
// data all come out as nullopt, so Share has a single failure case.
std::optional<FeedPost> PostOf(const NakamaPlayerFeed::Reply& reply) {
    CreatePostResponsePayload payload;
    try {
        if (reply) FromJson(payload, reply->Payload);
    } catch (const JsonError& error) {
        Log::Error(std::string("Failed to read the created post: ") + error.what());
        return std::nullopt;
    }
    return payload.Post && payload.Post->ValidPlacementData() ? payload.Post : std::nullopt;
}

// The player may have gone elsewhere before the server answered.
void ShowCoins(int amount) {
    const PlayerFeedCanvas* feed = PlayerFeedCanvas::Find();
    if (feed != nullptr && feed->IsFeedVisible())
        return feed->GetComponent<PlayerFeedRewardManager>()->ShowCoins(amount);
    if (auto* flights = RewardFlights::Instance())
        flights->Fly(EventRewardParameter::Of(EventRewardType::Coins, amount));
}

}

// The size is the distance of the enum value from Sticker, so it depends on the order of
// PlacementType: a small and a large Snorbel give max(1, 3) = 3. Types beyond CharacterLarge are
// passed over.
int PlacementDataExtensions::GetMaxCharacterSize(const PlacementData& data) {
    int largest = 0;
    for (const PlacedCharacter& character : data.Characters) {
        if (character.Type <= PlacementType::CharacterLarge)
            largest = std::max(largest, int(character.Type) - int(PlacementType::Sticker));
    }
    return largest;
}

int PlacementDataExtensions::GetMonetizingTimeRemaining(const PlacementData& data,
                                                        const LimitedTimeStoreService& store) {
    // The end time comes from the store's refresh and not from the offer, so the first match
    // settles it.
    for (const PlacedCharacter& character : data.Characters) {
        for (const SnorbOffer& offer : store.SnorbOffers().Offers) {
            if (EqualsIgnoreCase(character.Id, offer.CharacterName))
                return Clock::UtcNow().UnixSeconds() + int(store.GetRefreshTimeRemaining().TotalSeconds());
        }
    }
    // This lies about 68 years back and still fits an int: at 1700000000 it is -447483648.
    return Clock::UtcNow().UnixSeconds() + INT32_MIN;
}

void ShareButton::OnLateFrame() {
    GetComponent<Button>()->SetInteractable(!IsSending() && collection->AnyCharacterPlaced());
}

// It also makes way while something is moved on the picture.
void ShareButton::OnDisabled() {
    if (_failureNotice != nullptr) _failureNotice->SetActive(false);
    // While the editor is still visible the remembered picture stays, so that a second attempt
    // after a failure keeps its expiry.
    if (!PostEditorCanvas::Instance()->IsVisible()) _sent = {};
}

Task<void> ShareButton::Share() {
    if (IsSending()) co_return;
    // The copy and the locals below live in the coroutine's frame. After the co_await the button
    // may be gone, so the code there relies on them instead of the members.
    const Question asked = _sending.emplace(*this, Question::Leaves);
    DailyCoinsService& dailyCoins = *_dailyCoinsService;
    const auto countForMissions = _dailyMissionPostOnFeedCommand;
    const auto toast = _showTextToastCommand;
    const PlacementData picture = collection->GetPlacementData();
    const int64_t now = Clock::UtcNow().UnixSeconds();
    // An unchanged picture keeps its first expiry: sent at 1000000 it gets 1604800, and a retry
    // ten minutes later sends 1604800 again. Any change to the picture starts a new week.
    if (picture.ToJsonText() != _sent.picture) _sent = {picture.ToJsonText(), now + PostExpiryTime};
    _failureNotice->SetActive(false);

    const std::optional<FeedPost> post = PostOf(co_await NakamaPlayerFeed::PlayerFeedCreateAsync(
        picture, _sent.expiry, Slots,
        PlacementDataExtensions::GetMonetizingTimeRemaining(picture, *_limitedTimeStoreService),
        PlacementDataExtensions::GetMaxCharacterSize(picture)));
    if (!asked.IsOver()) {
        _sending.reset();
        // Once a post exists, sharing the same picture again is meant as a new post and gets a new
        // expiry.
        if (post) _sent = {};
        _failureNotice->SetActive(!post);
    }
    // With the editor closed there is no place for the notice, so a toast tells of the failure
    // instead.
    if (!post) {
        if (asked.IsOver()) toast->Execute(LocalisedText("Feed/share_lost").Text());
        co_return;
    }

    AnalyticsEventService::UpdateFeedPostData(post->Id, "", post->Id);
    AnalyticsEventService::SendFeedActionEvent("feedCreatePostComplete", "", "", post->Id);
    if (!asked.IsOver()) {
        PostEditorCanvas::Instance()->HidePostEditor(false);
        ShowNewPostCommand().Execute(*post, [] { PlayerFeedCanvas::Find()->ShowFeed("sharePost", true); });
    }
    countForMissions->Execute(picture);
    if (const int coins = dailyCoins.TryCompleteShareTask(picture)) ShowCoins(coins);
}

DESCRIBE(ShareButton) {
    Inject(&Self::_dailyCoinsService, &Self::_limitedTimeStoreService, &Self::_dailyMissionPostOnFeedCommand,
           &Self::_showTextToastCommand);
    Field<&Self::collection>();
    Field<&Self::_failureNotice>();
    Operation<&Self::Share>();
}

}
