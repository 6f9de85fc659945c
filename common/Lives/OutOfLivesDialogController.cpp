/*
 * Runs the dialogs about lives: two that sell a refill, in the main menu and over a lost level,
 * and one that says there is nothing to refill. The shared base fills the page on opening and then
 * checks each frame for changed time, coins or lives, closing once lives are full. TryRefill does
 * the buying; the derived classes decide what follows, and whether the action from OnOpenDialog
 * runs when the dialog goes away.
 */
#include "common/Lives/OutOfLivesDialogController.h"

#include "common/Hud/CurrencyHUDViews.h"
#include "common/Hud/NewLivesTimerView.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Countdown.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

namespace {

int Lives() {
    return ProgressionHandler::Instance()->GetNumLives();
}

bool AreLivesEndless() {
    return !ProgressionHandler::Instance()->HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME);
}

bool AreLivesFull() {
    // Endless lives count as full whatever the number is, so with them the refill dialog closes
    // even at 0 lives.
    return AreLivesEndless() || Lives() >= ProgressionHandler::Instance()->GetMaxLives();
}

}

void BaseOutOfLivesDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    _refillButton->click.Add(this, &BaseOutOfLivesDialogController::RefillLives);
    NewLivesTimerManager::Instance()->OnLivesRegen().Add(*this, [this] { CloseDialog(); });
}

void BaseOutOfLivesDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    ShowRefillLivesPage();
    ShowPrice();
    ShowTime();
    SetUpPromo();
}

void BaseOutOfLivesDialogController::ShowRefillLivesPage() {
    const int lives = Lives();
    _title->SetText(LocalisedText("Lives", lives > 0 ? "some_lives" : "out_of_lives"));
    _livesText->SetText(std::to_string(lives));
    _shownWithLives->SetActive(lives > 0);
    _shownWithoutLives->SetActive(lives <= 0);
}

void BaseOutOfLivesDialogController::ShowPrice() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    if (_coins != nullptr) _coins->ShowAllCoins();
    _refillCostText->SetText(Format("{0:N0}", player.RefillLivesCost()));
    _missingCoinsText->Owner().SetActive(!player.CanAffordLivesRegen());
    // With a cost of 900 and 650 coins the text names 250. When he can afford the refill the text
    // is hidden, so its number doesn't matter.
    _missingCoinsText->SetArguments({player.RefillLivesCost() - player.GetNumCoins()});
}

void BaseOutOfLivesDialogController::OnFrame() {
    if (!IsDialogShowing()) return;
    // Comes before the texts are refreshed, since a dialog that is about to close needs none of
    // them.
    if (AreLivesFull()) return CloseDialog();
    ShowTime();
    FollowPlayer();
}

void BaseOutOfLivesDialogController::ShowTime() {
    const int seconds = Countdown::SecondsOf(NewLivesTimerManager::Instance()->GetLivesRegenTimeRemaining());
    // Called every frame, but the text is rebuilt only when the whole second changes. The start
    // value of -1 lets the first countdown through.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _nextLifeText->SetArguments({NewLivesTimerView::TimeText(TimeSpan::FromSeconds(seconds))});
}

void BaseOutOfLivesDialogController::SetUpPromo() {
    if (!_promo.IsWhole()) return;
    const PromoCarouselConfig& config = OutOfLivesPromoCarouselRemoteConfig::InUse(_defaultConfig);
    // The threshold is inclusive: with 1, a player with 0 or 1 lives sees offers and one with 2
    // doesn't. A carousel without pages stays hidden too.
    const bool offers = Lives() <= config.lives_threshold && !_promo.carousel->Pages().empty();
    _promo.Show(offers);
    if (!offers) return;
    _promo.carousel->ResetCarousel();
    _promo.carousel->PauseDuringPurchases();
}

void BaseOutOfLivesDialogController::FollowPlayer() {
    const std::pair owned{ProgressionHandler::Instance()->GetNumCoins(), Lives()};
    // Compares coins and lives as one pair, so a change in either redraws both the lives and the
    // price, for instance when coins arrive from a purchase.
    if (std::exchange(_shownCoinsAndLives, owned) == owned) return;
    ShowRefillLivesPage();
    ShowPrice();
}

// False means that nothing was spent or refilled, and the callers then turn to the shop.
bool BaseOutOfLivesDialogController::TryRefill() {
    if (!ProgressionHandler::Instance()->CanAffordLivesRegen()) return false;
    ProgressionHandler::Instance()->RefillLives();
    NewLivesTimerManager::Instance()->UpdateState_Flourish();
    return true;
}

