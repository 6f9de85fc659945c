/*
 * Passes analytic events on to the registered platforms. A Send method prepares its arguments and
 * gives Tell a pointer to the matching AnalyticsPlatform method; Tell logs the event and calls
 * that method on the live platforms in the order of registration. Nothing is queued, so a platform
 * misses what was sent before it registered. An optional context resolver translates names, but
 * the Send methods do not ask it, so callers translate beforehand. Two events can be held back
 * here: a repeated first store visit, and a sweepstakes entry without its id or user info.
 */
#include "common/Analytics/AnalyticsManager.h"

#include "common/Analytics/AnalyticsContextResolverBase.h"
#include "common/Analytics/AnalyticsPlatform.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

namespace Common {

// Set and read in SendFirstIapStoreVisit, to keep that event from going out a second time.
static const Kept<bool> HasVisitedStore{"IAP_STORE_VISITED"};

// Turns the flag of the season pass methods into the text that platforms receive. The views point
// at literals, so they stay valid after the return.
static std::string_view TrackName(bool isPremium) {
    return isPremium ? "premium" : "free";
}

// Register a platform once: nothing here looks for duplicates, and a second entry would receive
// each event again. The manager keeps a pointer and does not take ownership through this
// reference.
void AnalyticsManager::RegisterPlatform(AnalyticsPlatform& platform) {
    Log::Info("Registering analytics platform: " + platform.Name());
    _platforms.emplace_back(&platform);
}

// Entries that have become null are left out of the answer but stay in _platforms. The result is a
// list of its own, so a platform that registers another while it handles an event does not disturb
// the loop that called it.
std::vector<AnalyticsPlatform*> AnalyticsManager::Platforms() const {
    std::vector<AnalyticsPlatform*> alive;
    for (AnalyticsPlatform* platform : _platforms) {
        if (platform != nullptr) alive.push_back(platform);
    }
    return alive;
}

// Says so in the log, and hands it on.
template <class... Taken, class... Given>
void AnalyticsManager::Tell(Text what, void (AnalyticsPlatform::*send)(Taken...), const Given&... given) {
    // Written before the platforms are asked for, so the event shows in the log even when there is
    // none to receive it.
    Log::Info("AnalyticsManager " + std::string(what));
    // Taken and Given are deduced apart, so an argument may convert on its way to the platform, as
    // a string made by ToText can where a view is taken. Such temporaries end with the call: a
    // platform that needs a text later has to copy it.
    for (AnalyticsPlatform* platform : Platforms()) (platform->*send)(given...);
}

// ---- names

AnalyticsContextResolverBase* AnalyticsManager::ContextResolver() const {
    return _contextResolver;
}

// Null is allowed and brings back the defaults: no type is excluded, the scene name is empty, and
// types go by their own names.
void AnalyticsManager::SetContextResolver(AnalyticsContextResolverBase* resolver) {
    _contextResolver = resolver;
}

// No Send method asks this, so a caller has to do so before it sends.
bool AnalyticsManager::ExcludesType(Text type) const {
    return _contextResolver != nullptr && _contextResolver->ExcludesType(type);
}

std::string AnalyticsManager::GetAnalyticSceneName() const {
    return _contextResolver != nullptr ? _contextResolver->GetSceneAnalyticName() : std::string();
}

// Without a resolver the type comes back as it was, just as the base resolver answers for a type
// missing from its codex.
std::string AnalyticsManager::GetAnalyticNameFromType(Text type) const {
    return _contextResolver != nullptr ? _contextResolver->GetAnalyticNameFromType(type) : std::string(type);
}

// The result is a view into the given text and must not outlive it. "event_42" with the prefix
// "event_" gives "42", a text without the prefix is returned whole, and one that is nothing but
// the prefix gives an empty view.
std::string_view AnalyticsManager::TrimPrefix(Text type, Text prefix) {
    return type.starts_with(prefix) ? type.substr(prefix.size()) : type;
}

// ---- what is handed on

void AnalyticsManager::SendTutorialEvent(Text name, Text description, int step, TutorialState state) {
    Tell("SendTutorialEvent", &AnalyticsPlatform::SendTutorialEvent, name, description, step, state);
}

void AnalyticsManager::SendFTUEComplete() {
    // The log calls this SendFirstTutorialComplete, so search for that name and not for the
    // method's.
    Tell("SendFirstTutorialComplete", &AnalyticsPlatform::SendFTUEComplete);
}

void AnalyticsManager::SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName) {
    Tell("SendTutorialComplete", &AnalyticsPlatform::SendTutorialComplete, gameMode, levelIndex,
         tutorialName);
}

