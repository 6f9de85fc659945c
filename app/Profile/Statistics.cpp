/*
 * Fills three panels of labels with a player's figures when their components are enabled.
 * CollectionStats and PlayerStats read their services and set all their labels in one go.
 * SocialStats has to wait: it asks the server for one page of feed history and touches its labels
 * only once the reply has come in time, could be parsed and holds posts. CollectionStats gets its
 * services by injection, which must have happened before it is enabled.
 */
#include "app/Profile/Statistics.h"

#include "app/Feed/TopPosts/TopPostsContainer.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Profile/ProfileService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Calls/NakamaPlayerFeed.h"

namespace Snorb {

void CollectionStats::OnEnabled() {
    const InventoryService& inventory = *_inventoryService;
    // One list serves all the size counts, so the three sizes add up to the total shown.
    const InventoryService::Characters squad = inventory.AllCharacters();
    const auto small = std::ranges::count(squad, PlacementType::CharacterSmall, &InventoryCharacter::Size);
    const auto medium = std::ranges::count(squad, PlacementType::CharacterMedium, &InventoryCharacter::Size);

    collectionScore->SetText(ToText(_collectionScoreService->CollectionScore(), "N0"));
    bonusScore->SetText(ToText(inventory.EventBonus(), "N0"));
    smallSizes->SetText(ToText(small, "N0"));
    mediumSizes->SetText(ToText(medium, "N0"));
    // Large is whatever remains, so a character of any other size would count here too: 10 in all
    // with 5 small and 3 medium leave 2.
    largeSizes->SetText(ToText(std::ssize(squad) - small - medium, "N0"));
    totalSquad->SetText(ToText(squad.size(), "N0"));
    snorbdexFound->SetText(Format("{0}/{1}", inventory.GetUniqueOwnedCharacterAmount(),
                                  _resourceService->GetCharacters(CharacterSource::All).size()));
    snorbBought->SetText(ToText(inventory.AllPurchasedCharacters().size(), "N0"));
    snorblisted->SetText(ToText(_wishlistService->GetWishlistCount(), "N0"));
    stickers->SetText(ToText(inventory.OwnedStickers().size(), "N0"));
    backgrounds->SetText(ToText(inventory.OwnedBackgrounds().size(), "N0"));
}

void PlayerStats::OnEnabled() {
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    const ProfileStatData stats = player.GetProfileStatData();
    firstTryWins->SetText(ToText(stats.FirstTryWins, "N0"));
    // The greater figure is shown: a stored best of 7 beside a total streak of 9 gives 9.
    bestWinStreak->SetText(ToText(std::max(stats.BestWinStreak, player.GetTotalWinStreak()), "N0"));
    // The maximum covers only the first two counts, and random mode comes on top: 40 and 45 with 5
    // random levels give 50.
    levelsWon->SetText(
        ToText(std::max(stats.LevelsWon, player.Match3LevelsCompleted()) + player.RandomModeLevelsCompleted(),
               "N0"));
    eventsCompleted->SetText(ToText(stats.EventsCompleted, "N0"));
}

Task<void> SocialStats::UpdatePosts() {
    // Made before the wait, so that the check after it can tell whether this request still
    // matters. If it is over, no label is touched.
    const Question asked(*this);
    if (ProfileService::OwnPlayerId().empty()) co_return;
    const auto reply = co_await NakamaPlayerFeed::PlayerFeedHistoryAsync(HistoryLimit, "");
    if (asked.IsOver()) co_return;
    if (!reply) co_return Log::Warning("Failed to fetch history posts");

    FeedData history;
    try {
        FromJson(history, reply->Payload);
    } catch (const JsonError& error) {
        co_return Log::Warning(Format("Error while parsing posts from history response: {0}", error.what()));
    }
    if (history.posts.empty()) co_return;

    Log::Info("Setting post data for user to see");
    int64_t likes = 0;
    // A negative count adds nothing and a huge one is capped, so the 64-bit sum has ample room: 5,
    // -3 and 2 give 7.
    for (const FeedPost& post : history.posts) likes += std::clamp<int64_t>(post.LikeCount, 0, INT32_MAX);
    // With more pages to come the totals cover only this one, so they are marked as lower bounds,
    // as in 100+.
    const char* more = history.HasNext() ? "+" : "";
    totalPosts->SetText(ToText(history.posts.size(), "N0") + more);
    totalLikes->SetText(ToText(likes, "N0") + more);
    // The server does not count what others have hunted or wished for because of a post.
    totalMagnets->SetText("0");
    totalSnorblists->SetText("0");
    // This comes last, because the move gives away the posts that the totals above are counted
    // from.
    topPostContainer->SetupPanels(std::move(history.posts));
}

DESCRIBE(CollectionStats) {
    Inject(&Self::_inventoryService, &Self::_wishlistService, &Self::_resourceService,
           &Self::_collectionScoreService);
    Field<&Self::collectionScore>();
    Field<&Self::bonusScore>();
    Field<&Self::smallSizes>();
    Field<&Self::mediumSizes>();
    Field<&Self::largeSizes>();
    Field<&Self::totalSquad>();
    Field<&Self::snorbdexFound>();
    Field<&Self::snorbBought>();
    Field<&Self::snorblisted>();
    Field<&Self::backgrounds>();
    Field<&Self::stickers>();
}

DESCRIBE(PlayerStats) {
    Field<&Self::firstTryWins>();
    Field<&Self::bestWinStreak>();
    Field<&Self::levelsWon>();
    Field<&Self::eventsCompleted>();
}

DESCRIBE(SocialStats) {
    Field<&Self::topPostContainer>();
    Field<&Self::totalPosts>();
    Field<&Self::totalLikes>();
    Field<&Self::totalMagnets>();
    Field<&Self::totalSnorblists>();
}

}
