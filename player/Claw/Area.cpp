/*
 * Joins an area's numbers with its looks, adds up its star costs and rolls for a guaranteed new
 * prize.
 */
#include "player/Claw/Area.h"

#include "engine/Core/Random.h"

#include <numeric>

namespace Snorb {

Area::Area(const AreaData& data, AreaArtMap areaArtDescriptions, const AreaDescription& areaDescription)
    : Name(data.Area), ThemeName(areaDescription.Name), StarsRequiredForPulls(data.Pulls),
      NewPrizeChanceIncrease(data.NewSnorbPercentageIncrease),
      GuaranteedCumulativeNewPrizeAmount(data.GuaranteedTotal),
      AreaArtDescriptions(std::move(areaArtDescriptions)), TotalLevels(data.TotalLevels) {}

int Area::TotalStars() const {
    return std::accumulate(StarsRequiredForPulls.begin(), StarsRequiredForPulls.end(), 0);
}

bool Area::TryHitGuaranteedNewPrizePool(int uniquePrizesOwned) const {
    if (uniquePrizesOwned >= GuaranteedCumulativeNewPrizeAmount) return false;
    // A chance of 25 hits on rolls 1 to 25. From 100 percent on no dice are thrown, though the
    // limit on owned prizes still applies.
    return ForceNewPrize() || Random::Range(1, 100) <= NewPrizeChanceIncrease;
}

}
