#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

enum class AvatarType { NONE, TYPE_A, TYPE_B };

// One picture of a library of avatars.
struct ProfileAvatarSpritePair {
    RECORD(ProfileAvatarSpritePair)
    AvatarType Type = AvatarType::NONE;
    Ref<Sprite> Icon;
};

}
