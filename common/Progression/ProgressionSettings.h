#pragma once
#include "common/Singletons/SingletonDataAsset.h"

namespace Common {

// The numbers and names are stored.
enum class CurrencyType {
    NONE = 0,
    CURRENCY_1 = 1, // coins
    CURRENCY_2 = 2, // "cash" to analytics
    CURRENCY_3 = 3, // what the game makes of it
};

// What the coins of a level in one coin colour are worth.
struct LevelRewardCurrency {
    RECORD(LevelRewardCurrency)
    int coinVariant = 0;
    float amountRatio = 1;
    CurrencyType currencyType = CurrencyType::CURRENCY_1;
};

// What a new player starts with and what lives cost: content/tables/ProgressionSettings.json.
class ProgressionSettings : public SingletonDataAsset<ProgressionSettings> {
    DESCRIBED(ProgressionSettings, SingletonDataAsset<ProgressionSettings>)
public:
    int MinutesForLivesRegen = 30;
    int MaxLives = 5;
    int StartingCoins = 1000;
    int StartingStars = 0;
    int RefillLivesCost = 900; // coins for a full set of lives
    bool UseWinStreaks = true;
    bool DoRandomMode = true; // after the last level go on with random ones
    std::vector<LevelRewardCurrency> LevelRewardCurrencies;
};

}
