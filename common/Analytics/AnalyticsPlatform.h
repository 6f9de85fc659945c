/*
 * Defines the reports that a back-end can receive, each a virtual method with an empty body, so
 * that a back-end writes code only for those it wants. OnStarted registers the object with the
 * AnalyticsManager, which from then on can call it through this base type. The reports return
 * nothing, so a platform cannot answer or refuse one. Text arguments are views of characters owned
 * elsewhere: a platform that queues a report for later has to copy them into strings.
 */
#pragma once
#include "common/Namespaces.h"
#include "common/TutorialKit/TutorialState.h"
#include "engine/Scene/Component.h"

namespace Common {

// Declared only by name, since the methods take them by reference. A platform that reads a record
// has to include its definition.
struct CurrencyAnalyticPayload;
struct LevelsAttemptAnalyticPayload;

// One back-end behind the AnalyticsManager, with which it registers when it starts. It overrides the operations
// that it cares about, and must not throw: its error would reach whoever reported.
class AnalyticsPlatform : public Component {
    DESCRIBED(AnalyticsPlatform, Component)
public:
    using Text = std::string_view;

    // Where something came from or went.
    static constexpr Text MISC_PRODUCTS__NULL = "";
    static constexpr Text MISC_PRODUCTS__LEVEL = "level";
    static constexpr Text MISC_PRODUCTS__LEVEL_RETRY = "level_retry";
    static constexpr Text MISC_PRODUCTS__LEVEL_CONTINUE = "level_continue";
    static constexpr Text MISC_PRODUCTS__END_OF_CONTENT = "end_of_content";
    static constexpr Text MISC_PRODUCTS__MISC = "misc";
    static constexpr Text MISC_PRODUCTS__COINS_EVENT = "coins_event";
    static constexpr Text MISC_PRODUCTS__LIVES_EVENT = "lives_event";
    // Holds a space where the other two-word values have an underscore, so compare with the
    // constant rather than with a text typed from memory.
    static constexpr Text MISC_PRODUCTS__HEART_REFILL = "heart refill";

    // ---- Tutorials

    virtual void SendTutorialEvent(Text name, Text description, int step, TutorialState state) {}
    virtual void SendEventTutorialStep(Text gameMode, int levelIndex, Text tutorialName,
                                       int tutorialStageIndex, bool starting) {}
    virtual void SendFTUEComplete() {}
    virtual void SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName) {}
    virtual void SendTutorialSkipped(Text gameMode, Text tutorialName, int stage) {}

    // ---- Levels

    virtual void SendLevelComplete(Text gameMode, int levelIndex) {}
    virtual void SendLevelLost(Text gameMode, int levelIndex) {}
    // The win streak comes with the start alone. SendLevelComplete and SendLevelLost carry just
    // the mode and the index, so a platform that wants the streak there has to remember it from
    // here.
    virtual void SendLevelStart(Text gameMode, int levelIndex, int winStreak) {}
    virtual void SendLevelContinue(Text gameMode, int levelIndex, Text offerId) {}
    virtual void SendLevelContinueDialogShown(Text gameMode, int levelIndex) {}
    virtual void SendLevelRetry(Text gameMode, int levelIndex) {}
    virtual void SendLevelExit(Text gameMode, int levelIndex) {}

    // ---- Currencies

