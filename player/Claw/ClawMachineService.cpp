/*
 * Runs the claw machine as a state machine, from earned stars to a claimed prize. A normal round
 * goes from StarAnimations through PendingPull, ClawMovingDown and PrizePicked to PendingPrize,
 * each step refusing to run in the wrong state. Between rounds ResetState works out the state from
 * the inventory, the progress and the kept flags. A pull is paid before its prize is picked, and
 * Tick settles a prize that is still owed.
 */
#include "player/Claw/ClawMachineService.h"

#include "player/Claw/Area.h"
#include "player/Claw/NextPullServices.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/ProgressService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

using enum ClawMachineState;

constexpr const char* SaveFormatKey = "ClawMachineServiceSaveFormat";
const Kept<int> MagnetPulls{"ClawMachineMagnetSpentPullKey", MergeRule::Amount};
const Kept<bool> IsPluskPullPaid{"ClawMachinePaidPluskPull"}; // the inventory counts only those of the areas
const Kept<bool> IsPrizeUnseen{"ClawMachineUnseenPrize"};     // from a pull to the claim of its prize

}

ClawMachineService::ClawMachineService(InventoryService& inventory, NextAreaPullService& nextPull,
                                       ProgressService& progress, PluskModeService& pluskMode,
                                       DailyCoinsService& dailyCoins)
    : _inventory(inventory), _progress(progress), _pluskMode(pluskMode), _dailyCoins(dailyCoins),
      _magnet(CharacterSource::AreaClaw, MagnetPulls, nextPull) {
    // A magnet count from a save format that does not match is discarded before anything reads it.
    if (!InventoryService::CheckSaveFileVersion(SaveFormatKey)) MagnetPulls.Delete();
    InventoryService::UpdateSaveFileVersion(SaveFormatKey);
    Log::Info((HasSavedData() ? "ClawMachine loading save data, " : "Initialized new ClawMachine, ") +
              OneLineToString());
    // Stores the count under its key, which is what HasSavedData looks for. The log above has to
    // ask before this line.
    MagnetPulls.Set(MagnetPulls.Get());
    Refresh();
}

bool ClawMachineService::HasSavedData() {
    return MagnetPulls.Has();
}

// ---- what the stars pay for

bool ClawMachineService::EndlessMode() const {
    return _progress.AllAreasCompleted();
}

const Area& ClawMachineService::GetArea() const {
    static const Area none;
    // In endless mode the empty area has no pulls, so MaxPull and StarsForNextPull both come to 0.
    return EndlessMode() ? none : _progress.CurrentArea();
}

int ClawMachineService::SafeAreaPulls() const {
    // The index of the next pull, held at the last one: after 5 of 5 pulls it stays 4. Without
    // pulls it is 0, which is no valid index, so StarsForNextPull checks for that case itself.
    return std::max(0, std::min(_inventory.AreaPulls(), GetArea().TotalPulls() - 1));
}

int ClawMachineService::StarsForNextPull() const {
    const Area& area = GetArea();
    if (area.TotalPulls() == 0 || _inventory.AreaPulls() > area.TotalPulls()) return 0;
    return area.StarsRequiredForPulls[size_t(SafeAreaPulls())];
}

// Counts how many pulls the area's stars pay for from its first pull on, including those already
// made. Costs of 1, 2 and 3 with 4 stars leave 3, 1 and -2, so the answer is 2. Costs are at least
// 1, so once the rest is negative it stays so.
int ClawMachineService::MaxPull() const {
    int stars = _progress.CurrentAreaTotalStars(), pulls = 0;
    for (const int cost : GetArea().StarsRequiredForPulls) {
        stars -= cost;
        pulls += stars >= 0;
    }
    return pulls;
}

bool ClawMachineService::PullAvailable() const {
    return _inventory.AreaPulls() < MaxPull();
}

bool ClawMachineService::RandomModePullAvailable() const {
    return PluskModeService::IsPluskModeActive() && _pluskMode.PullAvailable();
}

// ---- states

bool ClawMachineService::IsIn(ClawMachineState state, const char* step) const {
    if (_state != state) Log::Warning(Format("{0} called while not in {1} state", step, state));
    return _state == state;
}

bool ClawMachineService::IsPulling() const {
    // Relies on the order of the enum: the states of a running pull must stand together, from
    // ClawMovingDown to PendingPrize.
    return _state >= ClawMovingDown && _state <= PendingPrize;
}

void ClawMachineService::Enter(ClawMachineState state) {
    *_anyPullAvailable = AnyPullAvailable();
    // The state is swapped before the listeners are told, so they already read the new one.
    // Entering the state that is held tells nobody.
    const ClawMachineState previous = std::exchange(_state, state);
    if (previous == state) return;
    OnStateChanged()({previous, state});
    Log::Info(Format("ClawMachine state changed from {0} to {1}", previous, state));
}

