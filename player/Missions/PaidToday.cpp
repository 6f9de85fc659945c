#include "player/Missions/PaidToday.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/Receipt.h"
#include "common/Time/TimeUtility.h"
#include "player/Save/StoredValues.h"

namespace Snorb {

static constexpr const char* PaidTodayKey = "PaidToday";
static const FollowsPlayer paid{MergeRule::Joined, {PaidTodayKey}};

static std::string OfToday(const std::string& name) {
    return Format("{0}_{1}", TimeUtility::TimestampEndOfDay(), name);
}

bool PaidToday::Has(const std::string& name) {
    return StoredNames::LoadSet(PaidTodayKey).contains(OfToday(name));
}

void PaidToday::Pay(const std::string& name, const std::function<void()>& pay) {
    const Receipt receipt(OfToday(name));
    pay();
    std::set<std::string> names = StoredNames::LoadSet(PaidTodayKey);
    std::erase_if(names, [today = OfToday("")](const std::string& one) { return !one.starts_with(today); });
    names.insert(OfToday(name));
    StoredNames::Save(PaidTodayKey, names);
}

}
