#pragma once
#include "player/Claw/AreaData.h"
#include "player/Claw/AreaInfoDescriptions.h"

namespace Snorb {

// One area of the claw machine, its numbers and its looks together. AreaService owns them.
struct Area {
    Area() = default;
    Area(const AreaData& data, AreaArtMap areaArtDescriptions, const AreaDescription& areaDescription);
    static Area Empty() { return {}; }

    std::string Name;
    LocalisedText ThemeName; // what the player reads
    std::vector<int> StarsRequiredForPulls;
    int NewPrizeChanceIncrease = 0; // percent
    int GuaranteedCumulativeNewPrizeAmount = 0;
    AreaArtMap AreaArtDescriptions;
    int TotalLevels = 0;

    int TotalStars() const;
    int TotalPulls() const { return int(StarsRequiredForPulls.size()); }
    bool ForceNewPrize() const { return NewPrizeChanceIncrease > 99; }
    // Throws the dice for whether the next prize must be one that the player lacks.
    bool TryHitGuaranteedNewPrizePool(int uniquePrizesOwned) const;
};

}
