/*
 * Brings a server leaderboard up to the score counted on the device by sending only the
 * difference. Submit lets one upload run at a time and holds the posting lock around SubmitOnce,
 * which reads the board, compares, adds and tries once more after a failure. The shared upload
 * state remembers the last successful send, by which CanSubmitScore holds back a quick repeat. The
 * other methods reach the event's leaderboard mode for its running data, or deal with the event
 * dialogs.
 */
#include "player/Events/LeaderboardScoreHelper.h"

#include "common/Events/Collection/CollectionEventDialogs.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Time/Waits.h"
#include "engine/Scene/World.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"

namespace Snorb {

namespace {

using Board = EventLeaderboardMode::Board;

// One state for the uploads of all events. The time and increment change only after a success; -1
// equals no real increment, since those are above zero.
struct Uploads {
    DateTime lastTime;
    int lastIncrement = -1;
    bool isOngoing = false;
};

AppStatic<Uploads> uploads;

// None both for an unknown event and for one without a leaderboard, so callers treat the two
// alike.
EventLeaderboardMode* ModeOf(std::string_view eventID) {
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(eventID);
    return event != nullptr ? event->LeaderboardMode() : nullptr;
}

// A player without an entry counts as 0, so the whole local score is then sent.
int OwnScore(const Board& board) {
    const LeaderboardInfo* own = EventBoards::OwnEntry(board);
    if (own == nullptr) return 0;
    Log::Info(Format("Parsed own remote score string='{0}' int='{1}'", own->Score, own->GetScoreAsNumber()));
    return own->GetScoreAsNumber();
}

bool Refused(const std::string& why) {
    Log::Warning(why);
    return false;
}

}

// ---- sending

Task<bool> LeaderboardScoreHelper::Submit(std::string eventID) {
    // The flag is tested and set in one step before the first wait, so a call that comes while
    // this one still waits for the lock is refused too.
    if (std::exchange(uploads->isOngoing, true))
        co_return Refused("Leaderboard score submit is already ongoing, skipping");
    while (ScorePostingLock::IsHeld()) co_await NextFrame();
    // Held until the coroutine ends, through all waits of SubmitOnce.
    const ScorePostingLock lock;
    bool isAccepted = false;
    // An exception that got past this point would leave isOngoing set, and every later submit
    // would be refused.
    try {
        isAccepted = co_await SubmitOnce(eventID);
    } catch (const std::exception& error) {
        Log::Error(Format("Failed to submit leaderboard score: {0}", error.what()));
    }
    uploads->isOngoing = false;
    co_return isAccepted;
}

// The id is taken by value because the coroutine may go on after the caller's string is gone.
Task<bool> LeaderboardScoreHelper::SubmitOnce(std::string eventID) {
    // The mode can vanish during a wait, so it is tested again after each one. The leaderboard id
    // is copied so that later messages don't need the mode.
    const Ref<EventLeaderboardMode> mode = ModeOf(eventID);
    if (mode == nullptr)
        co_return Refused("Failed to get leaderboard name for collection event ID '" + eventID + "'");
    const std::string id = mode->GetLeaderboardID();
    Log::Info("Trying to submit leaderboard score for collection event '" + eventID +
              "' with leaderboard ID '" + id + "'");

    // Lives outside the loop because a second round that sends nothing still records the increment
    // of the first.
    int sent = 0;
    // The board is read anew in each round, since an add that reported failure may have arrived.
    // With 120 here and 100 on the board, 20 is sent; if that fails but the board then shows 120,
    // the second round adds nothing and counts as success.
    for (const bool isRetry : {false, true}) {
        if (isRetry) Log::Info("Trying to submit score again");
        const Board board = co_await mode->JoinedBoard();
        if (mode == nullptr || !board) co_return Refused("Entries are null for leaderboard '" + id + "'");

        // A missing record gives -1, which is below a board score of 0, so nothing is sent for it.
        const int local = LocalScore(eventID), remote = OwnScore(board);
        Log::Info(Format("Event '{0}' local score is '{1}' and step progress is '{2}'", eventID, local,
                         CollectionEventHelper::StepProgress(eventID)));
        if (local <= remote && !isRetry) {
            // What the board has more was earned on another computer, and comes with that one's record.
            Log::Info(Format("Total score {0} is less than or equal to remote score {1}, skipping submission",
                             local, remote));
            co_return false;
        }
        if (local > remote) {
            sent = local - remote;
            // A failed first try does not block the second, because the values compared here are
            // written only on success.
            if (!CanSubmitScore(sent))
                co_return Refused(Format("Aborted duplicate score upload attempt of +'{0}' points", sent));
            Log::Info(Format(
                "Total score {0} is greater than remote score {1}, submitting new score increment +{2}",
                local, remote, sent));
            if (!co_await mode->AddToBoard(sent)) {
                Log::Warning(isRetry ? "Score submit re-try failed"
                                     : "Failed to submit event leaderboard score, trying again");
                if (mode == nullptr) break; // the event has ended meanwhile
                continue;
            }
        }
        Log::Info("Score submitted successfully");
        uploads->lastTime = Clock::UtcNow();
        uploads->lastIncrement = sent;
        co_return true;
    }
    co_return false;
}

// After +20 has been accepted, another +20 is refused during the cooldown, while +21 may go at
// once. Both conditions must meet for a refusal.
bool LeaderboardScoreHelper::CanSubmitScore(int increment) {
    return !Waits::GoesOnSince(uploads->lastTime, TimeSpan(0, 0, SameScoreUploadCooldownSeconds)) ||
           increment != uploads->lastIncrement;
}

// ---- the score on the device

bool LeaderboardScoreHelper::Completed(const std::string& eventID) {
    const int local = LocalScore(eventID), stepsTotal = CollectionEventHelper::StepsMaxScore(eventID);
    // Without this test a score of 0 would reach a total of -1 and count as completed.
    if (local < 0 || stepsTotal < 0)
        return Refused("Failed to get local score or steps total, skipping completion check");
    return local >= stepsTotal;
}

int LeaderboardScoreHelper::LocalScore(const std::string& eventID) {
    // A saved score of 40 with step progress 55 gives 55.
    if (const std::optional<LeaderboardModeRunningData> data = GetLeaderboardModeRunningData(eventID))
        return std::max(data->SaveData.Score, CollectionEventHelper::StepProgress(eventID));
    Log::Warning("LeaderboardModeRunningData is null for '" + eventID + "'");
    return -1;
}

std::optional<LeaderboardModeRunningData>
LeaderboardScoreHelper::GetLeaderboardModeRunningData(const std::string& eventID) {
    if (const EventLeaderboardMode* mode = ModeOf(eventID)) return mode->RunningData();
    Log::Warning("The device store has no leaderboard mode running data for event ID '" + eventID + "'");
    return std::nullopt;
}

// Only SaveData is written, as JSON; the event id inside the data serves just for the warning.
void LeaderboardScoreHelper::SetLeaderboardModeRunningData(const std::string& eventID,
                                                           const LeaderboardModeRunningData& data) {
    if (EventLeaderboardMode* mode = ModeOf(eventID)) return mode->UpdateSaveData(ToJson(data.SaveData));
    Log::Warning(Format("The running data of '{0}' can't be saved: event ID '{1}' has no leaderboard",
                        data.GetEventID(), eventID));
}

std::string LeaderboardScoreHelper::GetPlayerPrefsKey(const CollectionEventDataAsset& eventData) {
    return EventLeaderboardMode::DataKeyOf(eventData.LeaderboardModeEventId());
}

// The key is built from the leaderboard mode's event id in the remote configuration, not from the
// id passed in.
std::string LeaderboardScoreHelper::GetPlayerPrefsKey(const std::string& eventID) {
    if (const CollectionEventDataAsset* eventData =
            EventHelper::TryGetRemoteConfigCollectionEventData(eventID))
        return GetPlayerPrefsKey(*eventData);
    Log::Error("Failed to get remote config collection event data for event ID '" + eventID + "'");
    return "";
}

// ---- dialogs

LeaderboardDialogId LeaderboardScoreHelper::CollectionEventTypeToDialog(CollectionEventType type) {
    // The numbers of the two enums differ, as Yellow is 3 but YellowEvent is 2, so a cast can't
    // replace this mapping.
    switch (type) {
    case CollectionEventType::Green:
        return LeaderboardDialogId::GreenEvent;
    case CollectionEventType::Propeller:
        return LeaderboardDialogId::PropellorEvent;
    case CollectionEventType::Yellow:
        return LeaderboardDialogId::YellowEvent;
    default:
        return LeaderboardDialogId::None;
    }
}

void LeaderboardScoreHelper::CloseAllCollectionEventDialogs() {
    const std::vector<CollectionEventDialog*> dialogs = World::FindAll<CollectionEventDialog>();
    if (!dialogs.empty()) Log::Info(Format("Closing {0} collection event dialog(s)", dialogs.size()));
    for (CollectionEventDialog* dialog : dialogs) dialog->CloseDialog();
}

}
