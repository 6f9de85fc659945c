/*
 * Maps the price test's fields to their names in the remote configuration, and registers a check
 * of its two times in the same format that StartTime and EndTime later parse them with.
 */
#include "player/Seasons/SeasonPassABTestData.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Snorb {

static const RemoteCheck<SeasonPassABTestData> times{[](const SeasonPassABTestData& test) {
    return Mistakes::InTimes({"StartTime", test.StartTimeText}, {"EndTime", test.EndTimeText},
                             test.DateTimeFormat);
}};

DESCRIBE(SeasonPassABTestData) {
    Field<&Self::ProductId>();
    Field<&Self::IsActive>();
    Field<&Self::TestName>();
    Field<&Self::VariantGroup>();
    Field<&Self::StartTimeText>("StartTime");
    Field<&Self::EndTimeText>("EndTime");
}

}
