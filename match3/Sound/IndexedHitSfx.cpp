/*
 * Lists both fields of the hit sound record for the engine.
 */
#include "match3/Sound/IndexedHitSfx.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(IndexedHitSfx) {
    Field<&Self::HitIndex>();
    Field<&Self::HitSfxName>();
}

}
