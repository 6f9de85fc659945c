#include "app/Profile/ProfileAvatarSpritePair.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

DESCRIBE(ProfileAvatarSpritePair) {
    Field("Type", &Self::Type);
    Field("Icon", &Self::Icon);
}

}
