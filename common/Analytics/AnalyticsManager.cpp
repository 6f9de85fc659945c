#include "common/Analytics/AnalyticsManager.h"

#include "common/Analytics/AnalyticsContextResolverBase.h"
#include "common/Analytics/AnalyticsPlatform.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

static constexpr std::string_view StoreVisitedKey = "IAP_STORE_VISITED";

static std::string_view TrackName(bool isPremium) {
    return isPremium ? "premium" : "free";
}

void AnalyticsManager::OnCreated() {
    _instance.Replace(*this);
    Owner().KeepAcrossScenes();
}

void AnalyticsManager::RegisterPlatform(AnalyticsPlatform& platform) {
    Log::Info("Registering analytics platform: " + platform.Name());
    _platforms.emplace_back(&platform);
}

std::vector<AnalyticsPlatform*> AnalyticsManager::Platforms() const {
    std::vector<AnalyticsPlatform*> alive;
    for (AnalyticsPlatform* platform : _platforms) {
        if (platform != nullptr) alive.push_back(platform);
    }
    return alive;
}

// ---- names

AnalyticsContextResolverBase* AnalyticsManager::ContextResolver() const {
    return _contextResolver;
}

void AnalyticsManager::SetContextResolver(AnalyticsContextResolverBase* resolver) {
    _contextResolver = resolver;
}

bool AnalyticsManager::ExcludesType(Text type) const {
    return _contextResolver != nullptr && _contextResolver->ExcludesType(type);
}

std::string AnalyticsManager::GetAnalyticSceneName() const {
    return _contextResolver != nullptr ? _contextResolver->GetSceneAnalyticName() : std::string();
}

std::string AnalyticsManager::GetAnalyticNameFromType(Text type) const {
    return _contextResolver != nullptr ? _contextResolver->GetAnalyticNameFromType(type) : std::string(type);
}

std::string AnalyticsManager::NameOf(Text type) {
    return Instance() != nullptr ? Instance()->GetAnalyticNameFromType(type) : std::string(type);
}

std::string_view AnalyticsManager::TrimPrefix(Text type, Text prefix) {
    return type.starts_with(prefix) ? type.substr(prefix.size()) : type;
}

// ---- what is handed on

void AnalyticsManager::SendTutorialEvent(Text name, Text description, int step, TutorialState state) {
    Log::Info("AnalyticsManager SendTutorialEvent");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendTutorialEvent(name, description, step, state);
}

void AnalyticsManager::SendFTUEComplete() {
    Log::Info("AnalyticsManager SendFirstTutorialComplete");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendFTUEComplete();
}

void AnalyticsManager::SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName) {
    Log::Info("AnalyticsManager SendTutorialComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendTutorialComplete(gameMode, levelIndex, tutorialName);
}

void AnalyticsManager::SendTutorialSkipped(Text gameMode, Text tutorialName, int stage) {
    Log::Info("AnalyticsMAnager SendTutorialSkipped");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendTutorialSkipped(gameMode, tutorialName, stage);
}

void AnalyticsManager::SendLevelComplete(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendLevelComplete");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelComplete(gameMode, levelIndex);
}

void AnalyticsManager::SendLevelLost(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendLevelLost");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelLost(gameMode, levelIndex);
}

void AnalyticsManager::SendLevelStart(Text gameMode, int levelIndex, int winStreak) {
    Log::Info("AnalyticsManager SendLevelStart");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelStart(gameMode, levelIndex, winStreak);
}

void AnalyticsManager::SendLevelContinue(Text gameMode, int levelIndex, Text offerId) {
    Log::Info("AnalyticsManager SendLevelContinue");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLevelContinue(gameMode, levelIndex, offerId);
}

void AnalyticsManager::SendLevelContinueDialogShown(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendLevelContinueDialogShown");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLevelContinueDialogShown(gameMode, levelIndex);
}

void AnalyticsManager::SendLevelRetry(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendLevelRetry");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelRetry(gameMode, levelIndex);
}

void AnalyticsManager::SendLevelExit(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendLevelExit");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelExit(gameMode, levelIndex);
}

void AnalyticsManager::SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount,
                                               int balance, Text itemType, Text itemSubtype, Text itemName,
                                               int itemCount, Text details, Text transactionId) {
    Log::Info("AnalyticsManager SendEarnVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEarnVirtualCurrency(currencyName, source, subsource, amount, balance, itemType,
                                          itemSubtype, itemName, itemCount, details, transactionId);
}

