#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Image;
struct Sprite;
}

namespace Snorb {

class ClawMachineService;
class InventoryService;
class PrizeService;

// Stands for one prize of the current area. The newest prize counts only when it has been claimed, although it is in
// the inventory from the moment in which the claw grips it.
class AreaPrizeView : public Component {
    DESCRIBED(AreaPrizeView, Component)
public:
    int PrizeNumber() const { return _prizeNumber; } // from 1
    bool HasBeenPulled() const;

protected:
    void OnStarted() override;
    virtual void Show(bool isWon) = 0;
    virtual void OnPicked() {}

    ClawMachineService* _clawMachine = nullptr;

private:
    void OnPrizesChanged(int prizes);

    int _prizeNumber = 1;
    Ref<Animator> _animator;
    InventoryService* _inventory = nullptr;
    bool _pendingAnimation = false;
};

// A place inside the machine, where a Snorbel that was won sits until the area ends.
class ClawMachinePrizeHider : public AreaPrizeView {
    DESCRIBED(ClawMachinePrizeHider, AreaPrizeView)
public:
    // The place that waits for the prize which is being presented; none where that has no place.
    static ClawMachinePrizeHider* ClawMachineCurrentPrize() { return *_currentPrize; }

    int CurrentAreaPrizeIndex() const { return PrizeNumber() - 1; }

protected:
    void Show(bool isWon) override;
    void OnPicked() override;

private:
    static inline AppStatic<Ref<ClawMachinePrizeHider>> _currentPrize;

    Ref<Image> _prizeImage, _prizeShadow;
    PrizeService* _prizes = nullptr;
};

// One of the ticks on the machine's front.
class PrizeCheckbox : public AreaPrizeView {
    DESCRIBED(PrizeCheckbox, AreaPrizeView)
protected:
    void Show(bool isWon) override;

private:
    Ref<Sprite> _checkboxSelected, _checkboxUnselected;
    Ref<Image> _image;
};

// Has as many ticks as the area has pulls, and none in the Plusk mode.
class PrizeCheckboxContainer : public Component {
    DESCRIBED(PrizeCheckboxContainer, Component)
protected:
    void OnStarted() override;

private:
    void Refresh();

    ClawMachineService* _clawMachine = nullptr;
};

}
