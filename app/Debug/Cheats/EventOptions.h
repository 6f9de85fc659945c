#pragma once
#include "common/Namespaces.h"
#include "engine/Platform/DebugOptions.h"

namespace Snorb {

// Shows the live events, and moves the current collection event on.
class EventOptions : public OptionContainer {
public:
    static constexpr int CollectionEventFinishOffset = 10;
    static constexpr bool VerboseDataPrint = false;

    EventOptions();

    static std::string PendingEvents();
    static std::string LeaderboardModeData();
    static std::string SnorbEventData();
};

}
