#pragma once
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Time/Clock.h"

namespace Common {

// What is free for a while begins when the player has read of it and touches the menu or begins a level, on whichever of his
// computers. What has run out before he then has again.
class FreeTimeWaits {
public:
    explicit FreeTimeWaits(std::string_view key) : _since(key, MergeRule::Latest) { All().push_back(_since); }

    // Before more is given. Of time that is made longer nobody can tell afterwards what had run out.
    static void GiveBackSoFar() { ProgressionHandler::Instance()->GiveBackInfiniteTime(Clock::UtcNow()); }

    // That moment, or the beginning of an earlier wait that still goes on: nobody can tell later what had run out in
    // between.
    static DateTime EarliestOf(DateTime since) {
        for (const Kept<DateTime>& wait : All()) {
            if (wait.Get() != Over) since = std::min(since, BeginningOf(wait));
        }
        return since;
    }

    void Begin() const {
        if (_since.Get() == Over) _since.Set(Clock::UtcNow());
    }
    void End() const { End(_since); }
    static void EndAll() {
        for (const Kept<DateTime>& since : All()) End(since);
    }

private:
    static void End(const Kept<DateTime>& wait) {
        if (wait.Get() == Over) return;
        const DateTime since = BeginningOf(wait);
        wait.Set(Over);
        ProgressionHandler::Instance()->GiveBackInfiniteTime(since);
    }

    static DateTime BeginningOf(const Kept<DateTime>& wait) { return Waits::BeginningOf(wait); }

    // Written, and not deleted: the other computers go by it, too.
    static constexpr DateTime Over = DateTime::MinValue();

    static std::vector<Kept<DateTime>>& All() {
        static std::vector<Kept<DateTime>> all;
        return all;
    }

    Kept<DateTime> _since;
};

}