// Game mode and tutorial name are both plain texts, so the compiler does not notice when they are
// swapped. The order also differs from SendTutorialComplete, where the number stands between them.
void AnalyticsManager::SendTutorialSkipped(Text gameMode, Text tutorialName, int stage) {
    Tell("SendTutorialSkipped", &AnalyticsPlatform::SendTutorialSkipped, gameMode, tutorialName, stage);
}

void AnalyticsManager::SendLevelComplete(Text gameMode, int levelIndex) {
    Tell("SendLevelComplete", &AnalyticsPlatform::SendLevelComplete, gameMode, levelIndex);
}

void AnalyticsManager::SendLevelLost(Text gameMode, int levelIndex) {
    Tell("SendLevelLost", &AnalyticsPlatform::SendLevelLost, gameMode, levelIndex);
}

void AnalyticsManager::SendLevelStart(Text gameMode, int levelIndex, int winStreak) {
    Tell("SendLevelStart", &AnalyticsPlatform::SendLevelStart, gameMode, levelIndex, winStreak);
}

void AnalyticsManager::SendLevelContinue(Text gameMode, int levelIndex, Text offerId) {
    Tell("SendLevelContinue", &AnalyticsPlatform::SendLevelContinue, gameMode, levelIndex, offerId);
}

void AnalyticsManager::SendLevelContinueDialogShown(Text gameMode, int levelIndex) {
    Tell("SendLevelContinueDialogShown", &AnalyticsPlatform::SendLevelContinueDialogShown, gameMode,
         levelIndex);
}

void AnalyticsManager::SendLevelRetry(Text gameMode, int levelIndex) {
    Tell("SendLevelRetry", &AnalyticsPlatform::SendLevelRetry, gameMode, levelIndex);
}

void AnalyticsManager::SendLevelExit(Text gameMode, int levelIndex) {
    Tell("SendLevelExit", &AnalyticsPlatform::SendLevelExit, gameMode, levelIndex);
}

