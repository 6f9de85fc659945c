#include "player/Shop/LimitedTimeStoreService.h"

#include "common/Progression/DeviceStoreValue.h"
#include "common/Progression/StoredDate.h"
#include "common/Time/EndedRecords.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Time/Clock.h"
#include "player/Inventory/ResourceService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

void LimitedTimeStoreService::Initialize() {
    _storeRefreshStartTime = StoredDate::Get(STORE_REFRESH_TIME_START);
    Log::Info(Format(_storeRefreshStartTime > DateTime::MinValue() ? "{0} parsed store refresh time: {1}"
                                                                   : "{0} could not load refresh time: {1}",
                     "LimitedTimeStoreService", _storeRefreshStartTime));
    _snorbOffers = DeviceStoreValue<CurrentSnorbOffers>::Load(CURRENT_OFFERS);
    RefreshStore();
}

void LimitedTimeStoreService::Tick() {
    if (IsPeriodOver()) RefreshStore();
}

TimeSpan LimitedTimeStoreService::GetRefreshTimeRemaining() const {
    return _storeRefreshStartTime.AddMinutes(REFRESH_TIME) - Clock::UtcNow();
}

bool LimitedTimeStoreService::IsPeriodOver() const {
    return !Waits::GoesOnSince(_storeRefreshStartTime, TimeSpan(0, REFRESH_TIME, 0));
}

void LimitedTimeStoreService::RefreshStore() {
    if (IsPeriodOver()) {
        EndedRecords::PutAway("Visitors", {STORE_REFRESH_TIME_START, CURRENT_OFFERS},
                              {_storeRefreshStartTime, _storeRefreshStartTime.AddMinutes(REFRESH_TIME)});
        if (EndedRecords::TakeBack("Visitors")) return Initialize();
        _snorbOffers = {};
        ResetTimer();
    }
    const std::vector<const CharacterResource*> pool = _resources.GetCharacters(CharacterSource::LtsPool);
    std::erase_if(_snorbOffers.Offers, [&](const SnorbOffer& offer) {
        return std::ranges::count(pool, offer.CharacterName, &CharacterResource::Name) == 0;
    });
    if (_snorbOffers.Offers.empty()) Draw();
    SaveCurrentOffers();
    _signals.Fire(LimitedTimeStoreUpdatedSignal{});
}

void LimitedTimeStoreService::Draw() {
    std::vector<const CharacterResource*> pool = _resources.GetCharacters(CharacterSource::LtsPool);
    Random::Shuffle(pool);
    pool.resize(std::min(pool.size(), MAX_OFFERS_COUNT));
    for (const CharacterResource* character : pool) _snorbOffers.Offers.push_back({character->Name});
}

void LimitedTimeStoreService::Claim(const CharacterResource& character) {
    const auto offer = std::ranges::find(_snorbOffers.Offers, character.Name, &SnorbOffer::CharacterName);
    if (offer == _snorbOffers.Offers.end()) return;
    offer->Claimed = true;
    const SnorbOffer claimed = *offer; // the refresh may draw anew
    RefreshStore();
    _signals.Fire(LimitedTimeStoreUpdatedSignal{&claimed});
}

void LimitedTimeStoreService::DEBUG_ResetTimer() {
    _storeRefreshStartTime = {};
    RefreshStore();
}

void LimitedTimeStoreService::ResetTimer() {
    _storeRefreshStartTime = Clock::UtcNow();
    StoredDate::Set(STORE_REFRESH_TIME_START, _storeRefreshStartTime);
    Log::Info(Format("[{0}] new refresh start time: {1}", "LimitedTimeStoreService", _storeRefreshStartTime));
}

void LimitedTimeStoreService::SaveCurrentOffers() const {
    DeviceStore::SetText(CURRENT_OFFERS, ToJson(_snorbOffers));
}

DESCRIBE(SnorbOffer) {
    Field<&Self::CharacterName>();
    Field<&Self::Claimed>();
}

DESCRIBE(CurrentSnorbOffers) {
    Field<&Self::Offers>();
}

}
