/*
 * Offers more moves to a player who has run out, and passes his choice to the callbacks of the
 * Request. Init comes first, as it decides which quit panel is used; OpenDialog then stores the
 * request, readies that panel, shows the coins and has SetUpOffers fill the carousel. While the
 * dialog shows, the coins are read anew each frame and compared with the cost from
 * SetContinueCost.
 */
#include "match3/Continue/ContinueDialog.h"

#include "common/LevelMenu/QuitPanelController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPShopItem.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "engine/View/Camera.h"
#include "match3/Dialogs/TryAgainDialog.h"
#include "match3/WinStreak/Match3WinStreakABTest.h"

namespace Match3 {

void ContinueDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    _closeButton->click.Add(this, &ContinueDialog::OnCancel);
    _currentConfig = ContinuePromoCarouselRemoteConfig::InUse(_defaultConfig);
}

void ContinueDialog::OnFrame() {
    if (IsDialogShowing()) UpdateCoinCount();
}

void ContinueDialog::Init(Camera* camera, int sortingId) {
    _useAlternateQuitPanels = Match3WinStreakABTest::UseAlternateSystem();
    _dialogCanvas->SetKind(CanvasKind::Camera);
    _dialogCanvas->SetWorldCamera(camera != nullptr ? camera : Camera::Main());
    // The layer is raised if need be, but never lowered: a canvas at 5 stays there when 3 is asked
    // for.
    _dialogCanvas->SetSortingLayerId(std::max(sortingId, _dialogCanvas->SortingLayerId()));
    ShowGoals();
}

void ContinueDialog::ShowGoals() {
    // Adds a copy for each unfinished goal and clears none, so Init is meant to run once for a
    // dialog.
    for (const LevelGoalWithStatus& goal : GameModeBase::Instance()->GetGoalsWithStatus()) {
        if (!goal.Completed) Instantiate(*_goalTemplate, _goalsParent.Get())->SetImage(goal);
    }
}

void ContinueDialog::SetContinueCost(int amount) {
    _continueCost->SetText(Format("{0:N0}", amount));
    _cost = amount;
    ShowWhetherAffordable();
}

void ContinueDialog::SetMovesToAddText(int numMovesToAdd) {
    for (Text* text : _addMovesTexts) text->SetArguments({numMovesToAdd});
}

void ContinueDialog::UpdateCoinCount() {
    _coinCount->SetText(Format("{0:N0}", ProgressionHandler::Instance()->GetNumCoins()));
    // Checked here and in SetContinueCost, since either the coins or the cost may change.
    ShowWhetherAffordable();
}

void ContinueDialog::ShowWhetherAffordable() {
    // Exactly enough is enough: 900 coins pay a cost of 900.
    if (_tooFewCoins != nullptr)
        _tooFewCoins->SetActive(ProgressionHandler::Instance()->GetNumCoins() < _cost);
}

QuitPanelController* ContinueDialog::QuitPanel() const {
    // The alternate panel needs both the test and a panel set in the layout. The result may be
    // null, so callers check it.
    return _useAlternateQuitPanels && _quitPanelAlternateController != nullptr ? _quitPanelAlternateController
                                                                               : _quitPanelController;
}

void ContinueDialog::OpenDialog(Request request) {
    // Stored before the panel is set up, because the panel takes its cancel action from here.
    _request = std::move(request);
    if (QuitPanelController* panel = QuitPanel()) {
        panel->Init(_request.onCancel);
        panel->OnOpen();
    }
    UpdateCoinCount();
    OpenDialog();
    // Without a whole promo layout the dialog is open all the same, only without offers.
    if (_promo.IsWhole()) return SetUpOffers();
    const std::string lives = std::to_string(ProgressionHandler::Instance()->GetNumLives());
    Log::Error(Format("[ContinueDialog] A carousel item is null: {0}, {1}, {2}", lives,
                      _promo.body != nullptr ? _promo.body->Name() : "",
                      _promo.carousel != nullptr ? _promo.carousel->Name() : ""));
}

