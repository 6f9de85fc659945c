/*
 * Counts the player's collection score and passes it on to the leaderboards and the public
 * profile. The kept Score is the one source of the total: each gain is added there first, then
 * shown, announced and recorded, and a background report sends the total. One report loop runs at
 * a time and picks up points that arrive while it works. Validate goes the other way and raises
 * the local score when the public profile has a higher one.
 */
#include "player/Collection/CollectionScoreService.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Values/Kept.h"
#include "engine/Container/Container.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/CollectionScorePointRewards.h"
#include "player/Collection/ItemServices.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Leaderboards/LeaderboardService.h"
#include "server_client/Calls/NakamaPublicPlayerProfile.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

static const Kept<int> Score{"CollectionScore", MergeRule::Amount};

CollectionScoreService::CollectionScoreService(
    const CollectionScorePointRewards& points, BackgroundDataService& backgrounds,
    StickerDataService& stickers, std::shared_ptr<Command<const CollectionScoreEvent&>> showToast)
    : _points(points), _backgrounds(backgrounds), _stickers(stickers), _showToast(std::move(showToast)) {
    if (CollectionScore() > 0) _report = Report(); // some may have been earned without a connection
}

int CollectionScoreService::CollectionScore() const {
    return Score.Get();
}

void CollectionScoreService::AddCollectionScore(int amount) {
    // Read before the addition, because the analytics event wants the total as it was.
    const int previous = CollectionScore();
    Score.Add(amount);
    _showToast->Execute({amount, CollectionScore()});
    OnCollectionScoreGained()(amount);
    AnalyticsEventService::SendCollectionScoreEvent(amount, previous);
    // A running report needs no second one: it compares the total again before it ends, and so
    // notices the points added above.
    if (!_report.IsRunning()) _report = Report();
}

static bool CanReport() {
    return Container::App().Get<LeaderboardService>().State() != LeaderboardServiceState::UnInitialized &&
           NakamaHandler::HasSession() && CloudServiceHandler::CloudIO()->IsLoaded() &&
           CloudServiceHandler::Instance()->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE;
}

// Points that come close together go out as one total, and those that come while it is sent as another. They wait for a
// connection, and for the boards to be known.
Task<void> CollectionScoreService::Report() {
    // Holds the total last sent, 0 until then. A `continue` jumps to the loop's condition, so
    // while nothing can be sent a total above 0 keeps it waiting, one delay per round.
    int score = 0;
    do {
        co_await Delay(GatheringSeconds * 1000);
        // Ends the loop instead of waiting. The next gain starts a new report, which asks again.
        if (!DataCollectionManager::IsDataCollectionEnabled()) co_return;
        if (!CanReport()) continue;
        score = Score.Get();
        Container::App().Get<LeaderboardService>().TrySubmitSquadPoints(score);
        try {
            if (co_await NakamaPublicPlayerProfile::UpdateSquadPoints(score))
                Log::Info(Format("Reported '{0}' squad points to public player profile successfully", score));
        } catch (const std::exception& error) {
            // A failure is not repeated on its own, since `score` already equals the total that
            // was tried. The next report carries the whole total and so includes these points.
            Log::Error(Format("Error while reporting '{0}' squad points to public player profile: {1}", score,
                              error.what()));
        }
    } while (Score.Get() > score);
}

void CollectionScoreService::AddCollectionScoreForCharacter(
    std::string_view characterName, CharacterSource characterSource,
    const std::vector<InventoryCharacter>& ownedCharacters, PlacementType size) {
    const CharacterPointAmount* points = _points.GetCollectionScorePoints(characterSource, size);
    if (points == nullptr)
        return Log::Error(
            Format("Collection points not found for character source [{0}]: cannot add collection points!",
                   characterSource));
    // Name and size must both match: a large Snorbel counts as new to a player who owns it only in
    // medium. The list must not hold the newly won one yet, or it would be its own duplicate.
    const bool isDuplicate = std::ranges::any_of(ownedCharacters, [&](const InventoryCharacter& owned) {
        return owned.Size == size && EqualsIgnoreCase(owned.CharacterName, characterName);
    });
    AddCollectionScore(isDuplicate ? points->DuplicateCharacterPointAmount : points->NewCharacterPointAmount);
}

void CollectionScoreService::AddCollectionScoreForBackground(std::string_view backgroundId) {
    const ItemData* item = _backgrounds.GetBackgroundData(backgroundId);
    // A background without data still brings 1 point.
    AddCollectionScore(item != nullptr ? item->RewardPoints : 1);
}

void CollectionScoreService::AddCollectionScoreForSticker(std::string_view stickerId) {
    const ItemData* item = _stickers.GetStickerData(stickerId);
    AddCollectionScore(item != nullptr ? item->RewardPoints : 1);
}

Task<void> CollectionScoreService::Validate() {
    if (CloudServiceHandler::Instance() == nullptr) co_return;
    const std::optional<PublicProfile> profile = co_await NakamaPublicPlayerProfile::GetOwnProfile();
    // Only a higher public score leads further; an equal or lower one leaves the local score as it
    // is.
    if (!profile || profile->SquadPoints <= Score.Get()) co_return;
    // What was earned on another computer comes with its save.
    ICloudIOService* cloud = CloudServiceHandler::CloudIO();
    if (cloud == nullptr || !cloud->IsLoaded() || cloud->IsSaving()) co_return;
    const AnyTask loading = cloud->ReloadDataAsync();
    co_await loading;
    // Read again, because the reload may have raised the score. With 30 here and 50 in the
    // profile, a reload that brings 50 settles it, while one that brings 45 still leaves the
    // profile's 50 to be taken over.
    const int local = Score.Get();
    if (!loading.IsCompleted() || profile->SquadPoints <= local) co_return;
    Log::Warning(
        Format("Overwrote local collection score ({0}) with larger value from Nakama public profile: '{1}'",
               local, profile->SquadPoints));
    // Set directly and not through AddCollectionScore, so there is no toast, event or report for
    // points that were earned before.
    Score.Set(profile->SquadPoints);
}

void CollectionScoreService::ClearSave() {
    Score.Delete();
}

}
