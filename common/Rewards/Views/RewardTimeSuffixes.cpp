/*
 * Writes minutes with a localised suffix and drops the rest of an hour: 59 stays 59 minutes, 119
 * becomes 1 hour.
 */
#include "common/Rewards/Views/RewardTimeSuffixes.h"

#include "engine/Text/Format.h"

namespace Common {

std::string RewardTimeSuffixes::TextOf(int quantityInMinutes) const {
    return quantityInMinutes >= 60 ? ToText(quantityInMinutes / 60) + hours.Text()
                                   : ToText(quantityInMinutes) + minutes.Text();
}

}
