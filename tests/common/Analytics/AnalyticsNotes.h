#pragma once
#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/CurrencyChange.h"

// An analytics manager with a platform that remembers what it was told: "+coins 50 =1050 gameplay/level hardCurrency;".
// Its resolver puts every name in angle brackets.
class AnalyticsNotes {
public:
    AnalyticsNotes();
    AnalyticsNotes(const AnalyticsNotes&) = delete;
    ~AnalyticsNotes() { Leave(); }

    // From now on there is no manager.
    void Leave();

    std::string Take() { return std::exchange(notes, {}); }
    std::string notes;  // of currencies, tests and seasons
    std::string levels; // "start:Match313 "
    Common::CurrencyChange last;

private:
    Engine::Ref<Engine::SceneObject> _object;
};
