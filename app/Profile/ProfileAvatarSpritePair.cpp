/*
 * Describes the pair's two fields to the engine under their own names.
 */
#include "app/Profile/ProfileAvatarSpritePair.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

DESCRIBE(ProfileAvatarSpritePair) {
    Field<&Self::Type>();
    Field<&Self::Icon>();
}

}
