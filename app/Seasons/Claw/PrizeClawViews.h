/*
 * Declares the view of a claw machine and its two variants, for the season and for the last
 * chance. The base class holds the whole flow, from the pull through the animation to the prize's
 * dialog and the claim, and asks the variants through virtual methods for whatever differs. State
 * comes in through OnStateChanged, and commands go out through Machine(), so the view keeps no
 * copy of the machine's state.
 */
#pragma once
#include "engine/Scene/Component.h"
#include "player/Claw/PrizeClawMachine.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
class Animator;
class Image;
class SignalBus;
}

namespace Snorb {

// Declarations are enough for the pointers and references below, so including this header does not
// bring in the services.
struct CharacterResource;
class CharacterSourceDescriptionService;
class InventoryService;
struct MagnetActivatedArgs;
class PrizeService;
class ResourceService;
class SeasonClawMachineService;
class SeasonPassService;
class SeasonProgressService;
class LastChanceClawMachineService;

// A PrizeClawMachine as the player sees it: its states become buttons, the animation of Claw/Machine and at last the new
// Snorbel's dialog, whose end claims the prize. It decides nothing itself.
class PrizeClawView : public Component {
    DESCRIBED(PrizeClawView, Component)
public:
    // Has no visible effect by itself; buttons and animation change when the machine answers with
    // a new state.
    void Pull() { Machine().Pull(); }
    // Claims the prize and opens the page again, so it belongs at the end of a presentation, once
    // per prize.
    void OnNewSnorbelsPresentationDone();
    InventoryService* DebugInventoryService() const { return _inventoryService; }

protected:
    void OnStarted() override;
    void OnFrame() override;
    // Each variant subscribes this to its own service, as the base does not know whose event to
    // listen to.
    void OnStateChanged(const PrizeClawStateChangeArgs& args) { UpdateVisibility(args.NewState); }
    // Also starts things: ClawMovingDown sets off the animation and PendingPrize opens the dialog.
    // Calling it twice for such a state repeats them.
    void UpdateVisibility(PrizeClawState state);

    // Used from the base's OnStarted on, so it must be able to answer by then.
    virtual PrizeClawMachine& Machine() const = 0;
    // Compared with the magnet's source, to tell whether the magnet is at this machine.
    virtual CharacterSource Source() const = 0;
    virtual bool HasPrizes() const { return true; }
    // May be null. The picture in the claw then stays as it was, and a pending prize is claimed
    // without a dialog.
    virtual const CharacterResource* Prize() const = 0;
    virtual int OwnedAmount(const CharacterResource& prize) const = 0;
    // Called after the claim, because the page closes itself while the dialog is up.
    virtual void ReopenPage() = 0;

    // Filled by injection and null until then; this class does not delete them.
    InventoryService* _inventoryService = nullptr;
    PrizeService* _prizeService = nullptr;
    SignalBus* _signalBus = nullptr;

private:
    bool IsMagnetActive() const;
    void UpdateMagnetUI();
    void OnMagnetActivated(const MagnetActivatedArgs& args);
    void PresentPrize();

    bool _magnetActivated = false; // and not shown yet
    Ref<SceneObject> _claw, _pullButton, _noPullPanel, _magnetPullContainer;
    Ref<Animator> _clawAnimator;
    Ref<Image> _clawPrizeImage, _magnetizedCharacterImage;
    ResourceService* _resourceService = nullptr;
    CharacterSourceDescriptionService* _characterSourceDescriptionService = nullptr;
};

class SeasonClawMachine : public PrizeClawView {
    DESCRIBED(SeasonClawMachine, PrizeClawView)
public:
    SeasonClawMachineService* DebugSeasonClawMachineService() const { return _clawMachineService; }
    SeasonPassService* DebugSeasonPassService() const { return _seasonPassService; }
    SeasonProgressService* DebugSeasonProgressService() const { return _seasonProgressService; }

protected:
    void OnStarted() override;
    PrizeClawMachine& Machine() const override;
    CharacterSource Source() const override { return CharacterSource::SeasonClaw; }
    bool HasPrizes() const override; // not without a season
    const CharacterResource* Prize() const override;
    int OwnedAmount(const CharacterResource& prize) const override;
    void ReopenPage() override;

private:
    SeasonClawMachineService* _clawMachineService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
};

// Leaves HasPrizes as it is, so its pull button depends on the machine's state alone.
class LastChanceClawMachine : public PrizeClawView {
    DESCRIBED(LastChanceClawMachine, PrizeClawView)
protected:
    void OnStarted() override;
    PrizeClawMachine& Machine() const override;
    CharacterSource Source() const override { return CharacterSource::LastChance; }
    const CharacterResource* Prize() const override;
    int OwnedAmount(const CharacterResource& prize) const override; // small ones only
    void ReopenPage() override;

private:
    LastChanceClawMachineService* _clawMachineService = nullptr;
};

}
