/*
 * Connects events with the store, the adverts and the giving of rewards. Buy checks an offer,
 * registers what it brings and starts the purchase, whose outcome returns through the callbacks.
 * PayWithoutEvent gives a step's rewards directly, with no organizer involved. The methods are
 * static and keep no state of their own; the managers they call hold it.
 */
#include "common/Events/Offers/EventPurchases.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/EventManager.h"
#include "common/Events/Offers/IAPEventStepData.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "engine/UI/Text.h"

namespace Common {

bool EventPurchases::IsShowingIAPDialog() {
    return IAPDialogsController::Instance()->IsShowingIAPDialog();
}

bool EventPurchases::IsOnValidDialogTargetScene() {
    return IAPDialogsController::Instance()->IsOnValidDialogTargetScene();
}

void EventPurchases::ShowPrice(Text& label, const std::string& productID) {
    IAPManager* store = IAPManager::Instance();
    // The product ID is copied because the lambda may run long after this call. The label is held
    // by reference only, which is why it is also passed as the listener's owner.
    const auto show = [&label, store, productID] {
        const Product* product = store->GetProduct(productID);
        label.SetText(product != nullptr ? product->metadata.localizedPriceString
                                         : IAPManager::GetNoPriceString());
    };
    // Registered only while the store is still starting. The call below shows what is known now,
    // which is the no-price text if the product can't be found.
    if (!store->IsInitialized()) store->OnInitialize.Add(label, show);
    show();
}

void EventPurchases::Buy(const IAPEventStepData& step, const std::string& analyticsSubsource,
                         const Object& caller, Action onSuccess, Action onFailure) {
    IAPManager& store = *IAPManager::Instance();
    // Nobody buys what this game can't give, or what he owns.
    const CustomRewardsHandler& handler = *EventManager::RewardsHandler();
    const auto isOfUse = [&](const auto& reward) { return handler.Knows(reward) && handler.IsOfUse(reward); };
    // One reward that is unknown or of no use refuses the whole offer, so a bundle with two useful
    // rewards and one owned skin isn't sold.
    if (!store.IsForSale(step.ProductID) || !std::ranges::all_of(step.StepRewards, isOfUse)) {
        const Product* product = store.GetProduct(step.ProductID);
        IAPDialogsController::Instance()->QueueDialog(
            IAPPageType::Failed, product != nullptr ? product->metadata.localizedTitle : "");
        return onFailure();
    }
    // The order and the analytics must be set before the purchase starts, since its call carries
    // only the product ID and the callbacks.
    store.SetOrder(step.ProductID, step.StepRewards);
    store.SetIAPAnalytics(step.AnalyticsItemType, step.ProductID, "", analyticsSubsource);
    // onFailure fills two callback places, so the caller needn't tell the two outcomes apart.
    store.PurchaseProduct(step.ProductID, std::move(onSuccess), onFailure, onFailure, &caller);
}

void EventPurchases::PayWithoutEvent(const BaseEventStepData& step, const std::string& productID) {
    auto* flights = IAPPurchaseRewardAnimationManager::Instance();
    for (const EventRewardParameter& reward : step.StepRewards) {
        // Idle skins are given like the rest but take no part in the animation.
        if (flights != nullptr && reward.EventReward != EventRewardType::IdleSkin)
            flights->AddRewardParameter(reward);
        GiveReward::Give(reward, "store", productID, "");
    }
    // Started once, after the loop, so that the rewards fly together.
    if (flights != nullptr) flights->DistributeRewards();
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        cloud->SaveDataByRewardType(step.StepRewards, true, false, true);
}

void EventPurchases::ShowRewardedAd(const std::string& source, const SceneObject& button,
                                    std::function<void()> onWatched) {
    const AnalyticsManager& analytics = *AnalyticsManager::Instance();
    const auto tellOfNone = EventDingDongFactory::NoAdvertNotice(button);
    const bool isShown =
        AdsProviderBase::AdsAreEnabled() &&
        AdsProviderBase::ShowRewardedAd(
            [onWatched, tellOfNone](const std::string&, bool wasWatched) {
                wasWatched ? onWatched() : tellOfNone();
            },
            source, "", analytics.GetAnalyticSceneName(), analytics.GetAnalyticNameFromType(source));
    // Reached with false also when adverts are disabled, as the provider isn't asked then.
    if (!isShown) tellOfNone();
}

}
