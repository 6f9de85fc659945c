/*
 * Runs the claw that is paid with season tokens at a price that depends on the pulls already made
 * in the season. The count is stored together with the start of its season, so it lapses when
 * another season begins. A pull tests the balance, takes the price and raises the count, and then
 * picks from the pool of the season that Pay returned. Initialize must run for the claw to follow
 * a change of season.
 */
#include "player/Seasons/SeasonClawMachineService.h"

#include "common/Values/Lists.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Claw/NextPullServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// The price rises with them.
static const Kept<int> Pulls{"SeasonClawMachineSpentPullsKey", MergeRule::Amount};
// Says to which season Pulls belongs. A later season has a higher start, so where two devices
// differ the rule keeps the newer one.
static const Kept<int> PullsSeason{"SeasonClawMachineSpentPullsSeason", MergeRule::Higher}; // its start
static const Kept<int> MagnetPulls{"SeasonClawMachineMagnetSpentPullKey", MergeRule::Amount};

SeasonClawMachineService::SeasonClawMachineService(const SeasonClawBalanceDataContainer& prices,
                                                   InventoryService& inventory, ResourceService& resources,
                                                   NextSeasonPullService& nextPull)
    : PrizeClawMachine("SeasonClawMachine", *_events, {CharacterSource::SeasonClaw, MagnetPulls, nextPull}),
      _prices(prices), _inventory(inventory), _resources(resources), _nextPull(nextPull) {
    Refresh();
}

void SeasonClawMachineService::Initialize() {
    OnStateChanged().Add([](const SeasonStateChangeArgs& args) {
        if (args.PreviousState == PrizeClawState::PendingPull && args.NewState == PrizeClawState::Disabled)
            Log::Info("Not enough season tokens to pull anymore. Reset season claw to disabled.");
    });
    // Dispose removes this same pair of object and method; without that the static event would go
    // on calling a destroyed service.
    SeasonProgressService::OnSeasonChanged().Add(this, &SeasonClawMachineService::OnSeasonChanged);
}

void SeasonClawMachineService::Dispose() {
    SeasonProgressService::OnSeasonChanged().Remove(this, &SeasonClawMachineService::OnSeasonChanged);
}

void SeasonClawMachineService::OnSeasonChanged(const SeasonChangedArgs&) {
    // SetSpentPulls also records the new season's start, so a repeated event for the same season
    // leaves the count alone. The reset comes before Refresh, which can then work with the new
    // season's price.
    if (PullsSeason.Get() != _inventory.SeasonStart()) SetSpentPulls(0);
    Refresh();
}

// A count left from another season reads as 0, even before OnSeasonChanged has reset it.
int SeasonClawMachineService::SpentPulls() const {
    const int season = _inventory.SeasonStart();
    return PullsSeason.Get(season) == season ? Pulls.Get() : 0;
}

// Writes both values together: a count without its season's start would be taken for another
// season's and read as 0.
void SeasonClawMachineService::SetSpentPulls(int pulls) {
    Pulls.Set(pulls);
    PullsSeason.Set(_inventory.SeasonStart());
}

// The argument counts pulls already made, while the rows number spins from 1: pull 0 looks for
// spin 1. Without a matching row the last one applies, so with costs 10, 20 and 30 for spins 1 to
// 3, pull 5 costs 30. The table must have at least one row.
int SeasonClawMachineService::GetPriceForPullAmount(int pull) const {
    const auto* row = FindBy(_prices.SeasonClawBalanceData, &SeasonClawBalanceData::spin, pull + 1);
    return (row != nullptr ? *row : _prices.SeasonClawBalanceData.back()).cost;
}

bool SeasonClawMachineService::PullAvailable() const {
    return _inventory.GetSeasonCurrency() >= PrizePerPull();
}

// Plays the pulls through on a copy of the balance. With costs 10, 20 and 30, one pull spent and
// 60 tokens, it takes 20 and then 30; the 10 left don't pay another 30, so the answer is 2. The
// limit also ends the loop if a price is 0.
int SeasonClawMachineService::GetAvailablePulls() const {
    const int spent = SpentPulls();
    constexpr int MostCounted = 999; // what pays for more is damaged
    int pulls = 0;
    for (int tokens = _inventory.GetSeasonCurrency();
         pulls < MostCounted && tokens >= GetPriceForPullAmount(spent + pulls); pulls++)
        tokens -= GetPriceForPullAmount(spent + pulls);
    return pulls;
}

void SeasonClawMachineService::WarnOfRefusal() const {
    Log::Warning(Format("Failed to pull using season currency '{0}'", SeasonCurrency));
}

int SeasonClawMachineService::Pay() {
    // Taken before the count rises, because PrizePerPull depends on it: with costs 10 and 20, the
    // first pull would otherwise be charged 20.
    const int price = PrizePerPull();
    SetSpentPulls(SpentPulls() + 1);
    _inventory.SpendSeasonCurrency(price, "seasonClaw", "", "", true);
    return InventoryService::GetCurrentSeasonIndex();
}

// Keeps a prize that already belongs to the current season, so repeated calls don't roll again.
// One from another season is replaced. The name is taken without the magnet, so that a magnetized
// prize doesn't hide what was rolled.
void SeasonClawMachineService::PrepareNextPrize() {
    const int season = InventoryService::GetCurrentSeasonIndex();
    if (_resources.GetCharacterSeasonId(_nextPull.NameWithoutMagnet()) == season) return;
    const auto [hasVipPrize, hasLeaderboardPrize] = OwnedSpecialPrizes(season);
    _nextPull.Roll(season, hasVipPrize, hasLeaderboardPrize);
}

void SeasonClawMachineService::Pick(int seasonId) {
    const auto [hasVipPrize, hasLeaderboardPrize] = OwnedSpecialPrizes(seasonId);
    _inventory.PickSeasonPrize(seasonId, hasVipPrize, hasLeaderboardPrize);
}

// Goes through the season's pool and reports whether the player owns a premium prize and a
// leaderboard prize. Both flags start as false and, once set, stay set. Each name in the pool
// needs a character resource.
std::pair<bool, bool> SeasonClawMachineService::OwnedSpecialPrizes(int seasonId) const {
    std::pair<bool, bool> owned;
    for (const std::string& name : _resources.GetSeasonPrizePool(seasonId, true, true)) {
        const CharacterResource& character = *_resources.GetCharacter(name);
        if (_inventory.GetOwnedCharacterAmount(character) == 0) continue;
        owned.first |= character.IsVipPrize();
        owned.second |= character.IsLeaderboardPrize();
    }
    return owned;
}

}
