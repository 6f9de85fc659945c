#include "common/Lives/OutOfLivesDialogController.h"

#include "common/Hud/CurrencyHUDViews.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Countdown.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Text/Format.h"
#include "engine/UI/Button.h"
#include "engine/UI/Text.h"

namespace Common {

void OutOfLivesDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    if (_refillCostText != nullptr)
        _refillCostText->SetText(ProgressionHandler::Exists()
                                     ? Format("{0:N0}", ProgressionHandler::Instance()->RefillLivesCost())
                                     : "");
    if (_refillButton != nullptr) _refillButton->click.Add(*this, [this] { RefillLives(); });
    if (NewLivesTimerManager* timer = NewLivesTimerManager::Instance())
        timer->OnLivesRegen().Add(*this, [this] { CloseDialog(); });
}

bool OutOfLivesDialogController::CanRefill() const {
    return ProgressionHandler::Exists() && ProgressionHandler::Instance()->CanAffordLivesRegen();
}

void OutOfLivesDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    if (_coins != nullptr) _coins->SetCoinsText();
    // Without a shop there is nothing that a player without coins could do here but wait.
    if (_refillButton != nullptr) _refillButton->SetInteractable(CanRefill() || !OpenShopCallback.IsEmpty());
    ShowLives();
    ShowTime();
}

void OutOfLivesDialogController::OpenWhenShort() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    if (player.GetNumLives() < player.GetMaxLives()) OpenDialog();
}

void OutOfLivesDialogController::ShowLives() {
    const int lives = ProgressionHandler::Exists() ? ProgressionHandler::Instance()->GetNumLives() : 0;
    if (_title != nullptr) _title->SetText(LocalisedText("Lives", lives > 0 ? "some_lives" : "out_of_lives"));
    if (_livesText != nullptr) _livesText->SetText(std::to_string(lives));
    if (_shownWithLives != nullptr) _shownWithLives->SetActive(lives > 0);
    if (_shownWithoutLives != nullptr) _shownWithoutLives->SetActive(lives <= 0);
}

void OutOfLivesDialogController::HideDialog() {
    if (!IsDialogShowing()) return;
    const Action action = OnOpenDialog();
    BasePopupDialogController::HideDialog();
    if (action) action();
}

void OutOfLivesDialogController::RefillLives() {
    if (!CanRefill()) {
        BasePopupDialogController::HideDialog(); // the shop brings it back
        return OpenShopCallback();
    }
    ProgressionHandler::Instance()->RefillLives();
    if (NewLivesTimerManager* timer = NewLivesTimerManager::Instance()) timer->UpdateState_Flourish();
    CloseDialog();
}

void OutOfLivesDialogController::OnFrame() {
    if (IsDialogShowing()) ShowTime();
}

void OutOfLivesDialogController::ShowTime() {
    const NewLivesTimerManager* timer = NewLivesTimerManager::Instance();
    if (_nextLifeText == nullptr || timer == nullptr) return;
    const int seconds = Countdown::SecondsOf(timer->GetLivesRegenTimeRemaining());
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _nextLifeText->SetArguments({Countdown::Text(seconds)});
}

DESCRIBE(OutOfLivesDialogController) {
    Field("_coins", &Self::_coins);
    Field("_title", &Self::_title);
    Field("_livesText", &Self::_livesText);
    Field("_shownWithLives", &Self::_shownWithLives);
    Field("_shownWithoutLives", &Self::_shownWithoutLives);
    Field("_refillCostText", &Self::_refillCostText);
    Field("_nextLifeText", &Self::_nextLifeText);
    Field("_refillButton", &Self::_refillButton);
    Operation("OpenWhenShort", &Self::OpenWhenShort);
}

}
