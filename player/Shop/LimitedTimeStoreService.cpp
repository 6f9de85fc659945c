/*
 * Holds the drawn offers and the start of their period in memory, and writes both to saved values.
 * Loading, the clock, a claim and the debug reset all lead to RefreshStore, which decides whether
 * to begin a period, drop offers or draw. Whoever listens learns of the result by signal.
 */
#include "player/Shop/LimitedTimeStoreService.h"

#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Text/Compare.h"
#include "engine/Time/Clock.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"

namespace Snorb {

static const Kept<DateTime> RefreshStart{LimitedTimeStoreService::STORE_REFRESH_TIME_START};
static const Kept<CurrentSnorbOffers> Offers{LimitedTimeStoreService::CURRENT_OFFERS};

void LimitedTimeStoreService::Initialize() {
    _storeRefreshStartTime = RefreshStart.Get();
    Log::Info(Format(_storeRefreshStartTime > DateTime::MinValue() ? "{0} parsed store refresh time: {1}"
                                                                   : "{0} could not load refresh time: {1}",
                     "LimitedTimeStoreService", _storeRefreshStartTime));
    _snorbOffers = Offers.Get();
    // Start time and offers must both be loaded by now: the refresh judges the period by the first
    // and saves the second.
    RefreshStore();
}

void LimitedTimeStoreService::Tick() {
    if (IsPeriodOver()) RefreshStore();
}

TimeSpan LimitedTimeStoreService::GetRefreshTimeRemaining() const {
    // A period begun at 10:00 ends at 14:00, so at 13:30 this gives 30 minutes. It falls below
    // zero if the refresh comes late.
    return _storeRefreshStartTime.AddMinutes(REFRESH_TIME) - Clock::UtcNow();
}

bool LimitedTimeStoreService::IsOnOffer(const CharacterResource& character) const {
    return std::ranges::any_of(_snorbOffers.Offers, [&](const SnorbOffer& offer) {
        return !offer.Claimed && EqualsIgnoreCase(offer.CharacterName, character.Name);
    });
}

bool LimitedTimeStoreService::IsForSale(const CharacterResource& character) const {
    // A Snorbel from another source needs only to be buyable and unlocked by level; one from the
    // limited pool must also be an unclaimed offer.
    return character.IsBuyable() &&
           PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= character.LevelUnlock &&
           (_resources.GetCharacterSource(character.Name) != CharacterSource::LtsPool ||
            IsOnOffer(character));
}

bool LimitedTimeStoreService::IsPeriodOver() const {
    return !Waits::GoesOnSince(_storeRefreshStartTime, TimeSpan(0, REFRESH_TIME, 0));
}

void LimitedTimeStoreService::RefreshStore() {
    if (IsPeriodOver()) {
        // Claimed offers go too, and the empty list is what makes Draw run further down.
        _snorbOffers = {};
        BeginPeriod();
    }
    const std::vector<const CharacterResource*> pool = _resources.GetCharacters(CharacterSource::LtsPool);
    std::erase_if(_snorbOffers.Offers, [&](const SnorbOffer& offer) {
        return std::ranges::count(pool, offer.CharacterName, &CharacterResource::Name) == 0;
    });
    // Claimed offers keep the list filled, so three bought ones bring no new draw before the
    // period ends. If all have left the pool, new ones are drawn within the same period.
    if (_snorbOffers.Offers.empty()) Draw();
    Offers.Set(_snorbOffers);
    _signals.Fire(LimitedTimeStoreUpdatedSignal{});
}

void LimitedTimeStoreService::Draw() {
    std::vector<const CharacterResource*> pool = _resources.GetCharacters(CharacterSource::LtsPool);
    Random::Shuffle(pool);
    // A pool of two gives two offers, a larger one three.
    pool.resize(std::min(pool.size(), MAX_OFFERS_COUNT));
    for (const CharacterResource* character : pool) _snorbOffers.Offers.push_back({character->Name});
}

void LimitedTimeStoreService::Claim(const CharacterResource& character) {
    const auto offer = std::ranges::find(_snorbOffers.Offers, character.Name, &SnorbOffer::CharacterName);
    if (offer == _snorbOffers.Offers.end()) return;
    offer->Claimed = true;
    const SnorbOffer claimed = *offer; // the refresh may draw anew
    RefreshStore();
    // The refresh has already sent a signal without an offer; this second one names what was
    // bought. It points to a local copy that ends with this method.
    _signals.Fire(LimitedTimeStoreUpdatedSignal{&claimed});
}

void LimitedTimeStoreService::DEBUG_ResetTimer() {
    _storeRefreshStartTime = {};
    RefreshStore();
}

void LimitedTimeStoreService::BeginPeriod() {
    _storeRefreshStartTime = Clock::UtcNow();
    RefreshStart.Set(_storeRefreshStartTime);
    Log::Info(Format("[{0}] new refresh start time: {1}", "LimitedTimeStoreService", _storeRefreshStartTime));
}

DESCRIBE(SnorbOffer) {
    Field<&Self::CharacterName>();
    Field<&Self::Claimed>();
}

DESCRIBE(CurrentSnorbOffers) {
    Field<&Self::Offers>();
}

}
