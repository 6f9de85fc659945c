#include "player/Missions/PaidToday.h"

#include "common/Cloud/Receipt.h"
#include "common/Time/TimeUtility.h"
#include "common/Values/Kept.h"

namespace Snorb {

static const Kept<std::set<std::string>> Paid{"PaidToday", MergeRule::Joined};

static std::string OfToday(const std::string& name) {
    return Format("{0}_{1}", TimeUtility::TimestampEndOfDay(), name);
}

bool PaidToday::Has(const std::string& name) {
    return Paid.Get().contains(OfToday(name));
}

void PaidToday::Pay(const std::string& name, const std::function<void()>& pay) {
    const Receipt receipt(OfToday(name));
    pay();
    std::set<std::string> names = Paid.Get();
    std::erase_if(names, [today = OfToday("")](const std::string& one) { return !one.starts_with(today); });
    names.insert(OfToday(name));
    Paid.Set(names);
}

}
