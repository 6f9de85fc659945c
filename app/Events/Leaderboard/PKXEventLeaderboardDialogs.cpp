/*
 * Fits the shared leaderboard dialogs to collection events, whose prizes are looked up by rank
 * with FindRankBand. The standings and the results fill their rows through
 * PKXEventLeaderboardEntry. The results dialog also pays: ClaimRewards has ClaimOwnRewards give
 * the prize and mark the event as claimed, then lets the base class finish. That mark is what
 * keeps a prize from being given twice, and OpenDialog looks at it too. The score updater works by
 * itself and sends the score once the event's steps are completed.
 */
#include "app/Events/Leaderboard/PKXEventLeaderboardDialogs.h"

#include "app/Events/Leaderboard/EventLeaderboardRows.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "player/Events/EventHelper.h"
#include "player/Events/EventRewardsClaimed.h"
#include "player/Events/LeaderboardScoreHelper.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

void EventLeaderboardDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    Log::Info("Leaderboard dialog: setup started");
    // A copy, because FallBackToCurrentEventId may write the current event's id into it.
    std::string id = eventID;
    if (EventHelper::AreEventsLocked() || !EventHelper::FallBackToCurrentEventId(id, "leaderboard dialog"))
        return EventLeaderboardListDialog::SetUpDialog("", originIcon); // it stays empty
    Log::Info("Setup leaderboard dialog with event ID '" + id + "'");
    EventLeaderboardListDialog::SetUpDialog(id, originIcon);
}

void EventLeaderboardDialog::DebugPrint(const std::vector<LeaderboardInfo>& entries) {
    for (const LeaderboardInfo& entry : entries)
        Log::Info(Format("Rank: {0}, Score: {1}, Name: {2}, ID: {3}", entry.Rank, entry.Score, entry.Username,
                         entry.UserId));
}

void EventLeaderboardDialog::SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                                      EventLeaderboardEntry::Look look) {
    // The row has to be a PKXEventLeaderboardEntry, as the result of the cast is used directly.
    As<PKXEventLeaderboardEntry>(&row)->SetPlayer(_eventID, info, look);
}

// ---- the results

void PKXEventLeaderboardResultDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    EventLeaderboardResultsDialog::SetUpDialog(eventID, originIcon);
    Log::Info(
        Format("Setup leaderboard result dialog with collectionEventId='{0}', nakamaLeaderboardId='{1}'",
               eventID, LeaderboardMode() != nullptr ? LeaderboardMode()->GetLeaderboardID() : ""));
}

void PKXEventLeaderboardResultDialog::SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                                               EventLeaderboardEntry::Look look) {
    As<PKXEventLeaderboardEntry>(&row)->SetPlayer(_eventID, info, look);
}

bool PKXEventLeaderboardResultDialog::WinsPrize(int rank) const {
    return FindRankBand(_eventID, rank) != nullptr;
}

EventId PKXEventLeaderboardResultDialog::Id() const {
    // IsClaimed and MarkAsClaimed both get their id from here, with nothing but CollectionEventId
    // filled in, so that the mark is found again.
    EventId id;
    id.CollectionEventId = _eventID;
    return id;
}

void PKXEventLeaderboardResultDialog::OpenDialog() {
    if (!EventRewardsClaimed::IsClaimed(Id())) return EventLeaderboardResultsDialog::OpenDialog();
    Log::Warning("Trying to open dialog for event where rewards are already claimed, skipping dialog setup");
    // Calls the base directly, past the override below, so that no prize is given or queued for
    // presentation again.
    EventLeaderboardResultsDialog::ClaimRewards();
}

void PKXEventLeaderboardResultDialog::ClaimRewards() {
    // Without an organiser ClaimOwnRewards is not called, so nothing is given or marked; the base
    // goes on in both cases.
    if (BaseEventOrganizer* event = Organizer()) event->AddRewardsForPresentation(ClaimOwnRewards());
    EventLeaderboardResultsDialog::ClaimRewards();
}

