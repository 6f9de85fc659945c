/*
 * Describes the record's two members under the names given here.
 */
#include "app/Feed/SwappableCharacter.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(SwappableCharacter) {
    Field("Character", &Self::Character);
    Field("Swappables", &Self::Swappables);
}

}
