#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Finds the drawers of the device store, for those who sign players in. Another server, or one that has lost its records,
// knows the same player by another account: his drawer bears the name of the last one, and answers to the former ones, too.
class Drawers {
public:
    static bool IsOpenOneOf(std::string_view account);
    // Whether others have played here, too.
    static bool HasClosed();
    // The name of the closed drawer that answers to an account; empty where there is none.
    static std::string ClosedOneOf(std::string_view account);
    // From now on this closed drawer answers to that account, too.
    static void AddAccount(const std::string& drawer, std::string_view account);
    // The account that DeviceStore::SetHome has named.
    static std::string Home();
};

}
