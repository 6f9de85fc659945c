/*
 * Offers a rewarded ad after a level in which the player made progress for the current event. At
 * the start ProgressOnOffer decides whether there is an offer, and ShowOffer switches between its
 * container and the one without ads. PlayAd shows the ad and, on success, runs _onAdShown; it does
 * not call ShowBonus itself. ShowBonus then marks the progress as boosted and shows the amount
 * anew.
 */
#include "app/Events/EventProgressAd.h"

#include "app/Adverts/AdService.h"
#include "app/Adverts/EventProgressAdsService.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"

namespace Snorb {

void EventProgressAd::OnStarted() {
    ShowOffer(ProgressOnOffer());
}

// Gives the last level's progress if an ad may be offered for it, otherwise nothing. It also sets
// the event's pictures and colours on the way.
std::optional<int> EventProgressAd::ProgressOnOffer() {
    const std::string eventID = EventHelper::CurrentEventId();
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(eventID);
    if (event == nullptr || !FeatureFlags::EventProgressAds ||
        FeatureLockService().IsFeatureLocked(Feature::EventProgressAds)) {
        Log::Info("Event Organizer NULL, FeatureFlags.EventProgressAds false or feature is locked.");
        return std::nullopt;
    }
    // Done before the remaining checks, so the panel fits the event even if there turns out to be
    // no offer.
    for (Image* image : _rewardImages) Picture(image, EventGoalIconDictionaryDataAsset::PictureOf(*event));
    SetEventVisuals(event->CollectionEventData().EventGoal());

    const std::optional<EventLastGameProgressData> level =
        EventManager::Instance()->GetLastLevelEventProgress();
    // No data about a last level counts as no progress, and below 1 there is nothing to boost.
    const int progress = level ? event->CalcLastGameProgressForGoal(*level) : 0;
    if (progress < 1 || !AdService::AreAdsEnabled()) return std::nullopt;

    const std::string snorbEventId = EventHelper::GetSnorbEventId(eventID);
    const EventProgressAdsConfig* config = _eventProgressAdsService->GetProgressAdsConfig(snorbEventId);
    if (config == nullptr) {
        Log::Warning("EventProgressAd: No ad config found for event id '" + eventID + "', snorb event id '" +
                     snorbEventId + "'");
        return std::nullopt;
    }
    // Both conditions must hold, and a value equal to its limit is enough.
    if (CollectionEventHelper::StepProgress(eventID) < config->ProgressThreshold ||
        _eventProgressAdsService->LevelsCompleted() < config->LevelCount)
        return std::nullopt;
    // Loading starts while the offer is being shown, since PlayAd can only use an ad that has
    // already loaded.
    if (!AdService::HasLoadedRewardedAd()) AdService::LoadRewardedAd();
    return progress;
}

void EventProgressAd::ShowOffer(std::optional<int> progress) {
    // The two containers exclude each other, so one call settles both.
    Show(_eventProgressContainer, progress.has_value());
    Show(_noAdsContainer, !progress);
    Write(_progressAmount, ToText(progress.value_or(0), "N0"));
}

void EventProgressAd::SetEventVisuals(std::string_view eventGoalId) {
    // Picks the index shared by the three lists below; goals other than these two use 0.
    // "greengems" gives 1 as well, because case does not matter.
    const size_t variant = EqualsIgnoreCase(eventGoalId, "GreenGems")         ? 1
                           : EqualsIgnoreCase(eventGoalId, "HelicoptersMade") ? 2
                                                                              : 0;
    // Each list is checked by itself, so one that is too short leaves its part as it was set
    // before.
    if (variant < _eventProgressPanelBackgrounds.size())
        Picture(_eventProgressPanelBackground, _eventProgressPanelBackgrounds[variant]);
    if (_eventProgressText != nullptr && variant < _eventProgressTextColors.size())
        _eventProgressText->SetColor(_eventProgressTextColors[variant]);
    if (_scoreBackingImage != nullptr && variant < _scoreBackingColors.size())
        _scoreBackingImage->SetColor(_scoreBackingColors[variant]);
}

void EventProgressAd::PlayAd() {
    // Bound to the watch button, which must therefore be set. The same notice serves when no ad is
    // loaded and when showing one fails.
    const auto tellOfNone = EventDingDongFactory::NoAdvertNotice(*_watchButton);
    if (!AdService::HasLoadedRewardedAd()) {
        AdService::LoadRewardedAd(); // for the next try
        return tellOfNone();
    }
    Log::Info("[Ads] EventProgressAd: Showing rewarded ad...");
    // Announced before the ad appears; AdShown is its counterpart after success. A failed ad
    // brings only the notice.
    _eventProgressAdsService->ShowingAd();
    AnalyticsEventService::InitializeVideoAdEvent("eventBonusAd", "gameplay", "x2");
    // The ad may outlast this panel or the service, so the callback holds references and tests
    // each of them. The service is told first, so listeners of _onAdShown find it up to date.
    AdService::ShowRewardedAd(
        [self = Ref(this), service = Ref(_eventProgressAdsService)] {
            if (service != nullptr) service->AdShown();
            if (self != nullptr) self->_onAdShown();
        },
        tellOfNone);
}

void EventProgressAd::ShowBonus() {
    Show(_watchButton, false);
    Show(_boostedMark, true);
    const CollectionEventOrganizer* event =
        EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    const std::optional<EventLastGameProgressData> level =
        EventManager::Instance()->GetLastLevelEventProgress();
    // The amount is worked out again from the last level's data, not doubled here. If the event or
    // that data is gone, the amount shown before stays.
    if (event != nullptr && level) ShowOffer(event->CalcLastGameProgressForGoal(*level));
}

DESCRIBE(EventProgressAd) {
    Field<&Self::_progressAmount>();
    Field<&Self::_eventProgressText>();
    Field<&Self::_eventProgressContainer>();
    Field<&Self::_noAdsContainer>();
    Field<&Self::_watchButton>();
    Field<&Self::_boostedMark>();
    Field<&Self::_rewardImages>();
    Field<&Self::_eventProgressPanelBackground>();
    Field<&Self::_scoreBackingImage>();
    Field<&Self::_eventProgressPanelBackgrounds>();
    Field<&Self::_eventProgressTextColors>();
    Field<&Self::_scoreBackingColors>();
    Field<&Self::_onAdShown>();
    Operation<&Self::PlayAd>();
    Operation<&Self::ShowBonus>();
    Inject(&Self::_eventProgressAdsService);
}

}
