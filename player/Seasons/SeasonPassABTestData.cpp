#include "player/Seasons/SeasonPassABTestData.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(SeasonPassABTestData) {
    Field<&Self::ProductId>();
    Field<&Self::IsActive>();
    Field<&Self::TestName>();
    Field<&Self::VariantGroup>();
    Field<&Self::StartTimeText>("StartTime");
    Field<&Self::EndTimeText>("EndTime");
}

}