void AnalyticsManager::SendEarnVirtualCurrency(const CurrencyAnalyticPayload& payload) {
    Log::Info("AnalyticsManager SendEarnVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendEarnVirtualCurrency(payload);
}

void AnalyticsManager::SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount,
                                                int balance, Text itemType, Text itemSubtype, Text itemName,
                                                int itemCount, Text details, Text transactionId) {
    Log::Info("AnalyticsManager SendSpendVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendSpendVirtualCurrency(currencyName, source, subsource, amount, balance, itemType,
                                           itemSubtype, itemName, itemCount, details, transactionId);
}

void AnalyticsManager::SendSpendVirtualCurrency(const CurrencyAnalyticPayload& payload) {
    Log::Info("AnalyticsManager SendSpendVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSpendVirtualCurrency(payload);
}

void AnalyticsManager::SendInstall(Text type, Text source, Text subSource, Text creativeId,
                                   Text advertisingId, Text city, Text region, Text attributionId) {
    Log::Info("AnalyticsManager SendInstall");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendInstall(type, source, subSource, creativeId, advertisingId, city, region,
                              attributionId);
}

void AnalyticsManager::SendLaunch() {
    Log::Info("AnalyticsManager SendLaunch");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLaunch();
}

void AnalyticsManager::SendSessionBegin() {
    Log::Info("AnalyticsManager SendSessionBegin");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSessionBegin();
}

void AnalyticsManager::SendSessionEnd(double time) {
    Log::Info("AnalyticsManager SendSessionEnd");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSessionEnd(time);
}

void AnalyticsManager::SendLocationSwitch(Text newLocationName, int newLocationIndex) {
    Log::Info("AnalyticsManager SendLocationSwitch");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLocationSwitch(newLocationName, newLocationIndex);
}

void AnalyticsManager::SendMoneyPurchaseSuccess(Text source, Text product, int quantity, float localizedPrice,
                                                Text currencyCode, Text transactionId) {
    Log::Info("AnalyticsManager SendMoneyPurchaseSuccess");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendMoneyPurchaseSuccess(source, product, quantity, localizedPrice, currencyCode,
                                           transactionId);
}

void AnalyticsManager::SendMoneyPurchaseFailed(Text product, int quantity, float localizedPrice,
                                               Text currencyCode, Text reason) {
    Log::Info("AnalyticsManager SendMoneyPurchaseFailed");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendMoneyPurchaseFailed(product, quantity, localizedPrice, currencyCode, reason);
}

void AnalyticsManager::SendEventReset(int level) {
    Log::Info("AnalyticsManager SendReset");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendReset(ToText(level));
}

void AnalyticsManager::SendOutOfLives(Text gameMode, int levelIndex) {
    Log::Info("AnalyticsManager SendOutOfLives");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendOutOfLives(gameMode, levelIndex);
}

void AnalyticsManager::SendLifeLost(Text gameMode, int levelIndex, int livesRemaining) {
    Log::Info("AnalyticsManager SendLifeLost");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLifeLost(gameMode, levelIndex, livesRemaining);
}

void AnalyticsManager::SendAbTestInfo(Text testName, Text testGroup) {
    Log::Info("AnalyticsManager SendAbTestInfo");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendAbTestInfo(testName, testGroup);
}

void AnalyticsManager::SendAbTestExecutionInfo(Text testName, Text testGroup) {
    Log::Info("AnalyticsManager SendAbTestExecutionInfo");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendAbTestExecutionInfo(testName, testGroup);
}

void AnalyticsManager::SendIdlePurchase(Text purchaseName, Text subsource) {
    Log::Info("AnalyticsManager SendIdlePurchase");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendIdlePurchase(purchaseName, subsource);
}

void AnalyticsManager::SendIdleBusinessUpgraded(Text businessName, int businessLevel) {
    Log::Info("AnalyticsManager SendBusinessUpgraded");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendIdleBusinessUpgraded(businessName, businessLevel);
}

void AnalyticsManager::SendIdleRewardCollected(Text reward, int quantity) {
    Log::Info("AnalyticsManager SendIdleRewardCollected");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendIdleRewardCollected(reward, quantity);
}

void AnalyticsManager::SendCrashReport(Text data, int restartCount) {
    Log::Info("AnalyticsManager SendCrashReport");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendCrashReport(data, restartCount);
}

void AnalyticsManager::SendPromoEventSeen(Text source, Text subsource, Text details) {
    Log::Info("AnalyticsManager SendPromoEventSeen");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendPromoEventSeen(source, subsource, details);
}

void AnalyticsManager::SendLeaderboardEventComplete(Text source, Text rewardTier, Text leaderboardStanding) {
    Log::Info("AnalyticsManager SendLeaderboardEventComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLeaderboardEventComplete(source, rewardTier, leaderboardStanding);
}

void AnalyticsManager::SendLeaderboardPrizesCollected(Text source, Text subsource) {
    Log::Info("AnalyticsManager SendLeaderboardPrizesCollected");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendLeaderboardPrizesCollected(source, subsource);
}

void AnalyticsManager::SendEventSeasonMilestoneComplete(Text seasonPassId, int milestoneNumber,
                                                        bool isPremium) {
    Log::Info("AnalyticsManager SendEventSeasonMilestoneComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventSeasonMilestoneComplete(seasonPassId, ToText(milestoneNumber),
                                                   TrackName(isPremium));
}

void AnalyticsManager::SendEventSeasonLoopingMilestoneComplete(Text seasonPassId, int milestoneNumber) {
    Log::Info("AnalyticsManager SendEventSeasonLoopingMilestoneComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventSeasonLoopingMilestoneComplete(seasonPassId, ToText(milestoneNumber));
}

void AnalyticsManager::SendEventSeasonPassComplete(Text seasonPassId, bool isPremium) {
    Log::Info("AnalyticsManager SendEventSeasonPassComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventSeasonPassComplete(seasonPassId, TrackName(isPremium));
}

void AnalyticsManager::SendEventSeasonPassOpen(Text seasonPassId, bool isPremium) {
    Log::Info("AnalyticsManager SendEventSeasonPassOpen");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventSeasonPassOpen(seasonPassId, TrackName(isPremium));
}

void AnalyticsManager::SendEventSeasonPassStart(Text seasonPassId) {
    Log::Info("AnalyticsManager SendEventSeasonPassStart");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendEventSeasonPassStart(seasonPassId);
}

void AnalyticsManager::SendEventEventMilestoneComplete(int milestone, Text eventId) {
    Log::Info("AnalyticsManager SendEventEventMilestoneComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventEventMilestoneComplete(ToText(milestone), TrimPrefix(eventId, "event_"));
}

void AnalyticsManager::SendEventEventComplete(Text eventId) {
    Log::Info("AnalyticsManager SendEventEventComplete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEventEventComplete(TrimPrefix(eventId, "event_"));
}

void AnalyticsManager::SendFirstIapStoreVisit(Text viewLocation) {
    if (DeviceStore::GetInt(StoreVisitedKey) != 0) return;
    Log::Info("AnalyticsManager SendFirstIapStoreVisit");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendFirstIapStoreVisit(viewLocation);
    DeviceStore::SetInt(StoreVisitedKey, 1);
}

void AnalyticsManager::SendVideoAd_Start(Text source, Text adType, Text adSubsource, Text details) {
    Log::Info("AnalyticsManager SendVideoAd_Start");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendVideoAd_Start(source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Complete(Text source, Text adType, Text adSubsource, Text details) {
    Log::Info("AnalyticsManager SendVideoAd_Complete");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendVideoAd_Complete(source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Failed(Text source, Text adType, Text adSubsource, Text details) {
    Log::Info("AnalyticsManager SendVideoAd_Failed");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendVideoAd_Failed(source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Error(Text source, Text adType, Text adSubsource, Text details) {
    Log::Info("AnalyticsManager SendVideoAd_Error");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendVideoAd_Error(source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Unavalible(Text source, Text adType, Text adSubsource, Text details) {
    Log::Info("AnalyticsManager SendVideoAd_Unavalible");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendVideoAd_Unavalible(source, adType, adSubsource, details);
}

void AnalyticsManager::SendGainPowerup(Text source, Text powerupName, int quantityGained, int totalPowerups,
                                       bool isInfinite) {
    Log::Info("AnalyticsManager SendGainPowerup");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendGainPowerup(source, powerupName, quantityGained, totalPowerups, isInfinite);
}

void AnalyticsManager::SendUsePowerup(Text source, Text powerupName, int quantityUsed, int totalPowerups,
                                      bool isInfinite) {
    Log::Info("AnalyticsManager SendUsePowerup");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendUsePowerup(source, powerupName, quantityUsed, totalPowerups, isInfinite);
}

void AnalyticsManager::SendGainBooster(Text source, Text boosterName, int quantityGained, int totalBoosters,
                                       bool isInfinite) {
    Log::Info("AnalyticsManager SendGainBooster");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendGainBooster(source, boosterName, quantityGained, totalBoosters, isInfinite);
}

void AnalyticsManager::SendUseBooster(Text source, Text boosterName, int quantityUsed, int totalBoosters,
                                      bool isInfinite) {
    Log::Info("AnalyticsManager SendUseBooster");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendUseBooster(source, boosterName, quantityUsed, totalBoosters, isInfinite);
}

void AnalyticsManager::SendNakamaReport(Text message, Text additionalData) {
    Log::Info("AnalyticsManager SendNakamaReport");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendNakamaReport(message, additionalData);
}

void AnalyticsManager::SendSwitchArea(Text source, Text subsource, Text details) {
    Log::Info(Format("AnalyticsManager SendSwitchArea for {0}, {1}, {2}", source, subsource, details));
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSwitchArea(source, subsource, details);
}

void AnalyticsManager::SendMenuButtonClicked(Text source, Text subsource, Text details) {
    Log::Info("AnalyticsManager SendMenuButtonClicked");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendMenuButtonClicked(source, subsource, details);
}

void AnalyticsManager::SendSweepstakesEntry(Text sweepstakesId, Text userInfo) {
    if (sweepstakesId.empty() || userInfo.empty()) return;
    Log::Info("AnalyticsManager SendSweepstakesEntry");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSweepstakesEntry(sweepstakesId, userInfo);
}

void AnalyticsManager::SendSyncId(Text source, Text subsource) {
    Log::Info("AnalyticsManager SendSyncID");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendSyncId(source, subsource);
}

void AnalyticsManager::SendCollectionComplete(Text analyticName, Text source, Text subsource) {
    Log::Info(Format("AnalyticsManager SendCollectionComplete for {0}", analyticName));
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendCollectionComplete(analyticName, source, subsource);
}

void AnalyticsManager::SendEarnCollectionCompletionReward(Text currencyName, Text source, Text subsource,
                                                          Text details) {
    Log::Info(Format("AnalyticsManager SendEarnCollectionCompletionReward for [{0}, {1}, {2}, {3}]",
                     currencyName, source, subsource, details));
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEarnCollectionCompletionReward(currencyName, source, subsource, details);
}

void AnalyticsManager::SendIdleUnlockItem(Text source, Text itemType, Text itemName, Text subsource,
                                          Text details) {
    Log::Info(Format("AnalyticsManager SendIdleUnlockItem for [{0}, {1}, {2}, {3}, {4}]", source, subsource,
                     itemType, itemName, details));
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendIdleUnlockItem(source, itemType, itemName, subsource, details);
}

void AnalyticsManager::SendLevelsAttempt(const LevelsAttemptAnalyticPayload& payload) {
    for (AnalyticsPlatform* platform : Platforms()) platform->SendLevelsAttempt(payload);
}

void AnalyticsManager::SendIAPPurchaseEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                            Text currency, Text transactionId, Text token, bool isGross,
                                            Text source, Text subsource, Text details, Text promouid,
                                            Text city, Text region, Text country) {
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendIAPPurchaseEvent(itemType, itemName, itemAmount, revenue, currency, transactionId,
                                       token, isGross, source, subsource, details, promouid, city, region,
                                       country);
}

void AnalyticsManager::SendIAPPurchaseFailedEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                                  Text currency, Text transactionId, Text promouid,
                                                  Text failureReason) {
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendIAPPurchaseFailedEvent(itemType, itemName, itemAmount, revenue, currency, transactionId,
                                             promouid, failureReason);
}

void AnalyticsManager::SendRAFRewardedEvent(Text referrerId) {
    for (AnalyticsPlatform* platform : Platforms()) platform->SendRAFRewardedEvent(referrerId);
}

void AnalyticsManager::SendGacha(Text source, Text subsource, Text details) {
    Log::Info(Format("AnalyticsManager SendGacha for {0}, {1}", source, subsource));
    for (AnalyticsPlatform* platform : Platforms()) platform->SendGacha(source, subsource, details);
}

DESCRIBE(AnalyticsManager) {
    Field<&Self::_contextResolver>();
}

}
