/*
 * Fills a row with a gift's message and amount, and on a press asks the server for it before any
 * coins are added. The loading indicator is both the sign of a running claim and the lock against
 * a second one.
 */
#include "app/Rewards/Dialogs/AdminRewardElement.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "server_client/Calls/NakamaAdmin.h"

namespace Snorb {

void AdminRewardElement::Init(AdminRewardData data) {
    _adminRewardData = std::move(data);
    Owner().SetActive(true);
    _messageText->SetText(_adminRewardData.Message);
    _amountText->SetText(ToText(_adminRewardData.Amount, "N0"));
    // Hiding it also opens the lock that ClaimPressed tests.
    _loadingIndicator->SetActive(false);
}

void AdminRewardElement::ClaimPressed() {
    if (!_loadingIndicator->ActiveSelf()) StartRoutine(Claim());
}

Routine AdminRewardElement::Claim() {
    _loadingIndicator->SetActive(true);
    const bool isClaimed = bool(co_await NakamaAdmin::ClaimRewards(_adminRewardData.Key));
    _loadingIndicator->SetActive(false);
    // After a refusal the row stays, with the indicator hidden, so it can be pressed again.
    if (!isClaimed) co_return;
    ProgressionHandler::Instance()->AddCoins(_adminRewardData.Amount, "debug", "", 0, "", "");
    Owner().SetActive(false);
}

DESCRIBE(AdminRewardElement) {
    Field<&Self::_messageText>("messageText");
    Field<&Self::_amountText>("amountText");
    Field<&Self::_loadingIndicator>("loadingIndicator");
    Operation<&Self::ClaimPressed>();
}

}
