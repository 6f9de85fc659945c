#pragma once
#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "player/Claw/ClawMagnet.h"
#include "player/Save/ClearAction.h"

namespace Snorb {

struct Area;
class DailyCoinsService;
class InventoryService;
class NextAreaPullService;
class PluskModeService;
class ProgressService;

enum class ClawMachineState {
    Disabled,       // the stars pay for no pull
    PendingPull,    // waits for the player
    ClawMovingDown, // paid
    PrizePicked,    // the prize is in the inventory, the claw goes up
    PendingPrize,   // waits to be shown and claimed
    AreaComplete,   // all pulls of the area are done; its bonus level and chests are due
    EndlessMode,    // as Disabled, after the last area
    StarAnimations, // the stars pay for a pull, but are still flying into the level button
};

class ClawMachineStateExtensions {
public:
    static constexpr bool ClawVisible(ClawMachineState state) {
        return state >= ClawMachineState::PendingPull && state <= ClawMachineState::PrizePicked;
    }
    static constexpr bool LevelButtonVisible(ClawMachineState state) {
        return state == ClawMachineState::Disabled || state == ClawMachineState::StarAnimations ||
               state == ClawMachineState::EndlessMode;
    }
};

struct StateChangeArgs {
    ClawMachineState PreviousState, NewState;
};

// The claw on the home page, where stars become Snorbels area by area, and blue stars after the last level. A pull is
// offered in this order: the menu says that its events are done (SetEventScoreUpdated, AnimationsComplete), the level
// button that the stars have landed (StarAnimationsComplete). Then the page calls Pull and ClaimPrize, and between them the
// claw's animation PickPrize and ClawRaised. A step out of turn only warns. The state is not saved; a pull that was paid
// and never picked is handed out as soon as the machine is at rest again.
class ClawMachineService : public Tickable {
public:
    ClawMachineService(InventoryService& inventory, NextAreaPullService& nextPull, ProgressService& progress,
                       PluskModeService& pluskMode, DailyCoinsService& dailyCoins);

    static Event<const StateChangeArgs&>& OnStateChanged() { return _statics->stateChanged; }
    static MagnetizedPullsEvent& OnMagnetizedPullsChanged() { return _statics->magnetizedPullsChanged; }
    static Event<>& OnMagnetActivatedComplete() { return _statics->magnetActivatedComplete; }
    // AnyPullAvailable at the latest step, for code that has no service at hand.
    static bool AnyPullAvailableStatic() { return *_anyPullAvailable; }
    // Whether the main menu has shown what the events have scored. No pull is offered before.
    static bool EventScoreUpdated() { return *_eventScoreUpdated; }
    static void SetEventScoreUpdated(bool updated) { *_eventScoreUpdated = updated; }
    static bool HasSavedData();

    ClawMachineState State() const { return _state; }
    bool EndlessMode() const;
    // An empty one after the last.
    const Area& GetArea() const;
    int SafeAreaPulls() const; // as an index of the area's costs
    int StarsForNextPull() const;
    // How many of the area's pulls its stars pay for, made or not.
    int MaxPull() const;
    bool PullAvailable() const;
    bool RandomModePullAvailable() const;
    bool AnyPullAvailable() const { return PullAvailable() || RandomModePullAvailable(); }
    // The stars pay for a pull that is not offered yet, since the menu still shows what has led to it.
    bool IsPullComing() const;
    bool IsPulling() const; // from the payment to the claim
    int SpentMagnetPulls() const { return _magnet.SpentPulls(); }

    void AnimationsComplete();
    void StarAnimationsComplete();
    // For stars while there are any, then for blue stars.
    void Pull();
    void PickPrize();
    void ClawRaised();
    void ClaimPrize();
    void CompleteArea();
    void MagnetActivatedAnimationComplete() { OnMagnetActivatedComplete()(); }

    // Finds the state anew, as if from Disabled.
    void Refresh();
    // The same, if there are more stars than at the last call.
    void RefreshStars();
    void Tick() override;

    std::string ToString() const { return Describe("\n"); }
    std::string OneLineToString() const { return Describe(" | "); }

private:
    bool IsIn(ClawMachineState state, const char* step) const;
    void Enter(ClawMachineState state);
    ClawMachineState ResetState() const;
    bool OwesPrize() const;
    void PickPaidPrize();
    std::string Describe(const char* separator) const;

    struct Events {
        Event<const StateChangeArgs&> stateChanged;
        MagnetizedPullsEvent magnetizedPullsChanged;
        Event<> magnetActivatedComplete;
    };
    static inline AppStatic<Events> _statics;
    static inline AppStatic<bool> _anyPullAvailable, _eventScoreUpdated;

    InventoryService& _inventory;
    ProgressService& _progress;
    PluskModeService& _pluskMode;
    DailyCoinsService& _dailyCoins;
    ClawMagnet _magnet;
    ClawMachineState _state = ClawMachineState::Disabled;
    int _previousStars = 0, _previousBlueStars = 0;
    ClearAction _onStoreCleared{[this] {
        _state = ClawMachineState::Disabled;
        _previousStars = _previousBlueStars = 0;
    }};
};

}
