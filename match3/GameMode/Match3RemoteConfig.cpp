#include "match3/GameMode/Match3RemoteConfig.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Match3 {

static const Common::RemoteRecord<Match3Config> record{Match3RemoteConfig::KEY};

DESCRIBE(Match3Config) {
    Field<&Self::num_free_coin_offers>();
}
DESCRIBE(Match3RemoteConfig) {}

}
