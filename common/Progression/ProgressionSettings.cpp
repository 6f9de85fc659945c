#include "common/Progression/ProgressionSettings.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(LevelRewardCurrency) {
    Field("coinVariant", &Self::coinVariant);
    Field("amountRatio", &Self::amountRatio);
    Field("currencyType", &Self::currencyType);
}

DESCRIBE(ProgressionSettings) {
    Field("MinutesForLivesRegen", &Self::MinutesForLivesRegen);
    Field("MaxLives", &Self::MaxLives);
    Field("StartingCoins", &Self::StartingCoins);
    Field("StartingStars", &Self::StartingStars);
    Field("RefillLivesCost", &Self::RefillLivesCost);
    Field("UseWinStreaks", &Self::UseWinStreaks);
    Field("DoRandomMode", &Self::DoRandomMode);
    Field("LevelRewardCurrencies", &Self::LevelRewardCurrencies);
}

}