// ---- the store's offers

void ContinueDialog::SetUpOffers() {
    CarouselScrollRect& carousel = *_promo.carousel;
    // The threshold itself still counts as few: at 2, a player with 2 lives sees the offers and
    // one with 3 doesn't.
    const bool hasFewLives = ProgressionHandler::Instance()->GetNumLives() <= _currentConfig.lives_threshold;
    const std::set<std::string> shown = hasFewLives ? ChooseProducts() : std::set<std::string>();
    _promo.Show(!shown.empty());
    if (shown.empty()) return;

    for (IAPShopItemBase* page : carousel.Pages()) {
        // Pages are only turned off here. The chosen ones are active already, as ChooseProducts
        // accepts no others.
        if (!shown.contains(page->ProductID)) page->SetProductActive(false);
    }
    const std::vector<std::string>& order = _currentConfig.offer_priority_order;
    // Finds the earliest entry of the order that is shown: order c, a, b with a and b shown starts
    // at a. If the order names none of them, the starting ID is left empty.
    const auto first = std::find_first_of(order.begin(), order.end(), shown.begin(), shown.end());
    carousel.StartingProductID = first != order.end() ? *first : "";
    carousel.ResetCarousel();
    // Captures a copy of the callback and not the dialog, so the carousel doesn't depend on the
    // dialog's lifetime.
    carousel.PauseDuringPurchases([addMoves = _request.onIAPAddMoves] { addMoves(true); });
    if (const auto* remote = ContinuePromoCarouselRemoteConfig::Instance()) remote->SendPromoShown();
}

// Of each group the first that can be bought.
std::set<std::string> ContinueDialog::ChooseProducts() const {
    // The level being played: after 12 completed levels it is 13.
    const int level = ProgressionHandler::Instance()->GetLevelsCompleted(NonPayerLevelGameModeString()) + 1;
    const CarouselScrollRect& carousel = *_promo.carousel;
    const auto canBeBought = [&](const std::string& id) {
        if (id == _nonPayerProductID && level < _currentConfig.nonpayer_level_min) return false;
        return std::any_of(carousel.Pages().begin(), carousel.Pages().end(),
                           [&](const IAPShopItemBase* page) {
                               return page->ProductID == id && page->IsProductActive() &&
                                      !carousel.WasOneTimeItemPurchased(*page);
                           });
    };
    std::set<std::string> shown;
    for (const OfferGroup& group : _currentConfig.offer_groups) {
        for (const std::string& id : group.product_ids) {
            // An ID that an earlier group took doesn't fill this one, so the search goes on.
            // Groups {a, b} and {a, c} give a and c if all can be bought. A group with nothing
            // left adds nothing.
            if (canBeBought(id) && shown.insert(id).second) break;
        }
    }
    return shown;
}

// ---- its buttons. What they set off may destroy it.

void ContinueDialog::OnContinue() {
    // Called through a local copy, which stays alive even if the action destroys this dialog and
    // its request.
    if (const Action action = _request.onContinue) action();
}

void ContinueDialog::OnCancel() {
    // With a quit panel the request's onCancel isn't called here: the panel received it in
    // OpenDialog.
    if (QuitPanelController* panel = QuitPanel()) return panel->OnQuitClick();
    if (const Action action = _request.onCancel) action();
}

void ContinueDialog::OpenShop() {
    if (const Action action = _request.onOpenShop) action();
}

DESCRIBE(ContinueDialog) {
    Field<&Self::_coinCount>();
    Field<&Self::_continueCost>();
    Field<&Self::_tooFewCoins>();
    Field<&Self::_quitPanelController>();
    Field<&Self::_quitPanelAlternateController>();
    Field<&Self::_addMovesTexts>();
    Field<&Self::_goalTemplate>();
    Field<&Self::_goalsParent>();
    Field<&Self::_promo>();
    Field<&Self::_defaultConfig>();
    Field<&Self::_nonPayerProductID>();
    Operation<&Self::OnContinue>();
    Operation<&Self::OpenShop>();
}

}
