/*
 * Counters for coins, stars and other currencies, which read a balance from the progression
 * handler and hand the number to the shared Show of their base. They redraw when told to, so the
 * number shown may lag behind the balance. Spending checks the balance first, then takes the
 * amount and updates the label.
 */
#include "common/Hud/CurrencyHUDViews.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/Cargo.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"

namespace Common {

void CoinsHUDView::OnStarted() {
    if (_initializeOnStart) SetCoinsText();
}

void CoinsHUDView::SetCoinsText(bool animate) {
    Show(Cargo::Landed(ProgressionHandler::Instance()->GetNumCoins(), EventRewardType::Coins), animate);
}

void CoinsHUDView::ShowAllCoins() {
    // The overload with a number skips Cargo::Landed, so coins still under way are counted in.
    SetCoinsText(ProgressionHandler::Instance()->GetNumCoins(), false);
}

bool CoinsHUDView::SpendCoins(int cost) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    if (player.GetNumCoins() < cost) return false;
    player.SpendCoins(cost, "gameplay", {}, {}, 0, {}, {});
    SetCoinsText();
    return true;
}

void CoinsHUDView::ToggleCanvasSortingOverride(bool on) {
    if (_canvas != nullptr) _canvas->SetOverridesSorting(on);
}

void CurrencyHUDView::OnStarted() {
    if (_intializeOnStart) SetAmountText();
}

void CurrencyHUDView::SetAmountText() {
    Show(ProgressionHandler::Instance()->GetCurrencyCount(_currencyType), false);
}

void StarsHUDView::SetStarsText() {
    Show(ProgressionHandler::Instance()->GetNumStars(), false);
}

void StarsHUDView::SetStarsText(int numStars, bool animate) {
    // Shown without the base's flourish, which is pooled and limited; the pulse below makes a
    // single effect instead.
    Show(numStars, false);
    if (animate) Pulse(false);
}

bool StarsHUDView::SpendStar(int cost) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    if (player.GetNumStars() < cost) return false;
    player.SpendStars(cost, {});
    // Counts down from the number shown, not from the balance, so stars not yet shown stay out.
    // With 5 owned, 3 shown and a cost of 1, the label goes to 2 while 4 are left.
    Show(Shown() - cost, false);
    return true;
}

void StarsHUDView::SlideIn() {
    if (_animator != nullptr && !_slideInTriggerName.empty()) _animator->SetTrigger(_slideInTriggerName);
}

DESCRIBE(CoinsHUDView) {
    Field<&Self::_label>("_coinsText");
    Field<&Self::_initializeOnStart>();
    Field<&Self::_canvas>();
}
DESCRIBE(CurrencyHUDView) {
    Field<&Self::_currencyType>();
    Field<&Self::_label>("_amountText");
    Field<&Self::_intializeOnStart>();
}
DESCRIBE(StarsHUDView) {
    Field<&Self::_label>("_starsText");
    Field<&Self::_slideInTriggerName>();
}

}
