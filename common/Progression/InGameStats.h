/*
 * Gives all callers the same cache by reference, through a component that takes its slot when
 * created.
 */
#pragma once
#include "common/Progression/StatsCache.h"
#include "common/Singletons/LastingSlot.h"

namespace Common {

// Holds the one StatsCache for the whole run, across all scenes.
class InGameStats : public Component {
    DESCRIBED(InGameStats, Component)
public:
    static InGameStats* Instance() { return _instance.Get(); }

    Common::StatsCache& StatsCache() { return _statsCache; }
    // Empties the cache in place, so references handed out before still point to the one in use.
    void ClearCache() { _statsCache.Clear(); }
    static void Count(std::string_view stat, int amount);

protected:
    void OnCreated() override { _instance.Take(*this); }

private:
    static inline LastingSlot<InGameStats> _instance{"Boot/Progress"};
    Common::StatsCache _statsCache;
};

}