// Gives the prize for the player's final rank and returns what was given, for the presentation. A
// second call finds the mark and returns an empty list; so does a call without an own entry or a
// band, which leaves no mark.
EventRewardList PKXEventLeaderboardResultDialog::ClaimOwnRewards() const {
    const EventLeaderboardRewardByRank* band =
        OwnEntry() != nullptr ? FindRankBand(_eventID, OwnEntry()->GetRankAsNumber()) : nullptr;
    if (EventRewardsClaimed::IsClaimed(Id())) return {};
    if (band == nullptr) {
        Log::Warning(Format(
            "Failed to claim collection event rewards, is null?: eventOrganizer='{0}' ownRewardCount='{1}'",
            Organizer() == nullptr, 0));
        return {};
    }

    // Lives to the end of the function and so spans both the giving and the mark.
    const Receipt receipt("EventPrize_" + _eventID);
    // Taken out before anything is given, as the band is good only until the next FindRankBand.
    const EventRewardList rewards = band->Rewards();
    Log::Info(Format("Claiming '{0}' event reward(s)", rewards.size()));
    for (const EventRewardParameter& reward : rewards) {
        Log::Info(Format("Claiming reward '{0}' x '{1}'", reward.EventReward, reward.RewardQuantity));
        PKXGiveReward::Give(reward, "eventLeaderboardReward", "eventCompleted", true, true);
    }
    Log::Info("Marking collection event '" + _eventID + "' reward as claimed");
    // Comes after the loop, so that the mark is not set before the whole list has been gone
    // through.
    EventRewardsClaimed::MarkAsClaimed(Id());
    return rewards;
}

// ---- the announcement

void PKXEventLeaderboardStartingDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    EventLeaderboardStartingDialog::SetUpDialog(eventID, originIcon);
    const EventLeaderboardRewardByRank* band = FindRankBand(eventID, 1);
    const EventRewardList rewards = band != nullptr ? band->Rewards() : EventRewardList();
    // Without a first band or its rewards the controller is left alone, since back() needs a list
    // that is not empty. The pointer leads into a local list and is good only during Init.
    if (!rewards.empty()) _topPrizeController->Init(&rewards.back());
}

// ---- the prizes

void EventLeaderboardRewardsDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    // Comes before the lock is checked, so the collection dialogs close even when this one is then
    // not filled.
    LeaderboardScoreHelper::CloseAllCollectionEventDialogs();
    if (EventHelper::AreEventsLocked()) return;
    BaseEventDialog::SetUpDialog(eventID, originIcon);

    const SnorbEventRemoteConfig* event = EventConfigs::GetRemoteConfigs().FindRun(eventID);
    if (event == nullptr)
        return Log::Error("Failed to get rewards for collection event id '" + eventID + "'");
    for (const EventLeaderboardRewardByRank& band : event->leaderboardRewards)
        Instantiate(*rewardListItemTemplate, rewardListItemParent)->Setup(band, EventRewardEntry::WholeBand);
}

// Leaves early for locked widgets, for no current event and for unfinished steps. The score is
// sent only past all three, and the answer is not waited for.
void CollectionEventLeaderboardScoreUpdater::OnStarted() {
    if (EventHelper::AreLeaderboardWidgetsLocked()) return;
    if (_collectionEventId.empty()) _collectionEventId = EventHelper::CurrentEventId();
    if (_collectionEventId.empty())
        return Log::Warning("Failed to read current event id, can't update leaderboard score");
    if (!LeaderboardScoreHelper::Completed(_collectionEventId))
        return Log::Info(
            Format("Not all event '{0}' steps are completed, skipping score submission", _collectionEventId));
    Log::Info("Leaderboard score updated for collection event ID '" + _collectionEventId + "'");
    LeaderboardScoreHelper::Submit(_collectionEventId);
}

DESCRIBE(EventLeaderboardDialog) {}
DESCRIBE(PKXEventLeaderboardResultDialog) {}
DESCRIBE(PKXEventLeaderboardStartingDialog) {}

DESCRIBE(EventLeaderboardRewardsDialog) {
    Field<&Self::rewardListItemTemplate>();
    Field<&Self::rewardListItemParent>();
}

DESCRIBE(CollectionEventLeaderboardScoreUpdater) {
    Field<&Self::_collectionEventId>();
}

}
