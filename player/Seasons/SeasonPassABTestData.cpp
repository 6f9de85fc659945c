#include "player/Seasons/SeasonPassABTestData.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(SeasonPassABTestData) {
    Field("ProductId", &Self::ProductId);
    Field("IsActive", &Self::IsActive);
    Field("TestName", &Self::TestName);
    Field("VariantGroup", &Self::VariantGroup);
    Field("StartTime", &Self::StartTimeText);
    Field("EndTime", &Self::EndTimeText);
}

}
