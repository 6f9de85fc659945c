#pragma once
#include "common/Hud/HUDView.h"
#include "common/Progression/ProgressionSettings.h"

namespace Engine {
class Canvas;
}

namespace Common {

class CoinsHUDView : public CounterHUDView {
    DESCRIBED(CoinsHUDView, CounterHUDView)
public:
    void SetCoinsText(bool animate = false); // what the player owns, less what is still under way
    void SetCoinsText(int numCoins, bool animate) { Show(numCoins, animate); }
    // For a dialog that sells: what is still under way can be spent, and lands when the dialog is closed.
    void ShowAllCoins();
    int GetNumCoinsShown() const { return Shown(); }
    // False, and nothing changes, when the player has too few.
    bool SpendCoins(int cost);
    // On: the counter is drawn over the coins that fly into it.
    void ToggleCanvasSortingOverride(bool on);

protected:
    void OnStarted() override;

private:
    bool _initializeOnStart = false;
    Ref<Canvas> _canvas;
};

class CurrencyHUDView : public CounterHUDView {
    DESCRIBED(CurrencyHUDView, CounterHUDView)
public:
    void SetAmountText(); // what the player owns
    void SetAmountText(int amount, bool animate) { Show(amount, animate); }
    int GetAmountShown() const { return Shown(); }
    void ShowAmountSpent(int spent) { Show(Shown() - spent, false); } // it spends nothing

protected:
    void OnStarted() override;

private:
    CurrencyType _currencyType = CurrencyType::NONE;
    bool _intializeOnStart = false;
};

class StarsHUDView : public CounterHUDView {
    DESCRIBED(StarsHUDView, CounterHUDView)
public:
    void SetStarsText(); // what the player owns
    void SetStarsText(int numStars, bool animate);
    int GetNumStarsShown() const { return Shown(); }
    // False, and nothing changes, when the player has too few.
    bool SpendStar(int cost);
    void SlideIn();

private:
    std::string _slideInTriggerName;
};

}
