/*
 * Two counters on a common base, for cash and for keys. A number passed in changes only what is
 * shown, not what the player owns.
 */
#pragma once
#include "common/Hud/HUDView.h"

namespace Snorb {

class InventoryService;

class CashHUDView : public CounterHUDView {
    DESCRIBED(CashHUDView, CounterHUDView)
public:
    void SetCashText(); // what the player owns
    void SetCashText(int numCash, bool animate) { Show(numCash, animate); }
    int GetNumCashShown() const { return Shown(); }
};

class KeysHUDView : public CounterHUDView {
    DESCRIBED(KeysHUDView, CounterHUDView)
public:
    void SetKeysText(); // what the player owns
    void SetKeysText(int numKeys, bool animate) { Show(numKeys, animate); }
    int GetNumKeysShown() const { return Shown(); }

private:
    // Optional: while it is null, SetKeysText() without arguments does nothing.
    InventoryService* _inventoryService = nullptr;
};

}
