#pragma once
#include "engine/Core/AppStatic.h"
#include "player/Claw/PrizeClawMachine.h"
#include "player/Seasons/Season.h"

namespace Snorb {

class InventoryService;
class NextSeasonPullService;
class ResourceService;
class SeasonClawBalanceDataContainer;

using SeasonClawMachineState = PrizeClawState;
using SeasonStateChangeArgs = PrizeClawStateChangeArgs;
using SeasonClawMachineStateExtensions = PrizeClawStateExtensions;

// The claw of the current season. It takes tokens, and the price rises with the pulls of a season. The season's premium
// and leaderboard Snorbels lie in it only once the player owns them.
class SeasonClawMachineService : public PrizeClawMachine, public Initializable, public Disposable {
public:
    static constexpr SeasonCurrencyType SeasonCurrency = SeasonCurrencyType::SeasonToken;

    SeasonClawMachineService(const SeasonClawBalanceDataContainer& prices, InventoryService& inventory,
                             ResourceService& resources, NextSeasonPullService& nextPull);
    void Initialize() override;
    void Dispose() override;

    static Event<const SeasonStateChangeArgs&>& OnStateChanged() { return _events->stateChanged; }
    static MagnetizedPullsEvent& OnMagnetizedPullsChanged() { return _events->magnetizedPullsChanged; }
    static Event<>& OnMagnetActivatedComplete() { return _events->magnetActivatedComplete; }

    int SpentPulls() const; // in this season
    void SetSpentPulls(int pulls);
    // The price of the pull that follows so many.
    int GetPriceForPullAmount(int pull) const;
    int PrizePerPull() const override { return GetPriceForPullAmount(SpentPulls()); }
    bool PullAvailable() const override;
    // How many in a row the tokens pay for.
    int GetAvailablePulls() const;

private:
    void WarnOfRefusal() const override;
    void PrepareNextPrize() override;
    int Pay() override;
    void Pick(int seasonId) override;
    // The premium one, and the leaderboard's.
    std::pair<bool, bool> OwnedSpecialPrizes(int seasonId) const;
    void OnSeasonChanged(const SeasonChangedArgs&);

    static inline AppStatic<Events> _events;
    const SeasonClawBalanceDataContainer& _prices;
    InventoryService& _inventory;
    ResourceService& _resources;
    NextSeasonPullService& _nextPull;
};

}
