#pragma once
#include "common/Progression/StatsCache.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Holds the one StatsCache for the whole run, across all scenes.
class InGameStats : public Component {
    DESCRIBED(InGameStats, Component)
public:
    static InGameStats* Instance() { return _instance.Get(); }

    Common::StatsCache& StatsCache() { return _statsCache; }
    void ClearCache() { _statsCache.Clear(); }
    // In the cache, and for the main menu to count.
    static void Count(std::string_view stat, int amount);

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<InGameStats> _instance;
    Common::StatsCache _statsCache;
};

}
