/*
 * Replaces part of the AnalyticsPlatform interface, so that code which reports through the base
 * class reaches these versions by virtual call. The reports concern tutorials, levels, virtual
 * currency, powerups and boosters, among others; for whatever is not overridden here, the
 * behaviour of the base class stands. The reports return nothing, so a caller cannot learn from
 * them whether an event went out.
 */
#pragma once
#include "common/Analytics/AnalyticsPlatform.h"

namespace Snorb {

// Turns some of what is reported into the named events of ProductAnalytics.
class FirebaseAnalyticsPlatform : public AnalyticsPlatform {
    DESCRIBED(FirebaseAnalyticsPlatform, AnalyticsPlatform)
public:
    using AnalyticsPlatform::SendEarnVirtualCurrency;
    using AnalyticsPlatform::SendSpendVirtualCurrency;

    void SendEventTutorialStep(Text gameMode, int levelIndex, Text tutorialName, int tutorialStageIndex,
                               bool starting) override;
    void SendTutorialComplete(Text gameMode, int levelIndex, Text tutorialName) override;
    void SendLevelComplete(Text gameMode, int levelIndex) override;
    void SendLevelStart(Text gameMode, int levelIndex, int winStreak) override;
    void SendLevelContinue(Text gameMode, int levelIndex, Text offerId) override;
    void SendLevelExit(Text gameMode, int levelIndex) override;
    // Overriding one overload hides the base's others of the same name, hence the
    // using-declaration above. Amount and balance are neighbouring ints, so the compiler does not
    // notice when a caller swaps them.
    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId) override;
    // Needs a using-declaration of its own, since hiding goes by name.
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId) override;
    void SendPromoEventSeen(Text source, Text subsource, Text details) override;
    void SendLeaderboardEventComplete(Text source, Text rewardTier, Text leaderboardStanding) override;
    void SendLeaderboardPrizesCollected(Text source, Text subsource) override;
    void SendFirstIapStoreVisit(Text viewLocation) override;
    // The quantity of this one report comes before the total; both are ints, so a swapped pair
    // still compiles.
    void SendGainPowerup(Text source, Text powerupName, int quantityGained, int totalPowerups,
                         bool isInfinite) override;
    void SendUsePowerup(Text source, Text powerupName, int quantityUsed, int totalPowerups,
                        bool isInfinite) override;
    void SendGainBooster(Text source, Text boosterName, int quantityGained, int totalBoosters,
                         bool isInfinite) override;
    void SendUseBooster(Text source, Text boosterName, int quantityUsed, int totalBoosters,
                        bool isInfinite) override;
    void SendMenuButtonClicked(Text source, Text subsource, Text details) override;
};

}
