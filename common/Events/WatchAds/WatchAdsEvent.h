#pragma once
#include "common/Events/Collection/StepGoalEvent.h"

namespace Common {

// Each rewarded advert that the player watches from the event's dialog counts one, and then he must wait a while.
// He claims the steps himself; what he leaves is paid at the end.
class WatchAdsEventDataAsset : public StepGoalEventDataAsset {
    DESCRIBED(WatchAdsEventDataAsset, StepGoalEventDataAsset)

public:
    WatchAdsEventDataAsset();

    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    std::string EventGoal() const override { return std::string(NameOf(_eventGoal)); }
    TimeSpan GetAdWatchCooldownFormatted() const;

protected:
    std::string ValidateChildItems() override;

private:
    static constexpr const char* DefaultCooldown = "0.00:15:00";

    DefaultEventGoalTypes _eventGoal = DefaultEventGoalTypes::WatchAds;
    std::string _adWatchCooldown = DefaultCooldown, _lastAdWatchCooldown = DefaultCooldown;
};

struct WatchAdsEventSaveData : StepGoalEventSaveData {
    RECORD(WatchAdsEventSaveData, StepGoalEventSaveData)
    std::string AdCooldownEndTimeUTC = EventTime::ToRecord(DateTime::MinValue());

    bool operator==(const WatchAdsEventSaveData&) const = default;
};

class WatchAdsEvent : public StepGoalEvent<WatchAdsEventSaveData> {
public:
    void SetAdCooldownEndTime(TimeSpan fromNow) {
        _eventProgress.AdCooldownEndTimeUTC = EventTime::ToRecord(EventTime::Now() + fromNow);
    }
    DateTime GetAdCooldownEndTime() const {
        return EventTime::FromRecord(_eventProgress.AdCooldownEndTimeUTC);
    }
};

class WatchAdsEventOrganizer
    : public EventOrganizerOf<WatchAdsEventDataAsset, WatchAdsEvent, StepGoalEventOrganizer> {
    DESCRIBED(WatchAdsEventOrganizer, StepGoalEventOrganizer)

public:
    bool IsOrganizerValid() const override { return IsRunning() || IsExpired(); }
    // Not for whom there are no adverts.
    bool CanQueueFromPending(int totalLevelsCompleted) const override;
    void PopulateEvent() override;
    // An advert was watched.
    bool UpdateEventProgress_Manual() override;
    void CollectRewards();
    // What the next advert completes; none if it takes more.
    std::optional<CollectionEventStepData> StepAfterOneMore() const;
};

}
