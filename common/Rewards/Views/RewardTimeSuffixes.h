#pragma once
#include "common/Namespaces.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

// How rewards that last a time write it: "45m", and from an hour on in whole hours, "2h".
struct RewardTimeSuffixes {
    LocalisedText minutes{"Events", "minutes_short"}, hours{"Events", "hours_short"};

    std::string TextOf(int quantityInMinutes) const;
};

}
