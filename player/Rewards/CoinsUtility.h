#pragma once
#include "common/Namespaces.h"

#include <string_view>

namespace Snorb {

class CoinsUtility {
public:
    // Gives the coins of a daily goal. The source only stands in the log.
    static void Add(int amount, std::string_view source);
};

}
