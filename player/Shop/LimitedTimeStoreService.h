#pragma once
#include "common/Namespaces.h"
#include "engine/Container/Container.h"
#include "engine/Time/DateTime.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

struct CharacterResource;
class ResourceService;

struct SnorbOffer {
    RECORD(SnorbOffer)
    std::string CharacterName;
    bool Claimed = false;
};

// There may be fewer than the shop has places for.
struct CurrentSnorbOffers {
    RECORD(CurrentSnorbOffers)
    std::vector<SnorbOffer> Offers;
};

// The few Snorbels that the shop sells for some hours, drawn from the limited-time pool. One that was bought stays
// among them, as claimed. Every change is told with a LimitedTimeStoreUpdatedSignal.
class LimitedTimeStoreService : public Initializable, public Tickable {
public:
    static constexpr int REFRESH_TIME = 240; // minutes
    static constexpr size_t MAX_OFFERS_COUNT = 3;
    static constexpr const char* STORE_REFRESH_TIME_START = "STORE_REFRESH_TIME_START";
    static constexpr const char* CURRENT_OFFERS = "CURRENT_OFFERS";

    LimitedTimeStoreService(SignalBus& signals, ResourceService& resources)
        : _signals(signals), _resources(resources) {}
    void Initialize() override;
    void Tick() override;

    const CurrentSnorbOffers& SnorbOffers() const { return _snorbOffers; }
    DateTime StoreRefreshStartTime() const { return _storeRefreshStartTime; }
    TimeSpan GetRefreshTimeRemaining() const;
    bool IsOnOffer(const CharacterResource& character) const;
    // In any part of the shop, to whoever has the cash.
    bool IsForSale(const CharacterResource& character) const;

    // Draws anew and begins a period when the last one is over; else it only drops what has left the pool.
    void RefreshStore();
    // The player has bought it. Nothing happens for one that is not on offer.
    void Claim(const CharacterResource& character);
    void DEBUG_ResetTimer();

private:
    bool IsPeriodOver() const;
    void Draw();
    void BeginPeriod();

    SignalBus& _signals;
    ResourceService& _resources;
    DateTime _storeRefreshStartTime;
    CurrentSnorbOffers _snorbOffers;
};

}
