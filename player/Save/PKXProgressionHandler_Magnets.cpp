/*
 * Keeps the player's stock of magnets, refills it with time and lets a magnet be spent on hunting
 * one character. The methods share the Kept values below: the count, the start of the refill
 * period, and the name and source of the hunt. MagnetizeSnorb stores a hunt and spends a magnet,
 * which starts a period unless one is running, and the hunt counts as active until that period
 * expires. RegenerateMagnets turns the periods that have passed into magnets by way of AddMagnets.
 */
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Claw/NewMagnetRegenerationManager.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

using Stats = Snorb::StatDescriptions;

static const Kept<std::string> HuntedName{Stats::MAGNETIZED_SNORB_NAME, MergeRule::Latest};
static const Kept<CharacterSource> HuntedAt{Stats::MAGNETIZED_SNORB_SOURCE, MergeRule::Latest};
// The later one holds, since the minimum date only says that none is missing.
static const Kept<DateTime> RegenerationStart{Stats::MAGNET_REGEN_START_TIME, MergeRule::Higher};
static const Kept<int> Magnets{Stats::NUM_MAGNETS};

static void ReportPull(CharacterSource source, std::string_view outcome, std::string_view caught) {
    AnalyticsEventService::SendFeedActionEvent(
        "huntCharacterPull", AnalyticsEventUtility::GetAnalyticsCharacterSourceName(source), outcome, caught);
}

int PKXProgressionHandler::GetNumMagnets() const {
    return Magnets.Get(_startingMagnets);
}

void PKXProgressionHandler::AddMagnets(int magnetsToAdd) {
    const int magnets = SaturatedSum(GetNumMagnets(), magnetsToAdd);
    // With 2 magnets and -3 to add the sum is -1, so the count stays at 2, while the steps below
    // still run.
    if (magnets >= 0) Magnets.Set(magnets);
    if (magnets >= _maxMagnets) {
        // Set directly, since SetMagnetRegenerationStartTime would leave a period that is still
        // running as it is.
        RegenerationStart.Set(DateTime::MinValue());
    } else if (magnetsToAdd < 1) {
        SetMagnetRegenerationStartTime(Clock::UtcNow());
    } else {
        Log::Info("Magnet Fast forward time: " + ToText(int64_t(magnetsToAdd) * _minutesForMagnetRegen));
        // The start moves on by the periods paid out and not to the present, so that time already
        // waited counts for the next magnet. With periods of 30 minutes and 70 minutes gone, two
        // magnets move it by 60, and 10 minutes stay credited.
        SetMagnetRegenerationStartTime(GetMagnetRegenerationStartTime() + MagnetPeriod() * magnetsToAdd);
    }
    ReportMagnets();
}

void PKXProgressionHandler::SpendMagnet(int magnetsToSpend) {
    if (magnetsToSpend == 0 || magnetsToSpend > GetNumMagnets()) return;
    SetMagnetRegenerationStartTime(Clock::UtcNow());
    Magnets.Set(GetNumMagnets() - magnetsToSpend);
    ReportMagnets();
}

void PKXProgressionHandler::ReportMagnets() {
    if (auto* regeneration = NewMagnetRegenerationManager::Instance()) regeneration->UpdateState();
    OnMagnetAmountChanged()({GetNumMagnets(), _maxMagnets});
}

bool PKXProgressionHandler::RegenerateMagnets() {
    const int64_t missing = _maxMagnets - GetNumMagnets();
    // Counts whole periods, and no more than are missing, so a long absence can't overfill the
    // stock. With a full stock this comes to 0 and nothing is written.
    const int64_t earned =
        std::min(missing, (Clock::UtcNow() - GetMagnetRegenerationStartTime()) / MagnetPeriod());
    if (earned <= 0) return false;
    AddMagnets(int(earned));
    return true;
}

DateTime PKXProgressionHandler::GetMagnetRegenerationStartTime() const {
    return Waits::BeginningOf(RegenerationStart);
}

TimeSpan PKXProgressionHandler::GetMagnetRegenerationTimeRemaining() const {
    return MagnetPeriod() - (Clock::UtcNow() - GetMagnetRegenerationStartTime());
}

// A period that is running keeps its start.
void PKXProgressionHandler::SetMagnetRegenerationStartTime(DateTime time) {
    if (HasMagnetRegenerationTimeExpired()) RegenerationStart.Set(time);
}

void PKXProgressionHandler::MagnetizeSnorb(const std::string& characterName, CharacterSource source) {
    if (GetNumMagnets() < 1 || IsMagnetActive(CharacterSource::AreaClaw)) {
        Log::Info("GetNumMagnets is less or equal to zero or a magnet already active.");
        return;
    }
    Log::Info("Magnetize Snorb: " + characterName);
    // Stored before the spending, because SpendMagnet reports the change, and whoever hears of it
    // then finds the new hunt.
    SetMagnetizedSnorb(characterName, source);
    SpendMagnet(1);
    OnMagnetActivated()({characterName, source});
    AnalyticsEventService::SendFeedActionEvent("feedHuntCharacterStart", characterName, "",
                                               AnalyticsEventService::FeedPostEventData().LastViewedPostId);
}

void PKXProgressionHandler::SetMagnetizedSnorb(Text name, CharacterSource source) {
    HuntedName.Set(name);
    HuntedAt.Set(source);
}

std::string PKXProgressionHandler::MagnetizedSnorbName() const {
    return HuntedName.Get();
}

CharacterSource PKXProgressionHandler::MagnetizedSnorbSource() const {
    return HuntedAt.Get();
}

bool PKXProgressionHandler::IsMagnetActive(CharacterSource source) const {
    return source == MagnetizedSnorbSource() && !MagnetizedSnorbName().empty() &&
           !HasMagnetRegenerationTimeExpired();
}

void PKXProgressionHandler::MagnetSuccess() {
    // Has to come before the hunt is cleared, since it reads the name and the source.
    ReportPull(MagnetizedSnorbSource(), "successful", MagnetizedSnorbName());
    SetMagnetizedSnorb("", CharacterSource::All);
}

void PKXProgressionHandler::MagnetFailure() {
    // The name and the source stay, so an active hunt goes on until its period has expired.
    ReportPull(MagnetizedSnorbSource(), "unsuccessful", "");
}

}
