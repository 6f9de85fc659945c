/*
 * Declares the counters for cash and keys, which either look up the amount themselves or show one
 * that the caller gives, for instance while it counts up.
 */
#pragma once
#include "common/Hud/HUDView.h"

namespace Snorb {

class InventoryService;

class CashHUDView : public CounterHUDView {
    DESCRIBED(CashHUDView, CounterHUDView)
public:
    void SetCashText(bool animate = false); // what the player owns, less what is still under way
    void SetCashText(int numCash, bool animate) { Show(numCash, animate); }
    int GetNumCashShown() const { return Shown(); }
};

class KeysHUDView : public CounterHUDView {
    DESCRIBED(KeysHUDView, CounterHUDView)
public:
    void SetKeysText(); // the same
    void SetKeysText(int numKeys, bool animate) { Show(numKeys, animate); }
    int GetNumKeysShown() const { return Shown(); }

private:
    // Injected only where there is one, so it may stay null; SetKeysText without arguments then
    // does nothing.
    InventoryService* _inventoryService = nullptr;
};

}
