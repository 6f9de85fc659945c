#pragma once
#include "engine/Tasks/Task.h"
#include "server_client/Wire/NakamaKey.h"

namespace QuorNakama {

// Lets the server count players who are too young to be known to it. The call says nothing of who makes it.
class NakamaAgeAnalytic {
public:
    static constexpr const char* RPC_NAME = "under_age_incr";

    // Always completes.
    static Task<void> SendCollectionDisabledAnalytic(std::optional<NakamaKey> nakamaKey);
};

}