// Written out instead of going through Tell, because the platform has two methods of this name. A
// bare pointer to an overloaded method would not tell the template which one is meant.
void AnalyticsManager::SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount,
                                               int balance, Text itemType, Text itemSubtype, Text itemName,
                                               int itemCount, Text details, Text transactionId) {
    Log::Info("AnalyticsManager SendEarnVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms())
        platform->SendEarnVirtualCurrency(currencyName, source, subsource, amount, balance, itemType,
                                          itemSubtype, itemName, itemCount, details, transactionId);
}

// The payload is not unpacked into the long form above. A platform gets whichever form the caller
// chose, so it has to handle both, and in the log the two look the same.
void AnalyticsManager::SendEarnVirtualCurrency(const CurrencyAnalyticPayload& payload) {
    Log::Info("AnalyticsManager SendEarnVirtualCurrency");
    for (AnalyticsPlatform* platform : Platforms()) platform->SendEarnVirtualCurrency(payload);
}

// The amount goes on with its sign untouched; that it is a spending shows in the method alone.
// Amount, balance and item count are all ints, so a swapped pair still compiles.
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

// Eight texts in a row, which the compiler cannot tell apart. When one is added or moved, the
// platform's method and the callers must change in the same way.
void AnalyticsManager::SendInstall(Text type, Text source, Text subSource, Text creativeId,
                                   Text advertisingId, Text city, Text region, Text attributionId) {
    Tell("SendInstall", &AnalyticsPlatform::SendInstall, type, source, subSource, creativeId, advertisingId,
         city, region, attributionId);
}

void AnalyticsManager::SendLaunch() {
    Tell("SendLaunch", &AnalyticsPlatform::SendLaunch);
}

void AnalyticsManager::SendSessionBegin() {
    Tell("SendSessionBegin", &AnalyticsPlatform::SendSessionBegin);
}

// No start time is kept by SendSessionBegin, so the caller has to supply the time. It is handed on
// unconverted, which leaves its unit as an agreement between caller and platforms.
void AnalyticsManager::SendSessionEnd(double time) {
    Tell("SendSessionEnd", &AnalyticsPlatform::SendSessionEnd, time);
}

void AnalyticsManager::SendLocationSwitch(Text newLocationName, int newLocationIndex) {
    Tell("SendLocationSwitch", &AnalyticsPlatform::SendLocationSwitch, newLocationName, newLocationIndex);
}

// Price and currency code belong together and are passed on as given; nothing is converted to a
// common currency here.
void AnalyticsManager::SendMoneyPurchaseSuccess(Text source, Text product, int quantity, float localizedPrice,
                                                Text currencyCode, Text transactionId) {
    Tell("SendMoneyPurchaseSuccess", &AnalyticsPlatform::SendMoneyPurchaseSuccess, source, product, quantity,
         localizedPrice, currencyCode, transactionId);
}

// Unlike the success event this one has no source, and a reason stands in the last place instead
// of the transaction id.
void AnalyticsManager::SendMoneyPurchaseFailed(Text product, int quantity, float localizedPrice,
                                               Text currencyCode, Text reason) {
    Tell("SendMoneyPurchaseFailed", &AnalyticsPlatform::SendMoneyPurchaseFailed, product, quantity,
         localizedPrice, currencyCode, reason);
}

// Platforms take the level as text, so 12 goes out as "12". Both the log and the platform's method
// say SendReset, without the word Event.
void AnalyticsManager::SendEventReset(int level) {
    Tell("SendReset", &AnalyticsPlatform::SendReset, ToText(level));
}

void AnalyticsManager::SendOutOfLives(Text gameMode, int levelIndex) {
    Tell("SendOutOfLives", &AnalyticsPlatform::SendOutOfLives, gameMode, levelIndex);
}

// The number of lives is not worked out here. Whether it already leaves out the lost one is for
// the callers to keep the same everywhere.
void AnalyticsManager::SendLifeLost(Text gameMode, int levelIndex, int livesRemaining) {
    Tell("SendLifeLost", &AnalyticsPlatform::SendLifeLost, gameMode, levelIndex, livesRemaining);
}

void AnalyticsManager::SendAbTestInfo(Text testName, Text testGroup) {
    Tell("SendAbTestInfo", &AnalyticsPlatform::SendAbTestInfo, testName, testGroup);
}

// Takes the same two texts as SendAbTestInfo but has a platform method of its own, so the two
// reports can be counted apart.
void AnalyticsManager::SendAbTestExecutionInfo(Text testName, Text testGroup) {
    Tell("SendAbTestExecutionInfo", &AnalyticsPlatform::SendAbTestExecutionInfo, testName, testGroup);
}

void AnalyticsManager::SendIdlePurchase(Text purchaseName, Text subsource) {
    Tell("SendIdlePurchase", &AnalyticsPlatform::SendIdlePurchase, purchaseName, subsource);
}

void AnalyticsManager::SendIdleBusinessUpgraded(Text businessName, int businessLevel) {
    // The log leaves out the word Idle here, unlike the method's name.
    Tell("SendBusinessUpgraded", &AnalyticsPlatform::SendIdleBusinessUpgraded, businessName, businessLevel);
}

void AnalyticsManager::SendIdleRewardCollected(Text reward, int quantity) {
    Tell("SendIdleRewardCollected", &AnalyticsPlatform::SendIdleRewardCollected, reward, quantity);
}

void AnalyticsManager::SendCrashReport(Text data, int restartCount) {
    Tell("SendCrashReport", &AnalyticsPlatform::SendCrashReport, data, restartCount);
}

void AnalyticsManager::SendPromoEventSeen(Text source, Text subsource, Text details) {
    Tell("SendPromoEventSeen", &AnalyticsPlatform::SendPromoEventSeen, source, subsource, details);
}

// Tier and standing have to arrive as texts already; the milestone methods below take a number and
// turn it into text themselves.
void AnalyticsManager::SendLeaderboardEventComplete(Text source, Text rewardTier, Text leaderboardStanding) {
    Tell("SendLeaderboardEventComplete", &AnalyticsPlatform::SendLeaderboardEventComplete, source, rewardTier,
         leaderboardStanding);
}

void AnalyticsManager::SendLeaderboardPrizesCollected(Text source, Text subsource) {
    Tell("SendLeaderboardPrizesCollected", &AnalyticsPlatform::SendLeaderboardPrizesCollected, source,
         subsource);
}

// Milestone 7 with isPremium set reaches the platform as "7" and "premium".
void AnalyticsManager::SendEventSeasonMilestoneComplete(Text seasonPassId, int milestoneNumber,
                                                        bool isPremium) {
    Tell("SendEventSeasonMilestoneComplete", &AnalyticsPlatform::SendEventSeasonMilestoneComplete,
         seasonPassId, ToText(milestoneNumber), TrackName(isPremium));
}

// There is no track in this event, so looping milestones cannot be told apart as free or premium
// in the data.
void AnalyticsManager::SendEventSeasonLoopingMilestoneComplete(Text seasonPassId, int milestoneNumber) {
    Tell("SendEventSeasonLoopingMilestoneComplete",
         &AnalyticsPlatform::SendEventSeasonLoopingMilestoneComplete, seasonPassId, ToText(milestoneNumber));
}

void AnalyticsManager::SendEventSeasonPassComplete(Text seasonPassId, bool isPremium) {
    Tell("SendEventSeasonPassComplete", &AnalyticsPlatform::SendEventSeasonPassComplete, seasonPassId,
         TrackName(isPremium));
}

// Opening and completing a pass name the track; the start event below carries the pass id alone.
void AnalyticsManager::SendEventSeasonPassOpen(Text seasonPassId, bool isPremium) {
    Tell("SendEventSeasonPassOpen", &AnalyticsPlatform::SendEventSeasonPassOpen, seasonPassId,
         TrackName(isPremium));
}

void AnalyticsManager::SendEventSeasonPassStart(Text seasonPassId) {
    Tell("SendEventSeasonPassStart", &AnalyticsPlatform::SendEventSeasonPassStart, seasonPassId);
}

// The number comes first here, while the season methods start with the id. Milestone 3 of
// "event_spring" goes out as "3" and "spring".
void AnalyticsManager::SendEventEventMilestoneComplete(int milestone, Text eventId) {
    Tell("SendEventEventMilestoneComplete", &AnalyticsPlatform::SendEventEventMilestoneComplete,
         ToText(milestone), TrimPrefix(eventId, "event_"));
}

void AnalyticsManager::SendEventEventComplete(Text eventId) {
    // Trimmed just as in the milestone event, so that both report the same id for one event.
    // Change the prefix in both places together.
    Tell("SendEventEventComplete", &AnalyticsPlatform::SendEventEventComplete, TrimPrefix(eventId, "event_"));
}

void AnalyticsManager::SendFirstIapStoreVisit(Text viewLocation) {
    // Later visits end here, before Tell, and so leave no line in the log either.
    if (HasVisitedStore.Get()) return;
    Tell("SendFirstIapStoreVisit", &AnalyticsPlatform::SendFirstIapStoreVisit, viewLocation);
    // Set whether or not a platform was there to receive the event, so platforms have to be
    // registered before the first visit to the store.
    HasVisitedStore.Set(true);
}

// The five video methods share this order of arguments. The kind of advert stands second, where
// many other methods have the subsource. Nothing here ties a start to its end, so callers must
// send both with the same values.
void AnalyticsManager::SendVideoAd_Start(Text source, Text adType, Text adSubsource, Text details) {
    Tell("SendVideoAd_Start", &AnalyticsPlatform::SendVideoAd_Start, source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Complete(Text source, Text adType, Text adSubsource, Text details) {
    Tell("SendVideoAd_Complete", &AnalyticsPlatform::SendVideoAd_Complete, source, adType, adSubsource,
         details);
}

// Failed, error and unavailable lead to three different platform methods. The manager does not
// judge which one fits; the caller picks it.
void AnalyticsManager::SendVideoAd_Failed(Text source, Text adType, Text adSubsource, Text details) {
    Tell("SendVideoAd_Failed", &AnalyticsPlatform::SendVideoAd_Failed, source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Error(Text source, Text adType, Text adSubsource, Text details) {
    Tell("SendVideoAd_Error", &AnalyticsPlatform::SendVideoAd_Error, source, adType, adSubsource, details);
}

void AnalyticsManager::SendVideoAd_Unavalible(Text source, Text adType, Text adSubsource, Text details) {
    Tell("SendVideoAd_Unavalible", &AnalyticsPlatform::SendVideoAd_Unavalible, source, adType, adSubsource,
         details);
}

// The quantity is the change and the total is the stock, both ints side by side and easy to swap.
// For an infinite grant they are sent as given, with the flag beside them.
void AnalyticsManager::SendGainPowerup(Text source, Text powerupName, int quantityGained, int totalPowerups,
                                       bool isInfinite) {
    Tell("SendGainPowerup", &AnalyticsPlatform::SendGainPowerup, source, powerupName, quantityGained,
         totalPowerups, isInfinite);
}

void AnalyticsManager::SendUsePowerup(Text source, Text powerupName, int quantityUsed, int totalPowerups,
                                      bool isInfinite) {
    Tell("SendUsePowerup", &AnalyticsPlatform::SendUsePowerup, source, powerupName, quantityUsed,
         totalPowerups, isInfinite);
}

// Boosters mirror the power-ups argument for argument but have platform methods of their own. A
// new argument therefore has to be added to all four gain and use methods.
void AnalyticsManager::SendGainBooster(Text source, Text boosterName, int quantityGained, int totalBoosters,
                                       bool isInfinite) {
    Tell("SendGainBooster", &AnalyticsPlatform::SendGainBooster, source, boosterName, quantityGained,
         totalBoosters, isInfinite);
}

void AnalyticsManager::SendUseBooster(Text source, Text boosterName, int quantityUsed, int totalBoosters,
                                      bool isInfinite) {
    Tell("SendUseBooster", &AnalyticsPlatform::SendUseBooster, source, boosterName, quantityUsed,
         totalBoosters, isInfinite);
}

void AnalyticsManager::SendNakamaReport(Text message, Text additionalData) {
    Tell("SendNakamaReport", &AnalyticsPlatform::SendNakamaReport, message, additionalData);
}

void AnalyticsManager::SendSwitchArea(Text source, Text subsource, Text details) {
    // Format makes a temporary string that Tell sees through a view; it lives until the whole call
    // has ended, so this is in order.
    Tell(Format("SendSwitchArea for {0}, {1}, {2}", source, subsource, details),
         &AnalyticsPlatform::SendSwitchArea, source, subsource, details);
}

void AnalyticsManager::SendMenuButtonClicked(Text source, Text subsource, Text details) {
    Tell("SendMenuButtonClicked", &AnalyticsPlatform::SendMenuButtonClicked, source, subsource, details);
}

void AnalyticsManager::SendSweepstakesEntry(Text sweepstakesId, Text userInfo) {
    // Both texts are needed. An entry that lacks one is dropped without a log line, and the caller
    // gets no sign of it.
    if (sweepstakesId.empty() || userInfo.empty()) return;
    Tell("SendSweepstakesEntry", &AnalyticsPlatform::SendSweepstakesEntry, sweepstakesId, userInfo);
}

void AnalyticsManager::SendSyncId(Text source, Text subsource) {
    // The log spells it SendSyncID, with a capital D, which matters in a search that respects
    // case.
    Tell("SendSyncID", &AnalyticsPlatform::SendSyncId, source, subsource);
}

void AnalyticsManager::SendCollectionComplete(Text analyticName, Text source, Text subsource) {
    Tell(Format("SendCollectionComplete for {0}", analyticName), &AnalyticsPlatform::SendCollectionComplete,
         analyticName, source, subsource);
}

void AnalyticsManager::SendEarnCollectionCompletionReward(Text currencyName, Text source, Text subsource,
                                                          Text details) {
    Tell(Format("SendEarnCollectionCompletionReward for [{0}, {1}, {2}, {3}]", currencyName, source,
                subsource, details),
         &AnalyticsPlatform::SendEarnCollectionCompletionReward, currencyName, source, subsource, details);
}

void AnalyticsManager::SendIdleUnlockItem(Text source, Text itemType, Text itemName, Text subsource,
                                          Text details) {
    // The log prints the subsource before the item's type and name, while the platform takes it
    // after them. Do not read the order of arguments off the log.
    Tell(Format("SendIdleUnlockItem for [{0}, {1}, {2}, {3}, {4}]", source, subsource, itemType, itemName,
                details),
         &AnalyticsPlatform::SendIdleUnlockItem, source, itemType, itemName, subsource, details);
}

void AnalyticsManager::SendLevelsAttempt(const LevelsAttemptAnalyticPayload& payload) {
    // One payload and one platform method of this name, so Tell can take the pointer, which it
    // could not for the currency payloads.
    Tell("SendLevelsAttempt", &AnalyticsPlatform::SendLevelsAttempt, payload);
}

void AnalyticsManager::SendIAPPurchaseEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                            Text currency, Text transactionId, Text token, bool isGross,
                                            Text source, Text subsource, Text details, Text promouid,
                                            Text city, Text region, Text country) {
    // Only the event's name is logged, so neither the token nor the transaction id ends up in the
    // log. Seven texts follow isGross, and their order has to match the platform's method.
    Tell("SendIAPPurchaseEvent", &AnalyticsPlatform::SendIAPPurchaseEvent, itemType, itemName, itemAmount,
         revenue, currency, transactionId, token, isGross, source, subsource, details, promouid, city, region,
         country);
}

// The first six arguments are those of the success event in the same order; after them come
// promouid and the reason, without token, gross flag, source or place.
void AnalyticsManager::SendIAPPurchaseFailedEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                                  Text currency, Text transactionId, Text promouid,
                                                  Text failureReason) {
    Tell("SendIAPPurchaseFailedEvent", &AnalyticsPlatform::SendIAPPurchaseFailedEvent, itemType, itemName,
         itemAmount, revenue, currency, transactionId, promouid, failureReason);
}

void AnalyticsManager::SendRAFRewardedEvent(Text referrerId) {
    Tell("SendRAFRewardedEvent", &AnalyticsPlatform::SendRAFRewardedEvent, referrerId);
}

void AnalyticsManager::SendGacha(Text source, Text subsource, Text details) {
    // The details go to the platforms but are left out of the log line.
    Tell(Format("SendGacha for {0}, {1}", source, subsource), &AnalyticsPlatform::SendGacha, source,
         subsource, details);
}

DESCRIBE(AnalyticsManager) {
    // Only the resolver can be filled in by content here; platforms come in through
    // RegisterPlatform while the game runs.
    Field<&Self::_contextResolver>();
}

}
