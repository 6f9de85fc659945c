/*
 * Works out when an event runs from its start, end and cooldown texts, and checks and reports on
 * its definition. The texts are parsed anew on each question, and Duration(), Period() and
 * HasRun() turn them into runs numbered from 0. IsEventRunning, IsEventPending and CurrentRun
 * place the present time among those runs, and the current start and end times follow from
 * CurrentRun. SetUp has to fill empty texts before Mistakes judges them, as OnLoaded does.
 * Mistakes also changes the object: it puts bad times and spans back to the last good texts.
 */
#include "common/Events/BaseEventDataAsset.h"

#include "common/Events/EventGoals.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Events/Screens/EventIconDictionaryDataAsset.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/RemoteConfig/Mistakes.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/Time/TimeZone.h"

namespace Common {

namespace {

// Nothing comes back for a text that doesn't fit the format, so each caller picks its own answer:
// the schedule takes the first date there is, while Mistakes reports it.
std::optional<DateTime> ReadTime(std::string_view text) {
    return DateTime::Parse(text, EventTime::DATETIME_FORMAT);
}

std::string TimeText(DateTime time) {
    return ToText(time, EventTime::DATETIME_FORMAT);
}

// A text that names no Match3 goal falls back to None and so fails the comparison, as does None
// itself. The test relies on None having the lowest value of the goals that count.
bool IsCountedInLevels(std::string_view goal) {
    return goal == NameOf(DefaultEventGoalTypes::CompleteLevels) ||
           ParseEnum<Match3EventGoalTypes>(goal).value_or(Match3EventGoalTypes::None) >
               Match3EventGoalTypes::None;
}

}

// The chest wins over the rewards, and showText has no effect on it. Only when no chest is made
// does the first reward stand for the whole step; later rewards are not shown here.
BaseEventRewardIcon* BaseEventStepData::ShowIn(SceneObject& slot, bool showText) const {
    if (ChestEventRewardIcon* chest = ChestEventRewardIcon::Create(ChestType, slot)) return chest;
    return StepRewards.empty() ? nullptr : BaseEventRewardIcon::Create(StepRewards.front(), slot, showText);
}

std::string BaseEventStepData::Validate(int childIndex) const {
    return StepRewards.empty() ? Format("\nThe reward at index [{0}] has no rewards!", childIndex) : "";
}

std::vector<EventRewardBaseModifierEntry> EventRewardBaseModifierEntry::Defaults() {
    return {{"NONE", 1}, {"EASY", 1}, {"MEDIUM", 2}, {"DIFFICULT", 3}, {"BONUS", 1}};
}

// Rewards are joined in step order and doubles stay separate entries. TabulateEventRewards is the
// one that adds them up.
EventRewardList BaseEventDataAsset::Prizes() const {
    EventRewardList prizes;
    for (const BaseEventStepData* step : BaseEventSteps())
        prizes.insert(prizes.end(), step->StepRewards.begin(), step->StepRewards.end());
    return prizes;
}

// ---- the schedule

DateTime BaseEventDataAsset::GetStartTimeFormatted() const {
    // An unreadable text gives the first date rather than an error, so the schedule methods need
    // no failure path.
    return ReadTime(_startTimeUTC).value_or(DateTime::MinValue());
}

DateTime BaseEventDataAsset::GetEndTimeFormatted() const {
    return ReadTime(_endTimeUTC).value_or(DateTime::MinValue());
}

// An unreadable cooldown counts as none, which makes the period as long as the run itself.
TimeSpan BaseEventDataAsset::GetRepeatCooldownFormatted() const {
    return TimeSpan::Parse(_repeatCooldown).value_or(TimeSpan::Zero());
}

// Counts the whole periods since the start. The quotient is clamped while it still has 64 bits,
// because the cast to int could not hold a huge count. The top limit is one below the largest int,
// which leaves room for the + 1 in IsEventPending and CurrentRun.
int BaseEventDataAsset::GetElapsedRuns_Floor(DateTime startTime, TimeSpan totalEventLength) {
    return int(
        std::clamp<int64_t>((EventTime::Now() - startTime) / totalEventLength, INT32_MIN, INT32_MAX - 1));
}

// Keeps the fraction: 39 hours after the start, with a period of 26 hours, gives 1.5. A period of
// zero gives 0 instead of a division by zero.
double BaseEventDataAsset::GetElapsedRuns(DateTime startTime, TimeSpan totalEventLength) {
    if (totalEventLength == TimeSpan::Zero()) return 0;
    return double((EventTime::Now() - startTime).Ticks()) / double(totalEventLength.Ticks());
}

// The remainder is the time since the latest period began, and it lies in a run while it is no
// longer than the duration. With runs of 2 days and a period of 3, 3.5 days after the start leaves
// 0.5, so a run is on; 5.5 days leaves 2.5, which is cooldown. How many repeats are allowed is not
// looked at here; callers add HasRun for that.
bool BaseEventDataAsset::IsEventInRuntime(DateTime startTime, TimeSpan eventDuration,
                                          TimeSpan totalEventLength) {
    if (totalEventLength <= TimeSpan::Zero()) return false;
    return (EventTime::Now() - startTime).Ticks() % totalEventLength.Ticks() <= eventDuration.Ticks();
}

bool BaseEventDataAsset::IsEventRunning() const {
    const DateTime start = GetStartTimeFormatted(), now = EventTime::Now();
    if (now < start) return false;
    if (now <= GetEndTimeFormatted()) return true;
    // Take runs of 2 days, a cooldown of 1 day and _repeatAmount 1. After 3.5 days the count is 1
    // and HasRun(1) holds, so the event runs. After 6.5 days the time again falls inside a run,
    // but the count is 2 and HasRun(2) fails. The runtime test comes first because it turns away a
    // period that is not positive before anything is divided by it.
    return _repeatAmount != 0 && IsEventInRuntime(start, Duration(), Period()) &&
           HasRun(GetElapsedRuns_Floor(start, Period()));
}

// True before the first run and in a cooldown that another run follows. During a run it is false,
// even if repeats remain.
bool BaseEventDataAsset::IsEventPending() const {
    const DateTime start = GetStartTimeFormatted();
    if (EventTime::Now() < start) return true;
    return _repeatAmount != 0 && !IsEventInRuntime(start, Duration(), Period()) &&
           HasRun(GetElapsedRuns_Floor(start, Period()) + 1);
}

// With runs of 2 days, a period of 3 and _repeatAmount 1: after 2.5 days no run is on, so the next
// one, 0 + 1 = 1, is returned. After 6.5 days the candidate is 2 + 1 = 3, which HasRun refuses, so
// the last run, 1, is returned. A negative _repeatAmount is never returned, since HasRun then
// accepts every index.
int BaseEventDataAsset::CurrentRun() const {
    const DateTime start = GetStartTimeFormatted();
    if (EventTime::Now() < start) return 0;
    const int elapsed = std::max(GetElapsedRuns_Floor(start, Period()), 0);
    const int run = IsEventRunning() ? elapsed : elapsed + 1;
    return HasRun(run) ? run : _repeatAmount;
}

// The shift is held at zero or more, so a negative period, from an end before its start, can't
// move the time back before the written start. GetCurrentEndTime shifts by the same amount, which
// keeps each run as long as the first.
DateTime BaseEventDataAsset::GetCurrentStartTime() const {
    return GetStartTimeFormatted() + std::max(Period() * CurrentRun(), TimeSpan::Zero());
}

DateTime BaseEventDataAsset::GetCurrentEndTime() const {
    return GetEndTimeFormatted() + std::max(Period() * CurrentRun(), TimeSpan::Zero());
}

// ---- making one

void BaseEventDataAsset::SetUp() {
    // Both default times come from this one reading, so a definition without times gets a run of
    // exactly one day.
    const DateTime now = Clock::UtcNow();
    if (_creationTimestamp.empty()) _creationTimestamp = TimeText(now);
    // Set on every call, unlike the fields below, so a stored type name can't differ from the real
    // class.
    _eventDataType = GetType().Name();
    // The part of the path after the last slash. Without a slash, rfind gives npos, npos + 1 wraps
    // to 0, and the whole path becomes the id.
    if (_eventID.empty()) _eventID = Path().substr(Path().rfind('/') + 1);
    // A filled-in text is also remembered as the last good one, so Mistakes has something to go
    // back to.
    if (_startTimeUTC.empty()) _lastStartTime = _startTimeUTC = TimeText(now);
    if (_endTimeUTC.empty()) _lastEndTime = _endTimeUTC = TimeText(now.AddDays(1));
    if (_repeatCooldown.empty()) _lastRepeatCooldown = _repeatCooldown = "1.00:00:00";
}

// SetUp comes first so that times or a cooldown merely left empty are not taken for mistakes.
void BaseEventDataAsset::OnLoaded() {
    SetUp();
    if (const std::string mistakes = Mistakes(); !mistakes.empty()) throw JsonError(mistakes);
}

// Gives the first reason found and changes nothing, whereas Mistakes gathers its messages and
// resets bad texts.
std::string BaseEventDataAsset::WhyUnusable() const {
    if (_eventID.empty()) return "_eventID: expected the event's id";
    std::string mistake = Common::Mistakes::InTimes({"_startTimeUTC", _startTimeUTC},
                                                    {"_endTimeUTC", _endTimeUTC}, EventTime::DATETIME_FORMAT);
    if (mistake.empty()) mistake = Common::Mistakes::InText("_eventTitleText", _eventTitleText);
    if (!mistake.empty()) return mistake;
    if (!TimeSpan::Parse(_repeatCooldown)) return "_repeatCooldown: expected days.hours:minutes:seconds";
    if (const auto goal = GoalInLevels(); goal && !IsCountedInLevels(*goal))
        return Format("_eventGoal: levels don't bring '{0}'", *goal);
    return NeedsSteps() && BaseEventSteps().empty() ? "_eventSteps: expected one or more" : "";
}

// The starting dialog is optional, so an empty key passes, but a key that is given must be known.
bool BaseEventDataAsset::RemoteConfigIsValid(const EventIconDictionaryDataAsset& iconDictionary,
                                             const PopupDialogDictionaryDataAsset& dialogDictionary) const {
    return iconDictionary.HasIcon(_eventIconKey) && dialogDictionary.HasDialog(_eventDialogKey) &&
           (_startingDialogKey.empty() || dialogDictionary.HasDialog(_startingDialogKey));
}

// ---- for authors

std::string BaseEventDataAsset::Validate() {
    // The mistakes are described once: bad texts have been put back by the time this returns, so a
    // second call may well give the report.
    const std::string mistakes = Mistakes();
    return mistakes.empty() ? Report() : mistakes;
}

bool BaseEventDataAsset::KeepValidSpan(std::string& span, std::string& lastValid) {
    const bool isValid = TimeSpan::Parse(span, EventTime::TIMESPAN_FORMAT).has_value();
    if (isValid) {
        lastValid = span;
    } else {
        span = lastValid;
    }
    return isValid;
}

std::string BaseEventDataAsset::Mistakes() {
    std::string text;
    const auto report = [&](std::string_view message) {
        text.append(text.empty() ? "" : "\n").append(message);
    };

    const std::optional<DateTime> start = ReadTime(_startTimeUTC), end = ReadTime(_endTimeUTC);
    if (!start) report("The start time was invalid and has been reset to a previous value.");
    if (!end) report("The end time was invalid and has been reset to a previous value.");
    // A missing time counts as the first date there is. An unreadable end therefore gives a length
    // below or equal to zero, and its message is joined by one of the two below.
    const TimeSpan length = end.value_or(DateTime::MinValue()) - start.value_or(DateTime::MinValue());
    if (length < TimeSpan::Zero())
        report("The end time was before the start time, both times have been reset to a previous value.");
    if (length == TimeSpan::Zero())
        report("The start and end times were the same, both times have been reset to a previous value.");
    if (length > TimeSpan::Zero()) {
        // A positive length proves that the end was readable, but not the start, which may have
        // been replaced by the first date. Hence only the start is tested before it is remembered.
        if (start) _lastStartTime = _startTimeUTC;
        _lastEndTime = _endTimeUTC;
    }
    // After a good pair these two lines change nothing, as the last good texts were just brought
    // up to date. Otherwise both times go back together, even if only one was bad.
    _startTimeUTC = _lastStartTime;
    _endTimeUTC = _lastEndTime;

    if (!KeepValidSpan(_repeatCooldown, _lastRepeatCooldown))
        report("The repeat timespan was invalid and has been reset to a previous value.");
    if (_eventIconKey.empty()) report("An event icon is required, but none was provided!");
    if (_eventDialogKey.empty()) report("An event dialog is required, but none was provided!");
    return text + ValidateChildItems();
}

// The weekday is worked out for both clocks because it can differ: Monday 02:00 UTC is still
// Sunday five hours to the west.
std::string BaseEventDataAsset::Report() const {
    const DateTime now = Clock::UtcNow(), start = GetCurrentStartTime(), end = GetCurrentEndTime();
    const auto local = [](DateTime time) { return ToText(TimeZone::ToLocal(time), "MM/dd/yyyy h:mm tt"); };
    return Format("The event \"{0}\" is valid!", _eventID) +
           Format("\n\nCoordinated Universal Time Stats:\nCurrent time: {0}\nCurrent start time: {1}"
                  "\nCurrent end time: {2}\nCurrent starting day of week: {3}",
                  TimeText(now), TimeText(start), TimeText(end), start.GetDayOfWeek()) +
           Format("\n\n{0} Stats:\nCurrent time: {1}\nCurrent start: {2}\nCurrent end time: {3}"
                  "\nCurrent starting day of week: {4}",
                  TimeZone::DisplayName(), local(now), local(start), local(end),
                  TimeZone::ToLocal(start).GetDayOfWeek()) +
           "\n\nDuration: " + ToText(end - start, EventTime::TIMESPAN_FORMAT) +
           (IsEventRunning() ? "\nThis event is currently running."
                             : "\nThis event is not currently running.");
}

std::string BaseEventDataAsset::ValidateSteps() const {
    const Steps steps = BaseEventSteps();
    if (steps.empty()) return NoSteps;
    std::string text;
    for (size_t i = 0; i < steps.size(); i++) {
        const std::string message = steps[i]->Validate(int(i));
        // The heading goes in once, before the first complaint, so steps without mistakes leave no
        // trace in the text.
        if (!message.empty()) text += (text.empty() ? "\nEvent steps:" : "\n") + message;
    }
    return text;
}

std::string BaseEventDataAsset::TabulateEventRewards() const {
    const Steps steps = BaseEventSteps();
    if (steps.empty()) return NoSteps;
    EventRewardList totals;
    for (const BaseEventStepData* step : steps) {
        for (const EventRewardParameter& reward : step->StepRewards) {
            // Totals are kept by reward type alone. 5 and 3 of one type become 8, and two
            // different skins of the IdleSkin type are counted together. The types stay in the
            // order in which they first appear.
            const auto total =
                std::ranges::find(totals, reward.EventReward, &EventRewardParameter::EventReward);
            if (total == totals.end()) {
                totals.push_back(reward);
            } else {
                total->RewardQuantity += reward.RewardQuantity;
            }
        }
    }
    std::string text = "Rewards:";
    for (const EventRewardParameter& total : totals)
        text += Format("\n{0}: {1}", total.EventReward, total.RewardQuantity);
    return text;
}

DESCRIBE(BaseEventStepData) {
    // These two fields are given their names outright because the names differ from those of the
    // members.
    Field<&Self::StepRewards>("_stepRewards");
    Field<&Self::ChestType>("_chestType");
}

DESCRIBE(EventRewardBaseModifierEntry) {
    Field<&Self::ModifierKey>();
    Field<&Self::ModifierValue>();
}

DESCRIBE(BaseEventDataAsset) {
    Field<&Self::_creationTimestamp>();
    Field<&Self::_eventDataType>();
    Field<&Self::_eventID>();
    Field<&Self::_analyticsID>();
    Field<&Self::_iapID>();
    Field<&Self::_abTestInfo>();
    Field<&Self::_eventTitleText>();
    Field<&Self::_isDormant>();
    Field<&Self::_requiresAssetDownload>();
    Field<&Self::_requiredLevel>();
    Field<&Self::_startTimeUTC>();
    Field<&Self::_endTimeUTC>();
    Field<&Self::_repeatCooldown>();
    Field<&Self::_repeatAmount>();
    Field<&Self::_iconLocation>();
    Field<&Self::_preferredIconSlot>();
    Field<&Self::_eventIconKey>();
    Field<&Self::_startingDialogKey>();
    Field<&Self::_eventDialogKey>();
    Field<&Self::_priorityOrder>();
    // SetUp fills these only along with an empty text, so a definition that brings its own times
    // needs them here to have something to go back to.
    Field<&Self::_lastStartTime>();
    Field<&Self::_lastEndTime>();
    Field<&Self::_lastRepeatCooldown>();
}

}
