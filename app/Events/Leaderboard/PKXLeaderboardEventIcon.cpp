/*
 * Runs the leaderboard icon and the button that leads from an event's dialog to its leaderboard.
 * Once the steps are completed, the icon shows the first prize and the local score, then submits
 * that score again and again until the board has caught up with it. UpdateScore starts this work
 * afresh after the setup, after a flight of level score and whenever the bonus helper reports a
 * change; _refresh holds the routine at work. The button opens the leaderboard when the steps are
 * completed, and otherwise the list of prizes.
 */
#include "app/Events/Leaderboard/PKXLeaderboardEventIcon.h"

#include "app/Events/Leaderboard/EventLeaderboardRows.h"
#include "app/Events/Leaderboard/PKXEventLeaderboardDialogs.h"
#include "app/Events/PKXEventProgressBar.h"
#include "app/Navigation/EventDialogs.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Screens/Showing.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Events/LeaderboardScoreHelper.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

namespace {

// False where the event has none.
bool ShowFirstPrize(const std::string& eventID, const std::vector<Ref<SceneObject>>& slots) {
    const EventLeaderboardRewardByRank* band = FindRankBand(eventID, 1);
    // The slots are filled even without a band, from an empty list. The answer tells whether there
    // is a band, not whether it holds rewards.
    FillRewardSlots(slots, band != nullptr ? band->Rewards() : EventRewardList());
    return band != nullptr;
}

void OpenLeaderboard(const std::string& eventID) {
    if (auto* popups = EventDialogs::Instance())
        popups->InstantiateEventLeaderboardDialog(EventIdBuilder().WithCollectionEventId(eventID).Build());
}

// Answers whether it is another than the last.
bool Remember(const Kept<int>& last, int value) {
    // Compared before the new value is stored. With 5 remembered, 3 answers true and is stored; 3
    // again answers false. A worse rank is as new as a better one.
    const bool isNew = last.Get() != value;
    last.Set(value);
    return isNew;
}

}

// ---- the icon

void PKXLeaderboardEventIcon::SetUpIconInternal() {
    // Both badges are hidden before any return below; ShowStanding shows them again.
    Show(_rankBadge, false);
    Show(_scoreBadge, false);
    if (EventHelper::AreLeaderboardWidgetsLocked() ||
        !EventHelper::FallBackToCurrentEventId(_eventID, "leaderboard event icon"))
        return;
    if (!LeaderboardScoreHelper::Completed(_eventID))
        return Log::Warning(Format("Event '{0}' is not completed, skipping score submission", _eventID));

    if (!ShowFirstPrize(_eventID, _rewardParents))
        Log::Warning(Format("Leaderboard button: Failed to get top rewards for id {0}", _eventID));
    if (const LeaderboardInfo* own = OwnEntry()) Write(_rankText, own->Rank);
    // The local score is shown until ShowStanding writes the mode's total.
    Write(_PkxScoreText, ToText(LeaderboardScoreHelper::LocalScore(_eventID), "N0"));
    EventBonusHelper::OnLeaderboardScoreUpdated().Add(this, &PKXLeaderboardEventIcon::UpdateScore);
    if (auto* bar = Owner().GetComponent<CompletedEventProgressbar>())
        bar->SetupEventCompleted(*EventHelper::GetCollectionEventOrganizer(_eventID));
    UpdateScore();
}

// The id comes by value because the routine still needs it after a wait. The score is written only
// after the flight, so that the number changes when the icons have landed.
Routine PKXLeaderboardEventIcon::RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) {
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(eventID);
    if (!lastProgressData || event == nullptr) co_return;
    co_await FlyLevelScoreIn(*event, *lastProgressData, eventProgressIcon, flyToTarget);
    Write(_PkxScoreText, ToText(LeaderboardScoreHelper::LocalScore(eventID), "N0"));
    UpdateScore();
}

void PKXLeaderboardEventIcon::UpdateScore() {
    // Stops the routine still at work, as two of them would each submit and retry.
    _refresh.Stop();
    _refresh = StartRoutine(RefreshScore());
}

Routine PKXLeaderboardEventIcon::RefreshScore() {
    co_await Until(ClawMachineService::EventScoreUpdated);
    for (int retry = 0;; retry++) {
        if (retry > 0) Log::Info(Format("Retry attempt '{0}' for UI refresh", retry));
        co_await Until([] { return !ScorePostingLock::IsHeld(); });
        // Checked anew in each round, because the event can end during a wait.
        if (Organizer() == nullptr || !Organizer()->IsRunning()) co_return;
        Log::Info(Format("PKXLeaderboardEventIcon trying to submit score for event '{0}'", _eventID));
        // The answer of Submit only decides what is logged; whether to stop is left to
        // ShowStanding, which looks at the board.
        if (co_await LeaderboardScoreHelper::Submit(_eventID))
            Log::Info(
                Format("PKXLeaderboardEventIcon.UpdateScore() successfully submitted score for event '{0}'",
                       _eventID));
        if (ShowStanding())
            co_return Log::Info(Format("Refreshed UI successfully with delay of '{0}' seconds", retry));
        Log::Warning(
            Format("PKXLeaderboardEventIcon.UpdateScore() failed to submit score for event '{0}'", _eventID));
        // Waits 1 second after the first failure, 2 after the second, and 60 from the sixtieth on.
        co_await Seconds(std::min(retry + 1, 60)); // a server that refuses is asked less and less
    }
}

