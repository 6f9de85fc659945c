#pragma once
#include "common/Analytics/Zorvath/ZorvathEventBase.h"
#include "engine/Text/Format.h"
#include "player/Analytics/AnalyticsEventData.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

struct Season;

// Builds in-house analytics events: a feature calls it with plain values, at any time, and nothing comes back. Where the
// values of a report arrive at different moments, it remembers them for the run.
//
// The source stands in three files: this one's, AnalyticsEventService_Levels.cpp and _Currencies.cpp.
class AnalyticsEventService {
public:
    using Text = std::string_view;

    // ---- The player and the session

    static void SendInstallEvent();
    static void SendSessionBeginEvent(Text nakamaUserId);
    static void SendSessionEndEvent(); // nothing unless one has begun
    static void SendPlayerDataEvent(Text advertisingId);
    static void SendABTestEvent(Text testName, Text groupId);

    // ---- Tutorials, missions and menus

    static void SendTutorialProgressEvent(Text tutorialName, Text detailedName, int step);
    static void SendTutorialCompleteEvent();
    static void SendDailyMissionEvent(Text name, Text source, Text chainName, int chainNumber,
                                      int chainTotalQuests, QuestProgressionState state);
    static void SendDailyMissionActionEvent(Text eventName, Text source = {}, Text subsource = {},
                                            Text details = {});
    static void SendMenuButtonEvent(Text source, Text subsource, Text details = {});
    static void SendPopupCTAEvent(Text source, Text subsource, Text details = {});

    // ---- The feed and the collection

    static const Snorb::FeedPostEventData& FeedPostEventData();
    static void UpdateFeedPostData(Text lastViewedPostId, Text lastViewedCharacterId, Text lastSharedPostId);
    static void SendFeedActionEvent(Text eventName, Text source = {}, Text subsource = {}, Text details = {});
    static void SendUnlockEvent(Text source, Text itemType, Text itemName, Text subsource, Text details,
                                int itemLevel);
    static void SendSwitchAreaEvent(Text newArea, Text oldArea, int areaNumber);
    static void SendCollectionScoreEvent(int earnedAmount, int previousAmount);
    // Empty for an id that is not known.
    static std::string GetAnalyticsStickerName(Text stickerId);
    static std::string GetAnalyticsBackgroundName(Text backgroundId);

    // ---- Purchases. What was prepared fills the empty values of the next purchase, and only of that.

    static const Snorb::PurchaseEventData& PurchaseEventData();
    static void InitializePurchaseEvent(Text source, Text subsource, Text details);
    static void ClearPurchaseEvent();
    static void SendPurchaseEvent(Text itemType, Text itemName, float revenue, Text currency,
                                  Text transactionID, Text source = {}, Text subsource = {},
                                  Text details = {});
    static void SendPurchaseFailedEvent(Text itemType, Text itemName, float revenue, Text currency,
                                        Text failureReason);
    static void SendViewPromoEvent(Text source, Text productId);

    // ---- Adverts. What was prepared fills the empty values of every report until the next is prepared.

    static void InitializeVideoAdEvent(Text source, Text subsource, Text details);
    static VideoAdEventData GetVideoAdEventDataOverrides(Text source, Text subsource, Text details);
    static void SendVideoAdEvent(Text eventName, Text source, Text subsource, Text details);
    static void SendVideoAdStartEvent(Text source = {}, Text subsource = {}, Text details = {});
    static void SendVideoAdCompleteEvent(Text source = {}, Text subsource = {}, Text details = {});
    static void SendVideoAdFailedEvent(Text source = {}, Text subsource = {}, Text details = {});

    // ---- Seasons. Milestones count from 1.

    static void SetAnalyticsCurrentSeasonId(const Season* currentSeason);
    static const std::string& GetAnalyticsCurrentSeasonId();
    static void SendSeasonPassOpenEvent(Text seasonPassId, bool isSeasonPassVipActive);
    static void SendSeasonPassStartEvent(Text seasonPassId);
    static void SendSeasonMilestoneEvent(Text seasonPassId, int seasonPassMilestone,
                                         bool isSeasonPassVipActive);
    static void SendSeasonPassCompleteEvent(Text seasonPassId, bool isSeasonPassVipActive);
    static void SendSeasonLoopingMilestoneEvent(Text seasonPassId, bool isSeasonPassVipActive, int loopCount);
    static void SendSeasonContentSummaryEvent(Text seasonPassId, int seasonPassMilestone);
    static void SendSeasonContentSummaryItemsEvent(Text itemName, Text itemType, int itemCount,
                                                   Text seasonPassId, int seasonPassMilestone, Text summaryId,
                                                   Text subsource);

