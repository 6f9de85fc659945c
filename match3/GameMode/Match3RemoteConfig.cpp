/*
 * Describes the one field that Match3Config adds to its base.
 */
#include "match3/GameMode/Match3RemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(Match3Config) {
    Field<&Self::num_free_coin_offers>();
}
DESCRIBE(Match3RemoteConfig) {}

}
