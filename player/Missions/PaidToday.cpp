#include "player/Missions/PaidToday.h"

#include "common/Cloud/Receipt.h"
#include "common/Time/TimeUtility.h"
#include "common/Values/Kept.h"

namespace Snorb {

static const Kept<std::set<std::string>> Paid{"PaidToday", MergeRule::Joined};
static const Kept<std::map<std::string, DateTime>> Times{"PaidTodayAt", MergeRule::Joined};
static const Kept<std::map<std::string, int>> Steps{"StepsToday", MergeRule::Amount};

static std::string OfToday(const std::string& name) {
    return Format("{0}_{1}", TimeUtility::TimestampEndOfDay(), name);
}

// An older game keeps no time: what it has paid counts from now.
std::optional<DateTime> PaidToday::TimeOf(const std::string& name) {
    if (!Paid.Get().contains(OfToday(name))) return std::nullopt;
    return Times.Get().try_emplace(OfToday(name), Clock::UtcNow()).first->second;
}

void PaidToday::Pay(const std::string& name, const std::function<void()>& pay) {
    const Receipt receipt(OfToday(name));
    pay();
    std::set<std::string> names = Paid.Get();
    std::erase_if(names, [today = OfToday("")](const std::string& one) { return !one.starts_with(today); });
    names.insert(OfToday(name));
    Paid.Set(names);
    std::map<std::string, DateTime> times = Times.Get();
    std::erase_if(times, [&](const auto& time) { return !names.contains(time.first); });
    times[OfToday(name)] = Clock::UtcNow();
    Times.Set(times);
}

std::optional<int> StepsToday::Of(const std::string& name) {
    const std::map<std::string, int> steps = Steps.Get();
    const auto found = steps.find(OfToday(name));
    return found != steps.end() ? std::optional(found->second) : std::nullopt;
}

void StepsToday::Set(const std::string& name, int count) {
    std::map<std::string, int> steps = Steps.Get();
    std::erase_if(steps, [today = OfToday("")](const auto& one) { return !one.first.starts_with(today); });
    steps[OfToday(name)] = count;
    Steps.Set(steps);
}

}
