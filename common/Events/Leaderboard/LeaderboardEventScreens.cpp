/*
 * Keeps the event icon's score and rank badge in step with the leaderboard. SetUpIconInternal
 * starts FollowBoard, which notes the first known rank and score and then refreshes the text each
 * second; RunUpdateProgress compares the new entry with those and counts the score up. Both read
 * the player's entry through OwnEntry, which is null while offline or without a mode, so each use
 * checks it.
 */
#include "common/Events/Leaderboard/LeaderboardEventScreens.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Screens/Showing.h"
#include "common/Widgets/AnimatedNumberCounter.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

constexpr std::string_view Tag = "[IdleChasePrizeLeaderboardEventProgressBar] ";
constexpr double LongestWaitSeconds = 1.5; // the menu is locked meanwhile

bool IsOnline() {
    const CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    return cloud != nullptr && cloud->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE;
}

}

const EventLeaderboardMode* LeaderboardEventIcon::Mode() const {
    return Organizer() != nullptr ? Organizer()->LeaderboardMode() : nullptr;
}

const LeaderboardInfo* LeaderboardEventIcon::OwnEntry() const {
    return Mode() != nullptr && IsOnline() ? EventBoards::OwnEntry(Mode()->BoardData()) : nullptr;
}

Wait LeaderboardEventIcon::UntilAnswered() const {
    // The end is fixed when the wait is made: begun at 10.0 game seconds, it gives up at 11.5 even
    // if the mode is still busy. A mode that has gone ends it too.
    return Until([this, end = Clock::GameSeconds() + LongestWaitSeconds] {
        return Mode() == nullptr || !Mode()->IsBusy() || Clock::GameSeconds() >= end;
    });
}

void LeaderboardEventIcon::OpenEventDialogOnButtonPress() {
    if (Mode() == nullptr || Mode()->GetEventDialogKey().empty())
        return BaseEventIcon::OpenEventDialogOnButtonPress();
    OpenDialog(Mode()->GetEventDialogKey());
}

void LeaderboardEventIcon::SetUpIconInternal() {
    if (CloudServiceHandler::Instance() == nullptr) {
        Owner().SetActive(false);
        return Log::Info(Format("{0}NO CLOUD SERVICE HANDLER FOUND. CANNOT SET UP LEADERBOARD VIEW", Tag));
    }
    Show(_rankNotifier, false);
    // Stands until an entry for the player is found.
    Write(_scoreText, "????");
    StartRoutine(FollowBoard());
}

Routine LeaderboardEventIcon::FollowBoard() {
    if (OwnEntry() == nullptr) co_await UntilAnswered();
    if (const LeaderboardInfo* own = OwnEntry()) {
        // Taken once, as the starting point for the count and the badge. If no entry came in time
        // both stay 0.
        _previousRank = own->GetRankAsNumber();
        _previousScore = own->GetScoreAsNumber();
        Write(_scoreText, own->Score);
    }
    // The server may answer later. What a level has brought is counted up first.
    for (;;) {
        co_await Seconds(1);
        const LeaderboardInfo* own = OwnEntry();
        // While progress waits to be shown the text is left alone; otherwise the new score would
        // appear before RunUpdateProgress could count up to it.
        if (own != nullptr && !Organizer()->HasProgressToUpdate()) Write(_scoreText, own->Score);
    }
}

Routine LeaderboardEventIcon::RunUpdateProgress(std::string, LevelProgress) {
    if (!IsOnline())
        co_return Log::Warning(Format("{0}Cannot update progress due to no internet connection", Tag));
    co_await UntilAnswered();
    const LeaderboardInfo* own = OwnEntry();
    if (own == nullptr) co_return;
    // Any change counts, up or down: from 5 to 3 shows the badge. A previous rank of 0 means none
    // was known, so nothing is shown.
    Show(_rankNotifier, _previousRank > 0 && own->GetRankAsNumber() != _previousRank);
    // Copied out before the counting, so that the entry isn't read after a wait during which the
    // board may change.
    const int score = own->GetScoreAsNumber();
    if (_numberCounter != nullptr)
        co_await _numberCounter->CountText(_scoreText, _previousScore, score, "{0}");
    // Also sets the text when there is no counter to animate it.
    Write(_scoreText, ToText(score));
}

void LeaderboardInstructionsDialog::Initialize(const std::string& count, const std::string& rank) {
    Write(_countText, count);
    Write(_rankText, LocalisedText("Events", "rank"), {rank});
}

DESCRIBE(LeaderboardEventIcon) {
    Field<&Self::_rankNotifier>();
    Field<&Self::_scoreText>();
    Field<&Self::_numberCounter>();
}

DESCRIBE(LeaderboardInstructionsDialog) {
    Field<&Self::_countText>();
    Field<&Self::_rankText>();
}

}
