#pragma once
#include "common/Services/OptionalService.h"

namespace Engine {
class RenderTexture;
}

namespace Common {

// The picture into which the area that the player restores is drawn, for other screens to show.
class IGeneratedRenderTexture : public OptionalService<IGeneratedRenderTexture> {
public:
    virtual bool IsGameBackground() = 0; // whether others should show it
    virtual RenderTexture* RTexture() = 0;
};

}
