/*
 * Drives a pull from payment to claim, each step moving the state on only from the one before it.
 * Two stored marks run beside the state: the paid pull, kept until its pick, and the unseen prize,
 * kept until the claw is up. After a restart Tick settles the first and IntroducePrize the second.
 */
#include "player/Claw/PrizeClawMachine.h"

#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

using enum PrizeClawState;

void PrizeClawMachine::Enter(PrizeClawState state) {
    // The state changes before the event, so a listener that asks State gets the new one.
    const PrizeClawState previous = std::exchange(_state, state);
    if (previous == state) return;
    _events.stateChanged({previous, state});
    Log::Info(Format("{0} state changed from {1} to {2}", _name, previous, state));
}

bool PrizeClawMachine::IsIn(PrizeClawState state, const char* step) const {
    if (_state != state) Log::Warning(Format("{0} called while not in {1} state", step, state));
    return _state == state;
}

void PrizeClawMachine::Refresh() {
    if (!PrizeClawStateExtensions::OnGoingPull(_state)) Rest();
}

void PrizeClawMachine::Pull() {
    Log::Info("Pull");
    // The balance may have grown since the last Refresh, so a disabled machine looks again before
    // it refuses.
    if (_state == Disabled) Rest();
    if (!PullAvailable() && !PrizeClawStateExtensions::OnGoingPull(_state)) {
        WarnOfRefusal();
        return Rest();
    }
    if (!IsIn(PendingPull, "Pull")) return;
    PrepareNextPrize();
    MagnetSuccess = _magnet.ApplyToPull(_events.magnetizedPullsChanged);
    Enter(ClawMovingDown); // before the payment, whose signal has the page call Refresh
    _paidPull.Set(Pay());
    _isPrizeUnseen.Set(true);
}

void PrizeClawMachine::PickPrize() {
    Log::Info("Pick prize");
    if (!IsIn(ClawMovingDown, "PickPrize")) return;
    PickPaidPrize();
    Enter(PrizePicked);
}

void PrizeClawMachine::ClawRaised() {
    Log::Info("Claw raised");
    if (!IsIn(PrizePicked, "ClawRaised")) return;
    _isPrizeUnseen.Delete();
    Enter(PendingPrize);
}

void PrizeClawMachine::ClaimPrize() {
    Log::Info("Claim prize");
    if (IsIn(PendingPrize, "ClaimPrize")) Rest();
}

void PrizeClawMachine::IntroducePrize() {
    // Relies on the order of the enum: only Disabled and PendingPull pass. In later states the
    // mark is not even taken, so it survives.
    if (_state < ClawMovingDown && _isPrizeUnseen.Take()) Enter(PendingPrize);
}

void PrizeClawMachine::PickPaidPrize() {
    Pick(_paidPull.Take());
}

void PrizeClawMachine::Tick() {
    if (PrizeClawStateExtensions::OnGoingPull(_state)) return;
    _magnet.EndHuntIfCaught();
    // At rest a paid pull can only be left over from one that was cut short, since PickPrize takes
    // it otherwise.
    if (_paidPull.Has()) PickPaidPrize();
}

}