    // ---- An attempt at a level: initialized, updated, finalized, and then sent once

    static const Snorb::LevelAttemptEventData& LevelAttemptEventData();
    static void InitializeLevelAttempt(int levelIndex, Text levelDifficulty, bool isBonusLevel,
                                       bool isPluskMode, int winStreak, int bonusWinStreak, int startCoins,
                                       int startMoves, int startLives, bool tryAgain = false);
    static void TryAgainLevelAttempt(int winStreak, int bonusWinStreak, int startCoins, int startLives);
    static void UpdateLevelAttempt(bool continueUsed, int movesLeft);
    static void FinalizeLevelAttempt(Text levelOutcome, int endCoins); // "win", "loss" or "abort"
    static void SendLevelAttemptsEvent();                              // nothing unless one is pending
    static void SendLevelAttemptsEvent(const Snorb::LevelAttemptEventData& attempt);
    static void SendFirebaseLevelCompleteEvent(int levelIndex);
    static void SendSingularLevelCompleteEvent(int levelIndex);

    // ---- How far the running collection event has come through a level

    static const Snorb::CollectionEventData& CollectionEventData();
    static void InitializeEventMilestone();
    static void FinalizeEventMilestone();
    static void SendEventMilestoneCompleteEvent(int milestoneNumber, Text eventId);
    static void SendEventCompleteEvent(Text eventId);

    // ---- Currencies. A total below 1 is looked up; an empty item type or subtype is derived.

    static void SendCurrencyEvent(int amount, int totalAmount, RewardType rewardType, Text source,
                                  Text subsource, Text itemType = {}, int itemCount = 0, Text details = {},
                                  Text transactionId = {}, Text itemSubtype = {});
    static void SendCurrencyEvent(int amount, int totalAmount, EventRewardType rewardType, Text source,
                                  Text subsource, Text itemType = {}, int itemCount = 0, Text details = {},
                                  Text transactionId = {}, Text itemSubtype = {});
    // "allBoosters" and "allPowerups" are sent as one event for each kind.
    static void SendCurrencyEvent(int amount, int totalAmount, Text currencyName, Text source, Text subsource,
                                  Text itemType = {}, int itemCount = 0, Text details = {},
                                  Text transactionId = {}, Text itemSubtype = {});
    static void SendSpendCurrencyEvent(int amount, int totalAmount, EventRewardType rewardType, Text source,
                                       Text subsource, Text itemType = {}, int itemCount = 0,
                                       Text details = {}, Text itemName = {});
    static void SendSpendCurrencyEvent(int amount, int totalAmount, Text currencyName, Text source,
                                       Text subsource, Text itemType = {}, int itemCount = 0,
                                       Text details = {}, Text itemName = {});
    static int GetCustomCurrencyTotalAmount(EventRewardType rewardType, Text customRewardName);
    static bool IsValidCurrencyName(Text currencyName);

private:
    struct CurrencyReport;
    // A value that the log shows of an event.
    struct Shown {
        Shown(Text label, const auto& value) : label(label), text(ToText(value)) {}
        Text label;
        std::string text;
    };

    static void Send(std::shared_ptr<ZorvathEventBase> event, std::initializer_list<Shown> shown,
                     Text name = {});
    // The log shows the first so many of the three values.
    static void SendAction(Text name, Text source, Text subsource, Text details, int shownValues = 3);
    static void SendMilestoneToProductAnalytics(Text name);
    static void SendMilestoneToAttribution(Text name);

    static void UpdateBoosterAndPowerupStartCount();
    static void UpdateInfiniteBoosterStartCount();
    static void UpdateWinstreakBurstStartCount(int bonusWinstreak);
    static void UpdateBoosterAndPowerupEndCount();

    static void SendCurrencyReport(const CurrencyReport& report, const std::function<int()>& balance);
    static int GetTotalAmountByName(Text currencyName);
};

}
