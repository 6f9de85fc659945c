/*
 * Runs an event whose whole content is a leaderboard, by passing the organizer's steps on to an
 * EventLeaderboardMode. SetUpStatePrerequisites makes and loads the mode; if that fails the
 * pointer stays null, and the other steps check HasLeaderboardMode before they use it. At the end
 * the state goes from PresentingRewards, where the mode claims the result, to AcceptingRewards and
 * then SetToComplete.
 */
#include "common/Events/Leaderboard/LeaderboardEvent.h"

#include "common/Events/EventLog.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

using enum EventState;

namespace {
constexpr std::string_view Speaker = "LeaderboardEventOrganizer";
}

std::shared_ptr<BaseEventOrganizer> LeaderboardEventDataAsset::NewOrganizer() const {
    return std::make_shared<LeaderboardEventOrganizer>();
}

void LeaderboardEventOrganizer::SetUpStatePrerequisites() {
    // A mode that is already there is kept and loaded again, so pointers handed out by
    // LeaderboardMode() survive a repeated set-up that succeeds.
    if (_leaderboardMode == nullptr) {
        _leaderboardMode = EventData().ModeType() == LeaderboardEventType::LEVEL
                               ? std::make_shared<LevelFormattedEventLeaderboardMode>()
                               : std::make_shared<EventLeaderboardMode>();
    }
    const std::string modeId = EventData().LeaderboardModeEventId();
    // An empty id or a failed load drops the mode, even one that worked before, and the event then
    // behaves as one without a leaderboard.
    if (modeId.empty() || !_leaderboardMode->Load(*this, modeId, true)) {
        _leaderboardMode = nullptr;
        return;
    }
    Log::Info(EventLogLine(Speaker, "Created leaderboard mode for " + _leaderboardMode->GetLeaderboardID()));
}

void LeaderboardEventOrganizer::ReloadSaveDataInternal(const std::string& dataKey,
                                                       const std::string& jsonData) {
    // The event's own record and the mode's record arrive through this one method; whatever isn't
    // keyed by the event ID is taken for the mode's.
    if (dataKey == EventID()) return BaseEventOrganizer::ReloadSaveDataInternal(dataKey, jsonData);
    if (HasLeaderboardMode()) _leaderboardMode->UpdateSaveData(jsonData);
}

bool LeaderboardEventOrganizer::HasScored() const {
    return HasLeaderboardMode() && _leaderboardMode->GetTotalScore() > 0;
}

bool LeaderboardEventOrganizer::HasResult() const {
    // Either joining the board or having a score is enough, but the event must have started.
    return HasLeaderboardMode() && IsStarted() && (_leaderboardMode->IsActivated() || HasScored());
}

bool LeaderboardEventOrganizer::IsSettled() const {
    // Needs a mode. FinishesEndingAutomatically asks HasResult first, which is false without one,
    // so this is not reached then.
    return _leaderboardMode->IsSettled();
}

// Every won level must reach it, whatever was collected there.
std::optional<EventGoalSubTypePair> LeaderboardEventOrganizer::GoalInLevels() const {
    if (!HasLeaderboardMode()) return std::nullopt;
    return EventGoalSubTypePair{std::string(NameOf(DefaultEventGoalTypes::CompleteLevels)), ""};
}

void LeaderboardEventOrganizer::PopulateEvent() {
    if (!HasLeaderboardMode()) return;
    Note(Speaker, "Populating Event in LeaderboardMode");
    _leaderboardMode->PopulateEventAsync();
    if (!ReportDuplicateIcon("PopulateEvent in LeaderboardMode"))
        _icon = _leaderboardMode->CreateIcon(EventData().GetIconLocation(), EventData().PreferredIconSlot());
}

bool LeaderboardEventOrganizer::UpdateEventProgress_Automatic(EventLastGameProgressData*) {
    if (!HasLeaderboardMode()) return false;
    const bool isRace = EventData().ModeType() == LeaderboardEventType::WIN_STREAK;
    const int score = isRace ? ProgressionHandler::Instance()->GetTotalWinStreak() : 0;
    // The mode is told even when the score is 0, as it is for NONE and LEVEL. A win streak of 3
    // passes 3 and also marks progress for the icon to show.
    _leaderboardMode->UpdateEventProgress(score, true);
    if (score > 0) _hasProgressToUpdate = true;
    return false;
}

bool LeaderboardEventOrganizer::UpdateEventProgress_Manual() {
    BeginPresentingRewards();
    return true;
}

void LeaderboardEventOrganizer::UpdateRunningEvent() {
    if (_currentState == Running) return UpdateRunningEventIcons();
    if (_currentState != PresentingRewards) return;
    if (!HasLeaderboardMode()) return PresentEventRewards();
    // While the server isn't heard the callback doesn't run and the state stays PresentingRewards,
    // so the next update asks again; the mode itself spaces out the tries.
    _leaderboardMode->ClaimRewards("", "", [this] { PresentEventRewards(); });
}

void LeaderboardEventOrganizer::AcceptEventRewards() {
    if (_currentState != AcceptingRewards) return;
    BaseEventOrganizer::AcceptEventRewards();
    // Comes after the base class has done its part, so that SetToComplete is the state that
    // remains. It is set only if the mode had a claimed result to accept.
    if (HasLeaderboardMode() && _leaderboardMode->AcceptRewards()) _currentState = SetToComplete;
}

void LeaderboardEventOrganizer::CompleteEventInternal() {
    if (HasLeaderboardMode()) _leaderboardMode->CompleteEvent();
    DestroyEventIcon();
}

DESCRIBE(LeaderboardEventDataAsset) {
    Field<&Self::_leaderboardModeEventId>();
    Field<&Self::_modeType>();
    Field<&Self::_rewardPresentationType>();
    Field<&Self::_eventSteps>();
}

DESCRIBE(LeaderboardEventOrganizer) {}

}
