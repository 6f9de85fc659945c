#pragma once
#include "common/Namespaces.h"

#include <functional>
#include <string>

namespace Snorb {

// What comes once a day, as missions do, and was paid today on whichever of the player's computers.
struct PaidToday {
    static bool Has(const std::string& name);
    static void Pay(const std::string& name, const std::function<void()>& pay);
};

}
