#pragma once
#include "engine/Core/Object.h"
#include "server_client/Namespaces.h"

#include <string>

namespace QuorNakama {

// Where the game server is, and its two keys. The keys are secrets of whoever runs it: never log them.
struct NakamaKey {
    RECORD(NakamaKey)

    std::string Scheme = "http";
    std::string ServerIp;
    int PortNumber = 7350;
    std::string ServerKey; // lets a client sign players in
    std::string HttpKey;   // lets it make calls without a player
};

}
