/*
 * Runs two dialogs: the player survey, which may appear first as a teaser, and the gift for early
 * registration. Both ask their service for the config on opening and stay closed if there is
 * nothing to show. The survey dialog keeps the links and the analytics source it found then, and
 * its buttons and its closing use those. The gift dialog lists the rewards and leaves the claim to
 * its service.
 */
#include "app/Shop/Campaigns/CampaignDialogs.h"

#include "app/Navigation/ShopDialogs.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Shop/PreRegService.h"
#include "app/Shop/PromoSale.h"
#include "app/Widgets/TimerText.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Shop/PlayerSurveyService.h"

namespace Snorb {

void PlayerSurveyDialogController::OpenDialog() {
    const std::optional<PlayerSurveyConfig> survey = _playerSurveyService->GetPlayerSurveyConfig();
    if (!survey || (!survey->CanTeaserBeShown() && !survey->CanBeShown())) return;
    BasePopupDialogController::OpenDialog();
    // The survey goes first: if both it and the teaser can be shown, this is no teaser.
    const bool isTeaser = !survey->CanBeShown();
    // Kept from this opening, so that the buttons open the same links that are checked below,
    // without reading the config again.
    _termsAndConditionsUrl = survey->TermsConditionsUrl;
    _surveyUrl = survey->SurveyUrl;
    _analyticsSubsource = isTeaser ? AnalyticsSubsourceTeaser : AnalyticsSubsource;

    _timerText->Init("", int(survey->EndTime().UnixSeconds()));
    // An empty teaser text leaves the text that the template brings.
    if (!survey->TeaserText.empty()) _unlockText->SetText(survey->TeaserText);
    _unlockText->Owner().SetActive(isTeaser);
    // A teaser shows neither button. The survey itself shows each one just if its link can be
    // opened.
    _termsAndConditionsButton->SetActive(!isTeaser && Links::CanOpen(_termsAndConditionsUrl));
    _surveyButton->SetActive(!isTeaser && Links::CanOpen(_surveyUrl));
    // Noted after the dialog has opened, and apart for teaser and survey, since the service is
    // told which of them was seen.
    _playerSurveyService->SetPlayerSurveySeen(isTeaser);
}

void PlayerSurveyDialogController::CloseDialog() {
    // Asked before the base closes the dialog. Closing one that is not showing sends no dismissal.
    if (IsDialogShowing())
        AnalyticsEventService::SendPopupCTAEvent(AnalyticsDismissSource, _analyticsSubsource);
    BasePopupDialogController::CloseDialog();
}

void PlayerSurveyDialogController::OpenTermsAndConditions() {
    Log::Info("Opening Terms and Conditions...");
    Links::Open(_termsAndConditionsUrl);
}

void PlayerSurveyDialogController::OpenSurveyLink() {
    Log::Info("Opening Survey Link...");
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    // The user id is joined to the address as it stands, with no separator, so the configured
    // address must end where the id belongs: an ending of "id=" and user 42 give "id=42". Without
    // a server that is ready, the address is opened with no id.
    Links::Open(_surveyUrl + (server != nullptr && server->Initialized() ? server->GetUserId() : ""));
    // The dialog stays open after this, so closing it later sends a dismissal as well.
    AnalyticsEventService::SendPopupCTAEvent(AnalyticsAcceptSource, _analyticsSubsource);
}

void PreRegDialogController::OpenDialog() {
    const std::optional<PreRegConfig> gift = _preRegService->GetPreRegConfig();
    // Opening without a gift that can be shown does nothing, so below this line the rewards can be
    // read from the config.
    if (!gift || !gift->CanBeShown()) return;
    BasePopupDialogController::OpenDialog();
    PromoSale::ShowRewards(gift->Rewards, *_rewardParent, *_packItemTemplate, *_rewardIconRegistryService,
                           false);
}

// It makes way for the dialog that presents the gift's Snorbel.
void PreRegDialogController::ClaimReward() {
    CloseDialog();
    _preRegService->ClaimPreRegReward({});
}

void ShopDialogs::InstantiatePlayerSurveyDialog() {
    Open("Shop/PlayerSurvey");
}

void ShopDialogs::InstantiatePreRegRewardDialog() {
    Open("Shop/EarlyGift");
}

DESCRIBE(PlayerSurveyDialogController) {
    Field<&Self::_timerText>();
    Field<&Self::_termsAndConditionsButton>();
    Field<&Self::_surveyButton>();
    Field<&Self::_unlockText>();
    Inject(&Self::_playerSurveyService);
    Operation<&Self::OpenTermsAndConditions>();
    Operation<&Self::OpenSurveyLink>();
}
DESCRIBE(PreRegDialogController) {
    Field<&Self::_rewardParent>();
    Field<&Self::_packItemTemplate>();
    Inject(&Self::_rewardIconRegistryService, &Self::_preRegService);
    Operation<&Self::ClaimReward>();
}

}
