/*
 * Notes what was paid and how many steps were made, under keys that begin with the end of the day.
 * A new day needs no reset, since its keys differ and nothing is found under them. Pay writes the
 * name and its time; Has and TimeOf read them.
 */
#include "player/Missions/PaidToday.h"

#include "common/Cloud/Receipt.h"
#include "common/Values/Kept.h"

namespace Snorb {

static const Kept<std::set<std::string>> Paid{"PaidToday", MergeRule::Joined};
static const Kept<std::map<std::string, DateTime>> Times{"PaidTodayAt", MergeRule::Joined};
static const Kept<std::map<std::string, int>> Steps{"StepsToday", MergeRule::Amount};

static std::string OfDay(int end, const std::string& name) {
    // An end of 86400 and the name gift give 86400_gift. As the end comes first, sorted containers
    // hold the days in order, which DropEarliest relies on.
    return Format("{0}_{1}", end, name);
}

static std::string OfToday(const std::string& name) {
    return OfDay(TimeUtility::TimestampEndOfDay(), name);
}

// The clock may be wrong, and what is dropped here is gone on the player's other computers, too. So some days stay.
static void DropEarliest(auto& entries, const auto& nameOf) {
    constexpr size_t MostKept = 30;
    // Taking the maximum first keeps the unsigned subtraction from wrapping: 33 entries give 3, 12
    // give 0.
    size_t surplus = std::max(entries.size(), MostKept) - MostKept;
    std::erase_if(entries, [&, today = OfToday("")](const auto& entry) {
        // Entries of today are passed over without using up the surplus, even if a clock that ran
        // ahead has left later days behind them.
        return surplus > 0 && !nameOf(entry).starts_with(today) && surplus-- > 0;
    });
}

bool PaidToday::Has(const std::string& name, int endOfDay) {
    return Paid.Get().contains(OfDay(endOfDay, name));
}

// An older game keeps no time: what it has paid counts from now.
std::optional<DateTime> PaidToday::TimeOf(const std::string& name) {
    if (!Has(name)) return std::nullopt;
    return Times.Get().try_emplace(OfToday(name), Clock::UtcNow()).first->second;
}

void PaidToday::Pay(const std::string& name, const std::function<void()>& pay, int endOfDay) {
    const std::string paid = OfDay(endOfDay, name);
    const Receipt receipt(paid);
    pay();
    // Read only after pay() has run, so that names noted during it are kept. If pay() throws,
    // nothing is noted.
    std::set<std::string> names = Paid.Get();
    names.insert(paid);
    DropEarliest(names, std::identity());
    Paid.Set(names);
    std::map<std::string, DateTime> times = Times.Get();
    std::erase_if(times, [&](const auto& time) { return !names.contains(time.first); });
    times[paid] = Clock::UtcNow();
    Times.Set(times);
}

std::optional<int> StepsToday::Of(const std::string& name) {
    const std::map<std::string, int> steps = Steps.Get();
    const auto found = steps.find(OfToday(name));
    return found != steps.end() ? std::optional(found->second) : std::nullopt;
}

void StepsToday::Set(const std::string& name, int count) {
    std::map<std::string, int> steps = Steps.Get();
    // Replaces the count, so the caller passes the day's whole sum, not what was added.
    steps[OfToday(name)] = count;
    DropEarliest(steps, [](const auto& entry) { return entry.first; });
    Steps.Set(steps);
}

}
