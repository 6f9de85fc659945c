#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"

namespace Snorb {

// When an event offers an advert for more progress, and how much more.
struct EventProgressAdsConfig {
    RECORD(EventProgressAdsConfig)
    enum class BonusType { None, Multiplier, Addition };

    std::string EventId;        // a part of the ids that it is meant for; empty for all
    int ProgressThreshold = 10; // of the event's step
    int LevelCount = 4;         // won since the last such advert
    BonusType Bonus = BonusType::None;
    int BonusAmount = 0;
};

class EventProgressAdsConfigList : public DataAsset {
    DESCRIBED(EventProgressAdsConfigList, DataAsset)
public:
    // The first that fits, or none.
    const EventProgressAdsConfig* GetEventProgressAdsConfig(std::string_view id) const;

private:
    std::vector<EventProgressAdsConfig> _eventProgressAdsConfigs;
};

// Counts the levels between two adverts that boost an event's progress, and sets the boost (EventProgressAdReward).
// It saves nothing. The panel that offers one calls ShowingAd, and hands AdShown to AdService::ShowRewardedAd.
class EventProgressAdsService : public Object {
public:
    explicit EventProgressAdsService(const EventProgressAdsConfigList& configs);

    const EventProgressAdsConfig* GetProgressAdsConfig(std::string_view eventId) const {
        return _configs.GetEventProgressAdsConfig(eventId);
    }

    int LevelsCompleted() const { return _levelsCompleted; }
    void LevelCompleted() { _levelsCompleted++; }

    bool AdRewardPending() const { return _pendingRewards > 0; }
    void ShowingAd() { _pendingRewards++; }
    void AdShown();
    void DebugFulfillEventProgressAds() {}

private:
    const EventProgressAdsConfigList& _configs;
    int _levelsCompleted = 0;
    int _pendingRewards = 0; // one that is late leaves the advert on offer
};

}
