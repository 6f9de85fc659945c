/*
 * Shows and hides the buttons that lead to the campaigns' dialogs, each with a countdown to its
 * end. The offer's button works out its end in UpdateView, at the start, after a config read or
 * another promotion's purchase, and when its time is up. The survey's button reads its config once
 * at the start and from then on just watches the clock.
 */
#include "app/Shop/Campaigns/CampaignButtons.h"

#include "app/Navigation/ShopDialogs.h"
#include "app/Widgets/TimerText.h"
#include "common/Time/TimeUtility.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "player/Shop/PKXIAPManager.h"
#include "player/Shop/PlayerSurveyService.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

void InitialOfferEnterButton::OnStarted() {
    PromoService::OnPromoRemoteConfigRead().Add(this, &Self::UpdateView);
    PKXIAPManager::OnPromoPurchased().Add(this, &Self::OnPromoPurchased);
    UpdateView();
}

void InitialOfferEnterButton::UpdateView() {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoId);
    if (promo == nullptr) Log::Info("_promo is NULL in InitialOfferEnterButton");
    const bool isOffered =
        promo != nullptr && promo->CanBeShown() && !_promoService->IsPromoPurchased(_promoId);
    // An offer that is missing, not to be shown or already bought gets the earliest date as its
    // end. The comparison with the clock below then hides the button without a case of its own.
    _length = isOffered ? promo->ExpireDuration() : TimeSpan::Zero();
    _end = isOffered ? _promoService->GetPromoStartTime(_promoId) + _length : DateTime::MinValue();
    // The campaign may end before the player's own time.
    if (isOffered && promo->Timed) _end = std::min(_end, promo->EndTime());
    Owner().SetActive(Clock::UtcNow() < _end);
    if (!Owner().ActiveSelf()) return Log::Info("InitialOfferEnterButton Can not be shown. Hide the button.");
    // Reached just while the button shows, so the timer is never started with the earliest date.
    _promoTimer->Init("", TimeUtility::DateToTimestamp(_end));
}

void InitialOfferEnterButton::OnFrame() {
    // When the time is up, the offer is looked at afresh instead of merely being hidden, so a
    // changed config can still give it a new end.
    if (!Waits::GoesOnUntil(_end, _length)) UpdateView();
}

void InitialOfferEnterButton::OnPromoPurchased(std::string promoId) {
    promoId == _promoId ? Owner().SetActive(false) : UpdateView();
}

void InitialOfferEnterButton::OpenDialog() {
    ShopDialogs::Instance()->InstantiateInitialOfferDialog();
}

void PlayerSurveyEnterButton::OnStarted() {
    const std::optional<PlayerSurveyConfig> survey = _playerSurveyService->GetPlayerSurveyConfig();
    // A teaser is enough to show the button, even before the survey itself can be shown. With
    // neither, it is hidden and _end is left unset.
    if (!survey || !(survey->CanTeaserBeShown() || survey->CanBeShown())) return Owner().SetActive(false);
    _end = survey->EndTime();
    _timerText->Init("", TimeUtility::DateToTimestamp(_end));
}

void PlayerSurveyEnterButton::OnFrame() {
    // The button goes at the very moment of the end, and nothing in this class shows it again.
    if (Clock::UtcNow() >= _end) Owner().SetActive(false);
}

void PlayerSurveyEnterButton::OpenPlayerSurveyDialog() {
    ShopDialogs::Instance()->InstantiatePlayerSurveyDialog();
}

DESCRIBE(InitialOfferEnterButton) {
    Field<&Self::_promoId>();
    Field<&Self::_promoTimer>();
    Inject(&Self::_promoService);
    Operation<&Self::OpenDialog>();
}

DESCRIBE(PlayerSurveyEnterButton) {
    Field<&Self::_timerText>();
    Inject(&Self::_playerSurveyService);
    Operation<&Self::OpenPlayerSurveyDialog>();
}

}
