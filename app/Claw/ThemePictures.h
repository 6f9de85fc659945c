#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

// The picture of one part of a claw machine or a season: "Back" is the theme's own, "Claw/Cable" one that all share.
inline Ref<Sprite> ThemePicture(const std::string& theme, const std::string& part) {
    return Assets::Load<Sprite>(part.find('/') != std::string::npos ? part : "Themes/" + theme + "/" + part);
}

}
