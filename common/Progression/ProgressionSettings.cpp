/*
 * Names the members of the progression settings and their reward entries to the engine's
 * description system, so a new setting needs its own Field line here.
 */
#include "common/Progression/ProgressionSettings.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(LevelRewardCurrency) {
    Field<&Self::coinVariant>();
    Field<&Self::amountRatio>();
    Field<&Self::currencyType>();
}

DESCRIBE(ProgressionSettings) {
    Field<&Self::MinutesForLivesRegen>();
    Field<&Self::MaxLives>();
    Field<&Self::StartingCoins>();
    Field<&Self::StartingStars>();
    Field<&Self::RefillLivesCost>();
    Field<&Self::UseWinStreaks>();
    Field<&Self::DoRandomMode>();
    Field<&Self::LevelRewardCurrencies>();
}

}
