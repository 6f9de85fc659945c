#pragma once
#include "common/Json/ReadableList.h"
#include "common/Rewards/EventRewardParameter.h"

#include <vector>

namespace Snorb {

struct AdminReward {
    RECORD(AdminReward)

    std::string Type;       // the name of an EventRewardType
    std::string CustomType; // the id of a custom reward
    int Amount = 0;
};

// A gift from the game's makers that waits on the server, with its message. A letter is a message alone.
struct AdminRewardEntry {
    RECORD(AdminRewardEntry)

    std::string Key; // of its object on the server
    std::string Header, Message;
    ReadableList<AdminReward> Rewards;
    std::string Gift; // the name on its receipt

    // Without what this game does not have, and what comes to nothing.
    std::vector<EventRewardParameter> Payable() const;
};

}
