/*
 * Keeps the tag hidden, shown plainly or shown with a countdown, a state held in _isRunning and
 * _isCountingDown, which ShowTag alone changes. StartTimer picks the state, with the win streak
 * taking precedence over an end time, and OnFrame leaves it when its reason is gone.
 */
#include "common/Events/Screens/X2MultiplierTimer.h"

#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/StatDescriptions.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

bool X2MultiplierTimer::DoesStreakMultiply() {
    const EventManager& events = *EventManager::Instance();
    return events.WinStreakMultiplierActive() && events.GetInGameCollectionEventGoalIcon(true) != nullptr;
}

void X2MultiplierTimer::OnCreated() {
    if (!_instance.TakeOrDestroy(*this)) return;
    DisableTagAndTimer();
}

void X2MultiplierTimer::StartTimer() {
    // Comes before the early return, so a later end time lengthens a countdown that is already
    // showing.
    UpdateEndTime();
    if (_isRunning) return;
    if (DoesStreakMultiply()) return EnableTagWithoutTimer();
    _x2EndTime > Clock::UtcNow() ? EnableTagAndTimer() : DisableTagAndTimer();
}

void X2MultiplierTimer::StartAnew() {
    // Hiding clears _isRunning, without which StartTimer would return early.
    DisableTagAndTimer();
    StartTimer();
}

void X2MultiplierTimer::UpdateEndTime() {
    _x2EndTime = ProgressionHandler::Instance()->GetInfiniteEndTime(StatDescriptions::X2_MULTIPLIER_END_TIME);
}

void X2MultiplierTimer::EnableTagWithoutTimer() {
    ShowTag(true, false);
}

void X2MultiplierTimer::ShowTag(bool tag, bool countdown) {
    _isRunning = tag;
    _isCountingDown = countdown;
    Show(_tagParent, tag);
    Show(_timerParent, countdown);
    const BaseEventGoalIconParameter* goal =
        tag ? EventManager::Instance()->GetInGameCollectionEventGoalIcon(true) : nullptr;
    Show(_goalIcon, goal != nullptr);
    if (goal != nullptr) Picture(_goalIcon, goal->GoalIcon());
    if (countdown) Write(_timerText, EventTime::Left(_x2EndTime - Clock::UtcNow()));
}

void X2MultiplierTimer::OnFrame() {
    if (!_isCountingDown) { // events come and go while it is seen
        // Without a countdown _isRunning stands for the streak alone, so a difference means that
        // it began or ended. A streak that begins during a countdown is noticed once the countdown
        // has run out and hidden the tag.
        if (_isRunning != DoesStreakMultiply()) StartAnew();
        return;
    }
    const TimeSpan left = _x2EndTime - Clock::UtcNow();
    Write(_timerText, EventTime::Left(left));
    if (left <= TimeSpan::Zero()) DisableTagAndTimer();
}

DESCRIBE(X2MultiplierTimer) {
    Field<&Self::_timerParent>();
    Field<&Self::_tagParent>();
    Field<&Self::_timerText>();
    Field<&Self::_goalIcon>();
}

DESCRIBE(TokenIconManager) {}

}
