/*
 * Picks the advert settings that fit an event and turns a watched advert into a progress boost.
 * Cleared levels raise a count through the progression handler's event. ShowingAd marks a reward
 * as pending, and AdShown uses up that mark, restarts the count and stores the boost as a short
 * text.
 */
#include "app/Adverts/EventProgressAdsService.h"

#include "common/Events/Collection/EventProgressAdReward.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Events/EventHelper.h"
#include "player/Features/FeatureFlags.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

const EventProgressAdsConfig*
EventProgressAdsConfigList::GetEventProgressAdsConfig(std::string_view id) const {
    // The order in the asset decides. An entry with an empty id fits every event, so it hides
    // those after it. Otherwise a part of the id is enough: "race" fits "SpringRace_2".
    for (const EventProgressAdsConfig& config : _eventProgressAdsConfigs) {
        if (config.EventId.empty() || ContainsIgnoreCase(id, config.EventId)) return &config;
    }
    return nullptr;
}

EventProgressAdsService::EventProgressAdsService(const EventProgressAdsConfigList& configs)
    : _configs(configs) {
    PKXProgressionHandler::OnLevelCleared().Add(this, &EventProgressAdsService::LevelCompleted);
}

void EventProgressAdsService::AdShown() {
    using BonusType = EventProgressAdsConfig::BonusType;
    if (!FeatureFlags::EventProgressAds) return;
    if (!AdRewardPending())
        return Log::Error(
            "EventProgressAdService.AdShown: Attempting to reward player, but ad reward not pending!");
    // Both change before the settings are looked up, so they stay changed when the event has no
    // settings or no bonus.
    _pendingRewards--;
    _levelsCompleted = 0;

    const EventProgressAdsConfig* config = GetProgressAdsConfig(EventHelper::CurrentEventId());
    if (config == nullptr)
        return Log::Error(
            "EventProgressAdService.AdShown: EventProgressAdsConfig not found for current event!");
    if (config->Bonus == BonusType::None)
        return Log::Warning("EventProgressAdService.AdShown: No bonus type set in EventProgressAdsConfig");
    // A multiplier of 2 is stored as "X2", an addition of 5 as "+5".
    EventProgressAdReward::setReward((config->Bonus == BonusType::Multiplier ? "X" : "+") +
                                     ToText(config->BonusAmount));
}

DESCRIBE(EventProgressAdsConfig) {
    Field<&Self::EventId>("_eventId");
    Field<&Self::ProgressThreshold>("_progressThreshold");
    Field<&Self::LevelCount>("_levelCount");
    Field<&Self::Bonus>("_bonusType");
    Field<&Self::BonusAmount>("_bonusAmount");
}

DESCRIBE(EventProgressAdsConfigList) {
    Field<&Self::_eventProgressAdsConfigs>();
}

}
