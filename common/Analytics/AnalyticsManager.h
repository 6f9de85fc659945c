/*
 * Gives callers one object to report game events to, so that they need not know which platforms
 * are listening. OnCreated puts the manager in the slot that Instance reads, and
 * AnalyticsPlatform::OnStarted dereferences Instance to call RegisterPlatform, so a manager has to
 * be in place before a platform starts. The Send methods largely mirror those of AnalyticsPlatform
 * by name, and Tell takes one platform method together with the values for it.
 */
#pragma once
#include "common/Singletons/LastingSlot.h"
#include "common/TutorialKit/TutorialState.h"

namespace Common {

class AnalyticsContextResolverBase;
class AnalyticsPlatform;
struct CurrencyAnalyticPayload;
struct LevelsAttemptAnalyticPayload;

// Hands what the kit and the game report to every registered AnalyticsPlatform, in order. It knows no back-end, and
// nothing depends on it.
class AnalyticsManager : public Component {
    DESCRIBED(AnalyticsManager, Component)
public:
    using Text = std::string_view;

    static AnalyticsManager* Instance() { return _instance.Get(); }

    void RegisterPlatform(AnalyticsPlatform& platform);

    // ---- Names. Without a resolver nothing is renamed or excluded.

    AnalyticsContextResolverBase* ContextResolver() const;
    void SetContextResolver(AnalyticsContextResolverBase* resolver);
    bool ExcludesType(Text type) const;
    std::string GetAnalyticSceneName() const;
    std::string GetAnalyticNameFromType(Text type) const;
    // Returns a view, not an owned string as the two methods above do. The characters behind it
    // must outlive the result, so do not keep what comes back from a temporary string.
    static Text TrimPrefix(Text type, Text prefix);

    // ---- Tutorials

    void SendTutorialEvent(Text name, Text description, int step, TutorialState state);
    void SendFTUEComplete();
    void SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName);
    void SendTutorialSkipped(Text gameMode, Text tutorialName, int stage);

    // ---- Levels

    void SendLevelComplete(Text gameMode, int levelIndex);
    void SendLevelLost(Text gameMode, int levelIndex);
    void SendLevelStart(Text gameMode, int levelIndex, int winStreak);
    // Virtual, like SendLevelRetry, so a derived manager can change what is reported. Tell and the
    // platform list are private, so an override reaches the platforms only by calling the Send
    // methods of this class.
    virtual void SendLevelContinue(Text gameMode, int levelIndex, Text offerId);
    void SendLevelContinueDialogShown(Text gameMode, int levelIndex);
    virtual void SendLevelRetry(Text gameMode, int levelIndex);
    void SendLevelExit(Text gameMode, int levelIndex);

