#include "common/Cloud/FollowsPlayer.h"
#include "common/Progression/StoredDate.h"
#include "common/Values/Sums.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Claw/NewMagnetRegenerationManager.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

using Stats = Snorb::StatDescriptions;

static const FollowsPlayer hunt{
    MergeRule::Latest,
    {Stats::MAGNETIZED_SNORB_NAME, Stats::MAGNETIZED_SNORB_SOURCE, Stats::MAGNET_REGEN_START_TIME}};

static void ReportPull(CharacterSource source, std::string_view outcome, std::string_view caught) {
    AnalyticsEventService::SendFeedActionEvent(
        "huntCharacterPull", AnalyticsEventUtility::GetAnalyticsCharacterSourceName(source), outcome, caught);
}

int PKXProgressionHandler::GetNumMagnets() const {
    return DeviceStore::GetCount(Stats::NUM_MAGNETS, _startingMagnets);
}

void PKXProgressionHandler::AddMagnets(int magnetsToAdd) {
    const int magnets = SaturatedSum(GetNumMagnets(), magnetsToAdd);
    if (magnets >= 0) DeviceStore::SetInt(Stats::NUM_MAGNETS, magnets);
    if (magnets >= _maxMagnets) {
        StoredDate::Set(Stats::MAGNET_REGEN_START_TIME, DateTime::MinValue());
    } else if (magnetsToAdd < 1) {
        SetMagnetRegenerationStartTime(Clock::UtcNow());
    } else {
        Log::Info("Magnet Fast forward time: " + ToText(int64_t(magnetsToAdd) * _minutesForMagnetRegen));
        SetMagnetRegenerationStartTime(GetMagnetRegenerationStartTime() + MagnetPeriod() * magnetsToAdd);
    }
    ReportMagnets();
}

void PKXProgressionHandler::SpendMagnet(int magnetsToSpend) {
    if (magnetsToSpend == 0 || magnetsToSpend > GetNumMagnets()) return;
    SetMagnetRegenerationStartTime(Clock::UtcNow());
    DeviceStore::SetInt(Stats::NUM_MAGNETS, GetNumMagnets() - magnetsToSpend);
    ReportMagnets();
}

void PKXProgressionHandler::ReportMagnets() {
    if (auto* regeneration = NewMagnetRegenerationManager::Instance()) regeneration->UpdateState();
    OnMagnetAmountChanged()({GetNumMagnets(), _maxMagnets});
}

bool PKXProgressionHandler::RegenerateMagnets() {
    const int64_t missing = _maxMagnets - GetNumMagnets();
    const int64_t earned =
        std::min(missing, (Clock::UtcNow() - GetMagnetRegenerationStartTime()) / MagnetPeriod());
    if (earned <= 0) return false;
    AddMagnets(int(earned));
    return true;
}

DateTime PKXProgressionHandler::GetMagnetRegenerationStartTime() const {
    return StoredDate::GetBeginning(Stats::MAGNET_REGEN_START_TIME);
}

TimeSpan PKXProgressionHandler::GetMagnetRegenerationTimeRemaining() const {
    return MagnetPeriod() - (Clock::UtcNow() - GetMagnetRegenerationStartTime());
}

// A period that is running keeps its start.
void PKXProgressionHandler::SetMagnetRegenerationStartTime(DateTime time) {
    if (HasMagnetRegenerationTimeExpired()) StoredDate::Set(Stats::MAGNET_REGEN_START_TIME, time);
}

void PKXProgressionHandler::MagnetizeSnorb(const std::string& characterName, CharacterSource source) {
    if (GetNumMagnets() < 1 || IsMagnetActive(CharacterSource::AreaClaw)) {
        Log::Info("GetNumMagnets is less or equal to zero or a magnet already active.");
        return;
    }
    Log::Info("Magnetize Snorb: " + characterName);
    SetMagnetizedSnorb(characterName, source);
    SpendMagnet(1);
    OnMagnetActivated()({characterName, source});
    AnalyticsEventService::SendFeedActionEvent("feedHuntCharacterStart", characterName, "",
                                               AnalyticsEventService::FeedPostEventData().LastViewedPostId);
}

void PKXProgressionHandler::SetMagnetizedSnorb(Text name, CharacterSource source) {
    DeviceStore::SetText(Stats::MAGNETIZED_SNORB_NAME, name);
    DeviceStore::SetInt(Stats::MAGNETIZED_SNORB_SOURCE, int(source));
}

std::string PKXProgressionHandler::MagnetizedSnorbName() const {
    return DeviceStore::GetText(Stats::MAGNETIZED_SNORB_NAME);
}

CharacterSource PKXProgressionHandler::MagnetizedSnorbSource() const {
    return CharacterSource(DeviceStore::GetInt(Stats::MAGNETIZED_SNORB_SOURCE));
}

bool PKXProgressionHandler::IsMagnetActive(CharacterSource source) const {
    return source == MagnetizedSnorbSource() && !MagnetizedSnorbName().empty() &&
           !HasMagnetRegenerationTimeExpired();
}

void PKXProgressionHandler::MagnetSuccess() {
    ReportPull(MagnetizedSnorbSource(), "successful", MagnetizedSnorbName());
    SetMagnetizedSnorb("", CharacterSource::All);
}

void PKXProgressionHandler::MagnetFailure() {
    ReportPull(MagnetizedSnorbSource(), "unsuccessful", "");
}

}
