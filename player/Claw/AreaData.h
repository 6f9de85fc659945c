#pragma once
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Snorb {

// One area of the claw machine in numbers.
struct AreaData {
    RECORD(AreaData)

    std::string Area;       // its name in logs and analytics
    int TotalLevels = 0;    // of this area and all before it
    std::vector<int> Pulls; // the stars that each pull costs
    // The chance in percent that a pull brings a Snorbel that the player lacks, while fewer than GuaranteedTotal
    // different ones are owned.
    int NewSnorbPercentageIncrease = 0;
    int GuaranteedTotal = 0;
};

class AreaDataContainer : public BaseSheetDataContainer {
    DESCRIBED(AreaDataContainer, BaseSheetDataContainer)
public:
    std::vector<AreaData> AreaDataList;

protected:
    void OnLoaded() override;
};

}