    virtual void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount,
                                         int balance, Text itemType, Text itemSubtype, Text itemName,
                                         int itemCount, Text details, Text transactionId) {}
    // A separate virtual from the long form above: neither body calls the other, so a platform
    // that overrides one does not receive calls to the other. Overriding one also hides the other
    // for calls made through the derived type, though not for calls through AnalyticsPlatform. The
    // spending pair works the same way.
    virtual void SendEarnVirtualCurrency(const CurrencyAnalyticPayload& payload) {}
    virtual void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount,
                                          int balance, Text itemType, Text itemSubtype, Text itemName,
                                          int itemCount, Text details, Text transactionId) {}
    virtual void SendSpendVirtualCurrency(const CurrencyAnalyticPayload& payload) {}

    // ---- The app, purchases, lives and tests

    virtual void SendInstall(Text type, Text source, Text subSource, Text creativeId, Text advertisingId,
                             Text city, Text region, Text attributionId) {}
    virtual void SendLaunch() {}
    virtual void SendSessionBegin() {}
    virtual void SendSessionEnd(double time) {}
    virtual void SendLocationSwitch(Text newLocationName, int newLocationIndex) {}
    // A float keeps about seven significant digits: a price of 1234567.89 arrives as 1234567.875.
    // Round it to the decimals of the currency before showing or comparing it.
    virtual void SendMoneyPurchaseSuccess(Text source, Text product, int quantity, float localizedPrice,
                                          Text currencyCode, Text transactionId) {}
    virtual void SendMoneyPurchaseFailed(Text product, int quantity, float localizedPrice, Text currencyCode,
                                         Text reason) {}
    virtual void SendReset(Text source) {}
    virtual void SendOutOfLives(Text gameMode, int levelIndex) {}
    virtual void SendLifeLost(Text gameMode, int levelIndex, int livesRemaining) {}
    virtual void SendAbTestInfo(Text testName, Text testGroup) {}
    virtual void SendAbTestExecutionInfo(Text testName, Text testGroup) {}

    // ---- Idle games and crashes

    virtual void SendIdlePurchase(Text purchaseName, Text subsource) {}
    virtual void SendIdleBusinessUpgraded(Text businessName, int businessLevel) {}
    virtual void SendIdleRewardCollected(Text reward, int quantity) {}
    virtual void SendCrashReport(Text data, int restartCount) {}

    // ---- Offers, events and seasons

    virtual void SendPromoEventSeen(Text source, Text subsource, Text details) {}
    virtual void SendLeaderboardEventComplete(Text source, Text rewardTier, Text leaderboardStanding) {}
    virtual void SendLeaderboardPrizesCollected(Text source, Text subsource) {}
    // The flag is Text here, although the manager takes a bool. A Text has no truth value, so a
    // platform must compare its characters with the wording that the manager sends.
    virtual void SendEventSeasonMilestoneComplete(Text source, Text subsource, Text isPremium) {}
    virtual void SendEventSeasonLoopingMilestoneComplete(Text source, Text subsource) {}
    virtual void SendEventSeasonPassComplete(Text source, Text subsource) {}
    virtual void SendEventSeasonPassOpen(Text source, Text subsource) {}
    virtual void SendEventSeasonPassStart(Text source) {}
    // The manager's method of this name takes a milestone number and an event id. Both arrive here
    // as Text, so the compiler cannot notice if they change places.
    virtual void SendEventEventMilestoneComplete(Text source, Text subsource) {}
    virtual void SendEventEventComplete(Text source) {}
    virtual void SendFirstIapStoreVisit(Text viewLocation) {}

    // ---- Adverts

    virtual void SendVideoAd_Start(Text source, Text adType, Text adSubsource, Text details) {}
    // The five advert reports share one parameter list in one order, so a platform can pass them
    // all to a single helper.
    virtual void SendVideoAd_Complete(Text source, Text adType, Text adSubsource, Text details) {}
    virtual void SendVideoAd_Failed(Text source, Text adType, Text adSubsource, Text details) {}
    virtual void SendVideoAd_Error(Text source, Text adType, Text adSubsource, Text details) {}
    // Spelled as in AnalyticsManager. An override under another spelling would be a new method,
    // and calls would still end in this empty body; the override keyword turns such a slip into a
    // compile error.
    virtual void SendVideoAd_Unavalible(Text source, Text adType, Text adSubsource, Text details) {}

    // ---- Powerups and boosters

    virtual void SendGainPowerup(Text source, Text powerupName, int quantityGained, int totalPowerups,
                                 bool isInfinite) {}
    virtual void SendUsePowerup(Text source, Text powerupName, int quantityUsed, int totalPowerups,
                                bool isInfinite) {}
    virtual void SendGainBooster(Text source, Text boosterName, int quantityGained, int totalBoosters,
                                 bool isInfinite) {}
    virtual void SendUseBooster(Text source, Text boosterName, int quantityUsed, int totalBoosters,
                                bool isInfinite) {}

    // ---- The server, menus and collections

    virtual void SendNakamaReport(Text message, Text additionalData) {}
    virtual void SendSwitchArea(Text source, Text subsource, Text details) {}
    virtual void SendMenuButtonClicked(Text source, Text subsource, Text details) {}
    virtual void SendSweepstakesEntry(Text sweepstakesId, Text userInfo) {}
    virtual void SendSyncId(Text source, Text subsource) {}
    virtual void SendCollectionComplete(Text analyticName, Text source, Text subsource) {}
    // Names a currency but carries no amount, unlike SendEarnVirtualCurrency, so a platform cannot
    // add it to a running total from these arguments.
    virtual void SendEarnCollectionCompletionReward(Text currencyName, Text source, Text subsource,
                                                    Text details) {}
    virtual void SendIdleUnlockItem(Text source, Text itemType, Text itemName, Text subsource, Text details) {
    }

    // ---- Whole records

    virtual void SendLevelsAttempt(const LevelsAttemptAnalyticPayload& payload) {}
    virtual void SendIAPPurchaseEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                      Text currency, Text transactionId, Text token, bool isGross,
                                      Text source, Text subsource, Text details, Text promouid, Text city,
                                      Text region, Text country) {}
    // Matches SendIAPPurchaseEvent for the first six parameters and then departs from it: the
    // seventh is promouid here but token there. Code shared by the two must not go by position
    // beyond the sixth.
    virtual void SendIAPPurchaseFailedEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                            Text currency, Text transactionId, Text promouid,
                                            Text failureReason) {}
    virtual void SendRAFRewardedEvent(Text referrerId) {}
    virtual void SendGacha(Text source, Text subsource, Text details) {}
    virtual void SendEventVoteContest(Text source, Text subsource, Text details) {}

protected:
    // Performs the registration. A platform that overrides OnStarted for its own setup has to call
    // this version as well, or the manager never learns of it.
    void OnStarted() override;
};

}