// The order is the priority: an unseen prize comes before a new pull, and both before endless
// mode. While EventScoreUpdated answers false, neither of the first two is offered.
ClawMachineState ClawMachineService::ResetState() const {
    if (IsPrizeUnseen.Has() && EventScoreUpdated()) return PendingPrize;
    if (AnyPullAvailable() && EventScoreUpdated()) return StarAnimations;
    if (EndlessMode()) return ClawMachineState::EndlessMode;
    // Compares the stars spent in this area alone. With 45 spent, 30 of them on earlier areas, an
    // area costing 15 is complete.
    return _inventory.SpentStars() - _progress.CompletedAreasStarCost() < GetArea().TotalStars()
               ? Disabled
               : AreaComplete;
}

void ClawMachineService::Refresh() {
    // Enter ignores a state that is already held, so _state is first put to Disabled without
    // notice. Listeners then hear of the result even if it equals the old state.
    const ClawMachineState next = ResetState();
    // The page hears that the machine has come to rest.
    if (next != Disabled && next != ClawMachineState::EndlessMode) _state = Disabled;
    Enter(next);
}

void ClawMachineService::RefreshStars() {
    const int stars = ProgressService::TotalStars(), blueStars = PluskModeService::GetNumBlueStars();
    // Only a rise refreshes the machine; a fall merely updates the remembered counts.
    if (_previousStars < stars || _previousBlueStars < blueStars) Refresh();
    _previousStars = stars;
    _previousBlueStars = blueStars;
}

bool ClawMachineService::IsPullComing() const {
    return ClawMachineStateExtensions::LevelButtonVisible(_state) && AnyPullAvailable();
}

void ClawMachineService::AnimationsComplete() {
    if (IsPulling()) return; // the player was quicker than the menu
    _state == StarAnimations ? StarAnimationsComplete() : Refresh();
}

void ClawMachineService::StarAnimationsComplete() {
    if (IsIn(StarAnimations, "StarAnimationsComplete")) Enter(PendingPull);
}

void ClawMachineService::Pull() {
    if (!AnyPullAvailable()) {
        return Log::Warning(PluskModeService::IsPluskModeActive()
                                ? "Cannot pull, no pulls available for Plusk mode"
                                : "Cannot pull, no pulls available for this area");
    }
    if (!IsIn(PendingPull, "Pull")) return;
    // Pulls of the area are used up before those of the Plusk mode.
    if (PullAvailable()) {
        _inventory.PullAreaPrize(StarsForNextPull());
    } else {
        _pluskMode.PullPluskModePrize();
        IsPluskPullPaid.Set(true);
    }
    // Set before the state changes, so that the claim is still outstanding if the round is cut
    // short.
    IsPrizeUnseen.Set(true);
    _magnet.ApplyToPull(OnMagnetizedPullsChanged());
    Enter(ClawMovingDown);
}

void ClawMachineService::PickPrize() {
    if (!IsIn(ClawMovingDown, "PickPrize")) return;
    PickPaidPrize();
    Enter(PrizePicked);
}

void ClawMachineService::ClawRaised() {
    if (IsIn(PrizePicked, "ClawRaised")) Enter(PendingPrize);
}

void ClawMachineService::ClaimPrize() {
    if (!IsIn(PendingPrize, "ClaimPrize")) return;
    // Must be deleted before ResetState is asked, which could otherwise answer PendingPrize again.
    IsPrizeUnseen.Delete();
    Enter(ResetState());
}

void ClawMachineService::CompleteArea() {
    if (!IsIn(AreaComplete, "CompleteArea")) return;
    _inventory.CompleteArea();
    _inventory.InitArea();
    // ResetState runs after both inventory calls, so it judges by the counts they leave behind.
    Enter(ResetState());
}

// ---- prizes that were paid for

bool ClawMachineService::OwesPrize() const {
    // True between Pull and PickPrize as well, which is why Tick stays away during that time.
    return _inventory.AreaPrizes() < _inventory.AreaPulls() || IsPluskPullPaid.Has();
}

void ClawMachineService::PickPaidPrize() {
    IsPluskPullPaid.Take() ? _inventory.PickPluskModePrize() : _inventory.PickAreaPrize();
}

void ClawMachineService::Tick() {
    // While the claw moves down, the pull is paid but its prize not picked. Settling the debt here
    // would leave PickPrize to pick a second one.
    if (_state == ClawMovingDown || _state == PrizePicked) return;
    if (_magnet.EndHuntIfCaught()) _dailyCoins.UseMagnet();
    if (_state == PendingPrize) return;
    // What was offered has been made on another computer, or the area left there.
    if ((*_anyPullAvailable && !AnyPullAvailable()) ||
        (_state == AreaComplete && ResetState() != AreaComplete))
        Refresh();
    // Settles one prize per call, so several owed ones take several ticks.
    if (OwesPrize()) PickPaidPrize();
}

// The separator decides whether the same text stands on one line or on several.
std::string ClawMachineService::Describe(const char* separator) const {
    return Format("ClawMachine ({0})", _state) + separator +
           Format("{0}/{1} unused total stars", _progress.UnusedStars(), ProgressService::TotalStars()) +
           separator +
           Format("{0}/{1} area pulls, prizes: {2}", _inventory.AreaPulls(), GetArea().TotalPulls(),
                  _inventory.AreaPrizes());
}

}