const LeaderboardInfo* PKXLeaderboardEventIcon::OwnEntry() const {
    return Mode() != nullptr ? EventBoards::OwnEntry(Mode()->BoardData()) : nullptr;
}

bool PKXLeaderboardEventIcon::ShowStanding() {
    const LeaderboardInfo* own = OwnEntry();
    if (own == nullptr) {
        Log::Warning("Failed to find own leaderboard entry for user '" + ProfileService::OwnPlayerId() + "'");
        return false;
    }
    const EventLeaderboardMode* mode = Organizer()->LeaderboardMode();
    EventLeaderboardDialog::DebugPrint(mode->BoardData()->Entries);
    Write(_rankText, own->Rank);
    Write(_PkxScoreText, ToText(mode->GetTotalScore(), "N0"));
    // Remember stands first so that a rank below 1 is stored too, though it shows no badge.
    if (Remember(PreviousRankKey, own->GetRankAsNumber()) && own->GetRankAsNumber() >= 1)
        Show(_rankBadge, true);
    if (Remember(PreviousScoreKey, own->GetScoreAsNumber())) Show(_scoreBadge, true);
    // False keeps RefreshScore going: with a total of 540 and 500 on the board it tries again,
    // with 540 or more it stops.
    return own->GetScoreAsNumber() >= mode->GetTotalScore();
}

void PKXLeaderboardEventIcon::OpenEventDialogOnButtonPress() {
    if (EventHelper::AreLeaderboardWidgetsLocked() ||
        !EventHelper::FallBackToCurrentEventId(_eventID, "leaderboard dialog"))
        return;
    if (LeaderboardScoreHelper::Completed(_eventID)) return OpenLeaderboard(_eventID);
    BaseEventIcon::OpenEventDialogOnButtonPress();
}

// ---- the button

void EventLeaderboardButton::OnStarted() {
    _eventID = Owner().GetComponentInParent<BaseEventDialog>()->EventID();
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(_eventID);
    // ShowFirstPrize comes last, since it also fills the slots; without an event, a leaderboard or
    // a first prize the button is switched off.
    if (event == nullptr || !event->HasLeaderboardMode() || !ShowFirstPrize(_eventID, _rewardParents))
        return Owner().SetActive(false);
    // With the steps completed the leaderboard opens without a tap, closing the collection dialogs
    // on the way.
    if (LeaderboardUnlocked()) OpenLeaderboardDialog();
}

bool EventLeaderboardButton::LeaderboardUnlocked() const {
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(_eventID);
    return !EventHelper::AreLeaderboardWidgetsLocked() && event != nullptr &&
           event->StepGoalProgress().Completed;
}

void EventLeaderboardButton::OpenLeaderboardDialog() const {
    // A copy, because closing the dialogs may destroy this button and its _eventID before
    // OpenLeaderboard reads it.
    const std::string eventID = _eventID;
    Log::Info(Format("Opening event leaderboard dialog with id: '{0}'",
                     LeaderboardScoreHelper::CollectionEventTypeToDialog(
                         EventIdBuilder::ParseCollectionEventType(eventID))));
    LeaderboardScoreHelper::CloseAllCollectionEventDialogs();
    OpenLeaderboard(eventID);
}

void EventLeaderboardButton::OnClick() {
    auto* popups = EventDialogs::Instance();
    if (popups == nullptr || EventHelper::AreLeaderboardWidgetsLocked()) return;
    if (LeaderboardUnlocked()) return OpenLeaderboardDialog();
    // Does not return: the score is sent, and the tap then goes on to the checks below.
    if (LeaderboardScoreHelper::Completed(_eventID)) {
        Log::Info("Event '" + _eventID + "' is completed, trying to submit score next");
        LeaderboardScoreHelper::Submit(_eventID);
    }
    // Repeating events stop here, as the rewards dialog below is opened for one-time events only.
    if (EventHelper::IsRepeatingEvent(_eventID))
        return Log::Error(Format("Failed to open leaderboard rewards dialog id='{0}'", _eventID));
    Log::Info("Opening leaderboard rewards dialog with collection event id: '" + _eventID + "'");
    // Handed over as a copy, since opening the rewards dialog may close the dialog that this
    // button sits in.
    popups->InstantiateOneTimeLeaderboardRewardsDialog(std::string(_eventID));
}

DESCRIBE(PKXLeaderboardEventIcon) {
    Field<&Self::_rankText>();
    Field<&Self::_PkxScoreText>();
    Field<&Self::_rankBadge>();
    Field<&Self::_scoreBadge>();
    Field<&Self::_rewardParents>();
    Field<&Self::eventProgressIcon>();
    Field<&Self::flyToTarget>();
}

DESCRIBE(EventLeaderboardButton) {
    Field<&Self::_rewardParents>();
    Operation<&Self::OnClick>();
}

}
