#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class RawImage;
}

namespace Match3 {

// Shows the area that the player restores behind the level, where the game draws one. Else its image stays
// empty and the level's own backdrop is seen.
class BackgroundRenderTexture : public Component {
    DESCRIBED(BackgroundRenderTexture, Component)
protected:
    void OnStarted() override;

private:
    Ref<RawImage> _rawImage;
};

}
