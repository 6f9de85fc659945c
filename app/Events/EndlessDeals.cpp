/*
 * Adapts the general treasure event to Endless Deals: it puts dialog and icon behind a switch and
 * adds logs and analytics to the item panels. Each override does its own part and leaves the rest
 * to the base class. For analytics, a panel wraps the success callback it is given, so rewards are
 * reported once a step has succeeded.
 */
#include "app/Events/EndlessDeals.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

bool EndlessDealsDialog::IsSwitchedOn() {
    // The built-in flag must be on in any case. The remote toggle can only switch the event off,
    // and if no remote configuration is there, the flag decides alone.
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    return FeatureFlags::EndlessDeals && (toggles == nullptr || toggles->EndlessDeals);
}

void EndlessDealsDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    _eventID = eventID;
    // Leaves before the base class sets anything up; by then only the event's id has been noted.
    if (!IsSwitchedOn()) return Owner().SetActive(false);
    Log::Info("[EndlessDeals] EndlessDealsDialog.SetUpDialog: Event ID: " + eventID);
    IAPTreasureEventDialog::SetUpDialog(eventID, originIcon);
}

void EndlessDealsDialog::OpenDialog() {
    // A dialog that was started automatically closes here instead of opening, even when the event
    // is switched on.
    if (_wasAutoStarted || !IsSwitchedOn()) return CloseDialog();
    IAPTreasureEventDialog::OpenDialog();
}

void EndlessDealsEventIcon::SetUpIconInternal() {
    if (!EndlessDealsDialog::IsSwitchedOn()) Owner().SetActive(false);
}

void EndlessDealsItemPanel::SetUpEventItemPanel(const IAPTreasureEventOrganizer& organizer, int step,
                                                int activeIndex, Action onStepSuccess,
                                                Action onStepComplete) {
    // Takes the place of the caller's callback, which may be empty and is therefore tested. It
    // holds this panel by plain pointer, so the panel must live until the step is done. Step and
    // index are read when it runs, not when it is made.
    const auto report = [this, onStepSuccess] {
        Log::Info(Format("[EndlessDeals] EndlessDealsItemPanel.OnStepSuccess: Step: {0} ({1})", _stepIndex,
                         _step.IsFreeReward() ? "FREE" : "PAID"));
        if (onStepSuccess) onStepSuccess();
        ProcessRewardsForAnalytics();
    };
    IAPTreasureEventItemPanel::SetUpEventItemPanel(organizer, step, activeIndex, report,
                                                   std::move(onStepComplete));
}

void EndlessDealsItemPanel::Note(std::string_view operation) const {
    Log::Info(Format("[EndlessDeals] EndlessDealsItemPanel.{0}: Step: {1} | IAP: {2}", operation, _stepIndex,
                     !_step.IsFreeReward()));
}

void EndlessDealsItemPanel::ClaimReward() {
    Note("ClaimReward");
    IAPTreasureEventItemPanel::ClaimReward();
}

void EndlessDealsItemPanel::PurchaseProduct() {
    Note("PurchaseProduct");
    // Must come before the base class starts the purchase, so that the step's index is already
    // noted when the store reports it.
    AnalyticsEventService::InitializePurchaseEvent("", "", ToText(_stepIndex));
    IAPTreasureEventItemPanel::PurchaseProduct();
}

// What was bought is reported by the store.
void EndlessDealsItemPanel::ProcessRewardsForAnalytics() const {
    Log::Info(Format("[EndlessDeals] Step ID: {0} | Reward Count: {1} | Video Ad: {2}", _stepIndex,
                     _step.StepRewards.size(), _step.IsVideoAd));
    for (const EventRewardParameter& reward : _step.StepRewards) {
        const bool isCustom = reward.EventReward == EventRewardType::Custom;
        Log::Info(Format("[EndlessDeals] Reward: {0} | Amount: {1}",
                         isCustom ? reward.CustomReward : std::string(NameOf(reward.EventReward)),
                         reward.RewardQuantity));
        // Paid rewards are logged but not sent, or they would be counted a second time beside the
        // store's report.
        if (!_step.IsFreeReward()) continue;
        // The parameter is generic because the currency is a reward type in one case and a custom
        // reward's analytics name in the other.
        const auto send = [&](const auto& currency) {
            AnalyticsEventService::SendCurrencyEvent(reward.RewardQuantity, 0, currency,
                                                     _step.IsVideoAd ? "videoAd" : "homeScreen",
                                                     "endlessDeals", "", 0, ToText(_stepIndex));
        };
        if (isCustom) {
            send(AnalyticsEventUtility::GetAnalyticsCustomRewardName(reward.CustomReward));
        } else {
            send(reward.EventReward);
        }
    }
}

DESCRIBE(EndlessDealsDialog) {}
DESCRIBE(EndlessDealsEventIcon) {}
DESCRIBE(EndlessDealsItemPanel) {}

}
