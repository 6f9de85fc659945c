#pragma once
#include "common/Analytics/CurrencyAnalyticPayload.h"
#include "common/Posts/PlacementType.h"
#include "player/Inventory/CharacterSource.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

struct Season;

// What the analysis calls the things that the game counts in enumerations and payout names.
class AnalyticsEventUtility {
public:
    using Text = std::string_view;

    // These three answer the member's own name where the analysis has none.
    static Text GetAnalyticsCharacterSourceName(CharacterSource source);
    static Text GetAnalyticsEventRewardName(EventRewardType kind);
    static Text GetAnalyticsRewardName(RewardType kind);
    static EventRewardType GetEventRewardType(Text analyticsName, bool isInfinite);

    // These three answer the empty text for what they don't know.
    static Text GetAnalyticsRewardItemType(Text analyticsName);
    static Text GetAnalyticsRewardItemSubtype(Text rewardTypeName);
    static Text GetAnalyticsPayoutName(Text payoutName);

    static std::string GetAnalyticsCustomRewardName(Text customRewardId);
    static std::string GetAnalyticsSeasonName(int legacySeasonId);
    static std::string GetAnalyticsSeasonName(const Season* season);
    static int GetAnalyticsCharacterUnlockSize(PlacementType size);
    static Text GetCurrentStorePlatformName() { return "googlePlay"; }

    // What the player has of coins, lives or green cash; 0 for all else.
    static int GetCurrencyTotalAmount(EventRewardType kind);
    static int GetCurrencyTotalAmount(RewardType kind);

    static DoubleParts SplitInt(int value) { return DoubleParts::Of(float(value)); }
};

}