// ---- in the main menu

void OutOfLivesDialogController::OpenDialog() {
    _context = LivesDialogContext::OutOfLives;
    BaseOutOfLivesDialogController::OpenDialog();
}

void OutOfLivesDialogController::TryOpenDialogOnButtonPress() {
    if (AreLivesFull()) return;
    OpenDialog();
    // Has to come after OpenDialog, which sets the context to OutOfLives; the other way round,
    // closing would lead to a level he never asked for.
    _context = LivesDialogContext::ButtonPress;
}

void OutOfLivesDialogController::ContextDependantCloseDialog() {
    // Only with this context and an action set does closing go through HideDialog, which runs the
    // action. Otherwise the base closes the dialog and nothing follows.
    const bool leadsBack = _context == LivesDialogContext::OutOfLives && OnOpenDialog();
    leadsBack ? HideDialog() : BasePopupDialogController::CloseDialog();
}

void OutOfLivesDialogController::HideDialog() {
    if (!IsDialogShowing()) return;
    // Chosen while the context still stands, but called only after the dialog is hidden, so that
    // whatever it opens doesn't meet this one still showing.
    const Action action = _context == LivesDialogContext::OutOfLives ? OnOpenDialog() : nullptr;
    BasePopupDialogController::HideDialog();
    if (action) action();
}

void OutOfLivesDialogController::RefillLives() {
    if (!TryRefill()) return OnPress_OpenShopDialog();
    // Goes through the context too: a player who was kept from a level is led back to it with his
    // new lives.
    CloseDialog();
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->OnIAPUpdateUI();
}

void OutOfLivesDialogController::OnPress_OpenShopDialog() {
    // Must be set before CloseDialog, which reads it to decide whether to lead back.
    _context = LivesDialogContext::ButtonPress; // he does not come back
    CloseDialog();
    OpenShopCallback();
}

// ---- in a level

void InGameOutOfLivesDialogController::HideDialog() {
    // Keeps a second call from running the action again once the dialog is hidden.
    if (!IsDialogShowing()) return;
    BasePopupDialogController::HideDialog();
    if (const Action action = OnOpenDialog()) action();
}

void InGameOutOfLivesDialogController::RefillLives() {
    if (!TryRefill()) return OpenShopDialog();
    // Runs the action first; the dialog is destroyed only after that.
    HideDialog();
    DestroyDialog(false);
}

void InGameOutOfLivesDialogController::OpenShopDialog() {
    // Names the base class to pass by the override above, which would run the action although the
    // player is only visiting the shop.
    BasePopupDialogController::HideDialog(); // the shop brings it back
    OpenShopCallback();
}

// ---- nothing to refill

void FullLivesDialogController::TryOpenDialogOnButtonPress() {
    // The opposite condition to that of OutOfLivesDialogController, so for the same lives at most
    // one of the two opens.
    if (AreLivesFull()) OpenDialog();
}

void FullLivesDialogController::OnFrame() {
    if (!IsDialogShowing()) return;
    // When endless lives run out with 3 of 5 left, there is something to refill again and this
    // dialog no longer fits.
    if (!AreLivesFull()) return CloseDialog();
    _unlimitedLivesContent->SetActive(AreLivesEndless());
    _fullLivesContent->SetActive(!AreLivesEndless());
    _fullLivesCountText->SetText(std::to_string(Lives()));
}

DESCRIBE(BaseOutOfLivesDialogController) {
    Field<&Self::_coins>();
    Field<&Self::_title>();
    Field<&Self::_livesText>();
    Field<&Self::_shownWithLives>();
    Field<&Self::_shownWithoutLives>();
    Field<&Self::_refillCostText>();
    Field<&Self::_missingCoinsText>();
    Field<&Self::_nextLifeText>();
    Field<&Self::_refillButton>();
    Field<&Self::_promo>();
    Field<&Self::_defaultConfig>();
    Field<&Self::OpenShopCallback>("openShop");
    Operation<&Self::GetFreeLives>();
    Operation<&Self::UseFreeLives>();
}

DESCRIBE(OutOfLivesDialogController) {
    Operation<&Self::TryOpenDialogOnButtonPress>();
    Operation<&Self::OnPress_OpenShopDialog>();
}

DESCRIBE(InGameOutOfLivesDialogController) {}

DESCRIBE(FullLivesDialogController) {
    Field<&Self::_fullLivesContent>();
    Field<&Self::_unlimitedLivesContent>();
    Field<&Self::_fullLivesCountText>();
    Operation<&Self::TryOpenDialogOnButtonPress>();
}

}
