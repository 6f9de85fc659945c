#pragma once
#include "common/Namespaces.h"
#include "engine/Platform/DebugOptions.h"
#include "engine/Tasks/Task.h"

namespace Snorb {

// Calls to the server's leaderboards that only log what they are answered. Without a server they do nothing.
class LeaderboardOptions : public OptionContainer {
public:
    LeaderboardOptions();

    static Task<void> GetGlobalList(std::string id);
    static Task<void> GlobalSubmitScore(std::string id, int score);
    static Task<void> EventList(std::string id);
    static Task<void> EventPlus(std::string id, int score);
    static Task<void> EventClaim(std::string id);
    static Task<void> EventRoll(std::string id);
};

}