    // ---- Currencies

    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId);
    void SendEarnVirtualCurrency(const CurrencyAnalyticPayload& payload);
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId);
    void SendSpendVirtualCurrency(const CurrencyAnalyticPayload& payload);

    // ---- The app, purchases, lives and tests

    void SendInstall(Text type, Text source, Text subSource, Text creativeId, Text advertisingId, Text city,
                     Text region, Text attributionId);
    void SendLaunch();
    void SendSessionBegin();
    void SendSessionEnd(double time);
    void SendLocationSwitch(Text newLocationName, int newLocationIndex);
    void SendMoneyPurchaseSuccess(Text source, Text product, int quantity, float localizedPrice,
                                  Text currencyCode, Text transactionId);
    void SendMoneyPurchaseFailed(Text product, int quantity, float localizedPrice, Text currencyCode,
                                 Text reason);
    // AnalyticsPlatform has no method of this name. Its SendReset takes a Text, which an int does
    // not convert to, so the level cannot be handed to it as it is.
    void SendEventReset(int level);
    void SendOutOfLives(Text gameMode, int levelIndex);
    void SendLifeLost(Text gameMode, int levelIndex, int livesRemaining);
    void SendAbTestInfo(Text testName, Text testGroup);
    void SendAbTestExecutionInfo(Text testName, Text testGroup);

    // ---- Idle games and crashes

    void SendIdlePurchase(Text purchaseName, Text subsource);
    void SendIdleBusinessUpgraded(Text businessName, int businessLevel);
    void SendIdleRewardCollected(Text reward, int quantity);
    void SendCrashReport(Text data, int restartCount);

    // ---- Offers, events and seasons

    void SendPromoEventSeen(Text source, Text subsource, Text details);
    void SendLeaderboardEventComplete(Text source, Text rewardTier, Text leaderboardStanding);
    void SendLeaderboardPrizesCollected(Text source, Text subsource);
    // The platform method of the same name takes three Texts, so the number and the flag must be
    // turned into text first, and that text must live until the last platform has returned. The
    // same goes for the int and bool values down to SendEventEventMilestoneComplete.
    void SendEventSeasonMilestoneComplete(Text seasonPassId, int milestoneNumber, bool isPremium);
    void SendEventSeasonLoopingMilestoneComplete(Text seasonPassId, int milestoneNumber);
    void SendEventSeasonPassComplete(Text seasonPassId, bool isPremium);
    void SendEventSeasonPassOpen(Text seasonPassId, bool isPremium);
    void SendEventSeasonPassStart(Text seasonPassId);
    // Takes the number first and the id second, the reverse of the season milestone reports above.
    void SendEventEventMilestoneComplete(int milestone, Text eventId);
    void SendEventEventComplete(Text eventId);
    void SendFirstIapStoreVisit(Text viewLocation); // once for each device

    // ---- Adverts

    void SendVideoAd_Start(Text source, Text adType, Text adSubsource, Text details);
    void SendVideoAd_Complete(Text source, Text adType, Text adSubsource, Text details);
    void SendVideoAd_Failed(Text source, Text adType, Text adSubsource, Text details);
    void SendVideoAd_Error(Text source, Text adType, Text adSubsource, Text details);
    void SendVideoAd_Unavalible(Text source, Text adType, Text adSubsource, Text details);

    // ---- Powerups and boosters

    void SendGainPowerup(Text source, Text powerupName, int quantityGained, int totalPowerups,
                         bool isInfinite);
    void SendUsePowerup(Text source, Text powerupName, int quantityUsed, int totalPowerups, bool isInfinite);
    void SendGainBooster(Text source, Text boosterName, int quantityGained, int totalBoosters,
                         bool isInfinite);
    void SendUseBooster(Text source, Text boosterName, int quantityUsed, int totalBoosters, bool isInfinite);

    // ---- The server, menus and collections

    void SendNakamaReport(Text message, Text additionalData);
    void SendSwitchArea(Text source, Text subsource, Text details);
    void SendMenuButtonClicked(Text source, Text subsource, Text details);
    void SendSweepstakesEntry(Text sweepstakesId, Text userInfo);
    void SendSyncId(Text source, Text subsource);
    void SendCollectionComplete(Text analyticName, Text source, Text subsource);
    void SendEarnCollectionCompletionReward(Text currencyName, Text source, Text subsource, Text details);
    void SendIdleUnlockItem(Text source, Text itemType, Text itemName, Text subsource, Text details);

    // ---- Whole records

    void SendLevelsAttempt(const LevelsAttemptAnalyticPayload& payload);
    // The last seven parameters are all Text, so two swapped arguments still compile and are
    // reported under the wrong names. Keep the order equal to that in AnalyticsPlatform.
    virtual void SendIAPPurchaseEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                      Text currency, Text transactionId, Text token, bool isGross,
                                      Text source, Text subsource, Text details, Text promouid, Text city,
                                      Text region, Text country);
    virtual void SendIAPPurchaseFailedEvent(Text itemType, Text itemName, int itemAmount, float revenue,
                                            Text currency, Text transactionId, Text promouid,
                                            Text failureReason);
    virtual void SendRAFRewardedEvent(Text referrerId);
    void SendGacha(Text source, Text subsource, Text details);

protected:
    // Makes this object the one that Instance returns. A derived manager that overrides OnCreated
    // has to call this version too.
    void OnCreated() override { _instance.Replace(*this); }

private:
    // Returns a vector of its own, so a loop over the result stays valid even if a platform
    // registers during a send and _platforms grows.
    std::vector<AnalyticsPlatform*> Platforms() const;
    // Taken and Given are deduced separately, so a std::string can be given where the platform
    // method takes a Text. The values come by const reference because the same ones serve several
    // platforms and must not be moved from. An overloaded method such as SendEarnVirtualCurrency
    // needs a cast to the wanted signature, as deduction cannot choose between the two.
    template <class... Taken, class... Given>
    void Tell(Text what, void (AnalyticsPlatform::*send)(Taken...), const Given&... given);

    Ref<AnalyticsContextResolverBase> _contextResolver;
    std::vector<Ref<AnalyticsPlatform>> _platforms;

    static inline LastingSlot<AnalyticsManager> _instance{"Boot/AnalyticsManager"};
};

}
