#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

struct LevelsAttemptAnalyticPayload;

// One change of something that the player owns, as analytics wants to know it.
struct CurrencyChange {
    std::string currencyName, source, subsource;
    int amount = 0;  // how much came or went, never negative but for a gift of less than nothing
    int balance = 0; // what the player has now
    std::string itemType, itemSubtype, itemName;
    int itemCount = 0;
    std::string details, transactionId;
    bool operator==(const CurrencyChange&) const = default;
};

// Hands the game's events on to the analytics platforms. Nothing depends on its answers.
class IAnalyticsManager : public OptionalService<IAnalyticsManager> {
public:
    virtual void SendLevelStart(std::string_view gameMode, int levelIndex, int winStreak) = 0;
    virtual void SendLevelComplete(std::string_view gameMode, int levelIndex) = 0;
    virtual void SendLevelLost(std::string_view gameMode, int levelIndex) = 0;
    virtual void SendLevelContinueDialogShown(std::string_view gameMode, int levelIndex) = 0;
    virtual void SendLevelContinue(std::string_view gameMode, int levelIndex, std::string_view offerId) = 0;
    virtual void SendLevelRetry(std::string_view gameMode, int levelIndex) = 0;
    virtual void SendLevelExit(std::string_view gameMode, int levelIndex) = 0;
    virtual void SendLevelsAttempt(const LevelsAttemptAnalyticPayload&) {}

    virtual void SendEarnVirtualCurrency(const CurrencyChange& change) = 0;
    virtual void SendSpendVirtualCurrency(const CurrencyChange& change) = 0;

    virtual void SendAbTestInfo(std::string_view testName, std::string_view testGroup) = 0;
    virtual void SendAbTestExecutionInfo(std::string_view testName, std::string_view testGroup) = 0;
    virtual void SendCrashReport(std::string_view message, int restartCount) = 0;

    // What the platforms call something that the game calls by this key.
    virtual std::string GetAnalyticNameFromType(std::string_view type) = 0;
    // The same, and the key itself where there is no manager.
    static std::string NameOf(std::string_view type) {
        IAnalyticsManager* manager = Instance();
        return manager != nullptr ? manager->GetAnalyticNameFromType(type) : std::string(type);
    }
};

}
