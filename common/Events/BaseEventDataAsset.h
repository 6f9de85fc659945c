#pragma once
#include "common/Events/EventTime.h"
#include "common/Events/EventTypes.h"
#include "common/RemoteConfig/ABTesting_Base.h"
#include "common/Rewards/GachaBoxes.h"
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class BaseEventOrganizer;
class BaseEventRewardIcon;
class EventIconDictionaryDataAsset;
class PopupDialogDictionaryDataAsset;

// One step of an event and what it pays.
struct BaseEventStepData {
    RECORD(BaseEventStepData)
    virtual ~BaseEventStepData() = default;

    EventRewardList StepRewards;
    ChestRewardType ChestType = ChestRewardType::None;

    // Earned or given, not bought.
    virtual bool IsFreeReward() const { return true; }
    // Its chest, or else its first reward, in the slot. None where there is nothing to show.
    BaseEventRewardIcon* ShowIn(SceneObject& slot, bool showText = true) const;
    // For authors; empty when all is well.
    virtual std::string Validate(int childIndex) const;
};

// What a level of one difficulty is worth to an event.
struct EventRewardBaseModifierEntry {
    RECORD(EventRewardBaseModifierEntry)
    std::string ModifierKey;
    int ModifierValue = 1;

    static std::vector<EventRewardBaseModifierEntry> Defaults();
};

// The definition of a live event: who it is, when it runs, where its icon stands and which dialogs it opens.
// Each kind of event adds its steps. It is a table, or is made from a text of the remote configuration with the
// same member names. It never holds progress.
//
// Run k lasts from start + k * period for as long as the first one; a period is a run and the cooldown.
class BaseEventDataAsset : public DataAsset {
    DESCRIBED(BaseEventDataAsset, DataAsset)

public:
    using Steps = std::vector<const BaseEventStepData*>;

    virtual Steps BaseEventSteps() const = 0;
    virtual std::shared_ptr<BaseEventOrganizer> NewOrganizer() const = 0;
    // Whether the remote configuration may bring new events of this kind. It may change packaged ones of any.
    virtual bool CanBeMadeRemotely() const { return true; }
    virtual bool NeedsSteps() const { return true; }
    // All that its steps show as prizes.
    virtual EventRewardList Prizes() const;
    // What won levels are to bring, for the events that live on that.
    virtual std::optional<std::string> GoalInLevels() const { return std::nullopt; }
    // Of the leaderboard that belongs to the event; empty for none.
    virtual std::string LeaderboardModeEventId() const { return {}; }

    const std::string& EventDataType() const { return _eventDataType; }
    const std::string& EventID() const { return _eventID; }
    const std::string& AnalyticsID() const { return _analyticsID.empty() ? _eventID : _analyticsID; }
    const std::string& IapID() const { return _iapID.empty() ? _eventID : _iapID; }
    const ABTestCommonInfo& ABTestInfo() const { return _abTestInfo; }
    const LocalisedText& EventTitleText() const { return _eventTitleText; }
    bool IsDormant() const { return _isDormant; }
    int RequiredLevel() const { return _requiredLevel; }
    int RepeatAmount() const { return _repeatAmount; }
    virtual bool Repeats() const { return RepeatAmount() != 0; }
    IconLocation GetIconLocation() const { return _iconLocation; }
    int PreferredIconSlot() const { return _preferredIconSlot; }
    const std::string& EventIconKey() const { return _eventIconKey; }
    const std::string& StartingDialogKey() const { return _startingDialogKey; }
    const std::string& EventDialogKey() const { return _eventDialogKey; }
    int PriorityOrder() const { return _priorityOrder; }

    int GetFinalStepIndex() const { return int(BaseEventSteps().size()) - 1; }
    const BaseEventStepData& GetFinalStep() const { return *BaseEventSteps().back(); }

    // ---- The schedule. Texts that are no times read as the first date there is: such an event never runs.
    DateTime GetStartTimeFormatted() const;
    DateTime GetEndTimeFormatted() const;
    TimeSpan GetRepeatCooldownFormatted() const;
    bool IsEventRunning() const;
    bool IsEventPending() const; // a run is still to come
    // Of the run under way, else of the next, else of the last.
    virtual DateTime GetCurrentStartTime() const;
    virtual DateTime GetCurrentEndTime() const;
    std::string GetCurrentStartTimeString() const { return EventTime::ToRecord(GetCurrentStartTime()); }
    std::string GetCurrentEndTimeString() const { return EventTime::ToRecord(GetCurrentEndTime()); }

    static int GetElapsedRuns_Floor(DateTime startTime, TimeSpan totalEventLength);
    static double GetElapsedRuns(DateTime startTime, TimeSpan totalEventLength);
    static bool IsEventInRuntime(DateTime startTime, TimeSpan eventDuration, TimeSpan totalEventLength);

    // ---- Remote definitions
    // Fills in what has no value yet: an event from now until tomorrow.
    virtual void SetUp();
    // Why no event could run on it; empty when one can.
    virtual std::string WhyUnusable() const;
    // Whether its icon and its dialogs are known.
    virtual bool RemoteConfigIsValid(const EventIconDictionaryDataAsset& iconDictionary,
                                     const PopupDialogDictionaryDataAsset& dialogDictionary) const;

    // ---- For authors
    // What is wrong with it, or else a report of its schedule. Bad times go back to the last good ones.
    std::string Validate();
    virtual std::string TabulateEventRewards() const;

protected:
    static constexpr const char* NoSteps = "This event has no steps!";

    // A packaged definition with a mistake does not load.
    void OnLoaded() override;
    virtual std::string ValidateChildItems() { return ValidateSteps(); }
    std::string ValidateSteps() const;
    // Remembers a good span, and takes the last good one for a bad one: false then.
    static bool KeepValidSpan(std::string& span, std::string& lastValid);

    template <class Step>
    static Steps StepsOf(const std::vector<Step>& steps) {
        Steps all;
        for (const Step& step : steps) all.push_back(&step);
        return all;
    }

    std::string _creationTimestamp, _eventDataType, _eventID, _analyticsID, _iapID;
    ABTestCommonInfo _abTestInfo{"", ""};
    LocalisedText _eventTitleText;
    bool _isDormant = false, _requiresAssetDownload = false;
    int _requiredLevel = 1;
    std::string _startTimeUTC, _endTimeUTC, _repeatCooldown;
    int _repeatAmount = 0; // runs after the first; less than none: without end
    IconLocation _iconLocation = IconLocation::PROGRESSBAR;
    int _preferredIconSlot = 0;
    std::string _eventIconKey, _startingDialogKey, _eventDialogKey;
    int _priorityOrder = 0;
    std::string _lastStartTime, _lastEndTime, _lastRepeatCooldown;

private:
    TimeSpan Duration() const { return GetEndTimeFormatted() - GetStartTimeFormatted(); }
    TimeSpan Period() const { return Duration() + GetRepeatCooldownFormatted(); }
    bool HasRun(int index) const { return _repeatAmount < 0 || index <= _repeatAmount; }
    int CurrentRun() const;
    std::string Mistakes();
    std::string Report() const;
};

}
