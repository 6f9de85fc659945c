#pragma once
#include "engine/Container/Container.h"
#include "player/Claw/ClawMagnet.h"

namespace Snorb {

enum class PrizeClawState {
    Disabled,       // the player can't pay
    PendingPull,    // waits for the player
    ClawMovingDown, // paid
    PrizePicked,    // the prize is in the inventory, the claw goes up
    PendingPrize,   // waits to be shown and claimed
};

struct PrizeClawStateChangeArgs {
    PrizeClawState PreviousState, NewState;
};

class PrizeClawStateExtensions {
public:
    // A page neither closes nor changes its tab meanwhile.
    static constexpr bool OnGoingPull(PrizeClawState state) {
        return state == PrizeClawState::ClawMovingDown || state == PrizeClawState::PrizePicked;
    }
    static constexpr bool ClawVisible(PrizeClawState state) {
        return state == PrizeClawState::PendingPull || OnGoingPull(state);
    }
};

// What the season claw and the last-chance claw have in common: a pull for a currency, in five steps. The page calls
// Pull and ClaimPrize, the claw's animation PickPrize and ClawRaised; a step out of turn only warns. The state is not
// saved, but a pull that was paid is: if the game ended before its pick, the prize is handed out at the next start, and
// introduced when the player comes back to the machine.
class PrizeClawMachine : public Tickable {
public:
    struct Events {
        Event<const PrizeClawStateChangeArgs&> stateChanged;
        MagnetizedPullsEvent magnetizedPullsChanged;
        Event<> magnetActivatedComplete;
    };

    // The pull under way has caught the hunted Snorbel. The page clears it when the prize has been shown.
    bool MagnetSuccess = false;

    PrizeClawState State() const { return _state; }
    int SpentMagnetPulls() const { return _magnet.SpentPulls(); }
    void SetSpentMagnetPulls(int pulls) { _magnet.SetSpentPulls(pulls); }
    virtual int PrizePerPull() const = 0; // the price of the next pull
    virtual bool PullAvailable() const = 0;

    void Pull();
    void PickPrize();
    void ClawRaised();
    void ClaimPrize();
    // A prize whose pull was cut short waits to be shown once more.
    void IntroducePrize();
    // Brings a machine at rest in line with the player's balance.
    void Refresh();
    void MagnetActivatedAnimationComplete() { _events.magnetActivatedComplete(); }

    void Tick() override;

protected:
    // The name begins its log lines and the key of its paid pull.
    PrizeClawMachine(const std::string& name, Events& events, ClawMagnet magnet)
        : _name(name), _paidPull(name + "PaidPull"), _isPrizeUnseen(name + "UnseenPrize"), _events(events),
          _magnet(magnet) {}

    virtual void WarnOfRefusal() const = 0;
    // The magnet asks what the pull would bring without it.
    virtual void PrepareNextPrize() {}
    // Takes the price, and answers which pool the prize is to come from.
    virtual int Pay() = 0;
    virtual void Pick(int pool) = 0;

private:
    bool IsIn(PrizeClawState state, const char* step) const;
    void Enter(PrizeClawState state);
    void Rest() { Enter(PullAvailable() ? PrizeClawState::PendingPull : PrizeClawState::Disabled); }
    void PickPaidPrize();

    std::string _name;
    Kept<int> _paidPull; // and its pool
    Kept<bool> _isPrizeUnseen;
    Events& _events;
    ClawMagnet _magnet;
    PrizeClawState _state = PrizeClawState::Disabled;
};

}
