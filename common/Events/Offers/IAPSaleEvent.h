/*
 * Sets out a timed sale in layers: a data asset with the configured steps and time spans, a save
 * record with the player's popup dates, and an organizer that draws on both for popups, icon time
 * and payment. The asset makes its organizer through NewOrganizer. The event holds the record and
 * fills its dates when the record is created, so they have a value before they are compared with
 * the clock. The initial offer derives from the asset, the event and the organizer, and takes the
 * present moment as its start.
 */
#pragma once
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Offers/IAPEventStepData.h"

namespace Common {

// Products and gifts side by side, for a time. The sale may announce itself again, so long after it first did.
class IAPSaleEventDataAsset : public IAPEventDataAsset {
    DESCRIBED(IAPSaleEventDataAsset, IAPEventDataAsset)

public:
    IAPSaleEventDataAsset();

    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    // The icon shows only for the active duration after each announcement.
    bool UseSeparateActiveDuration() const { return _useSeparateActiveDuration; }
    TimeSpan GetActiveDurationFormatted() const { return SpanOf(_activeDuration); }
    int NumPopupIntervals() const { return int(_popupIntervals.size()); }
    // The index must lie between 0 and NumPopupIntervals() - 1. For others at() throws
    // std::out_of_range, also for a negative index, which turns into a huge size_t.
    TimeSpan GetPopupIntervalFormatted(int index) const { return SpanOf(_popupIntervals.at(size_t(index))); }
    int NumStepsForCompletion() const { return _numStepsForCompletion; }

protected:
    static constexpr const char* OneDay = "1.00:00:00";
    // Text that does not parse counts as one day, the same as the OneDay default, so a mistyped
    // span never turns into one of no length.
    static TimeSpan SpanOf(std::string_view text) {
        return TimeSpan::Parse(text).value_or(TimeSpan(1, 0, 0, 0));
    }
    std::string ValidateChildItems() override;

private:
    bool _useSeparateActiveDuration = false;
    std::string _activeDuration = OneDay, _lastActiveDuration = OneDay, _defaultPopupInterval = OneDay;
    std::vector<std::string> _popupIntervals;
    int _numStepsForCompletion = 1;
};

struct IAPSaleEventSaveData : BaseEventSaveData {
    RECORD(IAPSaleEventSaveData, BaseEventSaveData)
    std::string FirstPopupDate, LastPopupDate;
    std::vector<BaseEventStepSaveData> EventGoalProgress;

    DateTime GetFirstPopupDate() const { return EventTime::FromRecord(FirstPopupDate); }
    DateTime GetLastPopupDate() const { return EventTime::FromRecord(LastPopupDate); }
    void SetLastPopupDate(DateTime date) { LastPopupDate = EventTime::ToRecord(date); }
    // The clock is read once for both dates, so they start out exactly equal; two separate reads
    // could differ.
    void BeginPopupsNow() { FirstPopupDate = LastPopupDate = EventTime::ToRecord(EventTime::Now()); }

    // Compares the base part and each member, so a field added to this record takes part without
    // further change.
    bool operator==(const IAPSaleEventSaveData&) const = default;
};

class IAPSaleEvent : public EventWith<IAPSaleEventSaveData> {
protected:
    void OnRecordCreated(const BaseEventDataAsset&) override { _eventProgress.BeginPopupsNow(); }
    void OnRecordRead(const BaseEventDataAsset& eventData) override;
};

class IAPSaleEventOrganizer : public EventOrganizerOf<IAPSaleEventDataAsset, IAPSaleEvent> {
    DESCRIBED(IAPSaleEventOrganizer, BaseEventOrganizer)

public:
    // A step counts as completed once it is paid, whatever its place in the list, so one step does
    // not wait for those before it.
    bool IsStepCompleted(int stepIndex) const override { return IsStepPaid(stepIndex); }
    TimeSpan GetRemainingTime() const override { return GetIconActiveEndTime() - EventTime::Now(); }
    virtual DateTime GetIconActiveEndTime() const;
    // An interval has passed since the last announcement.
    virtual bool ShouldShowPopup() const;

    void PopulateEvent() override;
    bool CanUpdateMetaEventProgress() const override { return true; }
    bool UpdateEventProgress_Automatic(EventLastGameProgressData* lastGameProgressData) override;
    bool UpdateEventProgress_Manual() override; // the player takes the gifts
    void UpdateRunningEvent() override;
    bool IsForSale(std::string_view productID) const override;
    void OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) override;
    // Pays all steps of that product that are not paid yet.
    void GiveRewards(bool excludeCurrentIndex, const std::string& productID,
                     const std::string& sourceOverride = {},
                     const std::string& subsourceOverride = {}) override;

protected:
    // Each call moves both dates up to now, so popup intervals count from the last of these calls
    // and not from the record's creation.
    void UpdateQueuedEvent() override { EventInstance().Progress().BeginPopupsNow(); }
    void CheckIdleRewardsGiven() override;
    void GiveRewardsForStepIdle(const EventRewardParameter& reward, const std::string& analyticsSource,
                                const std::string& analyticsSubsource) override;
    void PresentEventRewardsInternal(const EventRewardList& rewardsToGive) override;
};

// A sale that each player sees once, for its duration from the moment it starts.
class IAPInitialOfferEventDataAsset : public IAPSaleEventDataAsset {
    DESCRIBED(IAPInitialOfferEventDataAsset, IAPSaleEventDataAsset)

public:
    // The base constructor has already run, so this slot replaces whatever it chose.
    IAPInitialOfferEventDataAsset() { _preferredIconSlot = 3; }

    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    // Moves with the clock, so two calls can give different starts; whoever needs a fixed one must
    // keep the answer.
    DateTime GetCurrentStartTime() const override { return EventTime::Now(); }
    TimeSpan GetDurationFormatted() const { return SpanOf(_eventDuration); }

protected:
    std::string ValidateChildItems() override;

private:
    std::string _eventDuration = OneDay, _lastEventDuration = OneDay;
};

class IAPInitialOfferEvent : public IAPSaleEvent {
public:
    void UpdateStartAndEndTime(const BaseEventDataAsset& eventData);

protected:
    void OnRecordCreated(const BaseEventDataAsset& eventData) override;
    void OnRecordRead(const BaseEventDataAsset& eventData) override;
};

class IAPInitialOfferEventOrganizer : public IAPSaleEventOrganizer {
    DESCRIBED(IAPInitialOfferEventOrganizer, IAPSaleEventOrganizer)

protected:
    // The inherited EventOrganizerOf has IAPSaleEvent as its event type, so this override is what
    // brings in the record hooks of IAPInitialOfferEvent.
    std::unique_ptr<BaseEvent> NewEvent() const override { return std::make_unique<IAPInitialOfferEvent>(); }
    void UpdateQueuedEvent() override;
};

}
